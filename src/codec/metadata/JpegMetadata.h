#pragma once

#include "codec/metadata/JpegSegments.h"
#include "codec/metadata/Metadata.h"

namespace codec {

/// From the segments that come before the pixels.
SMetadata jpegMetadata(const std::vector<SJpegSegment>& segments);

} // namespace codec
