#pragma once

#include "hdr/merge/align/PairViews.h"

namespace hdr {

/// What is left between two pictures after their homography, when the camera changed its place and near things moved
/// against far ones: how far each point of the fixed picture lies off in the moving one, in pixels of the pair, on an
/// even grid over it. Empty when next to nothing does. Both pictures show the scene in the area `shown`.
cv::Mat2f findParallax(const SPairView& pair, const cv::Rect& shown);

} // namespace hdr
