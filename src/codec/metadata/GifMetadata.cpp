#include "codec/metadata/MetadataReaders.h"

#include <QtEndian>

#include <vector>

namespace codec {
namespace {

/// Zero at the end of the file.
template <typename Number>
Number readNumber(QIODevice& file)
{
    Number number = 0;
    return file.read(reinterpret_cast<char*>(&number), sizeof number) == sizeof number ? qFromLittleEndian(number) : 0;
}

constexpr int kGifExtension = '!';
constexpr int kGifFrame = ',';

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
    file.skip(2);
    skipGifPalette(file, flags);
}

QByteArray readGifBlocks(QIODevice& file)
{
    QByteArray contents;
    while (const int length = readNumber<quint8>(file))
        contents += file.read(length);
    return contents;
}

std::vector<QByteArray> gifCommentsOf(QIODevice& file)
{
    constexpr int kComment = 0xFE;
    constexpr size_t kMostComments = 100;
    std::vector<QByteArray> comments;
    skipGifHeader(file);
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

} // namespace

SMetadata readGifMetadata(const SReading& reading)
{
    SMetadata metadata;
    for (const QByteArray& comment : gifCommentsOf(reading.file))
        metadata.comments["Comment" + QByteArray::number(qsizetype(metadata.comments.size()))] = comment;
    return metadata;
}

} // namespace codec
