/*
 * Picks single facts out of EXR, GIF, Radiance and PNG files by walking their bytes, without
 * decoding a pixel. The small helpers consume the device from where it stands, apart from
 * `skipGifHeader`, which seeks first, so the order of calls has to follow the layout of the
 * format. At the end of the file they give zero or an empty name, which the EXR and GIF loops also
 * take as their end. The functions that take a path open the file themselves; `gifCommentsOf` and
 * `visitPngChunks` move the position of a device that the caller has opened.
 */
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
    // A number that is cut short also counts as zero. The bytes are taken as little-endian, so the
    // big-endian lengths of PNG need a swap afterwards.
    return file.read(reinterpret_cast<char*>(&number), sizeof number) == sizeof number ? qFromLittleEndian(number) : 0;
}

// Consumes the closing zero too, so that the file stands at whatever follows the name. The limit
// keeps a file without zeros from being read whole into memory.
QByteArray readName(QIODevice& file)
{
    constexpr int kLongestName = 255;
    QByteArray name;
    for (char letter = 0; name.size() <= kLongestName && file.getChar(&letter) && letter != 0;)
        name += letter;
    return name;
}

constexpr int kGifExtension = '!';
constexpr int kGifFrame = ',';

// The low three bits of the flags give the number of colours, at three bytes each: 0 stands for 2
// colours and 6 bytes, 7 for 256 colours and 768 bytes.
void skipGifPalette(QIODevice& file, int flags)
{
    constexpr int kHasPalette = 0x80;
    file.skip(flags & kHasPalette ? 3 * (2 << (flags & 7)) : 0);
}

void skipGifHeader(QIODevice& file)
{
    constexpr int kScreenFlags = 10;
    file.seek(kScreenFlags);
    const int flags = readNumber<quint8>(file);
    // The background colour and the pixel's aspect ratio lie between the flags and the palette.
    file.skip(2);
    skipGifPalette(file, flags);
}

// Each block begins with a byte for its length, and one of length zero ends the series. The file
// is left just behind that one.
QByteArray readGifBlocks(QIODevice& file)
{
    QByteArray contents;
    while (const int length = readNumber<quint8>(file))
        contents += file.read(length);
    return contents;
}

std::optional<cv::Size> readExrBox(QIODevice& file)
{
    // The corners are stored as left, top, right and bottom, and both belong to the picture: 0 and
    // 1919 make a width of 1920. In 64 bits even the corners furthest apart cannot overflow, and
    // the check below turns down what an int cannot hold.
    const qint64 left = readNumber<qint32>(file);
    const qint64 top = readNumber<qint32>(file);
    const qint64 width = readNumber<qint32>(file) - left + 1;
    const qint64 height = readNumber<qint32>(file) - top + 1;
    if (std::min(width, height) < 1 || std::max(width, height) > std::numeric_limits<int>::max())
        return {};
    return cv::Size(int(width), int(height));
}

} // namespace

void visitPngChunks(QIODevice& file, const std::function<bool(const QByteArray& type, qint64 length)>& visit)
{
    constexpr int kFirstChunk = 8;
    constexpr int kChecksumLength = 4;
    for (qint64 chunk = kFirstChunk; chunk < file.size() && file.seek(chunk);) {
        // PNG stores its numbers with the highest byte first.
        const qint64 length = qbswap(readNumber<quint32>(file));
        const QByteArray type = file.read(4);
        // Settled before `visit` is called, which may therefore leave the file anywhere. A first
        // chunk of 13 bytes has its contents at 16, so the next one starts at 16 + 13 + 4 = 33.
        chunk = file.pos() + length + kChecksumLength;
        if (length > file.bytesAvailable() || !visit(type, length))
            break;
    }
}

QByteArray inflated(const QByteArray& packed)
{
    constexpr uLongf kLongestProfile = 8'000'000;
    // Goes in as the room that there is and comes out as the number of bytes written. A profile
    // that needs more room makes `uncompress` fail, and the result is empty.
    uLongf length = kLongestProfile;
    QByteArray bytes(length, Qt::Uninitialized);
    const int result = uncompress(reinterpret_cast<Bytef*>(bytes.data()), &length,
                                  reinterpret_cast<const Bytef*>(packed.constData()), packed.size());
    return result == Z_OK ? bytes.first(qsizetype(length)) : QByteArray();
}

