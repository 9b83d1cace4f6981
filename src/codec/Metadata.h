#pragma once

#include "codec/ExifInfo.h"

struct FIBITMAP;

/// Reading and copying the EXIF, IPTC and XMP data of bitmaps.
namespace codec {

/// Fills the fields whose tags the bitmap has, and leaves the others.
void readExif(FIBITMAP* bitmap, SExifInfo& info);

/// Turns a fraction with unwieldy terms, such as "3333/100000 sec", into a decimal.
QString readableExposure(const QString& text);

/// Whether the orientation tag asks for a quarter turn.
bool isStoredSideways(FIBITMAP* bitmap);

/// Copies all metadata onto an edited, upright picture, without what only held for the stored pixels.
void copyMetadata(FIBITMAP* source, FIBITMAP* target);

} // namespace codec
