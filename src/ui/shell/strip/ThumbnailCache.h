#pragma once

#include <QImage>
#include <QString>

/// Ready-made thumbnails in the user's cache folder, preferred to the strip's own where they exist. A file is a
/// big-endian 32-bit width, height and byte count, then blue-green-red rows padded to four bytes.
namespace thumbnail_cache {

QString folder();
QString pathFor(const QString& picturePath);

/// Null when the file is missing or holds fewer bytes than its size needs.
QImage read(const QString& picturePath);

/// Removes every file below the cache folder and keeps the folders. A link is removed, never followed.
void clear();

} // namespace thumbnail_cache
