/*
 * Splits a JPEG into its segments, builds single segments, and measures a JPEG that lies inside
 * other data. `segmentsOf` reads from a file and stops at the first scan, while
 * `embeddedJpegLength` walks through bytes in memory and on through the scans to the end marker.
 * Both rely on `hasLength` to tell which markers are followed by a length.
 */
#include "codec/metadata/JpegSegments.h"

#include <QIODevice>
#include <QtEndian>

#include <algorithm>
#include <array>

namespace codec {
namespace {

constexpr quint8 kMarkerPrefix = 0xFF;
constexpr quint8 kFirstFrame = 0xC0;
constexpr quint8 kFirstRestart = 0xD0;
constexpr quint8 kStartOfImage = 0xD8;
constexpr quint8 kEndOfImage = 0xD9;
constexpr quint8 kStartOfScan = 0xDA;

bool hasLength(quint8 marker)
{
    return marker >= kFirstFrame && marker != kMarkerPrefix && (marker < kFirstRestart || marker > kEndOfImage);
}

/// Skips stray bytes and padding, as a decoder does.
quint8 nextMarker(QIODevice& file)
{
    // In FF FF E1 the second FF is padding: it is no marker itself, but serves as the prefix of
    // E1. The end of the file counts as a start of scan, which ends the loop in `segmentsOf`.
    for (char previous = 0, byte = 0; file.getChar(&byte); previous = byte) {
        if (quint8(previous) == kMarkerPrefix && hasLength(byte))
            return byte;
    }
    return kStartOfScan;
}

} // namespace

std::vector<SJpegSegment> segmentsOf(QIODevice& file)
{
    std::vector<SJpegSegment> segments;
    for (quint8 marker = nextMarker(file); marker != kStartOfScan; marker = nextMarker(file)) {
        // The length counts its own two bytes. Where it is missing or below 2, the contents are
        // empty.
        const int length = std::max(qFromBigEndian<quint16>(file.read(2).leftJustified(2, 0).constData()) - 2, 0);
        segments.push_back({marker, file.read(length)});
    }
    return segments;
}

bool isFrameHeader(quint8 marker)
{
    constexpr quint8 kLastFrame = 0xCF;
    constexpr std::array<quint8, 3> kOthers{0xC4, 0xC8, 0xCC};
    // C4, C8 and CC lie in the range but start no frame.
    return marker >= kFirstFrame && marker <= kLastFrame && std::ranges::count(kOthers, marker) == 0;
}

QByteArray jpegSegment(quint8 marker, const QByteArray& contents)
{
    if (contents.size() > kLongestSegment)
        return {};
    // The longest contents, 65533 bytes, give 65535, the most that two bytes can hold.
    const qsizetype length = contents.size() + 2;
    return QByteArray(1, char(kMarkerPrefix)) + char(marker) + char(length >> 8) + char(length) + contents;
}

qsizetype embeddedJpegLength(QByteArrayView bytes)
{
    // Zero beyond the end is no marker prefix, so the first loop stops there.
    const auto byteAt = [&](qsizetype at) { return at < bytes.size() ? quint8(bytes[at]) : quint8(0); };
    const auto afterSegment = [&](qsizetype at) { return at + 2 + (byteAt(at + 2) << 8 | byteAt(at + 3)); };
    if (byteAt(1) != kStartOfImage)
        return 0;

    qsizetype at = 2;
    while (byteAt(at) == kMarkerPrefix && byteAt(at + 1) != kStartOfScan) {
        if (byteAt(at + 1) != kMarkerPrefix && !hasLength(byteAt(at + 1)))
            return 0;
        at = byteAt(at + 1) == kMarkerPrefix ? at + 1 : afterSegment(at);
    }
    // A scan right behind the start, or none before the bytes end, means that this is no picture.
    if (at == 2 || byteAt(at) != kMarkerPrefix)
        return 0;
    // Segments between scans are jumped over whole, so that an FF D9 inside one does not end the
    // picture. Pixel data is passed byte by byte.
    while (at < bytes.size() && (byteAt(at) != kMarkerPrefix || byteAt(at + 1) != kEndOfImage))
        at = byteAt(at) == kMarkerPrefix && hasLength(byteAt(at + 1)) ? afterSegment(at) : at + 1;
    return std::min(at + 2, bytes.size());
}

} // namespace codec
