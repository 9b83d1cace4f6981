#pragma once

#include "codec/ExifInfo.h"
#include "pixel/Image.h"

#include <QByteArray>

#include <memory>
#include <optional>

class LibRaw;

/// What a camera file tells before it is developed in full. Any thread may ask.
namespace codec {

/// A decoder that has read the file's header; null when it is no camera file, or far too short for its sensor.
std::unique_ptr<LibRaw> openRawFile(const QString& path);

/// Also true of a file that has lost most of its sensor's data.
bool isCameraFile(const QString& path);

/// Upright; nothing when the file cannot be developed.
std::optional<cv::Size> developedSizeOf(const QString& path);

/// The camera's own rendering, in one of two forms; both are empty when the file has none.
struct SEmbeddedPreview
{
    /// A whole file, always with an EXIF segment.
    QByteArray jpeg = {};
    /// Upright 8-bit BGR.
    cv::Mat pixels = {};
    /// What the file tells without its preview.
    SExifInfo facts = {};
};

SEmbeddedPreview embeddedPreviewOf(const QString& path);

/// Whether an embedded picture is made for a camera's own screen, and too small to stand for the photograph.
bool isThumbnail(cv::Size embedded);

/// For a file without a preview: upright 8-bit sRGB, in BGR order, with the camera's white balance and exposure, so
/// that it looks as the full development will. Half the size takes a fraction of the time. Null when the file cannot
/// be developed.
pixel::UniqueImage developPreview(const QString& path, bool halfSize);

/// Upright and in full, in 16-bit BGR: linear light with sRGB's colours and the camera's white balance. Null when the
/// file cannot be developed.
pixel::UniqueImage developLinear(const QString& path);

} // namespace codec
