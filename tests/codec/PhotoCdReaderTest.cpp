/*
 * Builds a Photo CD file of zeros, paints two rows into each of its two resolutions and checks
 * size and colours of what the loader returns, with and without a preview being asked for.
 */
#include "codec/PictureFile.h"
#include "support/Files.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace codec {
namespace {

TEST(PhotoCdReader, ReadsTheBasePictureOrTheSmallOne)
{
    const test::CTemporaryFolder folder;
    // At 0x30000 the large picture takes 1.5 bytes a pixel, as two colour bytes serve four pixels.
    // It ends exactly with the file, so the loss of one byte must refuse it.
    QByteArray file(0x30000 + 768 * 512 * 3 / 2, 0);
    file.replace(2048, 7, "PCD_IPI");
    file[72] = 8;
    // Two rows of light, then their blueness and redness.
    const auto paint = [&](qsizetype offset, int width) {
        file.replace(offset, 2 * width, QByteArray(width, 50) + QByteArray(width, 100));
        file.replace(offset + 2 * width, width, QByteArray(width / 2, char(156)) + QByteArray(width / 2, char(147)));
    };
    paint(0x30000, 768);
    paint(0xB800, 384);

    for (const bool preview : {false, true}) {
        const SPicture picture = g_loadFDib(folder.write("a.pcd", file), preview);
        ASSERT_TRUE(picture);
        const cv::Mat pixels = picture.pixels();
        EXPECT_EQ(pixels.size(), preview ? cv::Size(384, 256) : cv::Size(768, 512));
        EXPECT_EQ(pixels.at<cv::Vec3b>(0, 0), cv::Vec3b(70, 64, 84));
        EXPECT_EQ(pixels.at<cv::Vec3b>(1, pixels.cols - 1), cv::Vec3b(141, 134, 154));
    }
    EXPECT_FALSE(g_loadFDib(folder.write("a.pcd", file.chopped(1)), false));
}

} // namespace
} // namespace codec
