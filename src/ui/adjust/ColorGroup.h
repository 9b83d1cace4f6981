#pragma once

#include "ui/adjust/ColorBalance.h"
#include "ui/adjust/SliderGroup.h"

#include <QHash>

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
    void showRecorded() override;

private:
    void showChannel(CSliderRow& row, int value);
    int wholeValue(const CSliderRow& row) const;
    void colorTempTintChange();
    void colorRGBChange();
    bool applyBalance(SColorBalance balance);
    void insertColorStatus();
    /// Shows and sends the five values as they are recorded.
    void setColorValue();
    void sendBalance();
    SColorBalance shownBalance() const;

    /// What a channel has beyond the end of its slider. It counts until that slider is moved, or the smallest step of
    /// another channel would take it out of the picture.
    QHash<const CSliderRow*, int> m_cutOff;
};
