/*
 * Converts between a light's temperature and tint, slider positions, channel levels and balance
 * values. temp2mul goes from light to levels by formula; mul2temp inverts it by searching with
 * temp2mul itself, so a change to the model reaches both directions. The balance and picking
 * functions translate their values to or from levels around these two. mul2temp works on ratios
 * between channels, so its callers may pass levels on any scale.
 */
#include "pixel/WhiteBalance.h"

#include "pixel/FixedPoint.h"
#include "pixel/Image.h"

#include <opencv2/core.hpp>

#include <algorithm>
#include <array>

namespace pixel {
namespace {

double limitedKelvin(double kelvin)
{
    return std::clamp(kelvin, 1200.0, 12000.0);
}

double limitedTint(double tint)
{
    return std::clamp(tint, 0.02, 5.0);
}

/// The CIE daylight locus, with an extension below 4000 K.
double daylightX(double t)
{
    // The pieces must keep meeting closely, as the search in mul2temp runs across the joints; at
    // 4000 both neighbours give about 0.382.
    if (t <= 4000)
        return 2.7475e8 / (t * t * t) - 985980 / (t * t) + 1174.44 / t + 0.145986;
    if (t <= 7000)
        return -4.607e9 / (t * t * t) + 2967800 / (t * t) + 99.11 / t + 0.244063;
    return -2.0064e9 / (t * t * t) + 1901800 / (t * t) + 247.48 / t + 0.23704;
}

/// The level that a balance value of 0 stands for, and the level of the lowest balance value.
constexpr int kMeanLevel = 200;
constexpr double kHighestLevel = 300;

} // namespace

double sliderToKelvin(double slider)
{
    // Two straight pieces meet at the neutral light: 2250 gives 4752 K, and 6750 gives 9252 K.
    return slider <= 4500 ? slider / 4500 * 3504 + 3000 : (slider - 4500) / 4500 * 5496 + kNeutralKelvin;
}

double sliderToTint(double slider)
{
    return slider <= 550 ? slider * 0.501 / 550 + 0.5 : (slider - 550) * 0.599 / 550 + kNeutralTint;
}

double kelvinToSlider(double kelvin)
{
    return kelvin <= kNeutralKelvin ? (kelvin - 3000) / 3504 * 4500 : (kelvin - kNeutralKelvin) / 5496 * 4500 + 4500;
}

double tintToSlider(double tint)
{
    return tint <= kNeutralTint ? (tint - 0.5) * 550 / 0.501 : (tint - kNeutralTint) * 550 / 0.599 + 550;
}

void temp2mul(double kelvin, double tint, double& red, double& green, double& blue)
{
    const double x = daylightX(limitedKelvin(kelvin));
    const double y = -3 * x * x + 2.87 * x - 0.275;
    const double bigX = x / y;
    const double bigZ = (1 - x - y) / y;

    // The light's Y is 1 here, so the middle coefficient of each row stands alone as a constant.
    red = 3.24071 * bigX - 1.53726 - 0.498571 * bigZ;
    green = (-0.969258 * bigX + 1.87599 + 0.0415557 * bigZ) / limitedTint(tint);
    blue = 0.0556352 * bigX - 0.203996 + 1.05707 * bigZ;

    const double largest = std::max({red, green, blue});
    red /= largest;
    green /= largest;
    blue /= largest;
}

void mul2temp(double red, double green, double blue, double& kelvin, double& tint)
{
    constexpr double kTiny = 1e-20F; // keeps a level of zero out of the divisors
    const double wantedRatio = (blue + kTiny) / (red + kTiny);

    double low = 1000;
    double high = 20000;
    double r = 1;
    double g = 1;
    double b = 1;
    // Blue over red rises with temperature and does not depend on the tint, so the range can be
    // halved by that ratio alone. It takes 15 steps to bring 19000 K down to less than 1.
    while (high - low > 1) {
        const double middle = (low + high) / 2;
        temp2mul(middle, 1, r, g, b);
        (b / r > wantedRatio ? high : low) = middle;
    }
    kelvin = limitedKelvin((low + high) / 2);
    // The search ran with tint 1, so the tint is what separates its green from the given one: half
    // as much green gives 2.
    tint = limitedTint((g / r) / ((green + kTiny) / (red + kTiny)));
}

void ptTempToBalancesss(int* red, int* green, int* blue, double kelvin, double tint)
{
    std::array<double, 3> levels{};
    temp2mul(kelvin, tint, levels[0], levels[1], levels[2]);
    // The values passed in are read here, before they are overwritten: three zeros give a mean of
    // 200, three 30s give 176.
    const double wantedMean = kMeanLevel - 0.8 * (*red + *green + *blue) / 3;
    const double mean = (levels[0] + levels[1] + levels[2]) / 3;
    for (double& level : levels)
        level = wantedMean * level / mean;

    for (double& tooHigh : levels) {
        // The copy is needed because the inner loop changes tooHigh as well. Levels of 360, 150
        // and 90 become 300, 125 and 75, which keeps their ratios and gives balance values of
        // -100, 75 and 125.
        const double excess = tooHigh;
        if (excess <= kHighestLevel)
            continue;
        for (double& level : levels)
            level = level * kHighestLevel / excess;
        tooHigh = kHighestLevel;
    }
    *red = kMeanLevel - truncated(levels[0]);
    *green = kMeanLevel - truncated(levels[1]);
    *blue = kMeanLevel - truncated(levels[2]);
}

void ptBalanceToTem(int red, int green, int blue, double* kelvin, double* tint)
{
    ptColorToTemps(kMeanLevel - red, kMeanLevel - green, kMeanLevel - blue, kelvin, tint);
}

void ptColorToTemps(int red, int green, int blue, double* kelvin, double* tint)
{
    mul2temp(red, green, blue, *kelvin, *tint);
}

void ptPickTempsss(const IplImage* picture, int x, int y, int radius, double* kelvin, double* tint)
{
    const cv::Mat pixels = viewOf(picture);
    // Cutting the window to the picture lets a pick near an edge average just the pixels that
    // exist.
    const cv::Rect window =
        cv::Rect(x - radius, y - radius, 2 * radius + 1, 2 * radius + 1) & cv::Rect(0, 0, pixels.cols, pixels.rows);
    if (window.empty()) {
        *kelvin = kNeutralKelvin;
        *tint = kNeutralTint;
        return;
    }
    const cv::Scalar mean = cv::mean(pixels(window));
    mul2temp(mean[2] / 255, mean[1] / 255, mean[0] / 255, *kelvin, *tint);
}

} // namespace pixel
