#pragma once

#include <opencv2/core/mat.hpp>

#include <array>

/// A scene's light as a luminance plane and three planes of colour ratios: what a merge leaves and tone mapping reads.
namespace hdr {

/// Blue, green and red, as views of float planes of one size.
using Planes = std::array<cv::Mat1f, 3>;

/// The luminance given to a pixel without light.
inline constexpr float kBlackLuminance = 1e-40F;

struct SLuminanceRange
{
    float maxL = 0;
    float minL = 0;
};

/// Divides the planes by their luminance, which goes to `lum`. A sample that is not a number counts as 0, and an
/// infinite pixel becomes white at the largest finite luminance.
SLuminanceRange splitLuminance(Planes& planes, cv::Mat1f& lum);

struct SOffsetEstimate
{
    /// The larger of the least luminance and the greatest one `range` stops down.
    float floor = 0;
    /// The d for which log(L + d) puts the scene's average at a pleasant brightness.
    float offset = 0;
};

/// Only reads the plane, which other threads may share; values below the floor count as the floor.
SOffsetEstimate bestGuessOffset(double range, SLuminanceRange extremes, const cv::Mat1f& lum);

} // namespace hdr