std::optional<cv::Size> declaredExrSize(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    // The magic number and the version take four bytes each.
    constexpr int kFirstAttribute = 8;
    std::optional<cv::Size> size;
    file.seek(kFirstAttribute);
    // An attribute is a name, a type, a length and that many bytes; an empty name ends the header.
    for (QByteArray name = readName(file); !name.isEmpty(); name = readName(file)) {
        readName(file); // The attribute's type.
        const qint64 length = readNumber<quint32>(file);
        const qint64 end = file.pos() + length;
        // At least the empty name has to follow, so an attribute that reaches the end of the file
        // marks a damaged header, even when the size has been found by then.
        if (end >= file.size())
            return {};
        if (name == "dataWindow")
            size = readExrBox(file);
        // Goes by the stated length, however much of the attribute has been read.
        file.seek(end);
    }
    return size;
}

std::optional<cv::Size> declaredGifSize(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    skipGifHeader(file);
    int block = readNumber<quint8>(file);
    for (; block == kGifExtension; block = readNumber<quint8>(file)) {
        // The label, which tells the kind of extension, does not matter here.
        file.skip(1);
        readGifBlocks(file);
    }
    if (block != kGifFrame)
        return {};
    file.skip(4); // The frame's position.
    // Read in a statement of its own, because the order in which a call's arguments are evaluated
    // is not fixed.
    const int width = readNumber<quint16>(file);
    return cv::Size(width, readNumber<quint16>(file));
}

std::vector<QByteArray> gifCommentsOf(QIODevice& file)
{
    constexpr int kComment = 0xFE;
    constexpr size_t kMostComments = 100;
    std::vector<QByteArray> comments;
    skipGifHeader(file);
    // The byte that closes a GIF, or the zero read at the end of the file, is neither a frame nor
    // an extension and ends the loop.
    for (int block = readNumber<quint8>(file); comments.size() < kMostComments; block = readNumber<quint8>(file)) {
        if (block == kGifFrame) {
            file.skip(8); // Its place and size.
            skipGifPalette(file, readNumber<quint8>(file));
            file.skip(1); // The length of a code.
            readGifBlocks(file);
        } else if (block != kGifExtension) {
            break;
        } else if (readNumber<quint8>(file) == kComment) {
            comments.push_back(readGifBlocks(file));
        } else {
            readGifBlocks(file);
        }
    }
    return comments;
}

std::optional<SRadianceSizeLine> findRadianceSizeLine(const QString& path)
{
    constexpr qint64 kLongestHeader = 1 << 20;
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    // Latin-1 makes one character of each byte, so that positions in the text are positions in the
    // file.
    const QString header = QString::fromLatin1(file.read(kLongestHeader));
    // The size line follows an empty line, and the lookahead demands that its second axis differ
    // from the first. "-Y 480 +X 640" gives "-Y" and "+X" and needs no flip; "+X 640 -Y 480" needs
    // `Transpose` alone.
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
    bool holdsLast = false;
    // The visitor stops at IEND. The walk gets there only if no chunk before it claims more than
    // the file has left, so the flag stays false for a file that is cut short.
    if (file.open(QIODevice::ReadOnly))
        visitPngChunks(file, [&](const QByteArray& type, qint64) { return !(holdsLast = type == "IEND"); });
    return holdsLast;
}

QByteArray profileOfPng(const QString& path)
{
    QFile file(path);
    QByteArray profile;
    if (!file.open(QIODevice::ReadOnly))
        return {};
    visitPngChunks(file, [&](const QByteArray& type, qint64 length) {
        if (type != "iCCP")
            return true;
        readName(file);
        file.skip(1); // The compression method, of which there is one.
        // `length` also counts the name and the method, so this may read a little beyond the
        // chunk. That does no harm, as `uncompress` stops where the compressed stream ends.
        profile = inflated(file.read(length));
        return false;
    });
    return profile;
}

} // namespace codec
