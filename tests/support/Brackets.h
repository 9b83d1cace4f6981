#pragma once

#include <opencv2/core/mat.hpp>

/// A made-up scene and a camera to photograph it with.
namespace test {

/// Linear BGR light over about twelve stops, dark on the left and bright on the right, with plenty of corners.
cv::Mat3f wideScene(int width, int height);

/// An sRGB photograph of `depth` CV_8U or CV_16U, in which light of 2^-stops is white.
cv::Mat photograph(const cv::Mat3f& scene, double stops, int depth = CV_8U);

/// What a camera sees that was turned about the middle and then shifted.
cv::Mat3f shaken(const cv::Mat3f& scene, double degrees, cv::Point2d shift);

} // namespace test
