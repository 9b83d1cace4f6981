/*
 * Checks that pictures come out right whatever the layout of their samples: colour models, bit
 * depths, tiles, planes, fax lines and orientations, mostly in TIFF files put together with
 * CTiffBuilder. The fixture's read writes the bytes to a file, loads it and brings the result to 8
 * bits, so that one expected picture serves integer and float files alike. A refused file gives an
 * empty matrix, which the tests for damaged or oversized files look for. Some tests then use the
 * written file again by its path.
 */
#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/metadata/Metadata.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/codec/PictureFiles.h"

#include <QtEndian>
#include <gtest/gtest.h>
#include <malloc.h>
#include <opencv2/core.hpp>
#include <opencv2/imgproc.hpp>

namespace codec {
namespace {

using test::CTiffBuilder;

// Numbers of TIFF tags. Others stand in the tests as plain numbers, such as 262 for the colour
// model, 273 and 279 for where the blocks start and how long they are, and 322 and 323 for a
// tile's width and height.
enum ETag {
    Compression = 259,
    Make = 271,
    Orientation = 274,
    Planes = 284,
    Palette = 320,
    InkSet = 332,
    Numbers = 339
};
// Values of the colour model's tag, 262.
enum EModel { MinIsWhite = 0, MinIsBlack = 1, Rgb = 2, Indexed = 3, Inks = 5, YCbCr = 6, Lab = 8, IccLab = 9 };

/// Two pixels side by side.
CTiffBuilder pair(EModel model, int channels, int bits, const QByteArray& hex)
{
    // One strip holds the single row. Spaces in the hexadecimal are skipped, so they can part the
    // pixels or samples.
    return CTiffBuilder().strip(2, 1, channels, bits, model, QByteArray::fromHex(hex));
}

class Layouts : public testing::Test
{
protected:
    /// In 8 bits, whatever the file holds; empty when it is refused.
    cv::Mat read(const QByteArray& contents, const QString& name = "a.tif") const
    {
        SPicture file = loadReducedPreview(folder.write(name, contents), 0);
        // This and the kind of colour are taken before the picture is moved away below.
        const cv::Size fullSize = file.fullSize;
        const bool isFloat = isFloatColor(file);
        const pixel::UniqueImage image = isFloat ? toFloatImage(std::move(file)) : g_FDib2Ipl(std::move(file), 0, true);
        cv::Mat picture;
        // Float levels are multiplied by 256 and then limited to 255, so 0.5 becomes 128 and 1
        // becomes 255.
        if (image)
            pixel::viewOf(image.get()).convertTo(picture, CV_8U, isFloat ? 256 : 1);
        // Holds after a refusal too: the full size must then be zero by zero, like the empty
        // matrix.
        EXPECT_EQ(fullSize, picture.size());
        return picture;
    }

