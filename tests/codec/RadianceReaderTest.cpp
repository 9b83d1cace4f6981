/*
 * Writes small Radiance files from a header and hex digits and compares the decoded floats. The
 * three ways to code a row have to give the same picture. Runs that do not fit their row, and
 * headers that are incomplete or of another format, have to give none.
 */
#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "support/Files.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace codec {
namespace {

const QByteArray kHeader = "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y 1 +X 9\n";

class RadianceReader : public testing::Test
{
protected:
    /// Empty when the file is refused.
    cv::Mat read(const QByteArray& start, const QByteArray& hex) const
    {
        const SPicture picture = g_loadFDib(folder.write("a.hdr", start + QByteArray::fromHex(hex)), false);
        // The copy owns its pixels and so outlives the picture, which ends with this function.
        return picture ? picture.pixels().clone() : cv::Mat();
    }

    test::CTemporaryFolder folder;
};

TEST_F(RadianceReader, TakesEachCodingOfARow)
{
    // Red 1, green 0.5 and blue 0.25 eight times, then black, whose colour parts mean nothing.
    cv::Mat expected(1, 9, CV_32FC3, cv::Scalar(0.25, 0.5, 1));
    expected.at<cv::Vec3f>(0, 8) = {};
    // The bytes 80 40 20 with the exponent 81 mean 128, 64 and 32 times 2^(129 - 136), thus 1, 0.5
    // and 0.25. In the first coding 88 is a run of 8 and 01 a single byte; in the last one
    // 01010107 repeats the pixel before it 7 times.
    const std::pair<const char*, QByteArray> rows[]{
        {"a component at a time", "02020009 88800107 884001ff 09202020202020202000 88810100"},
        {"uncoded", QByteArray("80402081").repeated(8) + "09090900"},
        {"older runs", "80402081 01010107 09090900"},
    };
    for (const auto& [name, hex] : rows) {
        SCOPED_TRACE(name);
        EXPECT_EQ(cv::norm(read(kHeader, hex), expected, cv::NORM_INF), 0);
        EXPECT_TRUE(read(kHeader, hex.chopped(2)).empty());
    }
    // 256 + 43 repetitions.
    EXPECT_EQ(cv::norm(read(QByteArray(kHeader).replace("+X 9", "+X 300"), "80402081 0101012b 01010101"),
                       cv::Mat(1, 300, CV_32FC3, cv::Scalar(0.25, 0.5, 1)), cv::NORM_INF),
              0);
}

TEST_F(RadianceReader, RefusesRunsThatLeaveTheirRow)
{
    // For 9 pixels these give a run of 10, 10 single bytes, a count of zero, a row that claims 10
    // pixels, and 1 + 9 pixels in the older coding.
    for (const char* hex : {"02020009 8a80", "02020009 0a80808080808080808080", "02020009 00",
                            "0202000a 8a80 8a80 8a80 8a80", "80402081 01010109 80402081"}) {
        SCOPED_TRACE(hex);
        // Forty more bytes follow, so that the refusal cannot come from a lack of data.
        EXPECT_TRUE(read(kHeader, hex + QByteArray(80, '8')).empty());
    }
}

TEST_F(RadianceReader, ReadsTheHeaderByItsLines)
{
    // Nine uncoded pixels, which fill the row exactly. Whether a file opens thus depends on its
    // header alone.
    const QByteArray row = QByteArray("80402081").repeated(9);
    const auto opens = [&](const QByteArray& header) { return !read(header, row).empty(); };
    EXPECT_TRUE(opens("#?ANYTHING\n# note\nEXPOSURE=2\nFORMAT=32-bit_rle_rgbe\nVIEW=-vtv\n\n-Y 1 +X 9\n"));
    EXPECT_FALSE(opens("#?RADIANCE\nFORMAT=32-bit_rle_xyze\n\n-Y 1 +X 9\n"));
    EXPECT_FALSE(opens("#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n"));
    for (const char* size : {"-Y -1 +X 9", "-Y 1 -Y 9", "-Y 0 +X 9", "-Y 99999999999 +X 9", ""})
        EXPECT_FALSE(opens(QByteArray(kHeader).replace("-Y 1 +X 9", size))) << size;
}

} // namespace
} // namespace codec
