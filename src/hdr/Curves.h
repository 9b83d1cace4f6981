#pragma once

#include <algorithm>
#include <cmath>

namespace hdr {

inline double srgbToLinear(double value)
{
    return value < 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
}

inline double linearToSrgb(double value)
{
    return value < 0.0031308 ? 12.92 * value : 1.055 * std::pow(value, 1 / 2.4) - 0.055;
}

/// Eases from 0 at `from` to 1 at `to`; `to` may be the smaller.
inline float smoothStep(float from, float to, float value)
{
    const float t = std::clamp((value - from) / (to - from), 0.0F, 1.0F);
    return t * t * (3 - 2 * t);
}

} // namespace hdr
