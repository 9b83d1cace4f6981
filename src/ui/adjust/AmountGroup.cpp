/*
 * Enables and disables the rows that depend on a group's first row, the amount. The overrides let
 * CSliderGroup do its work first and then look at the amount. Moving and sending go through
 * amountSent(), which heeds m_dependents, whereas typing and showing a recorded state go by the
 * value alone.
 */
#include "ui/adjust/AmountGroup.h"

#include "ui/adjust/SliderRow.h"

CAmountGroup::CAmountGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                           QPushButton* resetButton, EDependents dependents, QObject* parent)
    : CSliderGroup(context, number, rows, resetButton, parent), m_dependents(dependents)
{
    // The dependent rows start disabled without a look at the amount.
    setSomeEnabled(false);
}

void CAmountGroup::onMoved(CSliderRow& row)
{
    CSliderGroup::onMoved(row);
    amountSent(row);
}

// Comes after the base class so that the value has the last word: a typed 0 disables the rows even
// with StayEnabledWhenMoved.
void CAmountGroup::onTyped(CSliderRow& row)
{
    CSliderGroup::onTyped(row);
    if (&row == rows().front())
        setSomeEnabled(amount() != 0);
}

void CAmountGroup::sendValue(CSliderRow& row)
{
    CSliderGroup::sendValue(row);
    amountSent(row);
}

void CAmountGroup::showRecorded()
{
    CSliderGroup::showRecorded();
    setSomeEnabled(amount() != 0);
}

// Dragging the amount from 40 to 0 disables the other rows with FollowAmount and leaves them
// enabled with StayEnabledWhenMoved. Other rows change nothing.
void CAmountGroup::amountSent(const CSliderRow& row)
{
    if (&row == rows().front())
        setSomeEnabled(amount() != 0 || m_dependents == EDependents::StayEnabledWhenMoved);
}

void CAmountGroup::setSomeEnabled(bool enabled)
{
    for (CSliderRow* row : rows()) {
        if (row != rows().front())
            row->setControlsEnabled(enabled);
    }
}

int CAmountGroup::amount() const
{
    return rows().front()->value();
}
