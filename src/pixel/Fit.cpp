/*
 * Sizes a picture to a box by the smaller of the two side ratios, so neither side outgrows it.
 */
#include "pixel/Fit.h"

#include "pixel/FixedPoint.h"

#include <algorithm>

namespace pixel {

cv::Size fitInside(cv::Size picture, cv::Size box, ERounding rounding)
{
    const float scale = std::min(static_cast<float>(box.width) / static_cast<float>(picture.width),
                                 static_cast<float>(box.height) / static_cast<float>(picture.height));
    // A scaled side of 66.7 becomes 67 with the bias and 66 without.
    const double bias = rounding == ERounding::Nearest ? 0.5 : 0.0;
    const auto scaled = [=](int side) { return std::max(1, truncated(static_cast<float>(side) * scale + bias)); };
    return {scaled(picture.width), scaled(picture.height)};
}

} // namespace pixel
