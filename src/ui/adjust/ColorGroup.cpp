/*
 * Keeps two views of one white balance in step: temperature and tint, which are sent, and red,
 * green and blue, which are derived. Moving one view converts it into the other, and releasing a
 * slider or typing a value records all five together. The sliders themselves hold the current
 * state, with m_cutOff adding what a channel slider cannot show. Replaying a step shows the
 * recorded five and sends the pair without converting again.
 */
#include "ui/adjust/ColorGroup.h"

#include "ui/adjust/SliderRow.h"

#include <QPushButton>

namespace {

// Indexes into rows(), so the order must match that of the rows given to the constructor.
enum ERow {
    Temperature,
    Tint,
    Red,
    Green,
    Blue,
};

// The pipeline has no algorithm for a single channel, which is what tells these rows from
// temperature and tint.
bool isChannel(const CSliderRow& row)
{
    return row.algorithm() == kNoAlgorithm;
}

} // namespace

CColorGroup::CColorGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                         QPushButton* resetButton, QObject* parent)
    : CSliderGroup(context, number, rows, resetButton, parent)
{
    for (CSliderRow* row : rows)
        row->setKeepsTypedText(context.table.rules.colorEditsKeepTypedText);
}

void CColorGroup::setBalance(SColorBalance balance)
{
    // The order matters: the channels are computed from the pair that applyBalance() has just
    // shown, and the step then reads all five.
    if (!applyBalance(balance))
        return;
    colorTempTintChange();
    insertColorStatus();
}

// Shows and records nothing itself; that happens when the estimate is passed to setBalance().
void CColorGroup::onAutoWhiteBalance()
{
    context().pipeline.setValue(context().table.autoWhiteBalanceAlgorithm, 0, ZOR::kCmdAdjust, ZOR::kQueued);
    context().markChanged();
}

// Only a move converts, for neither view gives the other back exactly.
void CColorGroup::onMoved(CSliderRow& row)
{
    if (isChannel(row)) {
        resetButton()->setEnabled(true);
        // A moved channel is worth exactly what its slider shows. This must come before
        // colorRGBChange(), which adds the cut-off parts.
        m_cutOff.remove(&row);
        colorRGBChange();
    } else {
        CSliderGroup::onMoved(row);
        colorTempTintChange();
    }
}

void CColorGroup::onReleased(CSliderRow&)
{
    insertColorStatus();
}

void CColorGroup::onTyped(CSliderRow&)
{
    insertColorStatus();
}

// The channels are shown a second time through showChannel(), to rebuild their cut-off parts from
// the recorded whole values.
void CColorGroup::showRecorded()
{
    CSliderGroup::showRecorded();
    for (const ERow channel : {Red, Green, Blue})
        showChannel(*rows()[channel], recordedValue(*rows()[channel]));
}

// If a slider ends at 100, a value of 130 shows as 100 and leaves 30 in m_cutOff, from which
// wholeValue() gets 130 again.
void CColorGroup::showChannel(CSliderRow& row, int value)
{
    row.showValue(value);
    m_cutOff[&row] = value - row.value();
}

int CColorGroup::wholeValue(const CSliderRow& row) const
{
    // A channel without an entry counts as having 0 cut off.
    return row.value() + m_cutOff.value(&row);
}

void CColorGroup::colorTempTintChange()
{
    const auto [red, green, blue] = channelOffsetsOf(shownBalance());
    showChannel(*rows()[Red], red);
    showChannel(*rows()[Green], green);
    showChannel(*rows()[Blue], blue);
}

// The channels stay where the user put them, although the pair would convert back to other values.
void CColorGroup::colorRGBChange()
{
    applyBalance(balanceOf({wholeValue(*rows()[Red]), wholeValue(*rows()[Green]), wholeValue(*rows()[Blue])}));
}

// Returns false and sends nothing if the pair stays the same, as when a channel moves too little
// to change the whole numbers. The sliders are set before sendBalance(), which reads them back.
bool CColorGroup::applyBalance(SColorBalance balance)
{
    if (balance == shownBalance())
        return false;
    rows()[Temperature]->showValue(balance.temperature);
    rows()[Tint]->showValue(balance.tint);
    resetButton()->setEnabled(true);
    sendBalance();
    return true;
}

void CColorGroup::insertColorStatus()
{
    SState after;
    // Records whole values, since the shown ones would lose the part beyond the slider's end.
    for (const CSliderRow* row : rows())
        after.values[row] = wholeValue(*row);
    after.resetEnabled = resetButton()->isEnabled();
    if (context().table.rules.skipsUnchangedColor && after == recorded())
        return;
    // The lambda carries no values; setColorValue() looks up the recorded ones when it runs.
    addStep(after, [this] { setColorValue(); });
}

void CColorGroup::setColorValue()
{
    showRecorded();
    sendBalance();
}

void CColorGroup::sendBalance()
{
    const SPanelTable& table = context().table;
    const auto [temperature, tint] = shownBalance();
    context().pipeline.setValues(table.colorPairAlgorithm, {temperature, tint}, table.colorPairCmdId, ZOR::kDroppable);
    context().markChanged();
}

SColorBalance CColorGroup::shownBalance() const
{
    return {rows()[Temperature]->value(), rows()[Tint]->value()};
}
