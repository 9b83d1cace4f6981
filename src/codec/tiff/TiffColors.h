#pragma once

#include "pixel/Image.h"

#include <tiffio.h>

namespace codec {

/// What the samples of a TIFF file mean: grey or RGB in 8 or 16 bits or as floats, or 8-bit RGB with alpha, as
/// stored and not turned. Null for every colour model and kind of number that is not known to come out right.
pixel::UniqueImage readTiffColors(TIFF* file, cv::Size size);

/// False when `readTiffColors` leaves the colour space that the file's profile describes.
bool keepsItsProfile(TIFF* file);

} // namespace codec
