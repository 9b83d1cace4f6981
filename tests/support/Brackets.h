#pragma once

#include <opencv2/core/mat.hpp>

#include <vector>

/// A made-up scene and a camera to photograph it with.
namespace test {

/// Linear BGR light over about twelve stops, dark on the left and bright on the right, with plenty of corners.
cv::Mat3f wideScene(int width, int height);

/// An sRGB photograph of `depth` CV_8U or CV_16U, in which light of 2^-stops is white.
cv::Mat photograph(const cv::Mat3f& scene, double stops, int depth = CV_8U);

/// What sets a real camera's picture apart from `photograph`.
struct SCamera
{
    /// How much of an S-curve lies on top of sRGB, from 0 to 1.
    float contrast = 0.6F;
    /// 1 is a small sensor in daylight, with about 2 levels of noise in the shadows; 4 is the same at dusk.
    float noise = 1;
    /// With colour at half the resolution. 0 leaves the picture uncompressed.
    int jpegQuality = 88;
};

/// An 8-bit photograph with a camera's faults. Its noise is the same on every run and differs between exposures.
cv::Mat cameraPicture(const cv::Mat3f& scene, double stops, const SCamera& camera = {});

/// One `cameraPicture` for each exposure, of the scene `moved` by the motion of the same index where there is one.
std::vector<cv::Mat> cameraBrackets(const cv::Mat3f& scene, const std::vector<double>& exposures,
                                    const std::vector<cv::Matx33d>& motions = {}, const SCamera& camera = {});

/// The motion that turns a picture about its middle and then shifts it.
cv::Matx33d shake(cv::Size size, double degrees, cv::Point2d shift);

/// The scene with each point taken to where `motion` puts it, and mirrored at its borders.
cv::Mat3f moved(const cv::Mat3f& scene, const cv::Matx33d& motion);

/// What a camera sees that was turned about the middle and then shifted.
cv::Mat3f shaken(const cv::Mat3f& scene, double degrees, cv::Point2d shift);

} // namespace test
