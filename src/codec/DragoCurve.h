#pragma once

#include "pixel/Image.h"

namespace codec {

/// An 8-bit impression of a float BGR picture of finite samples, by Drago's adaptive logarithm. Negative ones count
/// as 0. Throws when memory runs out.
pixel::UniqueImage dragoToneMapped(const cv::Mat& picture);

} // namespace codec
