#include "ui/adjust/ColorBalance.h"

#include "pixel/WhiteBalance.h"

#include <algorithm>

namespace {

constexpr SColorBalance kNeutral{pixel::kTempSliderNeutral, pixel::kTintSliderNeutral};

SColorBalance onSliders(double kelvin, double tint)
{
    return {static_cast<int>(std::clamp<double>(pixel::kelvinToSlider(kelvin), 0, pixel::kTempSliderMax)),
            static_cast<int>(std::clamp<double>(pixel::tintToSlider(tint), 0, pixel::kTintSliderMax))};
}

} // namespace

ChannelOffsets channelOffsetsOf(SColorBalance balance)
{
    ChannelOffsets offsets{};
    // The model would put the neutral pair a unit off zero.
    if (balance != kNeutral) {
        pixel::ptTempToBalancesss(&offsets[0], &offsets[1], &offsets[2], pixel::sliderToKelvin(balance.temperature),
                                  pixel::sliderToTint(balance.tint));
    }
    return offsets;
}

SColorBalance balanceOf(const ChannelOffsets& offsets)
{
    double kelvin = 0;
    double tint = 0;
    pixel::ptBalanceToTem(offsets[0], offsets[1], offsets[2], &kelvin, &tint);
    return onSliders(kelvin, tint);
}

SColorBalance balanceOfNeutral(QRgb color, SColorBalance present)
{
    double red = 1;
    double green = 1;
    double blue = 1;
    if (present != kNeutral) {
        // Rounding would move the pair a little at each pick.
        if (qRed(color) == qGreen(color) && qGreen(color) == qBlue(color))
            return present;
        pixel::temp2mul(pixel::sliderToKelvin(present.temperature), pixel::sliderToTint(present.tint), red, green,
                        blue);
    }
    double kelvin = 0;
    double tint = 0;
    pixel::mul2temp(qRed(color) * red, qGreen(color) * green, qBlue(color) * blue, kelvin, tint);
    return onSliders(kelvin, tint);
}
