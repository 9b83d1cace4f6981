/*
 * Computes a radial weight for each pixel and uses it either to mix colours with an edge colour or
 * as their alpha. Distances are measured in the whole picture, so the result does not depend on
 * where a run or the destination begins.
 */
#include "effects/pipeline/Vignetting.h"

#include "platform/Assert.h"

#include <algorithm>

namespace effects::pr {

ColorVignetting::ColorVignetting(PRPoint setting, int bits, const PRROI& roi)
    : m_law(setting.x, setting.y, std::max(roi.w, roi.h)), m_bits(bits), m_centre{roi.w >> 1, roi.h >> 1}
{}

int ColorVignetting::weightAt(int x, int y) const
{
    // Brightening by more than this makes even the darkest level white.
    constexpr int kLargestFactor = 256;
    // 64 bits keep the squares from overflowing.
    const int64_t dx = x - m_centre.x;
    const int64_t dy = y - m_centre.y;
    // The cap is applied before the value is narrowed to int; at 15 bits it is 8388608.
    return int(std::min<int64_t>(m_law.gainAt(dx * dx + dy * dy, m_bits), kLargestFactor << m_bits));
}

Stage ColorVignetting::fadeTo(PRColor edge) const
{
    return [vignette = *this, edge](Run run, PREP& at) {
        const ColorVignetting local = vignette;
        const int y = at.y;
        int x = at.x;
        // A weight of 1 << m_bits keeps the colour and 0 gives `edge`. Larger weights push the
        // colour away from `edge`: with black, twice that weight doubles it.
        for (PRColorA& pixel : run)
            pixel.color = mix(edge, pixel.color, local.weightAt(x++, y), local.m_bits);
    };
}

Stage ColorVignetting::asAlpha() const
{
    // Alpha counts 1 << 15 as opaque, so the weight must have the same scale.
    SOLVANE_ASSERT(m_bits == 15);
    return [vignette = *this](Run run, PREP& at) {
        int x = at.x;
        for (PRColorA& pixel : run)
            pixel.a = vignette.weightAt(x++, at.y);
    };
}

} // namespace effects::pr
