#pragma once

#include "pixel/FixedPoint.h"

#include <array>
#include <cstdint>

/// The pixel-pipeline toolkit. Colours are 15-bit fixed point: a byte enters as byte << 7, so white is 32640.
/// Between stages a channel may lie far outside 0 to 1 (the levels of a night photo multiply by up to 255), which
/// is why products are formed in 64 bits.
namespace effects::pr {

inline constexpr int kOne = pixel::kFixedOne;
inline constexpr int kFull = pixel::kFixedMax;

constexpr int percent(int value)
{
    return int(int64_t(value) * kOne / 100);
}

struct PRColor
{
    int r;
    int g;
    int b;

    bool operator==(const PRColor&) const = default;
};

/// The alpha of a blend source scales the opacity of its merge.
struct PRColorA
{
    PRColor color;
    int a;
};

/// Hue runs through six sectors of 0x1000 from red; value is the largest channel.
struct PRHSV
{
    int h;
    int s;
    int v;

    bool operator==(const PRHSV&) const = default;
};

struct PRPoint
{
    int x;
    int y;
};

/// Maps the picture position (X, Y) to the texture position (x + dx X, y + dy Y), in 1/32768 texel.
struct PRVector4
{
    int64_t x;
    int64_t y;
    int64_t dx;
    int64_t dy;
};

/// Rows give red, green and blue; columns weigh them.
using PRColorMat = std::array<int, 9>;

/// The origin of the destination in the whole picture, and the size of the whole picture.
struct PRROI
{
    int x;
    int y;
    int w;
    int h;
};

inline constexpr PRColor kLumaWeights{pixel::kRedWeight, pixel::kGreenWeight, pixel::kBlueWeight};

constexpr int weighted(const PRColor& color, const PRColor& weights)
{
    return int((int64_t(weights.r) * color.r + int64_t(weights.g) * color.g + int64_t(weights.b) * color.b) >> 15);
}

constexpr int PRLuma(const PRColor& color)
{
    return weighted(color, kLumaWeights);
}

/// `weight` of `over` and the rest of `under`, where 1 << bits is all of it.
constexpr int mix(int under, int64_t over, int weight, int bits = 15)
{
    return int(under + (((over - under) * weight) >> bits));
}

constexpr PRColor mix(const PRColor& under, const PRColor& over, int weight, int bits = 15)
{
    return {mix(under.r, over.r, weight, bits), mix(under.g, over.g, weight, bits), mix(under.b, over.b, weight, bits)};
}

template <typename Function>
constexpr PRColor eachChannel(const PRColor& color, Function function)
{
    return {function(color.r), function(color.g), function(color.b)};
}

} // namespace effects::pr
