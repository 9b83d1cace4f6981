#include "codec/metadata/CarriedMetadata.h"

#include "codec/PictureFile.h"
#include "codec/metadata/ExifBlock.h"
#include "codec/metadata/Iptc.h"
#include "codec/metadata/Revision.h"
#include "codec/metadata/Tags.h"

#include <QRegularExpression>
#include <QStringDecoder>

namespace codec {
namespace {

constexpr const char* kXmpKey = "XMLPacket";
constexpr const char* kDateKey = "DateTime";
constexpr const char* kCommentKey = "Comment";

QByteArray textOf(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    // As far as the first zero.
    return tagBytes(bitmap, model, key).constData();
}

/// In UTF-8, although older files may hold it in UTF-16.
QByteArray xmpOf(FIBITMAP* bitmap)
{
    const QByteArray packet = tagBytes(bitmap, FIMD_XMP, kXmpKey);
    const auto encoding = QStringConverter::encodingForData(packet, u'<').value_or(QStringConverter::Utf8);
    if (encoding == QStringConverter::Utf8)
        return packet.constData();
    return QString(QStringDecoder(encoding)(packet)).toUtf8().constData();
}

/// A keyword that PNG allows. Those with a colon and the raw profiles are other programs' copies of EXIF data.
bool isPlainKeyword(const char* key)
{
    const QRegularExpression keyword(R"(^(?!Raw profile|.*:)[!-~\xA1-\xFF][ -~\xA1-\xFF]{0,78}\z)");
    return keyword.match(QString::fromLatin1(key)).hasMatch();
}

std::map<QByteArray, QByteArray> commentsOf(FIBITMAP* bitmap)
{
    std::map<QByteArray, QByteArray> comments;
    FITAG* tag = nullptr;
    const std::unique_ptr<FIMETADATA, decltype(&FreeImage_FindCloseMetadata)> search(
        FreeImage_FindFirstMetadata(FIMD_COMMENTS, bitmap, &tag), FreeImage_FindCloseMetadata);
    for (bool found = search != nullptr; found; found = FreeImage_FindNextMetadata(search.get(), &tag)) {
        if (const char* key = FreeImage_GetTagKey(tag); isPlainKeyword(key))
            comments[key] = textOf(bitmap, FIMD_COMMENTS, key);
    }
    return comments;
}

} // namespace

CCarriedMetadata::CCarriedMetadata(const QString& sourcePath, cv::Size size, EColorSpace colorSpace)
{
    const Bitmap bitmap = loadMetadata(sourcePath);
    FIBITMAP* source = bitmap.get();
    if (!source)
        return;
    const cv::Size stored = sizeOf(source);
    const SWrittenPicture picture{size, colorSpace, size == stored || size == cv::Size(stored.height, stored.width)};
    m_exif = revisedExif(tagBytes(source, FIMD_CUSTOM, kExifKey), picture);
    m_xmp = revisedXmp(xmpOf(source), picture);
    m_iptc = tagBytes(source, FIMD_CUSTOM, kIptcKey);
    m_dateTime = textOf(source, FIMD_EXIF_MAIN, kDateKey);
    m_comments = commentsOf(source);
    m_dotsPerMeter = cv::Size(int(FreeImage_GetDotsPerMeterX(source)), int(FreeImage_GetDotsPerMeterY(source)));
}

void CCarriedMetadata::addResolution(FIBITMAP* bitmap) const
{
    // 65,535 dots an inch, which is all that a JPEG holds.
    constexpr int kFinest = 2'580'000;
    if (m_dotsPerMeter.empty() || std::max(m_dotsPerMeter.width, m_dotsPerMeter.height) > kFinest)
        return;
    FreeImage_SetDotsPerMeterX(bitmap, m_dotsPerMeter.width);
    FreeImage_SetDotsPerMeterY(bitmap, m_dotsPerMeter.height);
}

void CCarriedMetadata::addForJpeg(FIBITMAP* bitmap) const
{
    if (const auto comment = m_comments.find(kCommentKey); comment != m_comments.end())
        setTagBytes(bitmap, FIMD_COMMENTS, kCommentKey, comment->second);
}

void CCarriedMetadata::addForPng(FIBITMAP* bitmap) const
{
    for (const auto& [key, text] : m_comments)
        setTagBytes(bitmap, FIMD_COMMENTS, key.constData(), text);
    setTagBytes(bitmap, FIMD_EXIF_MAIN, kDateKey, m_dateTime);
    setTagBytes(bitmap, FIMD_XMP, kXmpKey, m_xmp);
}

void CCarriedMetadata::addForTiff(FIBITMAP* bitmap) const
{
    setTagBytes(bitmap, FIMD_XMP, kXmpKey, m_xmp);
}

QByteArray CCarriedMetadata::jpegSegments() const
{
    const QByteArray xmpSignature("http://ns.adobe.com/xap/1.0/\0", 29);
    return (m_exif.isEmpty() ? QByteArray() : jpegSegment(kExifMarker, m_exif)) +
           (m_xmp.isEmpty() ? QByteArray() : jpegSegment(kXmpMarker, xmpSignature + m_xmp)) + iptcSegments(m_iptc);
}

} // namespace codec
