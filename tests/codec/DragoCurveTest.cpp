/*
 * Runs dragoToneMapped() on small float pictures and compares the bytes that come out, three for
 * each pixel. The first test holds the curve to fixed levels; the second tries black, the smallest
 * and largest floats and a negative value.
 */
#include "codec/DragoCurve.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <limits>
#include <vector>

namespace codec {
namespace {

/// All of a picture's bytes, a row at a time.
std::vector<uint8_t> mapped(const cv::Mat& picture)
{
    const pixel::UniqueImage image = dragoToneMapped(picture);
    // The clone has no gaps between its rows, so the bytes from datastart to dataend are pixels
    // only.
    const cv::Mat bytes = pixel::viewOf(image.get()).clone();
    return {bytes.datastart, bytes.dataend};
}

TEST(DragoCurve, GivesTheLevelsThatAnotherProgramGave)
{
    const cv::Mat picture = (cv::Mat_<cv::Vec3f>(2, 4) << cv::Vec3f::all(1 / 256.F), cv::Vec3f::all(1 / 16.F),
                             cv::Vec3f::all(1), cv::Vec3f::all(16), cv::Vec3f(0.390625, 0.78125, 1.5625),
                             cv::Vec3f(5, 1.25, 0.625), cv::Vec3f(0, 0, 0), cv::Vec3f::all(256));
    EXPECT_EQ(mapped(picture), (std::vector<uint8_t>{9,   9,   9,   64,  64,  64,  160, 160, 160, 225, 225, 225, //
                                                     103, 145, 201, 255, 162, 116, 0,   0,   0,   255, 255, 255}));
}

TEST(DragoCurve, HoldsAtTheEndsOfItsRange)
{
    constexpr float kMost = std::numeric_limits<float>::max();
    constexpr float kLeast = std::numeric_limits<float>::denorm_min();
    cv::Mat_<cv::Vec3f> picture(1, 2, cv::Vec3f());
    // A wholly black picture has no brightest value above zero and must still give zeros.
    EXPECT_EQ(mapped(picture), std::vector<uint8_t>(6, 0));
    picture(0) = {0, kLeast, 0};
    EXPECT_EQ(mapped(picture), std::vector<uint8_t>(6, 0));
    picture(0) = cv::Vec3f::all(kMost);
    EXPECT_EQ(mapped(picture), (std::vector<uint8_t>{255, 255, 255, 0, 0, 0}));
    picture(1) = {-kMost, 0, kMost};
    // Index 3 is the first byte of the second pixel, where the input is negative.
    EXPECT_EQ(mapped(picture).at(3), 0);
}

} // namespace
} // namespace codec
