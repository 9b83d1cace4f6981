#include "codec/metadata/CarriedMetadata.h"

#include "codec/metadata/Iptc.h"
#include "codec/metadata/Revision.h"

#include <FreeImage.h>
#include <QRegularExpression>

#include <memory>

namespace codec {
namespace {

/// A keyword that PNG allows. Those with a colon and the raw profiles are other programs' copies of EXIF data.
bool isPlainKeyword(const QByteArray& key)
{
    const QRegularExpression keyword(R"(^(?!Raw profile|.*:)[!-~\xA1-\xFF][ -~\xA1-\xFF]{0,78}\z)");
    return keyword.match(QString::fromLatin1(key)).hasMatch();
}

/// Adds a text tag, unless `bytes` is empty.
void setTag(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key, const QByteArray& bytes)
{
    const std::unique_ptr<FITAG, decltype(&FreeImage_DeleteTag)> tag(FreeImage_CreateTag(), FreeImage_DeleteTag);
    if (!tag || bytes.isEmpty())
        return;
    FreeImage_SetTagKey(tag.get(), key);
    FreeImage_SetTagType(tag.get(), FIDT_ASCII);
    FreeImage_SetTagCount(tag.get(), DWORD(bytes.size()));
    FreeImage_SetTagLength(tag.get(), DWORD(bytes.size()));
    if (FreeImage_SetTagValue(tag.get(), bytes.constData()))
        FreeImage_SetMetadata(model, bitmap, key, tag.get());
}

} // namespace

CCarriedMetadata::CCarriedMetadata(SMetadata source, cv::Size size, EColorSpace colorSpace)
    : m_metadata(std::move(source))
{
    const cv::Size stored = m_metadata.size;
    const SWrittenPicture picture{size, colorSpace, size == stored || size == cv::Size(stored.height, stored.width)};
    m_metadata.exif = revisedExif(m_metadata.exif, picture);
    m_metadata.xmp = revisedXmp(m_metadata.xmp, picture);
}

void CCarriedMetadata::addResolution(FIBITMAP* bitmap) const
{
    // 65,535 dots an inch, which is all that a JPEG holds.
    constexpr int kFinest = 2'580'000;
    const cv::Size density = m_metadata.dotsPerMeter;
    if (density.empty() || std::max(density.width, density.height) > kFinest)
        return;
    FreeImage_SetDotsPerMeterX(bitmap, density.width);
    FreeImage_SetDotsPerMeterY(bitmap, density.height);
}

void CCarriedMetadata::addForJpeg(FIBITMAP* bitmap) const
{
    if (const auto comment = m_metadata.comments.find(kCommentKey); comment != m_metadata.comments.end())
        setTag(bitmap, FIMD_COMMENTS, kCommentKey, comment->second);
}

void CCarriedMetadata::addForPng(FIBITMAP* bitmap) const
{
    for (const auto& [key, text] : m_metadata.comments) {
        if (isPlainKeyword(key))
            setTag(bitmap, FIMD_COMMENTS, key.constData(), text);
    }
    setTag(bitmap, FIMD_EXIF_MAIN, "DateTime", m_metadata.facts.dateTime.toLatin1());
    addForTiff(bitmap);
}

void CCarriedMetadata::addForTiff(FIBITMAP* bitmap) const
{
    setTag(bitmap, FIMD_XMP, "XMLPacket", m_metadata.xmp);
}

QByteArray CCarriedMetadata::jpegSegments() const
{
    const auto& [exif, xmp] = std::tie(m_metadata.exif, m_metadata.xmp);
    return (exif.isEmpty() ? QByteArray() : jpegSegment(kExifMarker, exif)) +
           (xmp.isEmpty() ? QByteArray() : jpegSegment(kXmpMarker, kXmpSignature.toByteArray() + xmp)) +
           iptcSegments(m_metadata.iptc);
}

} // namespace codec
