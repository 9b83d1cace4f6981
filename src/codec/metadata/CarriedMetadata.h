#pragma once

#include "codec/ColorTransform.h"

#include <opencv2/core/types.hpp>

#include <map>

struct FIBITMAP;

namespace codec {

/// What an export takes over from its source. FreeImage's writers trust the type, the length and the name of every
/// tag, so none of a stranger's tags reaches them: each format gets plain texts of the kinds that it holds.
class CCarriedMetadata
{
public:
    /// For a picture of this size and colour space. Holds nothing when the source cannot be read.
    CCarriedMetadata(const QString& sourcePath, cv::Size size, EColorSpace colorSpace);

    /// For every format.
    void addResolution(FIBITMAP* bitmap) const;

    void addForJpeg(FIBITMAP* bitmap) const;
    void addForPng(FIBITMAP* bitmap) const;
    void addForTiff(FIBITMAP* bitmap) const;

    /// EXIF, XMP and IPTC data as whole segments, which FreeImage would cut or rebuild.
    QByteArray jpegSegments() const;

private:
    QByteArray m_exif;
    QByteArray m_xmp;
    QByteArray m_iptc;
    QByteArray m_dateTime;
    std::map<QByteArray, QByteArray> m_comments;
    cv::Size m_dotsPerMeter;
};

} // namespace codec
