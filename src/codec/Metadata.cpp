#include "codec/Metadata.h"

#include <FreeImage.h>
#include <QRegularExpression>
#include <QStringList>
#include <QtEndian>

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>
#include <optional>
#include <span>

namespace codec {
namespace {

struct SField
{
    FREE_IMAGE_MDMODEL model;
    const char* key;
    QString SExifInfo::*text;
};

constexpr std::array kPlainFields{
    SField{FIMD_EXIF_EXIF, "ISOSpeedRatings", &SExifInfo::iso},
    SField{FIMD_EXIF_EXIF, "FNumber", &SExifInfo::fNumber},
    SField{FIMD_EXIF_EXIF, "FocalLength", &SExifInfo::focalLength},
    SField{FIMD_EXIF_MAIN, "DateTime", &SExifInfo::dateTime},
    SField{FIMD_EXIF_MAIN, "Artist", &SExifInfo::artist},
};

FITAG* findTag(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    FITAG* tag = nullptr;
    return FreeImage_GetMetadata(model, bitmap, key, &tag) && FreeImage_GetTagValue(tag) ? tag : nullptr;
}

std::optional<QString> textOf(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    FITAG* tag = findTag(bitmap, model, key);
    if (!tag)
        return {};
    // FreeImage formats every tag into one static buffer.
    static std::mutex mutex;
    const std::scoped_lock lock(mutex);
    const QByteArray bytes(FreeImage_TagToString(model, tag));
    return bytes.isValidUtf8() ? QString::fromUtf8(bytes) : QString::fromLatin1(bytes);
}

/// The tag's own bytes, to be changed in place; empty when there is no such tag.
std::span<char> bytesOf(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    FITAG* tag = findTag(bitmap, model, key);
    if (!tag)
        return {};
    return {static_cast<char*>(const_cast<void*>(FreeImage_GetTagValue(tag))), FreeImage_GetTagLength(tag)};
}

/// The TIFF structure inside a JPEG's EXIF segment. Reading outside it gives 0, and writing there does nothing.
class CExifBlock
{
public:
    explicit CExifBlock(std::span<char> segment) : m_tiff(segment.subspan(std::min(kSignatureLength, segment.size())))
    {}

    template <typename Number>
    Number get(size_t offset) const
    {
        if (offset + sizeof(Number) > m_tiff.size())
            return 0;
        return isBigEndian() ? qFromBigEndian<Number>(&m_tiff[offset]) : qFromLittleEndian<Number>(&m_tiff[offset]);
    }

    template <typename Number>
    void put(size_t offset, Number number)
    {
        if (offset + sizeof(Number) <= m_tiff.size())
            isBigEndian() ? qToBigEndian(number, &m_tiff[offset]) : qToLittleEndian(number, &m_tiff[offset]);
    }

    void erase(size_t offset, size_t length)
    {
        if (offset > 0 && offset < m_tiff.size())
            std::fill_n(&m_tiff[offset], std::min(length, m_tiff.size() - offset), '\0');
    }

    /// Where the link to the next directory lies.
    size_t endOf(size_t directory) const { return directory + 2 + kEntryLength * get<quint16>(directory); }

    std::optional<size_t> findEntry(size_t directory, quint16 tag) const
    {
        for (size_t entry = directory + 2; entry < endOf(directory); entry += kEntryLength) {
            if (get<quint16>(entry) == tag)
                return entry;
        }
        return {};
    }

private:
    static constexpr size_t kSignatureLength = 6;
    static constexpr size_t kEntryLength = 12;

    bool isBigEndian() const { return m_tiff[0] == 'M'; }

    std::span<char> m_tiff;
};

/// Writes Orientation 1 into a JPEG's EXIF segment and erases its thumbnail, which still shows what was cropped away.
void resetExifSegment(std::span<char> segment)
{
    constexpr quint16 kOrientationTag = 0x0112;
    constexpr quint16 kThumbnailStartTag = 0x0201;
    constexpr quint16 kThumbnailLengthTag = 0x0202;
    constexpr quint16 kShortType = 3;
    constexpr size_t kTypeAt = 2;
    constexpr size_t kCountAt = 4;
    constexpr size_t kValueAt = 8;

    CExifBlock block(segment);
    const size_t main = block.get<quint32>(4);
    if (main == 0)
        return;
    if (const auto entry = block.findEntry(main, kOrientationTag)) {
        block.put<quint16>(*entry + kTypeAt, kShortType);
        block.put<quint32>(*entry + kCountAt, 1);
        block.put<quint16>(*entry + kValueAt, 1);
    }

    const size_t thumbnail = block.get<quint32>(block.endOf(main));
    if (thumbnail == 0)
        return;
    block.put<quint32>(block.endOf(main), 0);
    const auto start = block.findEntry(thumbnail, kThumbnailStartTag);
    const auto length = block.findEntry(thumbnail, kThumbnailLengthTag);
    if (start && length)
        block.erase(block.get<quint32>(*start + kValueAt), block.get<quint32>(*length + kValueAt));
}

void resetXmpOrientation(std::span<char> packet)
{
    const QRegularExpression orientation(R"(tiff:Orientation\s*(?:=\s*["']|>)\s*([2-8]))");
    // Latin-1, so that a position in the text is one in the bytes.
    const QString text = QString::fromLatin1(packet.data(), qsizetype(packet.size()));
    for (const QRegularExpressionMatch& match : orientation.globalMatch(text))
        packet[match.capturedStart(1)] = '1';
}

} // namespace

void readExif(FIBITMAP* bitmap, SExifInfo& info)
{
    for (const SField& field : kPlainFields)
        info.*field.text = textOf(bitmap, field.model, field.key).value_or(info.*field.text);
    if (const auto exposure = textOf(bitmap, FIMD_EXIF_EXIF, "ExposureTime"))
        info.exposureTime = readableExposure(*exposure);
    if (FreeImage_GetMetadataCount(FIMD_EXIF_MAIN, bitmap) > 0) {
        info.camera = textOf(bitmap, FIMD_EXIF_MAIN, "Make").value_or(QString()) + ',' +
                      textOf(bitmap, FIMD_EXIF_MAIN, "Model").value_or(QString());
    }
}

QString readableExposure(const QString& text)
{
    constexpr float kLimit = 10000;
    QStringList terms = text.split('/');
    if (terms.size() != 2)
        return text;
    const float numerator = terms[0].toFloat();
    const float denominator = terms[1].remove("sec").toFloat();
    if (numerator <= kLimit && denominator <= kLimit)
        return text;
    const float seconds = std::trunc(numerator / denominator * kLimit) / kLimit;
    return seconds > 0 && std::isfinite(seconds) ? QString("%1 sec").arg(seconds) : text;
}

bool isStoredSideways(FIBITMAP* bitmap)
{
    const std::span<char> bytes = bytesOf(bitmap, FIMD_EXIF_MAIN, "Orientation");
    const int orientation = bytes.size() < sizeof(quint16) ? 1 : qFromUnaligned<quint16>(bytes.data());
    return orientation >= 5 && orientation <= 8;
}

void copyMetadata(FIBITMAP* source, FIBITMAP* target)
{
    FreeImage_CloneMetadata(target, source);
    // The pixels were turned upright on import; a copied tag would turn them again.
    resetExifSegment(bytesOf(target, FIMD_EXIF_RAW, "ExifRaw"));
    resetXmpOrientation(bytesOf(target, FIMD_XMP, "XMLPacket"));
    FreeImage_SetMetadata(FIMD_EXIF_MAIN, target, "Orientation", nullptr);
}

} // namespace codec
