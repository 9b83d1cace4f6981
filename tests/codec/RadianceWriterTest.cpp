/*
 * Saves small float pictures as Radiance files and compares the bytes written. The writer takes
 * colour ratios in separate planes and a luminance picture, and their product is what gets stored.
 * The row coder is also called directly, and input of the wrong kind has to leave an existing file
 * untouched.
 */
#include "codec/formats/RadianceWriter.h"

#include "pixel/Image.h"
#include "support/Files.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace codec {
namespace {

/// The file of a picture of one row, with luminance 2 everywhere.
QByteArray fileOf(const std::vector<cv::Vec3f>& rgbRatios)
{
    // The planes lie in the order blue, green, red, hence the index 2 - plane below. With
    // luminance 2, a ratio of 0.5 is stored as 1.
    const cv::Size size(int(rgbRatios.size()), 1);
    const pixel::UniqueImage ratios = pixel::createPlanarImage(size, IPL_DEPTH_32F, 3);
    for (int x = 0; x < size.width; ++x) {
        for (int plane = 0; plane < 3; ++plane)
            pixel::planeOf(ratios.get(), plane).at<float>(0, x) = rgbRatios[x][2 - plane];
    }
    const test::CTemporaryFolder folder;
    EXPECT_TRUE(saveHdr(ratios.get(), folder.path("a.hdr"), pixel::copyToImage({size, CV_32FC1, cv::Scalar(2)}).get()));
    return test::contentsOf(folder.path("a.hdr"));
}

TEST(RadianceWriter, WritesTheHeaderAndCodesEachComponentOfARow)
{
    // A run holds at most 127 bytes and is marked by 128 plus its length. The 300 pixels (0x012c)
    // thus become ff, ff and ae: 127 + 127 + 46.
    EXPECT_EQ(fileOf(std::vector(300, cv::Vec3f(0.5, 0.25, 0.125))),
              "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y 1 +X 300\n" +
                  QByteArray::fromHex("0202012c ff80ff80ae80 ff40ff40ae40 ff20ff20ae20 ff81ff81ae81"));
}

TEST(RadianceWriter, HoldsValuesWithinTheFormatAndLeavesNarrowRowsUncoded)
{
    const float infinity = std::numeric_limits<float>::infinity();
    // Negative values and NaN become 0, and 2 * 5e-34 is written as black. Infinity and 2e38 both
    // end at ff with the exponent ff, about 1.7e38, beside which the blue 2 vanishes. Four pixels
    // are too narrow for the row coding, so four plain bytes stand for each.
    const QByteArray file = fileOf({{0.5, -0.1F, std::nanf("")}, {5e-34F, 0, 0}, {-1, -1, -1}, {infinity, 1e38F, 1}});
    EXPECT_EQ(file.sliced(file.indexOf("+X 4\n") + 5).toHex(), "80000081"
                                                               "00000000"
                                                               "00000000"
                                                               "ffff00ff");
}

TEST(RadianceWriter, CodesShortRunsOnlyWhereThatSavesBytes)
{
    QByteArray distinct;
    for (int value = 0; value < 130; ++value)
        distinct += char(value);
    // A count up to 128 announces that many single bytes, so 130 distinct ones need 128 + 2. Three
    // equal bytes become a run at the start of a row, but stay among the single bytes when others
    // precede them.
    const std::pair<QByteArray, QByteArray> cases[]{
        {"03030305050505", "83038405"},
        {"0102030303", "050102030303"},
        {"030303", "8303"},
        {"01010202", "0401010202"},
        {"0505050507", "84050107"},
        {distinct.toHex(), "80" + distinct.first(128).toHex() + "028081"},
    };
    for (const auto& [row, expected] : cases) {
        const QByteArray bytes = QByteArray::fromHex(row);
        QByteArray coded;
        RGBE_WriteBytes_RLE(coded, std::vector<uint8_t>(bytes.begin(), bytes.end()));
        EXPECT_EQ(coded.toHex(), expected);
    }
}

TEST(RadianceWriter, RefusesWhatIsNoMergedPicture)
{
    const test::CTemporaryFolder folder;
    const QString path = folder.write("a.hdr", "old bytes");
    const auto ratios = pixel::createPlanarImage({8, 8}, IPL_DEPTH_32F, 3);
    const auto luminance = pixel::createImage({8, 8}, IPL_DEPTH_32F, 1);
    // In turn: 8-bit samples, interleaved instead of separate planes, no luminance, and luminance
    // of another size. The check has to come before the file is opened for writing, or the old
    // bytes would be lost.
    EXPECT_FALSE(saveHdr(pixel::createImage({8, 8}, IPL_DEPTH_8U, 3).get(), path, luminance.get()));
    EXPECT_FALSE(saveHdr(pixel::createImage({8, 8}, IPL_DEPTH_32F, 3).get(), path, luminance.get()));
    EXPECT_FALSE(saveHdr(ratios.get(), path, nullptr));
    EXPECT_FALSE(saveHdr(ratios.get(), path, pixel::createImage({4, 4}, IPL_DEPTH_32F, 1).get()));
    EXPECT_EQ(test::contentsOf(path), "old bytes");
}

} // namespace
} // namespace codec
