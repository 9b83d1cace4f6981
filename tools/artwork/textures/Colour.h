#pragma once

#include <QColor>

#include <algorithm>
#include <cmath>

namespace textures {

inline constexpr float kPi = 3.14159265f;

/// Channels run from 0 to 1, and are not multiplied by the alpha.
struct SColour
{
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 1;

    constexpr SColour operator*(float light) const { return {r * light, g * light, b * light, a}; }
    constexpr SColour operator+(const SColour& light) const { return {r + light.r, g + light.g, b + light.b, a}; }
    constexpr SColour withAlpha(float alpha) const { return {r, g, b, alpha}; }

    QRgb bytes() const
    {
        const auto byte = [](float value) { return int(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
        return qRgba(byte(r), byte(g), byte(b), byte(a));
    }

    QColor ink() const { return QColor::fromRgba(bytes()); }
};

constexpr SColour grey(float level)
{
    return {level, level, level};
}

/// From 0xRRGGBB.
constexpr SColour rgb(unsigned code, float alpha = 1)
{
    return {float(code >> 16) / 255, float(code >> 8 & 255) / 255, float(code & 255) / 255, alpha};
}

inline constexpr SColour kBlack = grey(0);
inline constexpr SColour kWhite = grey(1);

constexpr float mix(float from, float to, float share)
{
    return from + (to - from) * share;
}

constexpr SColour mix(const SColour& from, const SColour& to, float share)
{
    share = std::clamp(share, 0.0f, 1.0f);
    return {mix(from.r, to.r, share), mix(from.g, to.g, share), mix(from.b, to.b, share), mix(from.a, to.a, share)};
}

constexpr SColour over(const SColour& top, const SColour& under)
{
    const float alpha = top.a + under.a * (1 - top.a);
    return alpha > 0 ? mix(under, top, top.a / alpha).withAlpha(alpha) : under;
}

/// Goes smoothly from 0 at `from` to 1 at `to`, which may lie on either side of it.
constexpr float ramp(float from, float to, float value)
{
    const float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/// 1 within `halfWidth` of 0, falling to nothing over `softness`.
inline float line(float distance, float halfWidth, float softness)
{
    return ramp(halfWidth + softness, halfWidth, std::abs(distance));
}

/// A bell of height 1 around 0.
inline float glow(float distance, float width)
{
    return std::exp(-distance * distance / (width * width));
}

inline float length(float x, float y)
{
    return std::sqrt(x * x + y * y);
}

/// The signed distance to the nearest multiple of `period`.
inline float repeated(float value, float period)
{
    return value - period * std::floor(value / period + 0.5f);
}

} // namespace textures
