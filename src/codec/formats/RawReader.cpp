#include "codec/RawFile.h"
#include "codec/formats/Readers.h"
#include "codec/metadata/MetadataReaders.h"

#include <QBuffer>

namespace codec {
namespace {

SPicture pictureOf(const cv::Mat& bgr)
{
    return bgr.empty() ? SPicture() : SPicture(pixel::copyToImage(bgr));
}

} // namespace

SPicture readEmbeddedPreview(const SReading& reading)
{
    SEmbeddedPreview preview = embeddedPreviewOf(reading.path);
    if (preview.jpeg.isEmpty())
        return pictureOf(preview.pixels);
    QBuffer jpeg(&preview.jpeg);
    jpeg.open(QIODevice::ReadOnly);
    return readJpeg({.file = jpeg, .leastSide = reading.leastSide, .sizeOnly = reading.sizeOnly});
}

SPicture readRaw(const SReading& reading)
{
    if (!reading.preview)
        return pictureOf(developLinear(reading.path));
    if (SPicture embedded = readEmbeddedPreview(reading))
        return embedded;
    return pictureOf(developPreview(reading.path));
}

SMetadata readRawMetadata(const SReading& reading)
{
    SEmbeddedPreview preview = embeddedPreviewOf(reading.path);
    QBuffer jpeg(&preview.jpeg);
    jpeg.open(QIODevice::ReadOnly);
    SMetadata metadata = readJpegMetadata({jpeg});
    if (metadata.exif.isEmpty())
        metadata.facts = preview.facts;
    return metadata;
}

} // namespace codec
