#pragma once

#include <QByteArray>

#include <vector>

class QIODevice;

/// The segments of a JPEG file, among them those that hold its metadata.
namespace codec {

inline constexpr quint8 kJfifMarker = 0xE0;
inline constexpr quint8 kExifMarker = 0xE1;
inline constexpr quint8 kXmpMarker = 0xE1;
inline constexpr quint8 kProfileMarker = 0xE2;
inline constexpr quint8 kIptcMarker = 0xED;
inline constexpr quint8 kCommentMarker = 0xFE;
inline constexpr qsizetype kLongestSegment = 65533;

inline constexpr QByteArrayView kJfifSignature("JFIF\0", 5);
inline constexpr QByteArrayView kXmpSignature("http://ns.adobe.com/xap/1.0/\0", 29);

struct SJpegSegment
{
    quint8 marker;
    QByteArray contents;
};

/// All that come before the pixels. `file` is open, at its start.
std::vector<SJpegSegment> segmentsOf(QIODevice& file);

/// Whether such a segment tells the size of the picture.
bool isFrameHeader(quint8 marker);

/// As it stands in a file; empty when the contents are too long for one.
QByteArray jpegSegment(quint8 marker, const QByteArray& contents);

/// The length of the JPEG picture that `bytes` start with, or of as much as there is of it; 0 when they start with
/// none. The first byte does not count, because some cameras overwrite it in their previews.
qsizetype embeddedJpegLength(QByteArrayView bytes);

} // namespace codec
