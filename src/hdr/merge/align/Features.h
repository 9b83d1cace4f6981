#pragma once

#include "hdr/merge/align/PairViews.h"

#include <optional>

namespace hdr {

/// The motion from the fixed picture to the moving one, to within a few pixels however large it is, by the features
/// that they share. Nothing when too few of them agree.
std::optional<cv::Matx33d> motionOfFeatures(const SPairView& pair);

} // namespace hdr
