#include "codec/FileHeaders.h"

#include "codec/Orientation.h"

#include <QFile>
#include <QRegularExpression>
#include <QtEndian>
#include <zlib.h>

#include <limits>

namespace codec {
namespace {

/// Zero at the end of the file.
template <typename Number>
Number readNumber(QIODevice& file)
{
    Number number = 0;
    return file.read(reinterpret_cast<char*>(&number), sizeof number) == sizeof number ? qFromLittleEndian(number) : 0;
}

QByteArray readName(QIODevice& file)
{
    constexpr int kLongestName = 255;
    QByteArray name;
    for (char letter = 0; name.size() <= kLongestName && file.getChar(&letter) && letter != 0;)
        name += letter;
    return name;
}

std::optional<cv::Size> readExrBox(QIODevice& file)
{
    const qint64 left = readNumber<qint32>(file);
    const qint64 top = readNumber<qint32>(file);
    const qint64 width = readNumber<qint32>(file) - left + 1;
    const qint64 height = readNumber<qint32>(file) - top + 1;
    if (std::min(width, height) < 1 || std::max(width, height) > std::numeric_limits<int>::max())
        return {};
    return cv::Size(int(width), int(height));
}

/// Opens the file, goes to the contents of the chunk and gives their length.
std::optional<qint64> findPngChunk(QIODevice& file, QByteArrayView wanted)
{
    if (!file.open(QIODevice::ReadOnly))
        return {};
    constexpr int kFirstChunk = 8;
    constexpr int kChecksumLength = 4;
    for (qint64 chunk = kFirstChunk; chunk < file.size() && file.seek(chunk);) {
        const qint64 length = qbswap(readNumber<quint32>(file));
        const QByteArray type = file.read(4);
        if (length > file.bytesAvailable())
            break;
        if (type == wanted)
            return length;
        chunk = file.pos() + length + kChecksumLength;
    }
    return {};
}

QByteArray inflated(const QByteArray& packed)
{
    constexpr uLongf kLongestProfile = 8'000'000;
    uLongf length = kLongestProfile;
    QByteArray bytes(length, Qt::Uninitialized);
    const int result = uncompress(reinterpret_cast<Bytef*>(bytes.data()), &length,
                                  reinterpret_cast<const Bytef*>(packed.constData()), packed.size());
    return result == Z_OK ? bytes.first(qsizetype(length)) : QByteArray();
}

} // namespace

std::optional<cv::Size> declaredExrSize(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    constexpr int kFirstAttribute = 8;
    std::optional<cv::Size> size;
    file.seek(kFirstAttribute);
    for (QByteArray name = readName(file); !name.isEmpty(); name = readName(file)) {
        readName(file); // The attribute's type.
        const qint64 length = readNumber<quint32>(file);
        const qint64 end = file.pos() + length;
        if (end >= file.size())
            return {};
        if (name == "dataWindow")
            size = readExrBox(file);
        file.seek(end);
    }
    return size;
}

std::optional<cv::Size> declaredGifSize(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    constexpr int kScreenFlags = 10;
    constexpr int kHasPalette = 0x80;
    constexpr char kExtension = '!';
    constexpr char kFrame = ',';

    file.seek(kScreenFlags);
    const int flags = readNumber<quint8>(file);
    file.skip(2 + (flags & kHasPalette ? 3 * (2 << (flags & 7)) : 0));
    int block = readNumber<quint8>(file);
    for (; block == kExtension; block = readNumber<quint8>(file)) {
        file.skip(1);
        while (const int length = readNumber<quint8>(file))
            file.skip(length);
    }
    if (block != kFrame)
        return {};
    file.skip(4); // The frame's position.
    const int width = readNumber<quint16>(file);
    return cv::Size(width, readNumber<quint16>(file));
}

std::optional<SRadianceSizeLine> findRadianceSizeLine(const QString& path)
{
    constexpr qint64 kLongestHeader = 1 << 20;
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    const QString header = QString::fromLatin1(file.read(kLongestHeader));
    const QRegularExpressionMatch line =
        QRegularExpression(R"(\n\n([-+]([XY]))[^\nXY]*([-+](?!\2)[XY]))").match(header);
    if (!line.hasMatch())
        return {};
    // Y points up, and the first axis is the one along which the stored rows follow each other.
    const auto runsBackwards = [&](int axis) { return line.captured(axis) == "-X" || line.captured(axis) == "+Y"; };
    return SRadianceSizeLine{line.capturedStart(1), line.capturedStart(3),
                             (runsBackwards(1) ? MirrorRows : 0) | (runsBackwards(3) ? MirrorColumns : 0) |
                                 (line.captured(2) == "X" ? Transpose : 0)};
}

bool holdsItsPngChunks(const QString& path)
{
    QFile file(path);
    return findPngChunk(file, "IEND").has_value();
}

QByteArray profileOfPng(const QString& path)
{
    QFile file(path);
    const std::optional<qint64> length = findPngChunk(file, "iCCP");
    if (!length)
        return {};
    readName(file);
    file.skip(1); // The compression method, of which there is one.
    return inflated(file.read(*length));
}

} // namespace codec
