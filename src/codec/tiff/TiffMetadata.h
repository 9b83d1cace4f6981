#pragma once

#include "codec/metadata/Metadata.h"

namespace codec {

/// Of the first picture of a TIFF file, whatever its layout.
SMetadata readTiffMetadata(const QString& path);

} // namespace codec
