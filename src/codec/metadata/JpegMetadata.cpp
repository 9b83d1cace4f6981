/*
 * Turns the segments of a JPEG into `SMetadata`. `jpegMetadata` goes through them once and picks a
 * reader by marker and signature; the signature is needed because EXIF and XMP share a marker.
 * IPTC is gathered in a pass of its own, as it may be spread over several segments.
 * `readJpegMetadata` does the same for a file.
 */
#include "codec/metadata/JpegMetadata.h"

#include "codec/metadata/ExifBlock.h"
#include "codec/metadata/ExifFacts.h"
#include "codec/metadata/Iptc.h"
#include "codec/metadata/MetadataReaders.h"

#include <QtEndian>

namespace codec {
namespace {

/// Big-endian; 0 beyond the end.
int shortAt(const QByteArray& bytes, qsizetype at)
{
    return at + 2 <= bytes.size() ? qFromBigEndian<quint16>(bytes.constData() + at) : 0;
}

void readJfif(const QByteArray& contents, SMetadata& metadata)
{
    enum EUnit { Inch = 1, Centimeter = 2 };
    // The unit follows the signature and two bytes of version. Any other unit gives just the shape
    // of a pixel, so the density stays empty.
    const int code = contents.size() > 7 ? contents[7] : 0;
    if (code != Inch && code != Centimeter)
        return;
    const double unit = code == Inch ? kInch : kCentimeter;
    // 72 dots to the inch become 72 / 0.0254 = 2834.6, rounded to 2835 to the meter.
    metadata.dotsPerMeter = {dotsPerMeterOf(shortAt(contents, 8), unit), dotsPerMeterOf(shortAt(contents, 10), unit)};
}

void readExif(const QByteArray& segment, SMetadata& metadata)
{
    constexpr quint16 kOrientationTag = 0x0112;
    // The block works on writable bytes, so it gets a copy and the segment is kept as it was read.
    QByteArray bytes = segment;
    const CExifBlock block(bytes);
    // Else it is too damaged to say anything.
    if (!block.holdsFirstDirectory())
        return;
    metadata.exif = segment;
    metadata.facts = factsOf(block);
    if (const std::vector<quint32> orientation = block.numbers(block.firstDirectory(), kOrientationTag);
        !orientation.empty())
        metadata.orientation = int(orientation[0]);
}

} // namespace

SMetadata jpegMetadata(const std::vector<SJpegSegment>& segments)
{
    SMetadata metadata;
    // When several segments set the same field, the last one wins.
    for (const auto& [marker, contents] : segments) {
        // A byte of sample precision comes first, then the height, then the width.
        if (isFrameHeader(marker))
            metadata.size = {shortAt(contents, 3), shortAt(contents, 1)};
        else if (marker == kJfifMarker && contents.startsWith(kJfifSignature))
            readJfif(contents, metadata);
        else if (marker == kExifMarker && contents.startsWith(kExifSignature))
            readExif(contents, metadata);
        else if (marker == kXmpMarker && contents.startsWith(kXmpSignature.chopped(1)))
            metadata.xmp = contents.sliced(std::min(kXmpSignature.size(), contents.size()));
        else if (marker == kCommentMarker)
            metadata.comments[kCommentKey] = contents;
    }
    metadata.iptc = iptcOf(segments);
    return metadata;
}

SMetadata readJpegMetadata(const SReading& reading)
{
    return jpegMetadata(segmentsOf(reading.file));
}

} // namespace codec
