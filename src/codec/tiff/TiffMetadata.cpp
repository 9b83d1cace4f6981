/*
 * Gathers the descriptive facts of a TIFF's first picture through a handle of its own, without
 * decoding pixels. `readTiffMetadata` takes all it needs from the main directory first and calls
 * `readExposure` last, because libtiff holds one directory at a time and the tags read before
 * would no longer be there.
 */
#include "codec/metadata/ExifFacts.h"
#include "codec/metadata/MetadataReaders.h"
#include "codec/tiff/OpenTiff.h"

#include <optional>

namespace codec {
namespace {

QString textOf(TIFF* file, uint32_t tag)
{
    const char* text = nullptr;
    return TIFFGetField(file, tag, &text) && text ? decodedText(text) : QString();
}

cv::Size dotsPerMeterOf(TIFF* file)
{
    constexpr float kUsual = 300;
    const bool metric = tiffField<uint16_t>(file, TIFFTAG_RESOLUTIONUNIT) == RESUNIT_CENTIMETER;
    const auto density = [&](uint32_t tag) {
        // A missing density counts as 300, and any unit but the centimetre as the inch. The
        // qualified name is needed because the function around it hides the one in `codec`.
        return codec::dotsPerMeterOf(tiffField<float>(file, tag, kUsual), metric ? kCentimeter : kInch);
    };
    return {density(TIFFTAG_XRESOLUTION), density(TIFFTAG_YRESOLUTION)};
}

/// Leaves the main directory.
void readExposure(TIFF* file, SExifInfo& facts)
{
    toff_t directory = 0;
    if (!TIFFGetField(file, TIFFTAG_EXIFIFD, &directory) || !TIFFReadEXIFDirectory(file, directory))
        return;
    const auto number = [&](uint32_t tag) -> std::optional<float> {
        float value = 0;
        return TIFFGetField(file, tag, &value) ? std::optional(value) : std::nullopt;
    };
    if (const auto seconds = number(EXIFTAG_EXPOSURETIME))
        facts.exposureTime = exposureText(fractionOf(*seconds));
    if (const auto aperture = number(EXIFTAG_FNUMBER))
        facts.fNumber = apertureText(*aperture);
    if (const auto length = number(EXIFTAG_FOCALLENGTH))
        facts.focalLength = focalLengthText(*length);
    uint16_t count = 0;
    const uint16_t* speeds = nullptr;
    // This tag is a list, handed out as a count and a pointer into libtiff's memory; the first
    // speed is taken.
    if (TIFFGetField(file, EXIFTAG_ISOSPEEDRATINGS, &count, &speeds) && count > 0)
        facts.iso = QString::number(speeds[0]);
}

} // namespace

SMetadata readTiffMetadata(const SReading& reading)
{
    const Tiff owner = openTiff(reading.path);
    TIFF* file = owner.get();
    if (!file)
        return {};
    // The comma between make and model stays even when both are missing.
    SMetadata metadata{.facts = {.camera = textOf(file, TIFFTAG_MAKE) + ',' + textOf(file, TIFFTAG_MODEL),
                                 .dateTime = textOf(file, TIFFTAG_DATETIME),
                                 .artist = textOf(file, TIFFTAG_ARTIST)},
                       .orientation = tiffField<uint16_t>(file, TIFFTAG_ORIENTATION),
                       .size = declaredSize(file),
                       .dotsPerMeter = dotsPerMeterOf(file)};
    uint32_t length = 0;
    const char* xmp = nullptr;
    // The packet comes with a length and belongs to libtiff, so it is copied before the directory
    // changes.
    if (TIFFGetField(file, TIFFTAG_XMLPACKET, &length, &xmp))
        metadata.xmp = QByteArray(xmp, length);
    readExposure(file, metadata.facts);
    return metadata;
}

} // namespace codec
