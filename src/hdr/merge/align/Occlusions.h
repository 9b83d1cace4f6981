#pragma once

#include "hdr/merge/align/Warp.h"

namespace hdr {

/// Beside a near thing the anchor sees background that another bracket does not, and the warp can only stretch what
/// lies around it. Fills those places of `warped` from `parent`, a bracket in register, in the tones of `warped`.
/// Both show `crop`.
void fillOcclusions(cv::Mat& warped, const cv::Mat& parent, const SWarp& warp, const cv::Rect& crop);

} // namespace hdr
