#pragma once

#include <opencv2/core/mat.hpp>

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace effects {

/// A picture in 16-bit linear light, and up to eight copies of it, each reduced by half again. The copies are kept
/// expanded to the full height, so that a render interpolates along rows only. Renders never change it.
struct ShiftData
{
    static constexpr size_t kMostLevels = 9;

    /// Of the samples before, at, after and two after a point; they add up to 65536.
    using Weights = std::array<uint32_t, 4>;

    /// The cubic B-spline, for a point at each 256th of the way to the next sample.
    std::array<Weights, 256> kernel;
    std::vector<cv::Mat> levels;
    /// A picture that is no higher than 1 / blur is hardly blurred. This is the height that counts for that: the
    /// picture's own, unless the owner knows it to be a view of another.
    float height = 0;
};

/// Builds the pyramid of an 8-bit BGR picture.
std::unique_ptr<ShiftData> shift_start(const cv::Mat& src);

inline void shift_end(std::unique_ptr<ShiftData>& pyramid)
{
    pyramid.reset();
}

/// Continues a row or column of `count` samples, two or more, as its mirror image.
constexpr int mirrored(int index, int count)
{
    return index < 0 ? -1 - index : index < count ? index : 2 * count - 1 - index;
}

} // namespace effects
