#pragma once

#include <array>

/// The tone curves behind the sliders, as tables. Both colour maps compose these.
namespace pixel {

class CSpline;

inline constexpr int kToneLevels = 1024;
inline constexpr int kToneMax = kToneLevels - 1;

/// The output level for each input level, both 0 to kToneMax.
using ToneTable = std::array<int, kToneLevels>;

constexpr ToneTable identityTones()
{
    ToneTable table{};
    for (int level = 0; level < kToneLevels; ++level)
        table[level] = level;
    return table;
}

/// The level of a value between 0 and 1: truncated, and clamped to the table's range.
int toneLevel(double value);

/// Makes `curve`, of kToneLevels entries, act after everything that is already in `table`.
void composeTones(ToneTable& table, const int* curve);

/// An arc from black to white that bulges by `amount`, -100 to 100 but not 0.
ToneTable brightnessCurve(int amount);
/// An S about middle grey; amounts below -33 would fold it over, and count as -33.
ToneTable contrastCurve(int amount);
ToneTable exposureCurve(int amount);
/// Two cubics that meet at middle grey. Each amount is -100 to 100, and positive brightens its half.
ToneTable lightDarkCurve(double light, double dark);
/// The straight line from `black` to `white`, both 0 to 255; equal points give a threshold.
ToneTable stretchCurve(int white, int black);
ToneTable gammaCurve(double gamma);
/// Samples a spline that lies in the unit square.
ToneTable splineCurve(const CSpline& spline);

} // namespace pixel
