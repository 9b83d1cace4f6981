#pragma once

namespace pixel {
struct ColorMapDatass;
}

/// Fixed looks that are composed into an effect colour map.
namespace effects {

/// Two-strip colour processes.
void technicolor1(pixel::ColorMapDatass* map);
void technicolor2(pixel::ColorMapDatass* map);
void technicolor3(pixel::ColorMapDatass* map);

/// Moves every colour, at its own luminance, onto the plane of the two given ones.
void exclude(pixel::ColorMapDatass* map, float r1, float g1, float b1, float r2, float g2, float b2);

/// Curves for single channels.
void ptVintage(pixel::ColorMapDatass* map);
void ptMemo(pixel::ColorMapDatass* map);
void ptLomo(pixel::ColorMapDatass* map);

} // namespace effects
