#pragma once

#include "pixel/render/Run.h"

#include <vector>

namespace pixel {
struct ColorMap;
struct ColorMapDatass;
} // namespace pixel

namespace pixel::render {

/// The last stage. It takes a pixel apart into luminance and colour differences, applies the master table to the
/// one and saturation to the others, and puts them together inside the range 0 to 1 without changing the hue.
/// Then it turns the hue, if the map asks for that.
class CColorStage
{
public:
    /// Refers to both maps. `effects` is the map itself when it has hue sectors, else null.
    CColorStage(const ColorMap& map, const ColorMapDatass* effects);

    void operator()(SRun& run) const;

private:
    /// What becomes of the pixels of one luminance.
    struct SResponse
    {
        int luminance;
        int chromaScale; ///< 15-bit
    };

    SResponse toneResponse(int luminance) const;
    void applySaturation(SRun& run) const;
    void applyTone(SRun& run) const;
    void applySectors(SRun& run) const;
    void turnHue(SRun& run) const;

    const ColorMap& m_map;
    const ColorMapDatass* m_sectors;
    std::vector<SResponse> m_responses; ///< by luminance, from 0 to 1, when the master table is in use
};

} // namespace pixel::render
