#pragma once

#include "hdr/Radiance.h"
#include "hdr/merge/MergeData.h"
#include "hdr/merge/PixelNotes.h"

namespace hdr {

/// Combines the brackets into the light of the pixels in `rows`.
void fuseRows(const MergeData& merger, const std::vector<SExposure>& exposures, cv::Range rows, Planes& planes,
              CPixelNotes& notes);

} // namespace hdr
