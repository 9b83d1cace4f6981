#pragma once

#include <QByteArray>
#include <opencv2/core/types.hpp>

#include <memory>
#include <optional>

class LibRaw;

/// What a camera file tells without being developed. Any thread may ask.
namespace codec {

/// A decoder that has read the file's header; null when it is no camera file, or far too short for its sensor.
std::unique_ptr<LibRaw> openRawFile(const QString& path);

/// Upright; nothing when the file cannot be developed.
std::optional<cv::Size> developedSizeOf(const QString& path);

/// The camera's preview, always with an EXIF segment; empty when there is none or it is no JPEG.
QByteArray embeddedJpegOf(const QString& path);

} // namespace codec
