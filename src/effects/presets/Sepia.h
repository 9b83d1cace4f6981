#pragma once

#include <opencv2/core/mat.hpp>

namespace effects {

/// Tones an 8-bit BGR picture sepia. `dst` may be `src`.
void classic(const cv::Mat& src, cv::Mat& dst);

/// The same in place, for pixels `stride` bytes apart whose red, green and blue start at byte `offset`.
/// `rowGap` bytes lie between one row and the next.
void iphone_sepia_engine(uchar* pixels, int rowGap, int width, int height, int stride, int offset);

} // namespace effects
