#pragma once

#include "codec/ColorTransform.h"
#include "codec/metadata/Metadata.h"

namespace codec {

/// What an export takes over from its source, made true of the written picture. Each format gets plain texts of the
/// kinds that it holds.
class CCarriedMetadata
{
public:
    /// For a picture of this size and colour space.
    CCarriedMetadata(SMetadata source, cv::Size size, EColorSpace colorSpace);

    /// 72 dots an inch when the source's is unknown, or finer than a JPEG can hold.
    cv::Size dotsPerMeter() const;

    /// Empty when there is none.
    QByteArray jpegComment() const;
    /// EXIF, XMP and IPTC data as whole segments.
    QByteArray jpegSegments() const;

    /// By keyword, each of which PNG allows.
    std::map<QByteArray, QByteArray> pngTexts() const;
    /// "yyyy:MM:dd HH:mm:ss" or empty.
    QByteArray dateTime() const { return m_metadata.facts.dateTime.toLatin1(); }

    /// The packet, for PNG and TIFF.
    const QByteArray& xmp() const { return m_metadata.xmp; }

private:
    SMetadata m_metadata;
};

} // namespace codec
