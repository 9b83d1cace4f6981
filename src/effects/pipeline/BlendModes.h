/*
 * Computes the blend formulas one channel at a time in fixed point, where kOne stands for 1 and a
 * product is shifted back by 15 bits. The 64-bit type leaves room for products of channels outside
 * the usual range. Some modes clamp their result, but others, such as m_add and m_linear_light,
 * can leave the range.
 */
#pragma once

#include "effects/pipeline/Types.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

/// What each blend mode makes of one channel of the base (b) and of the blend source (s), before the opacity mix.
namespace effects::pr {
inline namespace prmerge_hpp {

using Wide = int64_t;

constexpr Wide m_opacity(Wide, Wide s)
{
    return s;
}

constexpr Wide m_darken(Wide b, Wide s)
{
    return std::min(b, s);
}

constexpr Wide m_lighten(Wide b, Wide s)
{
    return std::max(b, s);
}

constexpr Wide m_multiply(Wide b, Wide s)
{
    return (b * s) >> 15;
}

constexpr Wide m_screen(Wide b, Wide s)
{
    return b + s - ((b * s) >> 15);
}

constexpr Wide m_add(Wide b, Wide s)
{
    return b + s;
}

constexpr Wide m_color_dodge(Wide b, Wide s)
{
    // The lower bound of 1 keeps the division valid when s reaches or passes kOne.
    return std::min<Wide>(b * kOne / std::max<Wide>(kOne - s, 1), kFull);
}

constexpr Wide m_color_dodge_adobe(Wide b, Wide s)
{
    return std::min<Wide>(b + b * s / std::max<Wide>(kOne - s, 1), kFull);
}

constexpr Wide m_color_burn(Wide b, Wide s)
{
    return std::max<Wide>(kFull - (kFull - b) * kOne / std::max<Wide>(s + 1, 1), 0);
}

constexpr Wide m_linear_dodge(Wide b, Wide s)
{
    return std::min<Wide>(b + s, kFull);
}

constexpr Wide m_linear_burn(Wide b, Wide s)
{
    return std::max<Wide>(b + s - kFull, 0);
}

constexpr Wide m_hard_light(Wide b, Wide s)
{
    // Shifting by 14 instead of 15 doubles the product: 16384 with 8192 gives 8192.
    const Wide product = (b * s) >> 14;
    return s < kOne / 2 ? product : 2 * (b + s) - kFull - product;
}

constexpr Wide m_overlay(Wide b, Wide s)
{
    // With the arguments swapped, the base and not the source chooses the dark or light branch.
    return m_hard_light(s, b);
}

inline Wide m_soft_light(Wide b, Wide s)
{
    // A source below half scales b - b * b, a lighter one the gap up to the root of b. A negative
    // b is raised to 0 for the root.
    const Wide reach =
        s < kOne / 2 ? b - ((b * b) >> 15) : Wide(std::sqrt(double(float(std::max<Wide>(b, 0) * kOne)))) - b;
    return b + (((2 * s - kFull) * reach) >> 15);
}

constexpr Wide m_vivid_light(Wide b, Wide s)
{
    if (s < kOne / 2)
        return kFull - (((kFull - b) * s) >> 14);
    return b * (kOne / 2) / std::max<Wide>(kOne - s, 1);
}

constexpr Wide m_linear_light(Wide b, Wide s)
{
    return b + 2 * s - kFull;
}

constexpr Wide m_pin_light(Wide b, Wide s)
{
    return 2 * s < b ? 2 * s : std::max(b, 2 * s - kOne);
}

constexpr Wide m_hard_mix(Wide b, Wide s)
{
    return b + s < kFull ? 0 : kFull;
}

constexpr Wide m_difference(Wide b, Wide s)
{
    return b < s ? s - b : b - s;
}

constexpr Wide m_exclude(Wide b, Wide s)
{
    return b + s - ((b * s) >> 14);
}

} // namespace prmerge_hpp
} // namespace effects::pr
