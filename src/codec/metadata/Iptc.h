#pragma once

#include "codec/metadata/JpegSegments.h"

/// IPTC data as a JPEG file holds it. It is copied byte by byte, with its character set and each of several authors.
namespace codec {

/// The envelope and the descriptive datasets, without those that hold or measure a picture.
QByteArray iptcOf(const std::vector<SJpegSegment>& segments);

/// As many whole segments as the datasets need.
QByteArray iptcSegments(const QByteArray& datasets);

} // namespace codec
