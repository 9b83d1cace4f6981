#pragma once

#include <opencv2/core/mat.hpp>

/// The eight ways in which a picture may be stored, by the numbers of the TIFF and EXIF orientation tag.
namespace codec {

inline constexpr int kUpright = 1;

/// The steps that turn a stored picture upright, in this order. These are the bits of LibRaw's `sizes.flip`.
enum EFlip { MirrorColumns = 1, MirrorRows = 2, Transpose = 4 };

/// No step for a number that is none of the eight.
int flipOf(int orientation);

/// May change `stored`.
cv::Mat upright(cv::Mat stored, int flip);

} // namespace codec
