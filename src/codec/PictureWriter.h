#pragma once

#include "codec/ColorTransform.h"
#include "codec/metadata/Metadata.h"
#include "platform/SafeFile.h"

#include <opencv2/core/mat.hpp>

#include <memory>
#include <optional>

class QImage;

/// The one way in which JPEG, PNG, BMP and TIFF files are written. The suffix chooses the format. Any thread may
/// call these; they never throw, and a failure leaves an existing file as it was.
namespace codec {

/// The values of the quality setting.
inline constexpr int kHighQuality = 0;
inline constexpr int kMiddleQuality = 1;
inline constexpr int kLowQuality = 2;

struct SWriteOptions
{
    /// For JPEG.
    int quality = kHighQuality;
    /// For PNG and TIFF.
    bool sixteenBit = false;
    /// Converts from sRGB and embeds the profile, except in a BMP. Without its profile the picture stays as it is.
    std::optional<EColorSpace> colorSpace = {};
    int intent = 0;
    /// Embedded as it stands when no colour space is given.
    QByteArray profile = {};
    /// Of the file that the picture came from; null when none is carried over.
    std::shared_ptr<const SMetadata> metadata = {};
};

/// For 8-bit BGR pictures.
platform::SWriteResult writePicture(const cv::Mat& picture, const QString& path, const SWriteOptions& options = {});

/// For any format; alpha is dropped.
platform::SWriteResult writePicture(const QImage& picture, const QString& path, const SWriteOptions& options = {});

} // namespace codec
