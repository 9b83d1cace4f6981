#pragma once

#include <opencv2/core/types.hpp>
#include <tiffio.h>

#include <memory>

class QBuffer;
class QString;

namespace codec {

using Tiff = std::unique_ptr<TIFF, decltype(&TIFFClose)>;

/// At its first picture; null for any other file. With `headerOnly`, no picture's tags are read yet.
Tiff openTiff(const QString& path, bool headerOnly = false);

/// A new file, written into memory.
Tiff createTiff(QBuffer& file);

/// A tag of one number, or what the format says in its absence, or else `otherwise`.
template <typename Number>
Number tiffField(TIFF* file, uint32_t tag, Number otherwise = 0)
{
    Number value = otherwise;
    return TIFFGetFieldDefaulted(file, tag, &value) ? value : otherwise;
}

cv::Size declaredSize(TIFF* file);

} // namespace codec
