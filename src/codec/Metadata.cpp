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

/// Writes Orientation 1 into a JPEG's EXIF segment and unlinks its thumbnail, which shows the unedited picture.
void resetExifSegment(std::span<char> segment)
{
    constexpr size_t kSignatureLength = 6;
    constexpr size_t kHeaderLength = 8;
    constexpr size_t kEntryLength = 12;
    constexpr quint16 kOrientationTag = 0x0112;
    constexpr quint16 kShortType = 3;
    if (segment.size() < kSignatureLength + kHeaderLength)
        return;

    const std::span<char> tiff = segment.subspan(kSignatureLength);
    const bool bigEndian = tiff[0] == 'M';
    const auto get = [&]<typename Number>(size_t offset, Number) {
        return bigEndian ? qFromBigEndian<Number>(&tiff[offset]) : qFromLittleEndian<Number>(&tiff[offset]);
    };
    const auto put = [&](size_t offset, auto number) {
        bigEndian ? qToBigEndian(number, &tiff[offset]) : qToLittleEndian(number, &tiff[offset]);
    };

    const size_t directory = get(4, quint32());
    if (directory + 2 > tiff.size())
        return;
    const size_t end = directory + 2 + kEntryLength * get(directory, quint16());
    for (size_t entry = directory + 2; entry + kEntryLength <= std::min(end, tiff.size()); entry += kEntryLength) {
        if (get(entry, quint16()) != kOrientationTag)
            continue;
        put(entry + 2, kShortType);
        put(entry + 4, quint32(1));
        put(entry + 8, quint16(1));
    }
    if (end + 4 <= tiff.size())
        put(end, quint32(0));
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
