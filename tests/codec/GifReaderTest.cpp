/*
 * Puts GIF files together from pieces of hexadecimal text, whose spaces QByteArray::fromHex skips,
 * and checks what the loader makes of them. redsOf loads such a file and returns the red level of
 * the first pixel in each row, or nothing when the file is refused. The frame's own palette has a
 * different red for each colour, so one byte a row tells which colour was chosen.
 */
#include "codec/PictureFile.h"
#include "codec/metadata/Metadata.h"
#include "support/Files.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace codec {
namespace {

const QByteArray kScreen = "474946383961 0900 0900 80 00 00 000000 0000ff";
const QByteArray kTransparency = "21 f9 04 01 0000 01 00";
const QByteArray kComment = "21 fe 02 6869 00";
const QByteArray kTrailer = "3b";

/// One pixel wide and six high, with a palette of its own whose reds are 10 to 40.
QByteArray frame(bool isInterlaced = false)
{
    const QByteArray palette = "0a0000 140000 1e0000 280000";
    // The codes are 4 (start), 1, 6, 2, 3 and 0. The third stands for a string that ends with its own first pixel.
    return QByteArray("2c 0300 0400 0100 0600") + (isInterlaced ? "c1" : "81") + palette + "02 038c3550 00";
}

class GifReader : public testing::Test
{
protected:
    QByteArray redsOf(const QByteArray& hex) const
    {
        const SPicture picture = g_loadFDib(folder.write("a.gif", QByteArray::fromHex(hex)), false);
        QByteArray reds;
        for (int y = 0; picture && y < picture.pixels().rows; ++y)
            reds += char(picture.pixels().at<cv::Vec3b>(y, 0)[2]);
        return reds;
    }

    test::CTemporaryFolder folder;
};

TEST_F(GifReader, GivesTheFirstFrameAlone)
{
    // Colour 1 is marked as transparent, yet its red of 0x14 must come out unchanged.
    EXPECT_EQ(redsOf(kScreen + kTransparency + frame() + frame(true) + kTrailer),
              QByteArray("\x14\x14\x14\x1e\x28\x0a"));
    // Interlaced rows are stored in the order 0, 4, 2, 1, 3, 5, so the stored 14 14 14 1e 28 0a
    // turns into 14 1e 14 28 14 0a.
    EXPECT_EQ(redsOf(kScreen + frame(true) + kTrailer), QByteArray("\x14\x1e\x14\x28\x14\x0a"));
}

TEST_F(GifReader, OpensAWholePictureWithoutATrailerOrWithZerosBeforeIt)
{
    for (const char* end : {"", "00", "00 3b", "000000 3b"})
        EXPECT_EQ(redsOf(kScreen + frame() + kComment + end), QByteArray("\x14\x14\x14\x1e\x28\x0a")) << end;
}

TEST_F(GifReader, RefusesAFileThatEndsEarly)
{
    EXPECT_EQ(redsOf(kScreen + kTrailer), QByteArray());
    // Drops the spaces, so that two characters are one byte below.
    const QByteArray bytes = QByteArray::fromHex(frame()).toHex();
    // A cut second frame has the file refused even though the first one is whole.
    for (const QByteArray& start : {kScreen, kScreen + frame()}) {
        // Starts at two, because the last byte is only the empty block that ends the data, and
        // stops while one byte of the frame is left.
        for (qsizetype lost = 2; lost < bytes.size() / 2; ++lost) {
            // What was never received is often full of zeros.
            const QByteArray zeros(2 * lost + 2, '0');
            for (const QByteArray& end : {QByteArray(), zeros, zeros + kTrailer})
                EXPECT_EQ(redsOf(start + bytes.chopped(2 * lost) + end), QByteArray()) << lost << ' ' << end.data();
        }
    }
}

TEST_F(GifReader, ShowsTheFirstColorWhereTheCodesMakeNoSense)
{
    // These replace the code size of 2 that stands before the data. The picture still opens, with
    // its six pixels in colour 0.
    for (const char* length : {"0c", "ff"})
        EXPECT_EQ(redsOf(kScreen + frame().replace("02 03", QByteArray(length) + " 03") + kTrailer),
                  QByteArray(6, 0x0a))
            << length;
}

TEST_F(GifReader, FillsAPaletteThatIsTooShort)
{
    // Only colours 0 and 1 are left, and the pixels of colours 2 and 3 take them in turn.
    const QByteArray halved = frame().replace("81", "80").replace("1e0000 280000", "");
    EXPECT_EQ(redsOf(kScreen + halved + kTrailer), QByteArray("\x14\x14\x14\x0a\x14\x0a")) << "repeated";

    // The first pixel alone has a code, for colour 5 and for colour 40.
    const QByteArray fifth = frame().replace("02 038c3550 00", "08 04000b0404 00");
    EXPECT_EQ(redsOf(kScreen + fifth + kTrailer).first(2), QByteArray("\0\x0a", 2)) << "black";
    // The palette now has 32 colours. Colour 40 lies beyond them and comes out as level 40,
    // whereas colour 5 beyond a palette of four was black. The second pixel has no code and takes
    // colour 0.
    const QByteArray fortieth =
        frame().replace("81", "84").replace("02 038c3550 00", QByteArray(28 * 6, '7')) + "08 0400510404 00";
    EXPECT_EQ(redsOf(kScreen + fortieth + kTrailer).first(2), QByteArray("\x28\x0a")) << "grey";
}

TEST_F(GifReader, FindsTheCommentsAroundTheFrames)
{
    const QByteArray hex = kScreen + kComment + frame() + kTransparency + kComment + kTrailer;
    const SMetadata metadata = loadMetadata(folder.write("a.gif", QByteArray::fromHex(hex)));
    EXPECT_EQ(metadata.comments, (decltype(metadata.comments){{"Comment0", "hi"}, {"Comment1", "hi"}}));
}

} // namespace
} // namespace codec
