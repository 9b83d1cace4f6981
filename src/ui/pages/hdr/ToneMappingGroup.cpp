/*
 * Turns clicks on the operator buttons and changes of the sliders into queued tone-mapping
 * requests. A choice of operator runs from onTonemapping() to sendMethod(), and a value from a
 * slider's release, onReleased() or onTyped() to onWaitValueChanged() and sendValue(). Both paths
 * go through awaitPicture() before the request leaves, so the window is already waiting when the
 * answer can come.
 */
#include "ui/pages/hdr/ToneMappingGroup.h"

#include "client/IPClient.h"
#include "ui/adjust/SliderRow.h"
#include "ui/common/ShellHost.h"

#include <QButtonGroup>
#include <QLineEdit>
#include <QPushButton>
#include <QSlider>

using namespace ZOR;

CToneMappingGroup::CToneMappingGroup(const SAdjustContext& context, const SToneMappingControls& controls,
                                     EResetEnabling enabling, QObject* parent)
    : CSliderGroup(context, kGroupNumber, controls.rows, controls.reset, parent), m_controls(controls),
      m_enabling(enabling)
{
    for (CSliderRow* row : rows()) {
        row->setKeepsTypedText(false);
        row->slider()->setProperty("wait", 1);
        // A drag is sent from here, since onReleased() ignores a row whose handle is still down.
        connect(row->slider(), &QSlider::sliderReleased, this, [this, row] { onWaitValueChanged(*row); });
    }
    connect(controls.buttons, &QButtonGroup::idClicked, this, [this](int id) { onTonemapping(EToneMethod(id)); });
}

void CToneMappingGroup::showMethod(EToneMethod method)
{
    m_method = method;
    // setChecked() does not emit idClicked, so showing a method never leads back into
    // onTonemapping().
    m_controls.buttons->button(method)->setChecked(true);
    for (const auto& [owner, subPanel] : m_controls.subPanels)
        subPanel->setVisible(owner == method);
    resetButton()->setVisible(method != kToneNone);
}

void CToneMappingGroup::onTonemapping(EToneMethod method)
{
    // A second click on the operator in force would record a step that changes nothing.
    if (method == m_method)
        return;
    // A value also selects its operator, so one that is still being typed has to go out first.
    for (CSliderRow* row : rows())
        row->edit()->clearFocus();

    // m_method still holds the old operator here. It is copied into the undo step before
    // sendMethod() overwrites it.
    context().history.add(
        {.undo = [this, before = m_method] { sendMethod(before); }, .redo = [this, method] { sendMethod(method); }});
    sendMethod(method);
}

void CToneMappingGroup::sendMethod(EToneMethod method)
{
    showMethod(method);
    awaitPicture();
    context().pipeline.setValue(kHdrToneMethod, method, kCmdToneMapping, kQueued);
}

void CToneMappingGroup::onMoved(CSliderRow&)
{
    if (m_enabling == EResetEnabling::WhenMoved)
        resetButton()->setEnabled(true);
}

// A handle that is held reports its own release. Locking the panel before that would leave it looking pressed.
void CToneMappingGroup::onReleased(CSliderRow& row)
{
    if (!row.slider()->isSliderDown() && row.value() != recordedValue(row))
        onWaitValueChanged(row);
}

void CToneMappingGroup::onTyped(CSliderRow& row)
{
    onWaitValueChanged(row);
}

void CToneMappingGroup::onWaitValueChanged(CSliderRow& row)
{
    if (m_enabling == EResetEnabling::WhenSent)
        resetButton()->setEnabled(true);
    insertOperateStatus(row);
    sendValue(row);
}

void CToneMappingGroup::sendValue(CSliderRow& row)
{
    awaitPicture();
    context().pipeline.setValue(row.algorithm(), row.value(), kCmdToneMapping, kQueued);
}

void CToneMappingGroup::sendAll()
{
    // Starting from the defaults gives a sensible value to each place that has no row in this
    // group.
    ToneValues values = kDefaultToneValues;
    values[kHdrToneMethod] = m_method;
    for (const CSliderRow* row : rows())
        values[row->algorithm()] = row->value();
    awaitPicture();
    g_pClient->_doTOM(context().table.page, values.data(), kCmdToneMapping);
}

void CToneMappingGroup::awaitPicture()
{
    context().markChanged();
    context().host.showWaitMsg(kCmdToneMapping);
}
