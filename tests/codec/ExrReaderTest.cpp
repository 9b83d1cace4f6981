/*
 * Builds small OpenEXR files in memory, loads them through g_loadFDib and compares the float
 * pixels with known ones. exrOf turns channels, a data window and rows of hexadecimal into a file;
 * the fixture writes that to its temporary folder and gives back the pixels, or an empty matrix
 * after a refusal. Colour samples lie channel after channel as B, G and R, the order of cv::Vec3f
 * too, so the first number of an expected pixel belongs to the first channel of its row.
 */
#include "codec/PictureFile.h"
#include "support/Files.h"

#include <QtEndian>
#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <vector>

namespace codec {
namespace {

// The order counts, because exrOf writes these numbers into the file: 0 is a 32-bit integer, 1 a
// half and 2 a 32-bit float.
enum EType { Integers, Halves, Floats };

struct SChannel
{
    const char* name;
    EType type = Halves;
    int sampling = 1;
};

QByteArray bytesOf(const std::vector<qint32>& numbers)
{
    QByteArray bytes;
    for (const qint32 number : numbers) {
        const qint32 stored = qToLittleEndian(number);
        bytes.append(reinterpret_cast<const char*>(&stored), sizeof stored);
    }
    return bytes;
}

/// Uncompressed. The channels are in the order of their names, and each row lists the samples of each in hexadecimal.
/// With a tile's size, the only row is the only tile.
QByteArray exrOf(const std::vector<SChannel>& channels, const cv::Rect& window, const std::vector<QByteArray>& rows,
                 int tileSize = 0)
{
    const auto attribute = [](const QByteArray& name, const QByteArray& type, const QByteArray& value) {
        return name + '\0' + type + '\0' + bytesOf({int(value.size())}) + value;
    };
    // An entry is the name with its zero, the type, four bytes left at zero and the sampling in x
    // and y. One more zero ends the list.
    QByteArray list;
    for (const SChannel& channel : channels)
        list += QByteArray(channel.name) + '\0' + bytesOf({channel.type, 0, channel.sampling, channel.sampling});
    // The format's boxes include their last pixel: two by two pixels at (-7, -9) are stored as -7,
    // -9, -6, -8.
    const QByteArray box = bytesOf({window.x, window.y, window.br().x - 1, window.br().y - 1});
    constexpr int kTiled = 0x200;
    QByteArray file =
        bytesOf({20000630, tileSize > 0 ? 2 | kTiled : 2}) + attribute("channels", "chlist", list + '\0') +
        attribute("compression", "compression", QByteArray(1, 0)) + attribute("dataWindow", "box2i", box) +
        attribute("displayWindow", "box2i", bytesOf({0, 0, 0, 0})) +
        attribute("lineOrder", "lineOrder", QByteArray(1, 0));
    if (tileSize > 0)
        file += attribute("tiles", "tiledesc", bytesOf({tileSize, tileSize}) + '\0');
    file += '\0';
    QByteArray lines;
    // A table with one 64-bit offset for each row lies between the header and the rows. With two
    // rows and a header of 300 bytes, the first row starts at 316.
    const qsizetype firstLine = file.size() + 8 * qsizetype(rows.size());
    for (int y = 0; const QByteArray& hex : rows) {
        const QByteArray samples = QByteArray::fromHex(hex);
        file += bytesOf({int(firstLine + lines.size()), 0});
        // A tile begins with its column, its row and two level numbers; a line begins with its y,
        // counted from the window's top even when that is negative.
        lines += tileSize > 0 ? bytesOf({0, 0, 0, 0}) : bytesOf({window.y + y++});
        lines += bytesOf({int(samples.size())}) + samples;
    }
    return file + lines;
}

const std::vector<SChannel> kRgb{{"B"}, {"G"}, {"R"}};

class ExrReader : public testing::Test
{
protected:
    /// Empty when the file is refused.
    cv::Mat read(const QByteArray& file) const
    {
        const SPicture picture = g_loadFDib(folder.write("a.exr", file), false);
        return picture ? picture.pixels().clone() : cv::Mat();
    }

