#pragma once

#include <QByteArray>

#include <vector>

class QIODevice;

/// The segments in which a JPEG file holds its metadata.
namespace codec {

inline constexpr quint8 kJfifMarker = 0xE0;
inline constexpr quint8 kExifMarker = 0xE1;
inline constexpr quint8 kXmpMarker = 0xE1;
inline constexpr quint8 kIptcMarker = 0xED;
inline constexpr qsizetype kLongestSegment = 65533;

struct SJpegSegment
{
    quint8 marker;
    /// Where the contents lie in the file.
    qint64 start;
    QByteArray contents;
};

/// Those with the markers above that come before the pixels. Opens `file`.
std::vector<SJpegSegment> metadataSegmentsOf(QIODevice& file);

/// As it stands in a file; empty when the contents are too long for one.
QByteArray jpegSegment(quint8 marker, const QByteArray& contents);

/// Puts whole segments behind the first one of a file, which is its JFIF header.
QByteArray withSegments(QByteArrayView jpeg, const QByteArray& segments);

/// The length of the JPEG picture that `bytes` start with, or of as much as there is of it; 0 when they start with
/// none. The first byte does not count, because some cameras overwrite it in their previews.
qsizetype embeddedJpegLength(QByteArrayView bytes);

} // namespace codec
