/*
 * Builds small BMP files from hex text, reads them with g_loadFDib() and compares the red channel
 * with expected hex. SBmp puts the header, colours and pixels together, and redsOf() takes the
 * bytes through a temporary file. One test walks through bit depths, masks, header lengths and
 * runs; the other feeds runs that leave the picture and checks only how much comes back.
 */
#include "codec/PictureFile.h"
#include "support/Files.h"

#include <QtEndian>
#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace codec {
namespace {

struct SBmp
{
    int width = 0;
    int height = 0;
    int bits = 0;
    int compression = 0;
    /// The masks or the palette, with what belongs to a longer header before it.
    QByteArray colors = {};
    QByteArray pixels = {};
    // With 52 or 56 the header is 12 or 16 bytes longer, and these are the first bytes of colors.
    int headerLength = 40;

    QByteArray file() const
    {
        QByteArray file = "BM";
        const QByteArray table = QByteArray::fromHex(colors);
        const auto add = [&](qint32 number) {
            number = qToLittleEndian(number);
            file.append(reinterpret_cast<const char*>(&number), sizeof number);
        };
        // What belongs to a longer header is taken off before the rest is counted in entries of
        // four bytes: 28 bytes behind a header of 52 give (28 + 40 - 52) / 4 = 4 colours. Masks
        // are not counted.
        const int colorCount = compression == 3 ? 0 : (int(table.size()) + 40 - headerLength) / 4;
        // "BM" and these 13 numbers of four bytes make 54 bytes, so the pixels start at 54 plus
        // the table. The 1 in the lower half of its number is the count of planes, with the bits
        // above it.
        for (const qint32 number : {0, 0, int(54 + table.size()), headerLength, width, height, 1 | bits << 16,
                                    compression, 0, 0, 0, colorCount, 0})
            add(number);
        return file + table + QByteArray::fromHex(pixels);
    }
};

class BmpReader : public testing::Test
{
protected:
    /// The red of each pixel, from the top left; empty when the file is refused.
    QByteArray redsOf(const QByteArray& file) const
    {
        const SPicture picture = g_loadFDib(folder.write("a.bmp", file), false);
        if (!picture)
            return {};
        cv::Mat reds;
        // OpenCV keeps blue first, so channel 2 is red.
        cv::extractChannel(picture.pixels(), reds, 2);
        return QByteArray(reds.ptr<char>(), qsizetype(reds.total())).toHex();
    }

    test::CTemporaryFolder folder;
};

TEST_F(BmpReader, EachLayoutComesOutRight)
{
    // An entry is blue, green, red and a spare byte, so the reds are 11, 22, 33 and 44.
    const QByteArray palette = "00001100 00002200 00003300 00004400";
    const struct
    {
        const char* name;
        SBmp bmp;
        QByteArray reds;
    } cases[]{
        {"one bit", {9, 1, 1, 0, "00001100 00002200", "a5800000"}, "221122111122112222"},
        {"four bits, from the top", {3, -2, 4, 0, palette, "01200000 33300000"}, "112233444444"},
        {"a grey beyond the palette", {2, 1, 8, 0, palette, "03fe0000"}, "44fe"},
        {"five bits for each colour", {2, 1, 16, 0, "", "ff7f 0004"}, "ff08"},
        {"six bits for green", {2, 1, 16, 3, "00f80000 e0070000 1f000000", "ffff 0008"}, "ff08"},
        {"red last", {1, 1, 32, 3, "ff000000 00ff0000 0000ff00", "12345600"}, "12"},
        {"ten bits", {2, 1, 32, 3, "0000f03f 00fc0f00 ff030000", "0000f03f 00001020"}, "ff80"},
        {"masks in the header", {2, 1, 16, 3, "000f0000 f0000000 0f000000", "000f f0f0", 52}, "ff00"},
        {"masks with one for alpha", {1, 1, 32, 3, "ff000000 00ff0000 0000ff00 000000ff", "12345678", 56}, "12"},
        {"a palette behind unused masks", {2, 1, 8, 0, QByteArray(24, 'f') + palette, "01030000", 52}, "2244"},
        {"colours that claim to be runs", {1, 1, 24, 1, "", "12345600"}, "56"},
        {"runs that leave gaps", {4, 3, 8, 1, palette, "0101 0002 0101 0203 0001"}, "111111111111444422111111"},
        {"narrow runs and literals", {7, 1, 4, 2, palette, "0312 0003 1230 0102 0001"}, "22332222334411"},
    };
    for (const auto& [name, bmp, reds] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(redsOf(bmp.file()), reds);
        // One byte less must get the file refused, even where that byte is only padding or the end
        // of the runs.
        EXPECT_EQ(redsOf(bmp.file().chopped(1)), QByteArray());
    }
}

TEST_F(BmpReader, RunsStayWithinThePicture)
{
    const SBmp bmp{2, 2, 8, 1, "00001100 00002200", ""};
    for (const char* pixels :
         {"ff01 0000 ff01 0001", "0002ffff ff01 0001", "0101 0002ff00 ff01 0000 0201 0000 0201 0000"}) {
        SCOPED_TRACE(pixels);
        SBmp wild = bmp;
        wild.pixels = pixels;
        // Four pixels of two hex digits each; which colours the wild runs leave there is not laid
        // down.
        EXPECT_EQ(redsOf(wild.file()).size(), 8);
    }
}

} // namespace
} // namespace codec
