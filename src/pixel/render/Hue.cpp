#include "pixel/render/Hue.h"

namespace pixel::render {
namespace {

enum EChannel { Red, Green, Blue };

constexpr std::array<SSextant, 6> kSextants{{
    {0, Red, Green, Blue},
    {1, Green, Red, Blue},
    {2, Green, Blue, Red},
    {3, Blue, Green, Red},
    {4, Blue, Red, Green},
    {5, Red, Blue, Green},
}};

constexpr int kSextantAngle = 600;
constexpr int kFullTurn = 6 * kSextantAngle;

} // namespace

const SSextant& sextantOf(const Color& color)
{
    const auto [red, green, blue] = color;
    if (green > blue)
        return kSextants[red > green ? 0 : red > blue ? 1 : 2];
    return kSextants[green > red ? 3 : blue > red ? 4 : 5];
}

Color rotated(const Color& color, int hue)
{
    const SSextant& from = sextantOf(color);
    const int max = color[from.max];
    const int min = color[from.min];
    const int chroma = max - min;
    if (hue == 0 || chroma == 0)
        return color;

    // Work as if the colour lay in the first sextant, of which the odd ones are mirror images.
    const int turn = (from.index % 2 == 0 ? hue : -hue) % kFullTurn + kFullTurn;
    const int angle = ((color[from.mid] - min) * kSextantAngle / chroma + turn) % kFullTurn;
    const SSextant& to = kSextants[angle / kSextantAngle];
    const int rest = angle % kSextantAngle;

    Color turned{};
    turned[to.max] = max;
    turned[to.mid] = min + (to.index % 2 == 0 ? rest : kSextantAngle - rest) * chroma / kSextantAngle;
    turned[to.min] = min;

    Color result{};
    result[from.max] = turned[Red];
    result[from.mid] = turned[Green];
    result[from.min] = turned[Blue];
    return result;
}

CSectorReader::CSectorReader(const Color& color)
{
    const SSextant& sextant = sextantOf(color);
    const std::int64_t chroma = color[sextant.max] - color[sextant.min];
    const std::int64_t rise = color[sextant.mid] - color[sextant.min];
    const std::int64_t along = sextant.index % 2 == 0 ? rise : chroma - rise;

    // A sextant spans two sectors.
    const bool secondHalf = 2 * along > chroma;
    m_from = 2 * sextant.index + (secondHalf ? 1 : 0);
    m_to = (m_from + 1) % ColorMapDatass::kSectors;
    m_distance = 2 * along - (secondHalf ? chroma : 0);
    m_span = chroma;
}

int CSectorReader::operator()(const ColorMapDatass::Sectors& table) const
{
    return table[m_from] + static_cast<int>((table[m_to] - table[m_from]) * m_distance / m_span);
}

} // namespace pixel::render
