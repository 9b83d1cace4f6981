/*
 * Fills tables of 1024 entries from formulas, one for each kind of tone curve. Curves written in
 * integer levels go through tabulateLevels; those written on 0 to 1 go through tabulate, which
 * scales, truncates and clamps with toneLevel. Both routes clamp, so each entry is itself a valid
 * index, which composeTones relies on when it chains tables.
 */
#include "pixel/ToneCurves.h"

#include "pixel/FixedPoint.h"
#include "pixel/Spline.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace pixel {
namespace {

/// The table of a curve that maps levels to levels.
template <class Curve>
ToneTable tabulateLevels(Curve curve)
{
    ToneTable table;
    for (int level = 0; level < kToneLevels; ++level)
        table[level] = static_cast<int>(std::clamp<std::int64_t>(curve(std::int64_t{level}), 0, kToneMax));
    return table;
}

/// The table of a curve in the unit square.
template <class Curve>
ToneTable tabulate(Curve curve)
{
    return tabulateLevels([&](std::int64_t level) { return toneLevel(curve(static_cast<double>(level) / kToneMax)); });
}

/// Turns -100 to 100 into the slope of an angle between 0 and 90 degrees.
double slopeOf(double amount)
{
    return std::tan((amount + 100) * 0.00785398163397425);
}

} // namespace

int toneLevel(double value)
{
    return std::clamp(truncated(value * kToneMax), 0, kToneMax);
}

void composeTones(ToneTable& table, const int* curve)
{
    for (int& entry : table)
        entry = std::clamp(curve[entry], 0, kToneMax);
}

ToneTable brightnessCurve(int amount)
{
    // An amount of 100 reduces the formula to 2 sqrt(x) - x, which takes 0.25 to 0.75. Negative
    // amounts need the other root.
    const double a = 141.421356237 / amount;
    return tabulate([=](double x) {
        // At the full amount the square touches zero at one end, where rounding may take it below.
        const double square = 2.82842712474 * a * x + 1 - 1.41421356237 * a + 0.5 * a * a;
        const double root = std::sqrt(std::max(square, 0.0));
        return 1 - x - 0.707106781188095 * a + (amount > 0 ? root : -root);
    });
}

ToneTable contrastCurve(int amount)
{
    const int strength = std::max(amount, -33);
    // Nothing is added at 0 and 511, so both stay put; an amount of 50 takes 768 to 918.
    return tabulateLevels([=](std::int64_t i) { return i + strength * (i * (i - 511) * (1024 - i) / 128) / 131072; });
}

ToneTable exposureCurve(int amount)
{
    return tabulateLevels([=](std::int64_t i) { return i + (kToneMax - i) * i * amount / 65536; });
}

ToneTable lightDarkCurve(double light, double dark)
{
    // Light is negated because a flatter slope at white raises the upper half. An amount of 0
    // gives slope 1 and a straight line. Both cubics pass 0.5 with slope 1, so they join smoothly.
    const double top = slopeOf(-light);
    const double foot = slopeOf(dark);
    return tabulate([=](double x) {
        if (x < 0.5)
            return foot * x + 4 * (1 - foot) * x * x + 4 * (foot - 1) * x * x * x;
        return (5 * top - 4) * x + 8 * (1 - top) * x * x + 4 * (top - 1) * x * x * x + 1 - top;
    });
}

ToneTable stretchCurve(int white, int black)
{
    const std::int64_t low = std::int64_t{black} * kToneMax / 255;
    const std::int64_t high = std::int64_t{white} * kToneMax / 255;
    return tabulateLevels([=](std::int64_t i) -> std::int64_t {
        // Testing low first keeps equal points away from the division: level low gives 0 and the
        // next one kToneMax.
        if (i <= low)
            return 0;
        return i >= high ? kToneMax : kToneMax * (i - low) / (high - low);
    });
}

ToneTable gammaCurve(double gamma)
{
    return tabulateLevels([=](std::int64_t i) {
        // A gamma of 2 takes level 256 to 1024 * sqrt(0.25) = 512.
        return truncated(kToneLevels * std::pow(static_cast<double>(i) / kToneLevels, 1 / gamma));
    });
}

ToneTable splineCurve(const CSpline& spline)
{
    return tabulate([&](double x) { return spline.at(x); });
}

} // namespace pixel
