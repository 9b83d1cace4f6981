#pragma once

#include "codec/metadata/CarriedMetadata.h"

#include <opencv2/core/mat.hpp>

/// One encoder for each format that is written, in a file of its own. Each gives the whole file, or throws. Any thread
/// may call them.
namespace codec {

struct SWriting
{
    /// BGR in 8 bits, or for PNG and TIFF also in 16, in the colours of `profile`.
    cv::Mat pixels;
    QByteArray profile = {};
    const CCarriedMetadata& metadata;
    /// For JPEG, 1 to 100.
    int quality = 100;
};

QByteArray encodeJpeg(const SWriting& writing);
QByteArray encodePng(const SWriting& writing);
QByteArray encodeTiff(const SWriting& writing);
QByteArray encodeBmp(const SWriting& writing);

} // namespace codec
