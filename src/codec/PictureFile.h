#pragma once

#include "codec/Bitmap.h"

#include <QString>

/// Recognising and decoding picture files. Any thread may call these; none of them throws, and a file that is
/// damaged, cut short or absurdly large gives null.
namespace codec {

/// By content: many camera files are TIFF files as far as their first bytes go.
bool isRawFile(const QString& path);

/// Decodes a file, turned upright. `preview` asks for speed: a rougher JPEG decode, and of a camera
/// file the picture that the camera embedded or, without one, an 8-bit development.
Bitmap g_loadFDib(const QString& path, bool preview);

struct SPreview
{
    Bitmap bitmap;
    /// What the bitmap's size would be without the reduction.
    cv::Size fullSize;
};

/// A preview that may be decoded at a fraction of its size, though with its longer side no less than `side`.
SPreview loadReducedPreview(const QString& path, int side);

/// The picture that the camera embedded in a RAW file; null for any other file, and when it embedded none.
Bitmap loadEmbeddedPreview(const QString& path);

} // namespace codec
