/*
 * Runs the enhancement on synthetic pictures and judges it by contrast, by colour and by comparing
 * sizes. Most tests go through enhanced(), which works on a copy in place and expects success. The
 * others call the engine directly to test a row gap, a fourth channel and the input that it
 * declines.
 */
#include "pixel/Enhance.h"

#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/imgproc.hpp>

namespace pixel {
namespace {

// Target and source are the same memory. The clone also makes the rows continuous, as the gap of 0
// requires.
cv::Mat enhanced(const cv::Mat& source, double strength, int channelOffset = 0)
{
    cv::Mat picture = source.clone();
    EXPECT_EQ(enhance_ldr_engine(picture.data, picture.data, 0, picture.cols, picture.rows, strength,
                                 picture.channels(), channelOffset),
              kEnhanceDone);
    return picture;
}

// Squeezes the levels into 40 to 168, which leaves room at both ends for contrast to grow.
cv::Mat dullPhoto(int width, int height)
{
    return test::photoLike(width, height) * 0.5 + cv::Scalar::all(40);
}

double contrastOf(const cv::Mat& picture)
{
    cv::Scalar mean, deviation;
    // With the channels laid out as one, the first deviation covers them all.
    cv::meanStdDev(picture.reshape(1), mean, deviation);
    return deviation[0];
}

TEST(Enhance, GrowsSteadilyFromNothing)
{
    const cv::Mat photo = dullPhoto(300, 200);
    EXPECT_EQ(test::largestDifference(enhanced(photo, 0), photo), 0);
    // A tiny strength must have a tiny effect: there is no jump on leaving 0.
    EXPECT_LE(test::largestDifference(enhanced(photo, 0.5), photo), 2);
    // Strengths above 100 act like 100.
    EXPECT_EQ(test::largestDifference(enhanced(photo, 250), enhanced(photo, 100)), 0);

    double contrast = contrastOf(photo);
    for (const int strength : {10, 30, 50, 70, 100}) {
        const double stronger = contrastOf(enhanced(photo, strength));
        EXPECT_GT(stronger, 1.02 * contrast) << strength;
        contrast = stronger;
    }
}

TEST(Enhance, LiftsADarkForegroundWithoutAHaloOrABlownSky)
{
    cv::Mat scene(300, 400, CV_8UC3, cv::Scalar(250, 205, 170));
    scene.rowRange(150, 300).setTo(cv::Scalar::all(45));
    scene(cv::Rect(0, 280, 40, 20)).setTo(cv::Scalar::all(3));
    const cv::Mat result = enhanced(scene, 70);
    // Column 300 is clear of the near-black patch in the lower left corner.
    const auto at = [&](int y) { return result.at<cv::Vec3b>(y, 300); };

    EXPECT_GT(at(220)[1], 60);
    EXPECT_EQ(at(220), cv::Vec3b::all(at(220)[1]));
    EXPECT_LT(at(10)[0], 255);
    // The sky starts with blue 80 above red and must keep most of that.
    EXPECT_GT(at(10)[0] - at(10)[2], 70);
    // Rows close to the edge at 150 must match a row far from it on their own side; a halo would
    // show as a drift here.
    for (int y = 100; y < 200; ++y)
        ASSERT_LE(cv::norm(at(y), at(y < 150 ? 10 : 220), cv::NORM_INF), 1) << "row " << y;
}

TEST(Enhance, LooksTheSameAtAnySize)
{
    const auto reduced = [](const cv::Mat& picture) {
        cv::Mat small;
        cv::resize(picture, small, {512, 340}, 0, 0, cv::INTER_AREA);
        return small;
    };
    const cv::Mat photo = dullPhoto(2048, 1360);
    EXPECT_LT(test::meanDifference(reduced(enhanced(photo, 70)), enhanced(reduced(photo), 70)), 1);
}

TEST(Enhance, KeepsAFourthChannelAndTheRowGap)
{
    const cv::Mat photo = dullPhoto(30, 20);
    const auto padded = [](const cv::Mat& picture) {
        cv::Mat buffer(20, 32, CV_8UC4, cv::Scalar::all(9));
        cv::Mat pixels = buffer.colRange(0, 30);
        // Moves the colours to channels 1 to 3, while channel 0 and the two spare columns keep
        // their 9. Those columns are the gap of 2 * 4 = 8 bytes.
        cv::mixChannels(picture, pixels, {0, 1, 1, 2, 2, 3});
        return buffer;
    };
    cv::Mat target(20, 32, CV_8UC4, cv::Scalar::all(9));
    // With zeros in the target's pixels, a 9 in the first channel proves that it was copied from
    // the source.
    target.colRange(0, 30).setTo(cv::Scalar::all(0));
    EXPECT_EQ(enhance_ldr_engine(target.data, padded(photo).data, 8, 30, 20, 50, 4, 1), kEnhanceDone);
    EXPECT_EQ(test::largestDifference(target, padded(enhanced(photo, 50))), 0);
}

TEST(Enhance, GivesAPictureOf24MegapixelsTheLookOfASmallOne)
{
    const cv::Mat small = dullPhoto(600, 400);
    cv::Mat large;
    cv::resize(small, large, {6000, 4000}, 0, 0, cv::INTER_NEAREST);
    cv::resize(enhanced(large, 70), large, small.size(), 0, 0, cv::INTER_NEAREST);
    EXPECT_LT(test::meanDifference(large, enhanced(small, 70)), 1);
}

TEST(Enhance, TakesAnyShapeWithinItsLimitsAndDeclinesTheRest)
{
    for (const int level : {0, 255}) {
        for (const cv::Size size : {cv::Size(16, 16), cv::Size(1, 5000), cv::Size(5000, 1)}) {
            const cv::Mat flat(size, CV_8UC3, cv::Scalar::all(level));
            EXPECT_EQ(test::largestDifference(enhanced(flat, 100), flat), 0);
        }
    }
    // The limit fits a count of pixels, not a side: 15 * 17 = 255 is declined, while 16 * 16 = 256
    // and a side of 1 pass above. Null pointers will do because declined input is not read.
    EXPECT_EQ(enhance_ldr_engine(nullptr, nullptr, 0, 15, 17, 50, 3, 0), kEnhanceDeclined);
    EXPECT_EQ(enhance_ldr_engine(nullptr, nullptr, 0, 16, 16, 50, 1, 0), kEnhanceDeclined);
    // Three colours from offset 2 would need five channels.
    EXPECT_EQ(enhance_ldr_engine(nullptr, nullptr, 0, 16, 16, 50, 4, 2), kEnhanceDeclined);
}

} // namespace
} // namespace pixel
