#pragma once

#include "ui/adjust/SliderGroup.h"

/// A group whose first row is an amount, at 0 of which its other rows have no effect.
class CAmountGroup : public CSliderGroup
{
public:
    enum class EDependents {
        /// The other rows are disabled exactly while the amount is 0.
        FollowAmount,
        /// Moving the amount enables them, even to 0; only typing 0 or a reset disables them.
        StayEnabledWhenMoved,
    };

    CAmountGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                 QPushButton* resetButton, EDependents dependents, QObject* parent);

protected:
    void onMoved(CSliderRow& row) override;
    void onTyped(CSliderRow& row) override;
    void sendValue(CSliderRow& row) override;
    void showRecorded() override;

private:
    void amountSent(const CSliderRow& row);
    void setSomeEnabled(bool enabled);
    int amount() const;

    EDependents m_dependents;
};
