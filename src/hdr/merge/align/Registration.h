#pragma once

#include "hdr/merge/align/Homography.h"

#include <optional>

namespace hdr {

/// The homography that takes a point of `dark` to the same point of the scene in `bright`, two exposures of one size.
/// Exactly the identity when the camera did not move; nothing when no plausible match is found.
std::optional<cv::Matx33d> findCameraMotion(const cv::Mat& dark, const cv::Mat& bright);

} // namespace hdr
