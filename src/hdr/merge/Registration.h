#pragma once

#include <opencv2/core/mat.hpp>

#include <optional>

namespace hdr {

/// The homography that takes a point of `dark` to the same point of the scene in `bright`, two grey 8-bit exposures
/// of one size. Exactly the identity when the camera did not move; nothing when no plausible match is found.
std::optional<cv::Matx33d> findCameraMotion(const cv::Mat1b& dark, const cv::Mat1b& bright);

cv::Point2d transformed(const cv::Matx33d& homography, cv::Point2d point);

} // namespace hdr
