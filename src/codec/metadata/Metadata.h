#pragma once

#include "codec/ExifInfo.h"
#include "codec/Orientation.h"

#include <QByteArray>
#include <opencv2/core/types.hpp>

#include <map>

namespace codec {

/// The keyword of a JPEG's comment.
inline constexpr const char* kCommentKey = "Comment";

/// What a picture file says about its picture. It is read once, when the picture is opened, and stays with it, so that
/// an export asks nothing of a file that may be another one by then. What a file lacks is empty.
struct SMetadata
{
    SExifInfo facts = {};

    /// As the pixels are stored.
    int orientation = kUpright;
    cv::Size size = {};
    cv::Size dotsPerMeter = {};

    /// A whole segment of a JPEG file or of a camera file's JPEG preview.
    QByteArray exif = {};
    /// In UTF-8.
    QByteArray xmp = {};
    /// The datasets of a JPEG that may be passed on.
    QByteArray iptc = {};
    /// By keyword.
    std::map<QByteArray, QByteArray> comments = {};
};

/// In meters.
inline constexpr double kInch = 0.0254;
inline constexpr double kCentimeter = 0.01;

int dotsPerMeterOf(double dots, double unit);

/// Any thread may call this. What cannot be read is empty. Only for a camera file whose reader is lost it throws, a
/// `std::exception`: an export would lack what the file may well have.
SMetadata loadMetadata(const QString& path);

} // namespace codec
