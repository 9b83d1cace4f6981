#pragma once

#include <opencv2/core/mat.hpp>

#include <array>
#include <memory>

/// A second tilt-shift, which blurs with the shape of a lens aperture. Every `dst` and `mask` is 8-bit and of the
/// pyramid's size; the picture is sharp up to the distance `inner` and fully blurred from `outer`. No page
/// offers it.
namespace effects {

/// An 8-bit BGR picture, and copies blurred with a quarter, half and all of the radius.
struct SAperturePyramid
{
    std::array<cv::Mat, 4> levels;
};

/// The green channel of `kernel` is the aperture; `radius` is a fraction of the picture's shorter side.
std::unique_ptr<SAperturePyramid> shift_ap_start(const cv::Mat& src, const cv::Mat& kernel, float radius);

inline void shift_ap_end(std::unique_ptr<SAperturePyramid>& pyramid)
{
    pyramid.reset();
}

/// Sharp along a line. Points that coincide blur nothing.
void shift_ap_line(const SAperturePyramid& pyramid, cv::Mat& dst, int x1, int y1, int x2, int y2, int inner, int outer);
void shift_ap_round(const SAperturePyramid& pyramid, cv::Mat& dst, int cx, int cy, int inner, int outer);
/// Blurs by the mask's grey, green or alpha, for one, three or four channels; 255 gives half the radius.
void shift_ap_alpha(const SAperturePyramid& pyramid, cv::Mat& dst, const cv::Mat& mask);
void shift_ap_blur(const SAperturePyramid& pyramid, cv::Mat& dst);

/// One blur of that kind, which returns the width of its kernel. A kernel without green blurs nothing.
int lb(const cv::Mat& src, cv::Mat& dst, const cv::Mat& kernel, float fraction);

} // namespace effects