    test::CTemporaryFolder folder;
};

TEST_F(ExrReader, ReadsTheWholeDataWindowWhereverItLies)
{
    for (const cv::Point corner : {cv::Point(0, 0), cv::Point(-7, -9), cv::Point(2000, 3000)}) {
        const cv::Mat picture = read(
            exrOf(kRgb, {corner, cv::Size(2, 2)}, {"0038 0000 003c 0000 0040 0000", "0000 003c 0000 0000 0000 0000"}));
        ASSERT_EQ(picture.size(), cv::Size(2, 2)) << corner;
        EXPECT_EQ(picture.at<cv::Vec3f>(0, 0), cv::Vec3f(0.5, 1, 2));
        EXPECT_EQ(picture.at<cv::Vec3f>(1, 1), cv::Vec3f(1, 0, 0));
    }
}

TEST_F(ExrReader, ReadsALongPictureInItsOrder)
{
    const cv::Size size(400, 700);
    cv::Mat expected(size, CV_32FC3);
    // Halves hold whole numbers up to 2048 exactly, so levels up to 699 can be compared without a
    // tolerance.
    for (int y = 0; y < size.height; ++y)
        expected.row(y) = cv::Scalar::all(y);
    for (const EType type : {Halves, Floats}) {
        cv::Mat stored;
        expected.convertTo(stored, type == Halves ? CV_16F : CV_32F);
        std::vector<QByteArray> rows;
        // These rows are interleaved, while the file wants one channel after another. Here both
        // give the same bytes, since a row holds a single level.
        for (int y = 0; y < size.height; ++y)
            rows.push_back(QByteArray(stored.ptr<char>(y), qsizetype(stored.cols * stored.elemSize())).toHex());
        const cv::Mat picture = read(exrOf({{"B", type}, {"G", type}, {"R", type}}, {{}, size}, rows));
        ASSERT_EQ(picture.size(), size);
        EXPECT_EQ(cv::norm(picture, expected, cv::NORM_INF), 0) << type;
    }
}

TEST_F(ExrReader, HoldsFewLargeTilesAtATime)
{
    // A full tile would take 3000 x 3000 pixels of 12 bytes, or 108 MB, but the file stores only
    // the pixel inside the window.
    const cv::Mat picture =
        read(exrOf({{"B", Floats}, {"G", Floats}, {"R", Floats}}, {0, 0, 1, 1}, {"0000003f 0000803f 00000040"}, 3000));
    ASSERT_EQ(picture.size(), cv::Size(1, 1));
    EXPECT_EQ(picture.at<cv::Vec3f>(0, 0), cv::Vec3f(0.5, 1, 2));
}

TEST_F(ExrReader, PutsLuminanceAndChromaTogetherToTheLastRow)
{
    // The second row lists luminance alone, as chroma sampled by two is stored for even rows.
    // Chroma of 0 makes red and blue equal to the luminance of 1, hence white.
    const cv::Mat picture =
        read(exrOf({{"BY", Halves, 2}, {"RY", Halves, 2}, {"Y"}}, {0, 0, 2, 2}, {"0000 0000 003c 003c", "003c 003c"}));
    EXPECT_EQ(cv::norm(picture, cv::Mat(2, 2, CV_32FC3, cv::Scalar::all(1)), cv::NORM_INF), 0);
}

TEST_F(ExrReader, BelievesTheFlagsAboveTheNameOfAType)
{
    const QByteArray good = exrOf(kRgb, {0, 0, 1, 1}, {"0038 003c 0040"});
    // Both attributes take 25 bytes, so the offsets to the rows stay right after the exchange. The
    // explicit lengths keep the zeros inside the arrays.
    const QByteArray order("lineOrder\0lineOrder\0\1\0\0\0\0", 25);
    const QByteArray type("type\0string\0\x9\0\0\0deepimage", 25);
    EXPECT_FALSE(read(QByteArray(good).replace(order, type)).empty());
}

TEST_F(ExrReader, RefusesWhatIsNoWholeColourPicture)
{
    const cv::Rect pixel(0, 0, 1, 1);
    const QByteArray good = exrOf(kRgb, pixel, {"0038 003c 0040"});
    EXPECT_FALSE(read(good).empty());
    // Skips the type's name and its zero to reach the four bytes that hold the list's size.
    const qsizetype listLength = good.indexOf("chlist") + 7;
    // The empty window is stored with its right edge at -1, left of its left edge at 0. The huge
    // one is 2,000,000,000 pixels wide.
    const std::pair<const char*, QByteArray> files[]{
        {"grey", exrOf({{"Y"}}, pixel, {"0038"})},
        {"integers", exrOf({{"B", Integers}, {"G", Integers}, {"R", Integers}}, pixel, {"01000000 01000000 01000000"})},
        {"mixed types", exrOf({{"B"}, {"G", Floats}, {"R"}}, pixel, {"0038 0000803f 0040"})},
        {"a named layer", exrOf({{"a.B"}, {"a.G"}, {"a.R"}}, pixel, {"0038 003c 0040"})},
        {"cut", good.chopped(1)},
        {"an empty window", exrOf(kRgb, {0, 0, 0, 1}, {""})},
        {"a huge window", exrOf(kRgb, {-2'000'000'000, 0, 2'000'000'000, 1}, {""})},
        {"an attribute beyond the end", QByteArray(good).replace(listLength, 4, "\x7F\x7F\x7F\x7F")},
    };
    for (const auto& [name, file] : files)
        EXPECT_TRUE(read(file).empty()) << name;
}

} // namespace
} // namespace codec
