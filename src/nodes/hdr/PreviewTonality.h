#pragma once

#include "pixel/Image.h"

namespace ZOR {

/// Converts a 16-bit BGR picture to 8 bits with the distribution of tones of an 8-bit BGR `preview`, so that a RAW
/// file first looks as it did on the camera. Black bars around the preview do not count. Without a preview the samples
/// are only scaled.
pixel::UniqueImage withPreviewTonality(const IplImage* picture, const IplImage* preview);

} // namespace ZOR
