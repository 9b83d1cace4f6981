#pragma once

#include "pixel/Image.h"

class QString;

/// Reading a picture in one call. Any thread may; whatever goes wrong, the result is null.
namespace codec {

/// For our own textures and frames: 8 bits of grey, BGR or BGRA as in the file, without colour conversion.
pixel::UniqueImage readPlainPicture(const QString& path);

/// The camera's own rendering of a RAW file as 8-bit BGR; null when it embedded none.
pixel::UniqueImage readRawPreview(const QString& path);

} // namespace codec
