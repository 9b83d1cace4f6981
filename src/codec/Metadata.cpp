/*
 * Gathers the EXIF facts from the tags that FreeImage has attached to a bitmap. The fields in
 * `kPlainFields` take FreeImage's text as it is, while speed, exposure time and camera are put
 * together separately in `readExif`. `textOf` tells a missing tag, which gives nothing and lets a
 * plain field keep its value, from one that must not be printed, which gives an empty text.
 */
#include "codec/Metadata.h"

#include "codec/metadata/Tags.h"

#include <QStringList>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <mutex>
#include <optional>

namespace codec {
namespace {

struct SField
{
    FREE_IMAGE_MDMODEL model;
    const char* key;
    QString SExifInfo::*text;
};

constexpr std::array kPlainFields{
    SField{FIMD_EXIF_EXIF, "FNumber", &SExifInfo::fNumber},
    SField{FIMD_EXIF_EXIF, "FocalLength", &SExifInfo::focalLength},
    SField{FIMD_EXIF_MAIN, "DateTime", &SExifInfo::dateTime},
    SField{FIMD_EXIF_MAIN, "Artist", &SExifInfo::artist},
};

/// FreeImage takes the fields of an exposure for fractions whatever they are, and one with the lowest number ends the
/// program, because it divides that by -1.
bool isPrintable(FREE_IMAGE_MDMODEL model, FITAG* tag)
{
    if (FreeImage_GetTagLength(tag) == 0)
        return false;
    const FREE_IMAGE_MDTYPE type = FreeImage_GetTagType(tag);
    // Outside the exposure's fields FreeImage does not assume a fraction, so other types may be
    // printed there.
    if (type != FIDT_RATIONAL && type != FIDT_SRATIONAL)
        return model != FIMD_EXIF_EXIF;
    const auto* terms = static_cast<const qint32*>(FreeImage_GetTagValue(tag));
    // Looks at the numerator and the denominator of the first fraction. Read as signed, an
    // unsigned term of 0x80000000 is the lowest number as well.
    return std::count(terms, terms + 2, std::numeric_limits<qint32>::min()) == 0;
}

std::optional<QString> textOf(FIBITMAP* bitmap, FREE_IMAGE_MDMODEL model, const char* key)
{
    FITAG* tag = findTag(bitmap, model, key);
    if (!tag)
        return {};
    if (!isPrintable(model, tag))
        return QString();
    // FreeImage formats every tag into one static buffer.
    static std::mutex mutex;
    const std::scoped_lock lock(mutex);
    // Copies the text while the lock is held, since the next call overwrites the buffer.
    const QByteArray bytes(FreeImage_TagToString(model, tag));
    return bytes.isValidUtf8() ? QString::fromUtf8(bytes) : QString::fromLatin1(bytes);
}

} // namespace

void readExif(FIBITMAP* bitmap, SExifInfo& info)
{
    for (const SField& field : kPlainFields)
        info.*field.text = textOf(bitmap, field.model, field.key).value_or(info.*field.text);
    // FreeImage's own text has a speed below 50 multiplied by 200.
    if (const auto iso = tagNumber(bitmap, FIMD_EXIF_EXIF, "ISOSpeedRatings"))
        info.iso = QString::number(*iso);
    if (const auto exposure = textOf(bitmap, FIMD_EXIF_EXIF, "ExposureTime"))
        info.exposureTime = readableExposure(*exposure);
    if (FreeImage_GetMetadataCount(FIMD_EXIF_MAIN, bitmap) > 0) {
        info.camera = textOf(bitmap, FIMD_EXIF_MAIN, "Make").value_or(QString()) + ',' +
                      textOf(bitmap, FIMD_EXIF_MAIN, "Model").value_or(QString());
    }
}

QString readableExposure(const QString& text)
{
    // Serves both as the largest term that is still readable and as the number of steps to a
    // second.
    constexpr float kLimit = 10000;
    QStringList terms = text.split('/');
    if (terms.size() != 2)
        return text;
    const float numerator = terms[0].toFloat();
    const float denominator = terms[1].remove("sec").toFloat();
    if (numerator <= kLimit && denominator <= kLimit)
        return text;
    // Cuts to four decimals: 3333/100000 is 0.03333, times 10000 is 333.3, cut to 333, which gives
    // "0.0333 sec". What comes out as zero or infinite keeps its original text.
    const float seconds = std::trunc(numerator / denominator * kLimit) / kLimit;
    return seconds > 0 && std::isfinite(seconds) ? QString("%1 sec").arg(seconds) : text;
}

} // namespace codec
