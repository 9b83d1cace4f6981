#pragma once

#include "codec/Picture.h"

#include <QString>

/// Recognising and decoding picture files. Any thread may call these. A file that is damaged, cut short or absurdly
/// large gives no picture, and nothing but `isRawFile` throws.
namespace codec {

/// By content: many camera files are TIFF files as far as their first bytes go. Throws a `std::exception` when the file
/// has ended the process that was to tell: either answer could open it as something else.
bool isRawFile(const QString& path);

/// Decodes a file. `preview` asks for speed: of a camera file the picture that the camera embedded or, without one, an
/// 8-bit development.
SPicture g_loadFDib(const QString& path, bool preview);

/// A preview that may be decoded at a fraction of its size, though with its longer side no less than `side`.
SPicture loadReducedPreview(const QString& path, int side);

/// The size that the picture of `loadReducedPreview` has in full, from the header alone; empty when there is none.
cv::Size pictureSizeOf(const QString& path);

/// The picture that the camera embedded in a RAW file; none for any other file, and when it embedded none.
SPicture loadEmbeddedPreview(const QString& path);

} // namespace codec
