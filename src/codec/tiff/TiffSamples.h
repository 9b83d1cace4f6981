#pragma once

#include "codec/tiff/OpenTiff.h"
#include "pixel/Image.h"

namespace codec {

/// A SAMPLEFORMAT value. Samples are unsigned also where the file names no kind, or one that they are too short for.
int kindOfNumbers(TIFF* file);

/// The size of the file's strips or tiles, which are both called blocks here. Empty when they are absurdly large for
/// the picture: decoding a block takes the memory for all of it.
cv::Size tiffBlockSize(TIFF* file, cv::Size picture);

/// The first `channels` samples of each pixel, from strips or tiles, in one plane or several. Unsigned numbers of up
/// to 16 bits keep their values, in 8 or 16 bits; floats of 16, 32 or 64 bits become 32-bit ones. Null for any other
/// kind of number, and when a part of the picture is missing or cannot be decoded.
pixel::UniqueImage readTiffSamples(TIFF* file, cv::Size size, int channels);

} // namespace codec
