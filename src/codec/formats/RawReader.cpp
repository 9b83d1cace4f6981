/*
 * Reads camera files, either developed in full or as a quick preview. A preview is taken from the
 * embedded picture unless that is missing, damaged or only a thumbnail; then the file is
 * developed, and the thumbnail remains the last resort.
 */
#include "codec/RawFile.h"
#include "codec/formats/Readers.h"
#include "codec/metadata/MetadataReaders.h"

#include <QBuffer>

namespace codec {
namespace {

/// None when it is damaged. One whose size alone is wanted has no pixels.
SPicture embeddedPicture(const SReading& reading)
try {
    return readEmbeddedPreview(reading);
} catch (const SReaderLost&) {
    // Not a matter of a damaged preview, so it must not lead to the fallback.
    throw;
} catch (const SDeclaredSize& declared) {
    SPicture picture;
    picture.fullSize = declared.size;
    return picture;
} catch (const std::exception&) {
    return {};
}

SPicture developedPicture(const SReading& reading)
{
    const cv::Size size = reading.cameraFile->developedSize().value_or(cv::Size());
    // For 6000 by 4000 pixels, a least side of 2000 allows half size, as 3000 suffices; 4000 does
    // not. An unknown size counts as 0 and rules it out.
    const bool halfSize = reading.leastSide > 0 && std::max(size.width, size.height) / 2 >= reading.leastSide;
    SPicture picture(reading.sizeOnly ? nullptr : reading.cameraFile->developPreview(halfSize));
    // The pixels are absent or halved here, so the true size has to be given separately.
    if (reading.sizeOnly || (picture && halfSize))
        picture.fullSize = size;
    return picture;
}

} // namespace

SPicture readEmbeddedPreview(const SReading& reading)
{
    SEmbeddedPreview preview = reading.cameraFile->embeddedPreview();
    if (preview.jpeg.isEmpty())
        return preview.pixels.empty() ? SPicture() : SPicture(pixel::copyToImage(preview.pixels));
    QBuffer jpeg(&preview.jpeg);
    jpeg.open(QIODevice::ReadOnly);
    return readJpeg({.file = jpeg, .leastSide = reading.leastSide, .sizeOnly = reading.sizeOnly});
}

SPicture readRaw(const SReading& reading)
{
    if (!reading.preview)
        return SPicture(reading.cameraFile->developLinear());
    SPicture embedded = embeddedPicture(reading);
    if (!isThumbnail(embedded.fullSize))
        return embedded;
    SPicture developed = developedPicture(reading);
    return developed.fullSize.empty() ? std::move(embedded) : std::move(developed);
}

SMetadata readRawMetadata(const SReading& reading)
{
    SEmbeddedPreview preview = reading.cameraFile->embeddedPreview();
    QBuffer jpeg(&preview.jpeg);
    jpeg.open(QIODevice::ReadOnly);
    SMetadata metadata = readJpegMetadata({jpeg});
    // An embedded JPEG without EXIF data says nothing of the exposure, so the facts delivered
    // along with the preview stand in.
    if (metadata.exif.isEmpty())
        metadata.facts = preview.facts;
    return metadata;
}

} // namespace codec
