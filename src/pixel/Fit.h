#pragma once

#include <opencv2/core/types.hpp>

namespace pixel {

enum class ERounding { Nearest, Down };

/// The largest size of the picture's proportions that fits in the box, enlarging if need be. The scale is worked
/// out in single precision. No side is less than 1, however thin the picture.
cv::Size fitInside(cv::Size picture, cv::Size box, ERounding rounding = ERounding::Nearest);

} // namespace pixel
