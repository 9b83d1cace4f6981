#pragma once

#include "pixel/LensLaw.h"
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
    SGeometry m_geometry;
    CLensLaw m_law;
};

} // namespace pixel::render
