/*
 * Adapts the metadata of a source to the picture written from it, and hands it out in the form
 * each format needs. The constructor revises EXIF and XMP data once, and the other methods only
 * read the result.
 */
#include "codec/metadata/CarriedMetadata.h"

#include "codec/metadata/Iptc.h"
#include "codec/metadata/Revision.h"

#include <QRegularExpression>

namespace codec {
namespace {

/// A keyword that PNG allows. Those with a colon and the raw profiles are other programs' copies of EXIF data.
bool isPlainKeyword(const QByteArray& key)
{
    // Allows 1 to 79 Latin-1 characters, the first not a space. `\z` is stricter than `$`, which
    // would let a final line feed through.
    const QRegularExpression keyword(R"(^(?!Raw profile|.*:)[!-~\xA1-\xFF][ -~\xA1-\xFF]{0,78}\z)");
    return keyword.match(QString::fromLatin1(key)).hasMatch();
}

} // namespace

CCarriedMetadata::CCarriedMetadata(SMetadata source, cv::Size size, EColorSpace colorSpace)
    : m_metadata(std::move(source))
{
    const cv::Size stored = m_metadata.size;
    // A quarter turn still counts as the source's size: 6000 by 4000 may be written as 4000 by
    // 6000.
    const SWrittenPicture picture{size, colorSpace, size == stored || size == cv::Size(stored.height, stored.width)};
    m_metadata.exif = revisedExif(m_metadata.exif, picture);
    m_metadata.xmp = revisedXmp(m_metadata.xmp, picture);
}

cv::Size CCarriedMetadata::dotsPerMeter() const
{
    constexpr int kUsual = 2835;
    // 65,535 dots an inch, which is all that a JPEG holds.
    constexpr int kFinest = 2'580'000;
    const cv::Size density = m_metadata.dotsPerMeter;
    // A single side that is zero or negative makes the density empty, so both sides then take the
    // usual value.
    return density.empty() || std::max(density.width, density.height) > kFinest ? cv::Size(kUsual, kUsual) : density;
}

QByteArray CCarriedMetadata::jpegComment() const
{
    const auto comment = m_metadata.comments.find(kCommentKey);
    return comment == m_metadata.comments.end() ? QByteArray() : comment->second;
}

std::map<QByteArray, QByteArray> CCarriedMetadata::pngTexts() const
{
    std::map<QByteArray, QByteArray> texts = m_metadata.comments;
    std::erase_if(texts, [](const auto& text) { return text.second.isEmpty() || !isPlainKeyword(text.first); });
    return texts;
}

QByteArray CCarriedMetadata::jpegSegments() const
{
    // Kinds without data add no segment, so the result may be empty.
    const auto& [exif, xmp] = std::tie(m_metadata.exif, m_metadata.xmp);
    return (exif.isEmpty() ? QByteArray() : jpegSegment(kExifMarker, exif)) +
           (xmp.isEmpty() ? QByteArray() : jpegSegment(kXmpMarker, kXmpSignature.toByteArray() + xmp)) +
           iptcSegments(m_metadata.iptc);
}

} // namespace codec
