#pragma once

#include <opencv2/core/mat.hpp>

#include <vector>

namespace hdr {

/// Two exposures of one size as grey pictures that look alike.
struct SPairView
{
    cv::Mat1f fixed;
    cv::Mat1f moving;

    [[nodiscard]] int longSide() const { return std::max(fixed.cols, fixed.rows); }
};

/// The 8-bit copy of a bracket on which motions are measured.
cv::Mat workingCopy(const cv::Mat& picture);

/// Of two working copies. The darker takes the tones of the brighter, so that both lack what either has lost.
/// The tones are learnt from what both show, given the motion from the fixed one to the moving one.
SPairView matchTones(const cv::Mat& fixed, const cv::Mat& moving, const cv::Matx33d& motion = cv::Matx33d::eye());

/// The fine detail of a pair, without its noise and its shading: first at its own size, then halved again and again
/// while the longer side keeps `leastSide` pixels. Pixel x of one level lies at 2x in the level before.
std::vector<SPairView> detailPyramid(SPairView pair, int leastSide);

} // namespace hdr
