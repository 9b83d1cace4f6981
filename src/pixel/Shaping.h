#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

/// Small functions of one value that several kernels shape their tones with.
namespace pixel {

inline double srgbToLinear(double value)
{
    return value < 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
}

/// `toe` is where the straight part below ends.
inline double linearToSrgb(double value, double toe = 0.0031308)
{
    return value < toe ? 12.92 * value : 1.055 * std::pow(value, 1 / 2.4) - 0.055;
}

/// A 16-bit sample in 8 bits. It truncates, so only 65535 gives 255.
inline std::uint8_t narrowed(std::uint16_t sample)
{
    return static_cast<std::uint8_t>(static_cast<float>(sample) / 65535 * 255);
}

/// Eases from 0 at `from` to 1 at `to`; `to` may be the smaller.
inline float smoothStep(float from, float to, float value)
{
    const float t = std::clamp((value - from) / (to - from), 0.0F, 1.0F);
    return t * t * (3 - 2 * t);
}

} // namespace pixel
