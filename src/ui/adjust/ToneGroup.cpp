/*
 * Adds a curve with its own reset button to what a slider group sends, records and undoes. Changes
 * of the curve arrive in onCurveStateChange(): passing ones are only sent, and finished ones
 * become steps through addStep(). The overrides call the base version first and then do the same
 * for the curve, so a reset of the whole group covers both.
 */
#include "ui/adjust/ToneGroup.h"

#include "ui/adjust/CurveWidget.h"

#include <QPushButton>

namespace {

constexpr int kSide = CCurveWidget::kSide;

QPolygon identityCurve()
{
    // Has the form of curveMessage(), the curve's points and then the scale point, so that the two
    // can be compared.
    return QPolygon({QPoint(0, kSide), QPoint(kSide, 0), QPoint(kSide, kSide)});
}

} // namespace

CToneGroup::CToneGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                       QPushButton* resetButton, CCurveWidget* curve, QPushButton* curveResetButton, QObject* parent)
    : CSliderGroup(context, number, rows, resetButton, parent), m_pCurveWidget(curve),
      m_pCurveResetButton(curveResetButton)
{
    curve->setProperty("group", number);
    connect(curve, &CCurveWidget::curveChanged, this, &CToneGroup::onCurveStateChange);
    connect(curveResetButton, &QPushButton::clicked, this, &CToneGroup::resetCurve);
}

QPolygon CToneGroup::curveMessage() const
{
    // toPolygon() rounds to whole numbers, so shifts that round away do not count as a change.
    QPolygon message = m_pCurveWidget->points().toPolygon();
    message << QPoint(kSide, kSide);
    return message;
}

void CToneGroup::onCurveStateChange(bool record)
{
    if (!record)
        sendCurve(ZOR::kDroppable);
    else if (insertCurveStatusChange())
        sendCurve(ZOR::kQueued);
}

bool CToneGroup::insertCurveStatusChange()
{
    SState after = recorded();
    // An empty recorded curve is compared as the identity, so a point dragged away and back to its
    // place makes no step.
    if (curveMessage() == (after.curve.isEmpty() ? identityCurve() : after.curve))
        return false;
    after.curve = curveMessage();
    after.resetEnabled = true;
    after.curveResetEnabled = true;
    addStep(after, [this] { restoreCurve(); });
    // Reads the recorded state, so it has to follow addStep().
    showResetState();
    return true;
}

void CToneGroup::resetCurve()
{
    SState after = recorded();
    after.curve.clear();
    // The group's button stays enabled while a row is off its default: with one slider at 20
    // instead of 0 there is still something to reset.
    after.resetEnabled = !rowsAtDefaults();
    after.curveResetEnabled = false;
    addStep(after, [this] { restoreCurve(); });
    restoreCurve();
}

void CToneGroup::restoreCurve()
{
    // A step of the curve leaves the rows alone, so only the curve is shown and sent, without the
    // batch of sendAll().
    showRecordedCurve();
    showResetState();
    sendCurve(ZOR::kQueued);
}

void CToneGroup::showRecorded()
{
    CSliderGroup::showRecorded();
    showRecordedCurve();
}

void CToneGroup::showRecordedCurve()
{
    if (recorded().curve.isEmpty())
        m_pCurveWidget->rsetPoints();
    else
        m_pCurveWidget->setPoints(recorded().curve);
}

void CToneGroup::showResetState()
{
    CSliderGroup::showResetState();
    m_pCurveResetButton->setEnabled(recorded().curveResetEnabled);
}

std::vector<int> CToneGroup::algorithms() const
{
    std::vector<int> ids = CSliderGroup::algorithms();
    // With its id in the list, sendAll() disables the curve along with the sliders while
    // storeValues() runs.
    ids.push_back(context().table.curveAlgorithm);
    return ids;
}

void CToneGroup::storeValues()
{
    CSliderGroup::storeValues();
    sendCurve(ZOR::kQueued);
}

void CToneGroup::sendCurve(bool droppable)
{
    context().pipeline.setPoints(context().table.curveAlgorithm, curveMessage(), ZOR::kCmdAdjust, droppable);
    context().markChanged();
}
