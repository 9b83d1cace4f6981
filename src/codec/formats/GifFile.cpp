/*
 * Walks through a GIF file block by block and hands frames and comments to the visitor as they
 * come. The palette for the whole file is read first, because frames without their own take it
 * over. Frames are passed on with their codes still packed. The fields are read in the order in
 * which they are stored, so no read or skip can be moved.
 */
#include "codec/formats/GifFile.h"

#include "codec/formats/Bytes.h"

#include <algorithm>

namespace codec {
namespace {

constexpr char kTrailer = ';';

QByteArray readBytes(QIODevice& file, int count)
{
    QByteArray bytes(count, Qt::Uninitialized);
    readExactly(file, bytes.data(), count);
    return bytes;
}

QByteArray readPalette(QIODevice& file, int flags)
{
    constexpr int kHasPalette = 0x80;
    // The lowest three bits give the size: 0 means 2 colours or 6 bytes, 7 means 256 colours or
    // 768 bytes. Without the flag nothing is read.
    return flags & kHasPalette ? readBytes(file, 3 * (2 << (flags & 7))) : QByteArray();
}

QByteArray readChain(QIODevice& file)
{
    QByteArray contents;
    // Pieces of up to 255 bytes, each behind its length. A length of 0 ends the chain.
    while (const int length = readLittleEndian<quint8>(file))
        contents += readBytes(file, length);
    return contents;
}

SGifFrame readFrame(QIODevice& file, const QByteArray& sharedPalette)
{
    constexpr int kIsInterlaced = 0x40;
    file.skip(4); // Its place on the screen.
    SGifFrame frame;
    frame.size.width = readLittleEndian<quint16>(file);
    frame.size.height = readLittleEndian<quint16>(file);
    const int flags = readLittleEndian<quint8>(file);
    frame.isInterlaced = flags & kIsInterlaced;
    frame.palette = readPalette(file, flags);
    if (frame.palette.isEmpty())
        frame.palette = sharedPalette;
    frame.codeLength = readLittleEndian<quint8>(file);
    frame.codes = readChain(file);
    return frame;
}

/// Whether nothing else comes before the trailer or the end.
bool endsInZeros(QIODevice& file)
{
    constexpr qint64 kPiece = 16'384;
    while (true) {
        const QByteArray bytes = file.read(kPiece);
        const auto other = std::ranges::find_if(bytes, [](char byte) { return byte != 0; });
        // An empty read means the end of the file and is tested first, since `other` points to
        // nothing then.
        if (other != bytes.end() || bytes.isEmpty())
            return bytes.isEmpty() || *other == kTrailer;
    }
}

} // namespace

bool visitGif(QIODevice& file, const SGifVisitor& visitor)
{
    constexpr int kScreenFlags = 10;
    constexpr int kComment = 0xFE;
    seekTo(file, kScreenFlags);
    const int flags = readLittleEndian<quint8>(file);
    file.skip(2);
    const QByteArray palette = readPalette(file, flags);
    while (!file.atEnd()) {
        const auto block = readLittleEndian<char>(file);
        if (block == kTrailer)
            return true;
        if (block == ',') {
            visitor.frame(readFrame(file, palette));
        } else if (block == '!') {
            const bool isComment = readLittleEndian<quint8>(file) == kComment;
            // Read for other extensions, too, as this is what leads to the next block.
            const QByteArray contents = readChain(file);
            if (isComment)
                visitor.comment(contents);
        } else if (block == 0 && endsInZeros(file)) {
            // False even if a trailer follows the zeros; `readGif` then checks whether the last
            // frame is whole.
            return false;
        } else {
            throw std::runtime_error("The file is damaged");
        }
    }
    return false;
}

} // namespace codec
