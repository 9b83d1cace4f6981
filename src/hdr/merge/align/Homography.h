#pragma once

#include <opencv2/core.hpp>

#include <array>

namespace hdr {

inline cv::Point2d transformed(const cv::Matx33d& homography, cv::Point2d point)
{
    const cv::Vec3d mapped = homography * cv::Vec3d(point.x, point.y, 1);
    return {mapped[0] / mapped[2], mapped[1] / mapped[2]};
}

inline bool isStill(const cv::Matx33d& motion)
{
    return motion == cv::Matx33d::eye();
}

/// Takes a pixel of a picture to its place in a resized copy.
inline cv::Matx33d resizing(cv::Size from, cv::Size to)
{
    const double x = double(to.width) / from.width;
    const double y = double(to.height) / from.height;
    return {x, 0, (x - 1) / 2, 0, y, (y - 1) / 2, 0, 0, 1};
}

/// The same motion in the coordinates that `change` leads to.
inline cv::Matx33d seenThrough(const cv::Matx33d& change, const cv::Matx33d& motion)
{
    return isStill(motion) ? motion : change * motion * change.inv();
}

/// Clockwise from the top left.
inline std::array<cv::Point2d, 4> cornersOf(cv::Size size)
{
    const double right = size.width - 1;
    const double bottom = size.height - 1;
    return {{{0, 0}, {right, 0}, {right, bottom}, {0, bottom}}};
}

inline double furthestMove(const cv::Matx33d& motion, cv::Size size)
{
    double furthest = 0;
    for (const cv::Point2d corner : cornersOf(size))
        furthest = std::max(furthest, cv::norm(transformed(motion, corner) - corner));
    return furthest;
}

} // namespace hdr
