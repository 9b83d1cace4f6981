/*
 * Reads size, density, time and texts from the chunks that precede a PNG's pixels.
 * `readPngMetadata` goes through the chunks and hands those with text to `addPngText`, which files
 * them as XMP or as a comment, with `pngTextOf` unpacking the value. The lengths that come back
 * are added up, so that the texts of one file stay within a limit.
 */
#include "codec/formats/Png.h"
#include "codec/metadata/MetadataReaders.h"

#include <QDateTime>
#include <QTimeZone>
#include <QtEndian>

#include <algorithm>
#include <array>

namespace codec {
namespace {

/// The text behind a keyword, in any of the three kinds of chunk that hold one.
QByteArray pngTextOf(const QByteArray& type, const QByteArray& contents, qsizetype keyword)
{
    const QByteArray value = contents.sliced(keyword + 1);
    if (type == "tEXt")
        return value;
    // The byte skipped here names the method of compression.
    if (type == "zTXt")
        return inflated(value.mid(1));
    // A flag and the method of compression, then the language and the translated keyword.
    const qsizetype language = value.indexOf('\0', 2);
    // Both variables are places of the closing zeros. With an empty language and an empty
    // translated keyword these are 2 and 3, and the text starts at 4.
    const qsizetype translated = language < 0 ? language : value.indexOf('\0', language + 1);
    if (translated < 0)
        return {};
    const QByteArray text = value.sliced(translated + 1);
    return value[0] == 0 ? text : inflated(text);
}

/// Returns the length of the text.
qsizetype addPngText(const QByteArray& type, const QByteArray& contents, SMetadata& metadata)
{
    const qsizetype keyword = contents.indexOf('\0');
    // Without a zero there is no keyword to end, and an empty keyword could not be told apart, so
    // nothing is stored.
    if (keyword <= 0)
        return 0;
    const bool isXmp = contents.startsWith(QByteArrayView("XML:com.adobe.xmp\0", 18));
    QByteArray& text = isXmp ? metadata.xmp : metadata.comments[contents.first(keyword)];
    text = pngTextOf(type, contents, keyword);
    return text.size();
}

} // namespace

SMetadata readPngMetadata(const SReading& reading)
{
    // A small file can hold far more, once it is unpacked, than memory does.
    constexpr int kMostTexts = 100;
    // The sum is checked before a text is unpacked, so the one that crosses the limit is still
    // kept.
    constexpr qsizetype kLongestTexts = 8'000'000;
    QIODevice& file = reading.file;
    SMetadata metadata;
    int textCount = 0;
    qsizetype textLength = 0;
    visitPngChunks(file, [&](const QByteArray& type, qint64 length) {
        if (type == "IDAT")
            return false;
        constexpr std::array<QByteArrayView, 6> kWanted{"IHDR", "pHYs", "tIME", "tEXt", "zTXt", "iTXt"};
        // Other chunks are passed over unread, however long they are.
        if (std::ranges::count(kWanted, type) == 0)
            return true;
        const QByteArray contents = file.read(length);
        // The file ends within this chunk.
        if (contents.size() != length)
            return false;
        // It does not check the range, so its callers compare the chunk's length first.
        const auto numberAt = [&](qsizetype at) { return int(qFromBigEndian<quint32>(contents.constData() + at)); };
        if (type == "IHDR" && length >= 8) {
            metadata.size = {numberAt(0), numberAt(4)};
        } else if (type == "pHYs" && length == 9 && contents[8] == 1) {
            // Unit 1 is the meter, so the numbers need no conversion.
            metadata.dotsPerMeter = {numberAt(0), numberAt(4)};
        } else if (type == "tIME" && length == 7) {
            // Two bytes of year, then one byte each for month, day, hour, minute and second. An
            // impossible date gives an empty string.
            const QDateTime time({qFromBigEndian<quint16>(contents.constData()), contents[2], contents[3]},
                                 {contents[4], contents[5], contents[6]}, QTimeZone::utc());
            metadata.facts.dateTime = time.toString("yyyy:MM:dd HH:mm:ss");
        } else if (type.endsWith("Xt") && textCount++ < kMostTexts && textLength < kLongestTexts) {
            textLength += addPngText(type, contents, metadata);
        }
        return true;
    });
    return metadata;
}

} // namespace codec
