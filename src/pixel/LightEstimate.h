#pragma once

#include "pixel/WhiteBalance.h"

#include <opencv2/core/mat.hpp>

namespace pixel {

struct SLight
{
    double kelvin = kNeutralKelvin;
    double tint = kNeutralTint;
};

/// The light that an 8-bit or 16-bit BGR picture was taken in, judged by its whites. It lies within the range of the
/// sliders, and is neutral for a picture that is all clipped.
SLight estimateLight(const cv::Mat& picture);

} // namespace pixel
