#pragma once

#include "codec/ExifInfo.h"

struct FIBITMAP;

/// The summary of a bitmap's EXIF data that the user is shown.
namespace codec {

/// Fills the fields whose tags the bitmap has, and leaves the others.
void readExif(FIBITMAP* bitmap, SExifInfo& info);

/// Turns a fraction with unwieldy terms, such as "3333/100000 sec", into a decimal.
QString readableExposure(const QString& text);

} // namespace codec
