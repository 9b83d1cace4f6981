#pragma once

#include <opencv2/core/mat.hpp>
#include <tiffio.h>

namespace codec {

/// A tag of one number, or what the format says in its absence, or else `otherwise`.
template <typename Number>
Number tiffField(TIFF* file, uint32_t tag, Number otherwise = 0)
{
    Number value = otherwise;
    return TIFFGetFieldDefaulted(file, tag, &value) ? value : otherwise;
}

/// A SAMPLEFORMAT value. Samples are unsigned also where the file names no kind, or one that they are too short for.
int kindOfNumbers(TIFF* file);

/// The first `channels` samples of each pixel, from strips or tiles, in one plane or several. Unsigned numbers of up
/// to 16 bits keep their values, in 8 or 16 bits; floats of 16, 32 or 64 bits become 32-bit ones. Empty for any other
/// kind of number, and when a part of the picture is missing or cannot be decoded.
cv::Mat readTiffSamples(TIFF* file, cv::Size size, int channels);

} // namespace codec
