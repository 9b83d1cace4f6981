/*
 * Checks small helpers that do not depend on each other: fitting and resizing, a spline, a
 * three-way sort and histogram matching. The inputs are simple enough for the results to be worked
 * by hand. Where a helper fills a table or changes its arguments, the test reads them back
 * afterwards.
 */
#include "pixel/Fit.h"
#include "pixel/HistogramMatch.h"
#include "pixel/Image.h"
#include "pixel/SortedHeights.h"
#include "pixel/Spline.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <algorithm>
#include <vector>

namespace pixel {
namespace {

TEST(Fit, KeepsProportionsAndNeverLosesASide)
{
    EXPECT_EQ(fitInside({4000, 3000}, {1000, 1000}), cv::Size(1000, 750));
    EXPECT_EQ(fitInside({300, 400}, {1000, 1000}), cv::Size(750, 1000));
    // 267 * 100 / 400 is 66.75, which goes to 67, or to 66 when rounding down.
    EXPECT_EQ(fitInside({400, 267}, {100, 100}), cv::Size(100, 67));
    EXPECT_EQ(fitInside({400, 267}, {100, 100}, ERounding::Down), cv::Size(100, 66));
    // The height would be 0.11, but a side does not go below 1.
    EXPECT_EQ(fitInside({9000, 2}, {512, 340}), cv::Size(512, 1));
}

TEST(ResizePixels, AveragesTheSideThatShrinksEvenWhereTheOtherGrows)
{
    // The width shrinks fivefold in both cases; the height shrinks in the first and doubles in the
    // second.
    for (const cv::Size size : {cv::Size(10, 5), cv::Size(10, 40)}) {
        cv::Mat result(size, CV_8UC3);
        resizePixels(test::fineLines(50, 20), result);
        EXPECT_LT(test::largestDifference(result, {size, CV_8UC3, cv::Scalar::all(128)}), 30) << size;
    }
}

TEST(Spline, OvershootsBetweenItsPointsAndIsFlatBeyondThem)
{
    const std::vector<CSpline::SPoint> points{{0, 166}, {40, 5}, {40, 90}, {166, 0}};
    const CSpline spline(points);
    EXPECT_EQ(spline.at(-3), 166);
    // Two points share x = 40, and the first one gives the value.
    EXPECT_EQ(spline.at(40), 5);
    EXPECT_NEAR(spline.at(94), -70.5, 0.1);
    EXPECT_EQ(spline.at(170), 0);
}

TEST(SortedHeights, SortsEveryOrder)
{
    TS heights;
    // The values must start sorted, or next_permutation would stop before it has visited all six
    // orders.
    std::array values{1, 5, 9};
    do {
        dispatch<int, TS>(values[0], values[1], values[2], heights);
        const int bin = heights.count - 1;
        EXPECT_EQ((std::array{heights.smallest[bin], heights.middle[bin], heights.largest[bin]}),
                  (std::array{1, 5, 9}));
    } while (std::ranges::next_permutation(values).found);
    EXPECT_EQ(heights.count, 6);
}

TEST(HistogramMatch, SpreadsADarkPictureOverThePreviewsRange)
{
    std::vector<unsigned> preview(kPreviewBins, 20000);
    std::vector<unsigned> deep(kDeepBins, 0);
    std::fill_n(deep.begin(), 16384, 1500);
    std::vector<unsigned> table(kDeepBins, 1);
    hst_mt(preview.data(), deep.data(), table.data());

    EXPECT_EQ(table[0], 0U);
    EXPECT_TRUE(std::ranges::is_sorted(table));
    // The picture fills the lowest quarter of the levels evenly and the preview fills its whole
    // range evenly, so levels grow fourfold. Beyond the last used level the table stays at its
    // top.
    EXPECT_NEAR(table[4096], 16384, 70);
    EXPECT_EQ(table[20000], 65535U);

    const auto mapped = [&](cv::Vec3w rgb) {
        lt_trans(rgb[0], rgb[1], rgb[2], table.data());
        return rgb;
    };
    EXPECT_LT(cv::norm(mapped({6000, 4000, 2000}), cv::Vec3w(24000, 16000, 8000), cv::NORM_INF), 100);
    // The largest channel sets one gain for all three: 65535 / 30000 = 2.18, and 6000 times that
    // is 13107. This keeps the proportions.
    EXPECT_EQ(mapped({30000, 6000, 0}), cv::Vec3w(65535, 13107, 0));
    // A colour this dark is left alone instead of growing to 20.
    EXPECT_EQ(mapped({0, 0, 5}), cv::Vec3w(0, 0, 5));
}

} // namespace
} // namespace pixel
