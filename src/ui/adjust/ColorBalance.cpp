/*
 * Converts between the slider pair of temperature and tint, the offsets of the three channels, and
 * a picked color. The formulas come from the pixel library, which works in kelvin and tint; the
 * functions here translate to and from slider units around it.
 */
#include "ui/adjust/ColorBalance.h"

#include "pixel/WhiteBalance.h"

#include <algorithm>

namespace {

// Limits the values before the cast, so that an extreme result cannot overflow int. The cast drops
// any fraction, so 57.9 becomes 57.
SColorBalance onSliders(double kelvin, double tint)
{
    return {static_cast<int>(std::clamp<double>(pixel::kelvinToSlider(kelvin), 0, pixel::kTempSliderMax)),
            static_cast<int>(std::clamp<double>(pixel::tintToSlider(tint), 0, pixel::kTintSliderMax))};
}

} // namespace

// The neutral pair skips the model and gives exactly {0, 0, 0}.
ChannelOffsets channelOffsetsOf(SColorBalance balance)
{
    ChannelOffsets offsets{};
    // The model would put the neutral pair a unit off zero.
    if (balance != SColorBalance{pixel::kTempSliderNeutral, pixel::kTintSliderNeutral}) {
        pixel::ptTempToBalancesss(&offsets[0], &offsets[1], &offsets[2], pixel::sliderToKelvin(balance.temperature),
                                  pixel::sliderToTint(balance.tint));
    }
    return offsets;
}

// Rounding and limiting lose information, so converting the result back need not give the same
// offsets.
SColorBalance balanceOf(const ChannelOffsets& offsets)
{
    double kelvin = 0;
    double tint = 0;
    pixel::ptBalanceToTem(offsets[0], offsets[1], offsets[2], &kelvin, &tint);
    return onSliders(kelvin, tint);
}

// Takes the channels as 0 to 255 and ignores alpha.
SColorBalance balanceOfNeutral(QRgb color)
{
    double kelvin = 0;
    double tint = 0;
    pixel::mul2temp(qRed(color), qGreen(color), qBlue(color), kelvin, tint);
    return onSliders(kelvin, tint);
}
