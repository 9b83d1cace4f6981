/*
 * Turns the signals of a set of slider rows into pipeline calls and history steps. Values go out
 * as droppable while a slider moves; a finished gesture is compared with m_recorded and becomes a
 * step if it differs. Undo and redo first replace m_recorded and then run the step's restore
 * function, which shows and sends what it finds there. A derived group joins this path by
 * overriding the virtual methods.
 */
#include "ui/adjust/SliderGroup.h"

#include "ui/adjust/PanelWidgets.h"
#include "ui/adjust/SliderRow.h"
#include "ui/common/ShellHost.h"

#include <QPushButton>
#include <QSlider>

#include <algorithm>

CSliderGroup::CSliderGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                           QPushButton* resetButton, QObject* parent)
    : QObject(parent), m_context(context), m_rows(rows), m_pResetButton(resetButton)
{
    for (CSliderRow* row : rows) {
        row->slider()->setProperty("group", number);
        panel::setWidgetProperty(row->slider(), "resetBt", resetButton);
        connect(row, &CSliderRow::moved, this, [this, row] { onMoved(*row); });
        connect(row, &CSliderRow::released, this, [this, row] { onReleased(*row); });
        connect(row, &CSliderRow::typed, this, [this, row] { onTyped(*row); });
    }
    connect(resetButton, &QPushButton::clicked, this, &CSliderGroup::reset);
}

void CSliderGroup::resetInterface()
{
    // An empty state is enough, because recordedValue() falls back to the default for a row
    // without an entry.
    m_recorded = {};
    showRecorded();
}

void CSliderGroup::reset()
{
    // Only the rows are filled in: the state starts with the reset buttons off and an empty curve,
    // which is what a full reset needs.
    SState defaults;
    for (const CSliderRow* row : m_rows)
        defaults.values[row] = row->defaultValue();
    addStep(defaults, [this] { restoreAll(); });
    restoreAll();
}

void CSliderGroup::onMoved(CSliderRow& row)
{
    // Has to happen before the gesture ends, because insertOperateStatus() copies the button's
    // state into the step.
    m_pResetButton->setEnabled(true);
    m_context.pipeline.setValue(row.algorithm(), row.value(), ZOR::kCmdAdjust, ZOR::kDroppable);
    m_context.markChanged();
}

void CSliderGroup::onReleased(CSliderRow& row)
{
    const QSlider* slider = row.slider();
    // The row emits released() before its slider sees the release. A slider dragged by its handle
    // is therefore still down here and fails the last test, while one that jumped was never
    // pressed. The step is recorded first in both cases.
    if (insertOperateStatus(row) && slider->property("wait").isValid() && !slider->isSliderDown()) {
        sendValue(row);
        m_context.host.showWaitMsg(ZOR::kCmdAdjust);
    }
}

void CSliderGroup::onTyped(CSliderRow& row)
{
    insertOperateStatus(row);
}

void CSliderGroup::sendValue(CSliderRow& row)
{
    m_context.pipeline.setValue(row.algorithm(), row.value(), ZOR::kCmdAdjust, ZOR::kQueued);
    m_context.markChanged();
}

void CSliderGroup::sendAll()
{
    // The ids stay disabled while their values are stored. The run algorithm is set last, when all
    // of them are enabled again, so the batch is complete before it renders.
    const std::vector<int> ids = algorithms();
    for (const int id : ids)
        m_context.pipeline.enable(id, false);
    storeValues();
    for (const int id : ids)
        m_context.pipeline.enable(id, true);
    m_context.pipeline.setValue(m_context.table.runAlgorithm, 0, ZOR::kCmdAdjust, ZOR::kQueued);
    m_context.markChanged();
}

std::vector<int> CSliderGroup::algorithms() const
{
    std::vector<int> ids;
    for (const CSliderRow* row : m_rows) {
        if (row->algorithm() != kNoAlgorithm)
            ids.push_back(row->algorithm());
    }
    return ids;
}

void CSliderGroup::storeValues()
{
    for (const CSliderRow* row : m_rows) {
        if (row->algorithm() != kNoAlgorithm)
            m_context.pipeline.setValue(row->algorithm(), row->value(), ZOR::kCmdAdjust, ZOR::kQueued);
    }
}

void CSliderGroup::showRecorded()
{
    for (CSliderRow* row : m_rows)
        row->showValue(recordedValue(*row));
    showResetState();
}

void CSliderGroup::showResetState()
{
    m_pResetButton->setEnabled(m_recorded.resetEnabled);
}

bool CSliderGroup::insertOperateStatus(CSliderRow& row)
{
    SState after = m_recorded;
    // A row that was never recorded gains an entry here, so its first gesture differs from
    // m_recorded whatever the value.
    after.values[&row] = row.value();
    after.resetEnabled = m_pResetButton->isEnabled();
    if (after == m_recorded)
        return false;
    // The value is looked up when the function runs, not now, so one function serves both undo and
    // redo.
    addStep(after, [this, &row] {
        row.showValue(recordedValue(row));
        showResetState();
        sendValue(row);
    });
    return true;
}

void CSliderGroup::addStep(const SState& after, const std::function<void()>& restore)
{
    const auto returnTo = [this, restore](const SState& state) {
        // Each direction keeps its own copy of the state, but reaches the group through its
        // pointer, so the group must still exist when a step is played back.
        return [this, restore, state] {
            m_recorded = state;
            restore();
        };
    };
    // From here on m_recorded is the new state, which lets reset() call restoreAll() straight
    // after adding its step.
    const SState before = std::exchange(m_recorded, after);
    m_context.history.add({.undo = returnTo(before), .redo = returnTo(after)});
}

void CSliderGroup::restoreAll()
{
    // Showing comes first, because sendAll() reads the values from the rows and not from
    // m_recorded.
    showRecorded();
    sendAll();
}

bool CSliderGroup::rowsAtDefaults() const
{
    return std::ranges::all_of(m_rows, [](const CSliderRow* row) { return row->value() == row->defaultValue(); });
}

int CSliderGroup::recordedValue(const CSliderRow& row) const
{
    const auto entry = m_recorded.values.find(&row);
    return entry == m_recorded.values.end() ? row.defaultValue() : entry->second;
}
