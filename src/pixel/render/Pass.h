#pragma once

struct IplImage;

namespace pixel {
struct ColorMap;
struct ColorMapDatass;
struct PTransform;
struct Progress_info;
} // namespace pixel

/// The renderer behind ptApplyMap and ptApplyMaps.
namespace pixel::render {

struct SPass
{
    const IplImage* source;      ///< 8-bit or 16-bit BGR, or 8-bit ARGB
    const IplImage* second;      ///< may be null
    IplImage* target;            ///< 8-bit BGR or ARGB
    const PTransform* transform; ///< may be null
    Progress_info* progress;     ///< may be null
};

/// Renders the whole target. `effects` is the map itself when it has the effect library's stages, else null.
/// False when the second source is unlike the first, when there is nothing to read, or when the pass was stopped.
bool run(const SPass& pass, const ColorMap& map, const ColorMapDatass* effects);

} // namespace pixel::render
