#pragma once

#include <opencv2/core/mat.hpp>

#include <array>

namespace effects {

/// Red, green and blue in 15 bits, from the top-left corner to the bottom-right one.
using GradientStops = std::array<std::array<int, 3>, 5>;

/// Fades the colours of an 8-bit ARGB picture and lays the gradient over it in soft light.
/// `dst` may be `src`, and keeps its alpha.
void color_gradient(const cv::Mat& src, cv::Mat& dst, const GradientStops& stops);

/// Blue through green and yellow to red.
void colorGradient_gr(const cv::Mat& src, cv::Mat& dst);
/// Blue to yellow.
void colorGradient_by(const cv::Mat& src, cv::Mat& dst);

} // namespace effects
