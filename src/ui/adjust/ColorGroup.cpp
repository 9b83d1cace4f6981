#include "ui/adjust/ColorGroup.h"

#include "ui/adjust/SliderRow.h"

#include <QPushButton>

namespace {

enum ERow {
    Temperature,
    Tint,
    Red,
    Green,
    Blue,
};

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
    if (!applyBalance(balance))
        return;
    colorTempTintChange();
    insertColorStatus();
}

void CColorGroup::onAutoWhiteBalance()
{
    context().pipeline.setValue(context().table.autoWhiteBalanceAlgorithm, 0, ZOR::kCmdAdjust, ZOR::kQueued);
    context().markChanged();
}

// Only a move converts. Neither view gives the other back exactly, and a channel's slider cuts off what exceeds it.
void CColorGroup::onMoved(CSliderRow& row)
{
    if (isChannel(row)) {
        resetButton()->setEnabled(true);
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

void CColorGroup::colorTempTintChange()
{
    const auto [red, green, blue] = channelOffsetsOf(shownBalance());
    rows()[Red]->showValue(red);
    rows()[Green]->showValue(green);
    rows()[Blue]->showValue(blue);
}

// The channels stay where the user put them, although the pair would convert back to other values.
void CColorGroup::colorRGBChange()
{
    applyBalance(balanceOf({rows()[Red]->value(), rows()[Green]->value(), rows()[Blue]->value()}));
}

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
    for (const CSliderRow* row : rows())
        after.values[row] = row->value();
    after.resetEnabled = resetButton()->isEnabled();
    if (context().table.rules.skipsUnchangedColor && after == recorded())
        return;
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
