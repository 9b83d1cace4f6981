/*
 * Tests the colour map for four-channel pictures, whose pixels hold red, green and blue after a
 * first byte, and the helpers used beside it. Builders change a ColorMapDatass, ptApplyMaps
 * renders a picture through it, and mostly a single pixel is compared with hand-worked levels.
 * Several tests keep adding to one map, so their later expectations include the earlier settings,
 * and moving a call changes the results below it.
 */
#include "pixel/EffectColorMap.h"

#include "pixel/EffectUtilities.h"
#include "pixel/Image.h"
#include "pixel/Transform.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <cstring>
#include <numbers>
#include <numeric>

namespace pixel {
namespace {

using Rgb = cv::Vec3i;

// The source's first byte is 9 and the target's must be 255, so that byte is set by the render and
// not copied.
Rgb rendered(const Rgb& color, const ColorMapDatass& map)
{
    const UniqueImage source = copyToImage(cv::Mat(1, 1, CV_8UC4, cv::Scalar(9, color[0], color[1], color[2])));
    const UniqueImage target = createImage({1, 1}, IPL_DEPTH_8U, 4);
    EXPECT_EQ(ptApplyMaps(source.get(), nullptr, target.get(), &map), 1);
    const auto argb = viewOf(target.get()).at<cv::Vec4b>(0, 0);
    EXPECT_EQ(argb[0], 255);
    return {argb[1], argb[2], argb[3]};
}

testing::AssertionResult isNear(const Rgb& actual, const Rgb& expected, int tolerance = 1)
{
    if (cv::norm(actual - expected, cv::NORM_INF) <= tolerance)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << actual << " is not near " << expected;
}

TEST(EffectColorMap, CopiesWithAFreshMapAndRefusesWhatItCannotRender)
{
    ColorMapDatass map;
    EXPECT_EQ(rendered({255, 3, 77}, map), Rgb(255, 3, 77));

    const UniqueImage picture = createImage({4, 4}, IPL_DEPTH_8U, 4);
    const UniqueImage target = createImage({4, 4}, IPL_DEPTH_8U, 4);
    // Unlike ptApplyMap, this render refuses a target that is also its first or second source.
    EXPECT_EQ(ptApplyMaps(picture.get(), nullptr, picture.get(), &map), 0);
    EXPECT_EQ(ptApplyMaps(picture.get(), target.get(), target.get(), &map), 0);
    EXPECT_EQ(ptApplyMaps(picture.get(), createImage({4, 3}, IPL_DEPTH_8U, 4).get(), target.get(), &map), 0);
    EXPECT_EQ(ptApplyMaps(createImage({4, 4}, IPL_DEPTH_16U, 3).get(), nullptr, target.get(), &map), 0);
    map.flags = 8;
    // The pictures are acceptable here, so the refusal comes from the flags alone.
    EXPECT_EQ(ptApplyMaps(picture.get(), nullptr, target.get(), &map), 0);
}

TEST(EffectColorMap, TurnsHuesOnTheHexagon)
{
    // The six colours share a largest channel of 200 and a smallest of 40, with hues of 15, 75,
    // 135, 195, 255 and 315 degrees. Turning by a multiple of 60 degrees therefore leads exactly
    // from one entry to another.
    const Rgb wheel[]{{200, 80, 40}, {160, 200, 40}, {40, 200, 80}, {40, 160, 200}, {80, 40, 200}, {200, 40, 160}};
    ColorMapDatass map;
    for (int from = 0; from < 6; ++from) {
        for (int steps = 1; steps < 6; ++steps) {
            // The hue is kept in tenths of a degree, so 600 is one step on the wheel. From entry
            // 4, three steps lead to entry (4 + 3) % 6 = 1.
            map.hue = 600 * steps;
            EXPECT_EQ(rendered(wheel[from], map), wheel[(from + steps) % 6]) << from << " by " << steps;
        }
    }
    map.hue = 1800;
    EXPECT_EQ(rendered({255, 0, 0}, map), Rgb(0, 255, 255));

    ptAdjustColorGlobalSsP(&map, -30, 0);
    // The new hue replaces the 1800 set before, and a negative one is wrapped into a full turn:
    // -300 + 3600 = 3300.
    EXPECT_EQ(map.hue, 3300);
}

TEST(EffectColorMap, HueSectorsReachOnlyTheirOwnColours)
{
    // The indices fit twelve sectors 30 degrees apart, with yellow at 60 degrees and blue at 240.
    constexpr int kYellow = 2;
    constexpr int kBlue = 8;
    ColorMapDatass::Sectors none{};
    ColorMapDatass::Sectors saturation{};
    ColorMapDatass::Sectors light{};
    saturation[kYellow] = -100;
    light[kBlue] = 100;
    ColorMapDatass map;
    ptAdjustColosr(&map, none.data(), saturation.data(), light.data());

    EXPECT_TRUE(isNear(rendered({200, 200, 100}, map), {188, 188, 188}));
    // Half way from yellow to the next sector on either side, half the colour is left.
    EXPECT_TRUE(isNear(rendered({200, 175, 100}, map), {187, 174, 137}));
    EXPECT_TRUE(isNear(rendered({175, 200, 100}, map), {178, 190, 140}));
    EXPECT_TRUE(isNear(rendered({200, 100, 100}, map), {200, 100, 100}));
    EXPECT_EQ(rendered({90, 90, 90}, map), Rgb(90, 90, 90));
    const Rgb lightened = rendered({60, 60, 140}, map);
    // The luminance starts at 69 and rises by 40, which is half the spread of 140 - 60 between the
    // channels. A grey has no spread, and the one above does not move.
    EXPECT_NEAR(0.299 * lightened[0] + 0.587 * lightened[1] + 0.114 * lightened[2], 69 + 40, 1.5);
}

TEST(EffectColorMap, MatricesActInTheOrderTheyWereAdded)
{
    const float swapRedAndBlue[]{0, 0, 1, 0, 1, 0, 1, 0, 0};
    const float halveRed[]{0.5F, 0, 0, 0, 1, 0, 0, 0, 1};
    ColorMapDatass map;
    ptColorMats(&map, swapRedAndBlue);
    ptColorMats(&map, halveRed);
    // The swap gives (60, 100, 200), and then red is halved to 30. The other order would give (60,
    // 100, 100).
    EXPECT_EQ(rendered({200, 100, 60}, map), Rgb(30, 100, 200));

    ptAdjustColorGlobalss(&map, 0, -100);
    // Saturation acts after the matrices: the luminance of (30, 100, 200) is 90, while that of the
    // source colour is 125.
    EXPECT_TRUE(isNear(rendered({200, 100, 60}, map), {90, 90, 90}));
}

TEST(EffectColorMap, ChannelCurvesTakeThePlaceOfTechnicolor)
{
    ColorMapDatass map;
    ptTechnicolors(&map, 1, 0, 0, 0, 1, 0.5F);
    // Blue becomes half of green, and the source's 255 has no part in it.
    EXPECT_EQ(rendered({200, 100, 255}, map), Rgb(200, 100, 50));

    const double x[]{0, 0.5};
    const double y[]{0, 1};
    ToneTable doubling;
    ptDrawCurves(2, x, y, doubling.data());
    const int* red = ptApplyCurves(&map, doubling.data(), 5);
    // Twice 900 is beyond the table's range and is held at 1023.
    EXPECT_EQ(red[900], 1023);
    // Blue stays at 30. Were the earlier mix still active, it would be 50, half of green.
    EXPECT_TRUE(isNear(rendered({60, 100, 30}, map), {120, 100, 30}));
}

TEST(EffectColorMap, AChannelThatAMatrixTakesBelowZeroStaysDark)
{
    const float redLessGreen[]{1, -1, 0, 0, 1, 0, 0, 0, 1};
    ColorMapDatass curved;
    ptColorMats(&curved, redLessGreen);
    // Copied while it holds just the matrix, so that curves and technicolor are tested separately
    // on the same red of 20 - 100 = -80.
    ColorMapDatass twoStrip = curved;
    ptApplyCurves(&curved, identityTones().data(), 0);
    ptTechnicolors(&twoStrip, 1, 0, 0, 0, 1, 0);
    EXPECT_EQ(rendered({20, 100, 0}, curved), Rgb(0, 100, 0));
    EXPECT_EQ(rendered({20, 100, 0}, twoStrip), Rgb(0, 100, 0));
}

TEST(EffectColorMap, MultipliersAccumulate)
{
    ColorMapDatass map;
    ptWhiteBalanceSPs(&map, 6504, 1.001);
    EXPECT_EQ(map.pflags, 0);
    ptRealExposures(&map, 100);
    // An exposure of 100 doubles the levels, which is one stop.
    EXPECT_EQ(rendered({100, 50, 10}, map), Rgb(200, 100, 20));

    ColorMap plain;
    ptWhiteBalanceSP(&plain, 5000, 1.1);
    ptWhiteBalanceSPs(&map, 5000, 1.1);
    // The doubling from the exposure is still in the multipliers. ptWhiteBalanceSP, in contrast,
    // replaces what an earlier call to it has set.
    EXPECT_NEAR(map.wb_mul[2], 2 * plain.wb_mul[2], 1);
}

TEST(EffectColorMap, LevelsAndGammaGiveTheWorkedLevels)
{
    ColorMapDatass map;
    ptGammaSPss(&map, 1.0);
    // The middle and white arguments accept -1 for their neutral setting.
    ptLevelSPss(&map, 0, -1, 255);
    ptLightDarkSPs(&map, 0, 0);
    EXPECT_EQ(map.flags, 0);

    ptGammaSPss(&map, 2.0);
    // A gamma of 2 is a square root: 1023 * sqrt(256 / 1023) = 511.7.
    EXPECT_EQ(map.lut[256], 512);

    ColorMapDatass levels;
    ptLevelSPss(&levels, 51, 85, -1);
    EXPECT_EQ(levels.lut[204], 0);
    // The middle point 85 lies at 85 * 1023 / 255 = 341 and is taken to half of the range.
    EXPECT_EQ(levels.lut[341], 511);
    EXPECT_EQ(levels.lut[1023], 1023);
}

TEST(EffectColorMap, ReadsThroughAScaledOrTurnedTransform)
{
    cv::Mat source(4, 4, CV_8UC4);
    // Red holds 40 times the column and green 40 times the row, so a result tells which position
    // was read.
    source.forEach<cv::Vec4b>([](cv::Vec4b& argb, const int* at) { argb = cv::Vec4i(0, 40 * at[1], 40 * at[0], 0); });
    const auto readAt = [&](const PTransform& transform, cv::Point pixel) {
        const ColorMapDatass map;
        const UniqueImage target = createImage({8, 8}, IPL_DEPTH_8U, 4);
        EXPECT_EQ(ptApplyMaps(copyToImage(source).get(), nullptr, target.get(), &map, &transform), 1);
        const auto argb = viewOf(target.get()).at<cv::Vec4b>(pixel);
        return Rgb(argb[1], argb[2], argb[3]);
    };

    PTransform doubled{.x1 = 4, .y1 = 4};
    ptTransformScales(&doubled, 2, 2);
    // Target (3, 1) reads source (1.5, 0.5), between pixels, which gives 40 * 1.5 = 60 and 40 *
    // 0.5 = 20.
    EXPECT_EQ(readAt(doubled, {3, 1}), Rgb(60, 20, 0));
    // Position 3.5 is past the last pixel, so the edge value 40 * 3 is used.
    EXPECT_EQ(readAt(doubled, {7, 7}), Rgb(120, 120, 0));

    PTransform turned{.x1 = 4, .y1 = 4};
    ptTransformRotates(&turned, std::numbers::pi_v<float> / 2);
    ptTransformShifts(&turned, 3, 0);
    // The turn takes source (x, y) to (-y, x) and the shift adds 3 to the first, so target (1, 3)
    // comes from source (3, 2).
    EXPECT_TRUE(isNear(readAt(turned, {1, 3}), {120, 80, 0}));
}

TEST(EffectColorMap, KeepsTheCallersStatistics)
{
    std::array<char, 3104> record{};
    const double light[]{5200, 1.2};
    // The two doubles lie at byte 3080 of the record. They are copied bytewise because a char
    // array need not be aligned for double.
    std::memcpy(&record[3080], light, sizeof light);
    ColorMapDatass* map = ptNewColorMapWithHistographys(record.data());
    double kelvin = 0;
    double tint = 0;
    // Read before the map is deleted, since stats belongs to it.
    ptGetTemps(map->stats.data(), &kelvin, &tint);
    ptDeleteColorMaps(map);
    EXPECT_EQ(kelvin, 5200);
    EXPECT_EQ(tint, 1.2);
}

TEST(EffectUtilities, RotatedClonesTurnClockwiseAndThenMirror)
{
    cv::Mat numbered;
    cv::merge(std::vector<cv::Mat>(3, (cv::Mat1b(2, 3) << 1, 2, 3, 4, 5, 6)), numbered);
    const UniqueImage source = copyToImage(numbered);
    const std::vector<int> firstRows[4][2]{
        {{1, 2, 3}, {3, 2, 1}}, {{4, 1}, {1, 4}}, {{6, 5, 4}, {4, 5, 6}}, {{3, 6}, {6, 3}}};
    for (int turns = 0; turns < 8; ++turns) {
        for (const int mirror : {0, 1}) {
            const UniqueImage clone = ptRotateClones(source.get(), turns, mirror);
            std::vector<int> row;
            // Just the first row is read, so padding at the row ends does not matter. The three
            // channels are equal, and one of them is enough.
            for (int x = 0; x < clone->width; ++x)
                row.push_back(clone->imageData[3 * x]);
            EXPECT_EQ(row, firstRows[turns % 4][mirror]);
        }
    }
    EXPECT_FALSE(ptRotateClones(createImage({2, 2}, IPL_DEPTH_8U, 4).get(), 1, 0));
}

TEST(EffectUtilities, RangeAndTablesGiveTheWorkedValues)
{
    cv::Mat picture(3, 5, CV_8UC3, cv::Scalar::all(255));
    // Leaves the last column and row white. The expected range shows that they are not counted:
    // smallest channel 10, luminance 40, largest channel 90.
    picture(cv::Rect(0, 0, 4, 2)).setTo(cv::Scalar(10, 20, 90));
    std::array<int, 3> range{};
    ptGetBrightRangess(copyToImage(picture).get(), &range[0], &range[1], &range[2]);
    EXPECT_EQ(range, (std::array{10, 40, 90}));

    std::array<uchar, 256> equalised{};
    std::iota(equalised.begin(), equalised.end(), 0);
    // Copied while equalised is still the identity; the next call rewrites it.
    std::array<uchar, 256> bent = equalised;
    cal_curvess(equalised.data(), std::vector(256, 1).data(), 100);
    EXPECT_EQ(equalised[64], 127); // 255 sqrt(64 / 255)
    channel_deviedss(bent.data(), 2, 128);
    EXPECT_EQ(bent[128], 129); // 2 * 128 * 255 * 255 * 127 / 2^30
}

} // namespace
} // namespace pixel
