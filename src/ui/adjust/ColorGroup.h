#pragma once

#include "ui/adjust/ColorBalance.h"
#include "ui/adjust/SliderGroup.h"

/// White balance. Temperature and tint are what the pipeline takes; red, green and blue are a second
/// view of the same two values, so moving any of the five moves others and a step holds them all.
class CColorGroup : public CSliderGroup
{
public:
    /// `rows` are temperature, tint, red, green and blue, in this order.
    CColorGroup(const SAdjustContext& context, int number, const std::vector<CSliderRow*>& rows,
                QPushButton* resetButton, QObject* parent);

    /// Shows, sends and records a picked or estimated white balance, unless it is the present one.
    void setBalance(SColorBalance balance);
    /// Asks the pipeline for its estimate, which comes back later through the image view.
    void onAutoWhiteBalance();

protected:
    void onMoved(CSliderRow& row) override;
    void onReleased(CSliderRow& row) override;
    void onTyped(CSliderRow& row) override;

private:
    void colorTempTintChange();
    void colorRGBChange();
    bool applyBalance(SColorBalance balance);
    void insertColorStatus();
    /// Shows and sends the five values as they are recorded.
    void setColorValue();
    void sendBalance();
    SColorBalance shownBalance() const;
};
