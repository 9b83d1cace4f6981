#pragma once

#include "pixel/EffectColorMap.h"

#include <array>
#include <cstdint>

namespace pixel::render {

/// Red, green, blue.
using Color = std::array<int, 3>;

/// A sixth of the hue circle, starting from red, with the channels that are largest, middle and smallest in it.
/// The middle channel rises with hue in the even sextants and falls in the odd ones.
struct SSextant
{
    int index;
    int max;
    int mid;
    int min;
};

const SSextant& sextantOf(const Color& color);

/// Turns a colour on the hue hexagon, which keeps its largest and smallest value. `hue` is in tenths of a degree.
Color rotated(const Color& color, int hue);

/// Reads tables of twelve hue sectors at the hue of one colour, which must not be grey.
class CSectorReader
{
public:
    explicit CSectorReader(const Color& color);

    int operator()(const ColorMapDatass::Sectors& table) const;

private:
    int m_from = 0;
    int m_to = 0;
    std::int64_t m_distance = 0;
    std::int64_t m_span = 1;
};

} // namespace pixel::render
