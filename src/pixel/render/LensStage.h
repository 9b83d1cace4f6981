#pragma once

#include "pixel/render/Geometry.h"
#include "pixel/render/Run.h"

namespace pixel::render {

/// Brightens or darkens towards the corners of the whole picture, by a share of the (1 + r²)² law of a lens.
class CLensStage
{
public:
    CLensStage(int amount, int midpoint, const SGeometry& geometry);

    void operator()(SRun& run) const;

private:
    /// 15-bit, at a squared distance from the centre in pixels.
    std::int64_t gainAt(std::int64_t distanceSquared) const;

    SGeometry m_geometry;
    bool m_brightens;
    std::int64_t m_strength; ///< of 256
    std::int64_t m_radiusSquared = 1;
    std::int64_t m_reciprocal = 0; ///< 2^30 / radius², or 0 when that is too coarse to use
};

} // namespace pixel::render
