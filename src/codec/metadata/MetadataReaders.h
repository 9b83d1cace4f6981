#pragma once

#include "codec/formats/Readers.h"
#include "codec/metadata/Metadata.h"

/// What each format says about its picture. They throw on files that they cannot read.
namespace codec {

SMetadata readJpegMetadata(const SReading& reading);
SMetadata readPngMetadata(const SReading& reading);
SMetadata readBmpMetadata(const SReading& reading);
SMetadata readGifMetadata(const SReading& reading);
SMetadata readTiffMetadata(const SReading& reading);
SMetadata readRawMetadata(const SReading& reading);

} // namespace codec
