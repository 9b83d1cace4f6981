#include "codec/metadata/Metadata.h"

#include "codec/FileHeaders.h"
#include "codec/PictureFile.h"
#include "codec/RawFile.h"
#include "codec/metadata/JpegMetadata.h"
#include "codec/tiff/TiffMetadata.h"

#include <QBuffer>
#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QStringDecoder>
#include <QtEndian>
#include <opencv2/core.hpp>

#include <array>
#include <cmath>

namespace codec {
namespace {

SMetadata readJpeg(QIODevice& file)
{
    return jpegMetadata(segmentsOf(file));
}

/// The text behind a keyword, in any of the three kinds of chunk that hold one.
QByteArray pngTextOf(const QByteArray& type, const QByteArray& contents, qsizetype keyword)
{
    const QByteArray value = contents.sliced(keyword + 1);
    if (type == "tEXt")
        return value;
    if (type == "zTXt")
        return inflated(value.mid(1));
    // A flag and the method of compression, then the language and the translated keyword.
    const qsizetype language = value.indexOf('\0', 2);
    const qsizetype translated = language < 0 ? language : value.indexOf('\0', language + 1);
    if (translated < 0)
        return {};
    const QByteArray text = value.sliced(translated + 1);
    return value[0] == 0 ? text : inflated(text);
}

void addPngText(const QByteArray& type, const QByteArray& contents, SMetadata& metadata)
{
    constexpr size_t kMostTexts = 100;
    const qsizetype keyword = contents.indexOf('\0');
    if (keyword <= 0 || metadata.comments.size() == kMostTexts)
        return;
    if (contents.startsWith(QByteArrayView("XML:com.adobe.xmp\0", 18)))
        metadata.xmp = pngTextOf(type, contents, keyword);
    else
        metadata.comments[contents.first(keyword)] = pngTextOf(type, contents, keyword);
}

SMetadata readPng(QIODevice& file)
{
    SMetadata metadata;
    visitPngChunks(file, [&](const QByteArray& type, qint64 length) {
        if (type == "IDAT")
            return false;
        constexpr std::array<QByteArrayView, 6> kWanted{"IHDR", "pHYs", "tIME", "tEXt", "zTXt", "iTXt"};
        if (std::ranges::count(kWanted, type) == 0)
            return true;
        const QByteArray contents = file.read(length);
        const auto numberAt = [&](qsizetype at) { return int(qFromBigEndian<quint32>(contents.constData() + at)); };
        if (type == "IHDR" && length >= 8) {
            metadata.size = {numberAt(0), numberAt(4)};
        } else if (type == "pHYs" && length == 9 && contents[8] == 1) {
            metadata.dotsPerMeter = {numberAt(0), numberAt(4)};
        } else if (type == "tIME" && length == 7) {
            const QDateTime time({qFromBigEndian<quint16>(contents.constData()), contents[2], contents[3]},
                                 {contents[4], contents[5], contents[6]}, Qt::UTC);
            metadata.facts.dateTime = time.toString("yyyy:MM:dd HH:mm:ss");
        } else if (type.endsWith("Xt")) {
            addPngText(type, contents, metadata);
        }
        return true;
    });
    return metadata;
}

SMetadata readBmp(QIODevice& file)
{
    constexpr int kDensities = 38;
    const QByteArray header = file.read(kDensities + 8);
    // The oldest header is shorter.
    if (header.size() < kDensities + 8 || header[14] < 40)
        return {};
    const auto numberAt = [&](qsizetype at) { return qFromLittleEndian<qint32>(header.constData() + at); };
    return {.dotsPerMeter = {numberAt(kDensities), numberAt(kDensities + 4)}};
}

SMetadata readGif(QIODevice& file)
{
    SMetadata metadata;
    for (const QByteArray& comment : gifCommentsOf(file))
        metadata.comments["Comment" + QByteArray::number(qsizetype(metadata.comments.size()))] = comment;
    return metadata;
}

SMetadata readRaw(const QString& path)
{
    SEmbeddedPreview preview = embeddedPreviewOf(path);
    QBuffer jpeg(&preview.jpeg);
    jpeg.open(QIODevice::ReadOnly);
    SMetadata metadata = readJpeg(jpeg);
    if (metadata.exif.isEmpty())
        metadata.facts = preview.facts;
    return metadata;
}

SMetadata readMetadata(const QString& path)
{
    constexpr std::array<std::pair<QByteArrayView, SMetadata (*)(QIODevice&)>, 4> kReaders{
        {{"\xFF\xD8\xFF", readJpeg}, {"\x89PNG", readPng}, {"GIF8", readGif}, {"BM", readBmp}}};
    QFile file(path);
    if (!QFileInfo(path).isFile() || !file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray start = file.peek(4);
    for (const auto& [signature, read] : kReaders) {
        if (start.startsWith(signature))
            return read(file);
    }
    if (isRawFile(path))
        return readRaw(path);
    return start.startsWith("II") || start.startsWith("MM") ? readTiffMetadata(path) : SMetadata();
}

/// Older files may hold it in UTF-16.
QByteArray inUtf8(const QByteArray& xmp)
{
    const auto encoding = QStringConverter::encodingForData(xmp, u'<').value_or(QStringConverter::Utf8);
    if (encoding == QStringConverter::Utf8)
        return xmp.constData();
    return QString(QStringDecoder(encoding)(xmp)).toUtf8().constData();
}

} // namespace

int dotsPerMeterOf(double dots, double unit)
{
    return cv::saturate_cast<int>(std::floor(dots / unit + 0.5));
}

SMetadata loadMetadata(const QString& path)
try {
    SMetadata metadata = readMetadata(path);
    metadata.xmp = inUtf8(metadata.xmp);
    for (auto& [keyword, text] : metadata.comments)
        text.truncate(qsizetype(qstrlen(text)));
    return metadata;
} catch (...) {
    // LibRaw throws not only standard exceptions.
    return {};
}

} // namespace codec
