#pragma once

#include "codec/Bitmap.h"

#include <functional>

class QString;

namespace codec {

/// The first picture of a TIFF file, upright and with its profile, but without metadata. Null when its layout is not
/// one that we know, when it is damaged, and when `isPlausible` refuses its size. FreeImage is not asked, because it
/// hands out a wrong picture for many valid layouts and for damaged strips.
Bitmap readTiff(const QString& path, const std::function<bool(cv::Size)>& isPlausible);

/// LibRaw takes most uncompressed TIFF files that name a camera for camera files. This tells a finished picture with
/// a TIFF's suffix from the few cameras' own files of that suffix, which start with a small preview.
bool isFinishedTiff(const QString& path);

} // namespace codec