    test::CTemporaryFolder folder;
};

TEST_F(Layouts, EachTiffColourModelComesOutRight)
{
    const cv::Vec3b white(255, 255, 255);
    const cv::Vec3b grey(85, 85, 85);
    const cv::Vec3b orange(0, 128, 255);
    // The first pixel is white in each case and the second has the colour under test. White stays
    // white even where its alpha is 0, as in the deep grey, so alpha must not darken it.
    const struct
    {
        const char* what;
        // A palette lists the reds, then the greens, then the blues: 65535, 32896 and 0 for entry
        // 1 are 255, 128 and 0 in 8 bits, as 32896 is 128 * 257.
        CTiffBuilder tiff;
        // Blue comes first. The inks 00 7f ff 80 leave 255 * 127 / 255 = 127 of red, 128 * 127 /
        // 255 = 64 of green and no blue.
        cv::Vec3b right;
    } cases[]{
        {"one bit", pair(MinIsWhite, 1, 1, "40"), {0, 0, 0}},
        {"twelve bits", pair(MinIsBlack, 1, 12, "fff555"), grey},
        {"deep grey with alpha", pair(MinIsBlack, 2, 16, "ffff 0000 5555 ffff"), grey},
        {"deep min-is-white", pair(MinIsWhite, 1, 16, "0000 aaaa"), grey},
        {"grey that is called RGB", pair(Rgb, 1, 8, "ff 55"), grey},
        {"a model that means nothing", pair(Rgb, 3, 8, "ffffff ff8000").shorts(262, {77}), orange},
        {"spare samples", pair(Rgb, 5, 8, "ffffff0102 ff80000304"), orange},
        {"half floats with alpha", pair(Rgb, 4, 16, "003c003c003c0000 003c003800000000").shorts(Numbers, {3}), orange},
        {"palette", pair(Indexed, 1, 1, "40").shorts(Palette, {65535, 65535, 65535, 32896, 65535, 0}), orange},
        {"palette of 8-bit levels", pair(Indexed, 1, 1, "40").shorts(Palette, {255, 255, 255, 128, 255, 0}), orange},
        {"inks", pair(Inks, 4, 8, "00000000 007fff80"), {0, 64, 127}},
        {"YCbCr", pair(YCbCr, 3, 8, "ff8080 972bca").shorts(530, {1, 1}), orange},
        {"YCbCr of no type", pair(YCbCr, 3, 8, "ff8080 972bca").shorts(530, {1, 1}).shorts(Numbers, {4}), orange},
        {"bytes that are called floats", pair(Rgb, 3, 8, "ffffff ff8000").shorts(Numbers, {3}), orange},
        {"one bit that is called signed", pair(MinIsWhite, 1, 1, "40").shorts(Numbers, {2}), {0, 0, 0}},
        {"colours that are called a mask", pair(Rgb, 3, 8, "ffffff ff8000").shorts(262, {4}), orange},
        {"the one low model that is undefined", pair(Rgb, 3, 8, "ffffff ff8000").shorts(262, {7}), orange},
        // L 67.8, a 45.5 and b 74.9.
        {"deep Lab", pair(Lab, 3, 16, "ffff00000000 91ad 802d e64a"), orange},
    };
    for (const auto& [what, tiff, right] : cases)
        EXPECT_LE(test::largestDifference(read(tiff.file()), (cv::Mat_<cv::Vec3b>(1, 2) << white, right)), 3) << what;
}

TEST_F(Layouts, TilesAndPlanesArePutTogether)
{
    // Four tiles for each ink, which overhang the picture.
    const cv::Mat photo = test::photoLike(20, 18);
    cv::Mat padded;
    // Fills the picture of 20 x 18 up to 32 x 32 pixels, which makes two by two tiles of 16.
    cv::copyMakeBorder(photo, padded, 0, 14, 0, 12, cv::BORDER_CONSTANT);
    QByteArray tiles;
    // Red, green and blue in turn, whose complements are cyan, magenta and yellow: a red of 200 is
    // stored as 55 of cyan.
    for (const int channel : {2, 1, 0}) {
        for (const cv::Point corner : {cv::Point(0, 0), {16, 0}, {0, 16}, {16, 16}}) {
            cv::Mat tile;
            cv::extractChannel(padded(cv::Rect(corner, cv::Size(16, 16))), tile, channel);
            tile = ~tile;
            // extractChannel gives the tile memory of its own without gaps between the rows, so
            // its 256 bytes can be taken in one go.
            tiles.append(tile.ptr<char>(), 256);
        }
    }
    // The four tiles of black hold no ink, which leaves the other three inks as they are.
    tiles.append(4 * 256, 0);

    CTiffBuilder tiff;
    // A value of 2 for Planes means that each ink has its own tiles instead of sharing them pixel
    // by pixel.
    tiff.strip(20, 18, 4, 8, Inks, {}).shorts(Planes, {2}).longs(322, {16}).longs(323, {16});
    std::vector<int> starts;
    // The tiles count on from ink to ink: 0 to 3 are cyan and 12 to 15 black. The last one starts
    // at 1024 + 256 * 15 = 4864.
    for (int index = 0; index < 16; ++index)
        starts.push_back(1024 + 256 * index);
    tiff.longs(273, starts).longs(279, std::vector(16, 256));
    // The padding makes the first tile land at 1024, so what the builder writes must not be longer
    // than that.
    EXPECT_EQ(test::largestDifference(read(tiff.file().leftJustified(1024, 0) + tiles), photo), 0);
}

TEST_F(Layouts, ATiffThatCannotBeReadRightlyIsRefused)
{
    // The damaged strip is plain bytes that are called Deflate. The file without a second strip
    // lists two lengths but a single start. A huge tile would take 32768 x 16384 x 3 bytes, or 1.5
    // GB, for two pixels.
    const std::pair<const char*, CTiffBuilder> cases[]{
        {"signed", pair(Rgb, 3, 8, "010203 818283").shorts(Numbers, {2})},
        {"other inks", pair(Inks, 4, 8, "00000000 007fff80").shorts(InkSet, {2})},
        {"another Lab", pair(IccLab, 3, 8, "ff8080 808080")},
        {"too few samples", pair(Rgb, 2, 8, "0102 0304")},
        {"damaged strip", pair(Rgb, 3, 8, "010203 040506").shorts(Compression, {8})},
        {"no strip for the second row",
         pair(Rgb, 3, 8, "010203 040506").longs(257, {2}).longs(278, {1}).longs(279, {6, 6})},
        {"unreadable, and naming a camera", test::tiffOf(cv::Mat(64, 96, CV_16UC4, cv::Scalar::all(9000)))
                                                .shorts(262, {YCbCr})
                                                .text(Make, "NIKON")
                                                .text(Make + 1, "D70s")},
        {"huge tiles", pair(Rgb, 3, 8, "010203 040506").longs(322, {1 << 15}).longs(323, {1 << 14})},
    };
    for (const auto& [what, tiff] : cases)
        EXPECT_TRUE(read(tiff.file()).empty()) << what;
}

TEST_F(Layouts, AFaxThatLostItsLastLinesEndsInWhite)
{
    // Two lines of four, each an end-of-line code, one white pixel and one black.
    const cv::Mat page = read(CTiffBuilder()
                                  .strip(2, 4, 1, 1, MinIsWhite, QByteArray::fromHex("0011d0008e80"))
                                  .shorts(Compression, {3})
                                  .file());
    // The two lines without data are expected to be white, and the second pixel of the first two
    // lines black.
    cv::Mat expected(4, 2, CV_8UC3, cv::Scalar::all(255));
    expected(cv::Rect(1, 0, 1, 2)) = cv::Scalar::all(0);
    EXPECT_EQ(test::largestDifference(page, expected), 0);
}

TEST_F(Layouts, ADamagedFaxDoesNotShowWhatLayInMemory)
{
    constexpr int kGroup4 = 4;
    // A single byte stands for 64 x 8 pixels, so the decoder cannot fill the rows from the data.
    const QByteArray file = CTiffBuilder().strip(64, 8, 1, 1, MinIsWhite, "\6").shorts(Compression, {kGroup4}).file();
    // With M_PERTURB the allocator fills its blocks with bytes that depend on the given value.
    // Rows that nobody wrote would show them.
    const auto readOver = [&](int memory) {
        mallopt(M_PERTURB, memory);
        return read(file);
    };
    // The two values differ in each bit, so a pixel taken from unwritten memory would differ
    // between the readings.
    EXPECT_EQ(test::largestDifference(readOver(0x55), readOver(0xAA)), 0);
    // The setting holds for the whole process and would otherwise slow down and alter the tests
    // that follow.
    mallopt(M_PERTURB, 0);
}

TEST_F(Layouts, TilesThatAreNearlyAllOverhangAreNotDecoded)
{
    // A column of pixels, whose 4,000 tiles of 16 MB each are all the same few bytes.
    const QByteArray tile = qCompress(QByteArray(16 << 20, 0)).sliced(4);
    constexpr int kTiles = 4000;
    constexpr int kStart = 40'000;
    CTiffBuilder tiff;
    // A tile of 1,048,576 x 16 bytes covers only 16 pixels of the column. Decoding them would
    // unpack 64,000 MB for 64,000 pixels.
    tiff.strip(1, 16 * kTiles, 1, 8, MinIsBlack, {}).shorts(Compression, {8}).longs(322, {1 << 20}).longs(323, {16});
    tiff.longs(273, std::vector(kTiles, kStart)).longs(279, std::vector(kTiles, int(tile.size())));
    // The two lists of 4,000 numbers take about 32,000 bytes, so the directory still ends before
    // the shared tile at 40,000.
    EXPECT_TRUE(read(tiff.file().leftJustified(kStart, 0) + tile).empty());
}

TEST_F(Layouts, ATiffTellsItsFactsWhateverElseItHolds)
{
    const QByteArray profile(200, 'p');
    // 8 x 8 uncompressed pixels.
    const QByteArray thumbnail = QByteArray::fromHex("3842494D 040C 0000 000000DC 00000000 00000008 00000008 00000018"
                                                     "000000C0 000000C0 0018 0001") +
                                 QByteArray(192, 't');
    QByteArray file = pair(Rgb, 3, 8, "010203 040506")
                          .blob(34675, profile)
                          .bytes(34377, thumbnail)
                          .text(306, "2024")
                          .directory(34665, CTiffBuilder().shorts(0x8827, {200}))
                          .file();
    // The second page is a copy of the first directory.
    const quint32 first = qFromLittleEndian<quint32>(file.data() + 4);
    // A directory is a count of two bytes, entries of 12 bytes and the offset of the next
    // directory in four. Only the low byte of the count is read, which is enough for a few
    // entries.
    const QByteArray page = file.mid(first, 2 + 12 * file[first] + 4);
    // Links the first directory to the end of the file, where the copy is appended. The copy was
    // taken before this, so it does not link to itself.
    qToLittleEndian(quint32(file.size()), file.data() + first + page.size() - 4);
    const QString path = folder.write("a.tif", file + page);

    // The sensitivity comes from the EXIF directory and the date from the main one. Without a make
    // and a model, the camera is just a comma.
    EXPECT_EQ(loadMetadata(path).facts, SExifInfo({.iso = "200", .camera = ",", .dateTime = "2024"}));
    EXPECT_EQ(g_loadFDib(path, false).profile, profile);
}

TEST_F(Layouts, ATiffThatNamesACameraIsNoCameraFile)
{
    // 65535 is 255 * 257, so 90 * 257 in 16 bits is exactly 90 in 8 bits.
    const cv::Mat grey(64, 96, CV_16UC1, cv::Scalar(90 * 257));
    const QByteArray file = test::tiffOf(grey).text(Make, "NIKON").text(Make + 1, "D1000").file();
    EXPECT_EQ(test::largestDifference(read(file), cv::Mat(64, 96, CV_8UC3, cv::Scalar::all(90))), 0);
    // Looks at the file that read has just written under its default name, so it must come after
    // it.
    EXPECT_FALSE(isRawFile(folder.path("a.tif")));
    // The same extension on a real camera file shows that the contents decide, not the name.
    EXPECT_TRUE(isRawFile(folder.write("b.tif", test::dngOf(test::gradient(96, 64)))));
}

TEST_F(Layouts, EveryOrientationOpensUpright)
{
    // The six cells of a picture that is three wide and two high, in the order stored.
    const std::pair<QByteArray, QByteArray> orders[]{
        {"-Y 2 +X 3", "abcdef"}, {"-Y 2 -X 3", "cbafed"}, {"+Y 2 -X 3", "fedcba"}, {"+Y 2 +X 3", "defabc"},
        {"+X 3 -Y 2", "adbecf"}, {"-X 3 -Y 2", "cfbead"}, {"-X 3 +Y 2", "fcebda"}, {"+X 3 +Y 2", "daebfc"}};
    cv::Mat_<cv::Vec3b> expected(2, 3);
    // A new matrix has no gaps between its rows, so writing six cells from the start of row 0
    // fills both rows.
    std::ranges::transform(QByteArray("abcdef"), expected[0], [](char cell) { return cv::Vec3b(3, 2, cell); });

    // Goes up by one for each entry, so the entries must stay in the order of the orientations 1
    // to 8.
    int orientation = 0;
    for (const auto& [sizeLine, cells] : orders) {
        SCOPED_TRACE(sizeLine.constData());
        QByteArray rgb;
        QByteArray radiance = "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n" + sizeLine + '\n';
        for (const char cell : cells) {
            rgb += cell + QByteArray("\2\3");
            // An exponent of 0x80 stands for the byte divided by 256, which read multiplies by 256
            // again: 'a' goes in as 97 and comes back as 97.
            radiance += rgb.right(3) + '\x80';
        }
        // The fourth character is the size named first, which is the number of stored rows: 2 in
        // "-Y 2 +X 3" and 3 in "+X 3 -Y 2".
        const int rows = sizeLine[3] - '0';
        const QByteArray tiff =
            CTiffBuilder().strip(6 / rows, rows, 3, 8, Rgb, rgb).shorts(Orientation, {++orientation}).file();
        EXPECT_EQ(test::largestDifference(read(tiff), expected), 0);
        EXPECT_EQ(test::largestDifference(read(radiance, "a.hdr"), expected), 0);

        // Squares of 16 pixels, and levels far apart.
        const cv::Mat levels = (cv::Mat(rows, 6 / rows, CV_8U, const_cast<char*>(cells.data())) - 'a') * 40;
        cv::Mat squares;
        cv::resize(levels, squares, {}, 16, 16, cv::INTER_NEAREST);
        cv::cvtColor(squares, squares, cv::COLOR_GRAY2BGR);
        cv::Mat seen;
        // Averages each square to one pixel, which evens out the loss of JPEG before the
        // comparison.
        cv::resize(read(test::cameraJpeg(squares, {.orientation = orientation}), "a.jpg"), seen, {3, 2}, 0, 0,
                   cv::INTER_AREA);
        for (int cell = 0; cell < 6; ++cell)
            EXPECT_NEAR(seen.at<cv::Vec3b>(cell / 3, cell % 3)[0], 40 * cell, 3) << cell;
    }
}

} // namespace
} // namespace codec
