/*
 * Converts a colour to hue, saturation and value and back in whole numbers, and filters it by
 * saturation or lightness. The usual path is RGB2HSV, SAdjFilter, HSV2RGB. Hue is a sector from 0
 * to 5 times 4096 plus the position within it, and this layout is shared by both conversions and
 * by the table of changes.
 */
#pragma once

#include "effects/pipeline/Types.h"

#include <algorithm>

/// Conversions and filters of a single colour.
namespace effects::pr {
inline namespace prconvert_hpp {

inline constexpr int kSector = 0x1000;

/// No channel may be negative.
constexpr PRHSV RGB2HSV(const PRColor& color)
{
    const auto [r, g, b] = color;
    const auto inSector = [](int sector, int rise, int largest, int smallest) {
        // The branches call this with unequal channels, so chroma is above 0, and so is the
        // largest channel as none is negative. The colour 300, 200, 100 gives hue 2048, saturation
        // 21845 and value 300.
        const int chroma = largest - smallest;
        return PRHSV{sector * kSector + rise * kSector / chroma, int(unsigned(chroma) * kOne / largest), largest};
    };
    if (g < b) {
        if (g > r)
            return inSector(3, b - g, b, r);
        return b > r ? inSector(4, r - g, b, g) : inSector(5, r - b, r, g);
    }
    if (r > g)
        return inSector(0, g - b, r, b);
    if (r > b)
        return inSector(1, g - r, g, b);
    // Equal channels are caught here, before any division by a chroma of 0.
    return g > r ? inSector(2, b - r, g, r) : PRHSV{0, 0, r};
}

constexpr PRColor HSV2RGB(const PRHSV& hsv)
{
    const int v = hsv.v;
    // Truncation can cost a unit: 300, 200, 100 comes back as 300, 200, 101.
    const int chroma = int((int64_t(hsv.s) * v) >> 15);
    const int rise = ((hsv.h & (kSector - 1)) * chroma) >> 12;
    const int least = v - chroma;
    switch (hsv.h >> 12) {
    case 0:
        return {v, least + rise, least};
    case 1:
        return {v - rise, v, least};
    case 2:
        return {least, v, least + rise};
    case 3:
        return {least, v - rise, v};
    case 4:
        return {least + rise, least, v};
    default:
        return {v, least, v - rise};
    }
}

/// A change of saturation at red, yellow, green, cyan, blue and magenta: 0 keeps it, -32768 removes it.
struct HSVAdjParam
{
    std::array<int, 6> change;

    static constexpr HSVAdjParam uniform(int value) { return {{value, value, value, value, value, value}}; }

    constexpr int get_param(int hue) const
    {
        // Interpolates between neighbouring hues, and from magenta back to red in sector 5.
        // Halfway from a red of 9830 to a yellow of 11468, at hue 2048, the change is 10649.
        const unsigned sector = std::min(unsigned(hue >> 12), 5u);
        const int from = change[sector];
        const int to = change[sector == 5 ? 0 : sector + 1];
        return from + (((to - from) * (hue & (kSector - 1))) >> 12);
    }
};

constexpr PRHSV SAdjFilter(PRHSV hsv, const HSVAdjParam& param)
{
    // The cap keeps chroma from exceeding the value, which would make the smallest channel
    // negative: 24576 raised by half is 36864 and is cut to 32768.
    hsv.s = int(std::min<int64_t>((int64_t(kOne + param.get_param(hsv.h)) * hsv.s) >> 15, kOne));
    return hsv;
}

constexpr int twiceLightness(const PRColor& color)
{
    return std::max({color.r, color.g, color.b}) + std::min({color.r, color.g, color.b});
}

/// The colour's lightness, with the midtones tinted yellow-green.
constexpr PRColor BrightFilter(const PRColor& color)
{
    constexpr int kWhite = 255 << 7;
    const int sum = twiceLightness(color);
    const int lightness = sum >> 1;
    // The tint is 15 percent of the distance to black or white, so it fades out at both ends. A
    // lightness of 8000 gives 8000, 9200, 6800.
    const float tint = 0.15f * float(unsigned(sum) <= unsigned(kFull) ? lightness : kWhite - lightness);
    return {lightness, int(float(lightness) + tint), int(float(lightness) - tint)};
}

/// Keeps `amount` of the saturation and all of the lightness.
constexpr PRColor SaturateAdobeFilter(const PRColor& color, int amount)
{
    const int luma = int(0.299f * float(color.r) + 0.587f * float(color.g) + 0.114f * float(color.b));
    const PRColor faded = mix(PRColor{luma, luma, luma}, color, amount);
    // Mixing towards the luma shifts the lightness, and the lift puts it back equally in all
    // channels. With amount 0, 20000, 10000, 0 becomes a grey of 10000, whatever its luma.
    const int lift = (twiceLightness(color) - twiceLightness(faded)) >> 1;
    return {faded.r + lift, faded.g + lift, faded.b + lift};
}

} // namespace prconvert_hpp
} // namespace effects::pr
