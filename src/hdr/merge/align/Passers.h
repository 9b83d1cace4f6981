#pragma once

#include "hdr/merge/align/PairViews.h"

namespace hdr {

/// Finds the things that moved by themselves and could not be followed as a whole. Offsets would tear them, and ghost
/// removal needs them in one piece. Gives 0 for their cells, rising to 1 around them.
///
/// The `offsets`, in cells, and the `trust` in them lie on one even grid over the pair. Both pictures show the scene in
/// the area `shown`, in pixels of the pair.
cv::Mat1f withoutPassers(const SPairView& pair, const cv::Rect& shown, const cv::Mat2f& offsets,
                         const cv::Mat1f& trust);

} // namespace hdr
