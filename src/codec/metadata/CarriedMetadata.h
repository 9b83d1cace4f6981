#pragma once

#include "codec/ColorTransform.h"
#include "codec/metadata/Metadata.h"

struct FIBITMAP;

namespace codec {

/// What an export takes over from its source, made true of the written picture. FreeImage's writers trust the type, the
/// length and the name of every tag, so each format gets plain texts of the kinds that it holds.
class CCarriedMetadata
{
public:
    /// For a picture of this size and colour space.
    CCarriedMetadata(SMetadata source, cv::Size size, EColorSpace colorSpace);

    /// For every format.
    void addResolution(FIBITMAP* bitmap) const;

    void addForJpeg(FIBITMAP* bitmap) const;
    void addForPng(FIBITMAP* bitmap) const;
    void addForTiff(FIBITMAP* bitmap) const;

    /// EXIF, XMP and IPTC data as whole segments, which FreeImage would cut or rebuild.
    QByteArray jpegSegments() const;

private:
    SMetadata m_metadata;
};

} // namespace codec
