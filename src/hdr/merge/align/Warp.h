#pragma once

#include <opencv2/core/mat.hpp>

namespace hdr {

/// How a bracket is brought into register with the anchor, the bracket that stays as it is.
struct SWarp
{
    /// Of the bracket and the anchor.
    cv::Size size;
    /// From the bracket to the anchor.
    cv::Matx33d motion = cv::Matx33d::eye();
    /// How far each point of the anchor lies off after that, in pixels, on an even grid over it. May be empty.
    cv::Mat2f parallax = {};

    /// The upright rectangle of the anchor that the bracket covers.
    [[nodiscard]] cv::Rect coveredArea() const;

    /// That part of the warped picture; its own pixels when there is nothing to do.
    [[nodiscard]] cv::Mat apply(const cv::Mat& picture, const cv::Rect& crop) const;

    /// The values of an even grid over the anchor, for each pixel of an area of it.
    [[nodiscard]] cv::Mat spread(const cv::Mat& grid, const cv::Rect& area) const;

    /// The same warp for copies of another size.
    [[nodiscard]] SWarp resized(cv::Size newSize) const;
};

} // namespace hdr
