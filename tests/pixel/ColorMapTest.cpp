/*
 * Renders small pictures through colour settings and compares the bytes with worked values. The
 * builders change a ColorMap, rendered() hands it with a copied source to ptApplyMap, and the
 * tests look at the resulting pixels or directly at the map's table and multipliers. A PTransform
 * can place the source inside a much larger picture, which lets effects that depend on the
 * distance from the centre be tested on a single pixel.
 */
#include "pixel/ColorMap.h"

#include "pixel/Image.h"
#include "pixel/Progress.h"
#include "pixel/Transform.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

#include <functional>

namespace pixel {
namespace {

// An empty second picture is passed on as null. The result is cloned because the view refers to
// the pixels of target, which ends with this function.
cv::Mat rendered(const cv::Mat& source, const ColorMap& map, const PTransform* transform = nullptr,
                 const cv::Mat& second = {})
{
    const UniqueImage target = createImage(source.size(), IPL_DEPTH_8U, 3);
    const UniqueImage other = second.empty() ? nullptr : copyToImage(second);
    EXPECT_TRUE(ptApplyMap(copyToImage(source).get(), other.get(), target.get(), &map, transform));
    return viewOf(target.get()).clone();
}

cv::Mat flat(int width, int height, const cv::Scalar& bgr)
{
    return {height, width, CV_8UC3, bgr};
}

cv::Vec3b renderedColor(const cv::Scalar& bgr, const ColorMap& map)
{
    return rendered(flat(1, 1, bgr), map).at<cv::Vec3b>(0, 0);
}

// Describes a source cut out of a larger picture. x1 and y1 take the size of the whole picture,
// not the far corner of the cut, and the shift by minus the origin brings the cut's first pixel to
// (0, 0) of the target.
PTransform regionOf(cv::Size whole, cv::Point origin)
{
    PTransform transform{.x0 = origin.x, .y0 = origin.y, .x1 = whole.width, .y1 = whole.height};
    ptTransformShift(&transform, static_cast<float>(-origin.x), static_cast<float>(-origin.y));
    return transform;
}

TEST(ColorMap, NeutralSettingsGiveBackTheSameBytes)
{
    ColorMap map;
    ptExposureSP(&map, 0);
    ptBrightnessSP(&map, 0);
    ptContrastSP(&map, 0);
    ptLightDarkSP(&map, 0, 0);
    ptWhiteBlackPoint(&map, 255, 0);
    // A white point below the black point leaves the map as it was.
    ptWhiteBlackPoint(&map, 100, 200);
    ptAdjustColorGlobalSP(&map, 0, 0);
    ptWhiteBalanceSP(&map, 6504, 1.001);
    ptBlend(&map, 0);
    EXPECT_TRUE(map == ColorMap());

    const cv::Mat photo = test::photoLike(701, 67);
    cv::Mat deep;
    // 255 * 257 is 65535, so each byte has an exact 16-bit counterpart and must come back
    // unchanged.
    photo.convertTo(deep, CV_16U, 257);
    // Near 120000 a float has steps of 1/128, so positions are coarse here, yet a neutral map must
    // still give back the same bytes.
    const PTransform region = regionOf({200000, 150000}, {120000, 90000});
    EXPECT_EQ(test::largestDifference(rendered(photo, map), photo), 0);
    EXPECT_EQ(test::largestDifference(rendered(deep, map), photo), 0);
    EXPECT_EQ(test::largestDifference(rendered(photo, map, &region), photo), 0);
}

TEST(ColorMap, ToneBuildersGiveTheWorkedLevels)
{
    struct SCase
    {
        const char* name;
        std::function<void(ColorMap*)> build;
        std::vector<std::pair<int, int>> levels;
    };
    // Levels are table entries from 0 to 1023, while white and black points are given from 0 to
    // 255. Black 51 lies at 51 * 1023 / 255 = 204.6 and white 204 at 818.4, which "stretch"
    // spreads over the whole table. Equal points make a step: 128 lies at 513.5, so 513 becomes 0
    // and 514 becomes 1023. In "in order" the step acts on levels that are already brightened: 100
    // has been lifted past 513 and 80 has not. With the calls exchanged, both would be 0.
    const SCase cases[]{
        {"brighter", [](auto* m) { ptBrightnessSP(m, 100); }, {{0, 0}, {256, 767}, {512, 935}}},
        {"darker", [](auto* m) { ptBrightnessSP(m, -100); }, {{256, 18}, {512, 87}}},
        {"exposure", [](auto* m) { ptExposureSP(m, 50); }, {{0, 0}, {512, 711}, {1023, 1023}}},
        {"contrast", [](auto* m) { ptContrastSP(m, 50); }, {{256, 107}, {511, 511}, {768, 918}}},
        {"least contrast", [](auto* m) { ptContrastSP(m, -100); }, {{256, 354}, {768, 669}}},
        {"flat ends", [](auto* m) { ptLightDarkSP(m, 100, -100); }, {{256, 192}, {768, 832}}},
        {"steep ends", [](auto* m) { ptLightDarkSP(m, -100, 100); }, {{256, 440}, {768, 582}}},
        {"stretch", [](auto* m) { ptWhiteBlackPoint(m, 204, 51); }, {{204, 0}, {511, 511}, {818, 1023}}},
        {"threshold", [](auto* m) { ptWhiteBlackPoint(m, 128, 128); }, {{513, 0}, {514, 1023}}},
        {"in order", [](auto* m) { ptBrightnessSP(m, 100), ptWhiteBlackPoint(m, 128, 128); }, {{80, 0}, {100, 1023}}},
    };
    for (const SCase& c : cases) {
        SCOPED_TRACE(c.name);
        ColorMap map;
        c.build(&map);
        for (const auto& [from, to] : c.levels)
            EXPECT_EQ(map.lut[from], to) << "level " << from;
    }
}

TEST(ColorMap, SaturationMovesColoursAboutTheirLuminanceAndKeepsTheirHue)
{
    ColorMap grey;
    ptAdjustColorGlobalSP(&grey, 0, -100);
    // The luminance is 0.114 * 50 + 0.587 * 100 + 0.299 * 200 = 124.2.
    EXPECT_EQ(renderedColor({50, 100, 200}, grey), cv::Vec3b(124, 124, 124));

    // Doubling would take red to 276 and blue to -24: blue reaches its end first.
    ColorMap vivid;
    ptAdjustColorGlobalSP(&vivid, 0, 100);
    // The expected colour fits one smaller factor for all three channels, 124.2 / 74.2 = 1.67, at
    // which blue is just 0 and red is 124.2 + 1.67 * 75.8 = 251. Clipping blue alone would change
    // the hue.
    EXPECT_LE(cv::norm(renderedColor({50, 100, 200}, vivid), cv::Vec3b(0, 83, 251), cv::NORM_INF), 1);
}

TEST(ColorMap, AStrongLiftDoesNotWrapDarkColours)
{
    ColorMap map;
    ptBrightnessSP(&map, 100);
    ptBrightnessSP(&map, 100);
    ptAdjustColorGlobalSP(&map, 0, 100);
    const cv::Vec3b blue = renderedColor({120, 0, 0}, map);
    EXPECT_EQ(blue[0], 255);
    EXPECT_EQ(blue[1], blue[2]);
    // Green and red start at 0; a value that fell below zero and wrapped would come out near 255.
    EXPECT_LT(blue[1], 240);
}

TEST(ColorMap, WhiteBalanceReplacesItsEarlierSettingAndKeepsWhiteBright)
{
    ColorMap once;
    ptWhiteBalanceSP(&once, 3000, 1.001);
    ColorMap twice;
    ptWhiteBalanceSP(&twice, 9000, 1.4);
    // The second call must not multiply with the first: the map has to end with the multipliers of
    // 3000 alone.
    ptWhiteBalanceSP(&twice, 3000, 1.001);
    EXPECT_EQ(twice.wb_mul, once.wb_mul);

    const cv::Vec3b cooled = renderedColor({60, 60, 60}, once);
    EXPECT_GT(cooled[0], 120);
    EXPECT_LT(cooled[2], 40);
    // The grey turns strongly blue, but its weighted sum stays at the 60 it started with.
    EXPECT_NEAR(0.114 * cooled[0] + 0.587 * cooled[1] + 0.299 * cooled[2], 60, 1);
    EXPECT_EQ(renderedColor({255, 255, 255}, once)[0], 255);
}

TEST(ColorMap, LensGainIsOneAtTheCentreAndFollowsTheLawAtAnySize)
{
    for (const int side : {400, 6000, 20000, 40000, 100000}) {
        // The corner levels, from a grey of 100, fit a gain of 1 + 1.25 * amount / 100 for
        // positive amounts: 2.25 at 100 and 1.625 at 50. At -100 the gain is the inverse, 1 / 2.25
        // = 0.44.
        for (const auto& [amount, corner] : {std::pair(100, 225), std::pair(-100, 44), std::pair(50, 162)}) {
            SCOPED_TRACE(testing::Message() << side << " px, amount " << amount);
            ColorMap map;
            ptLensCorrection(&map, amount, 0);
            // Renders one pixel as if it lay at (position, position) of the full square, so even a
            // side of 100000 needs no large picture.
            const auto at = [&](int position) {
                const PTransform region = regionOf({side, side}, {position, position});
                return rendered(flat(1, 1, cv::Scalar::all(100)), map, &region).at<cv::Vec3b>(0, 0)[1];
            };
            EXPECT_NEAR(at(side / 2), 100, 1);
            EXPECT_NEAR(at(0), corner, 1);
        }
    }
}

TEST(ColorMap, AberrationScalesRedAndBlueAboutTheCentre)
{
    cv::Mat line = flat(1000, 4, cv::Scalar::all(0));
    line.col(900).setTo(cv::Scalar::all(200));
    ColorMap map;
    ptAberration(&map, 500, -500);
    std::vector<cv::Mat> planes;
    cv::split(rendered(line, map).row(1), planes);
    // The bright line is 400 columns from the centre at 500. A move of 4 columns is one hundredth
    // of that, so an amount of 500 changes the scale by 1 %: blue goes out to 904, red comes in to
    // 896, and green stays.
    for (const auto& [channel, column] : {std::pair(0, 904), std::pair(1, 900), std::pair(2, 896)}) {
        cv::Point brightest;
        cv::minMaxLoc(planes[channel], nullptr, nullptr, nullptr, &brightest);
        EXPECT_EQ(brightest.x, column);
    }
}

TEST(ColorMap, ARegionMatchesThatRegionOfTheWholeRender)
{
    const cv::Mat photo = test::photoLike(1501, 1000);
    ColorMap map;
    ptLensCorrection(&map, -70, -40);
    ptAberration(&map, 100, -80);
    ptContrastSP(&map, 20);

    const cv::Rect area(830, 90, 600, 400);
    const PTransform region = regionOf(photo.size(), area.tl());
    // At its very edge the region lacks the neighbours that aberration reads.
    const cv::Rect inner(3, 3, area.width - 6, area.height - 6);
    // One side is cut and then rendered, the other rendered and then cut. They agree because the
    // region's transform carries the size of the whole photo, which keeps the lens centre in
    // place.
    EXPECT_EQ(test::largestDifference(rendered(photo(area), map, &region)(inner), rendered(photo, map)(area)(inner)),
              0);
}

TEST(ColorMap, RendersInPlaceAndDownToOnePixel)
{
    ColorMap map;
    // Aberration takes red and blue from other positions, so a render in place must not read
    // pixels that it has already overwritten.
    ptAberration(&map, 100, -100);
    for (const cv::Size size : {cv::Size(1300, 90), cv::Size(1, 1), cv::Size(1, 40)}) {
        const cv::Mat source = test::photoLike(1300, 90)(cv::Rect({}, size));
        const UniqueImage picture = copyToImage(source);
        ASSERT_TRUE(ptApplyMap(picture.get(), nullptr, picture.get(), &map));
        EXPECT_EQ(test::largestDifference(viewOf(picture.get()), rendered(source, map)), 0);
    }
}

TEST(ColorMap, BlendWeighsTheFirstSource)
{
    // The exact mix at 1 percent is 2 + 39.6 = 41.6, and the byte expected for it is 41, not the
    // nearest one. At 100 the second source has no part.
    for (const auto& [percent, level] : {std::pair(1, 41), std::pair(50, 120), std::pair(100, 200)}) {
        ColorMap map;
        ptBlend(&map, percent);
        const cv::Mat mixed = rendered(flat(3, 2, cv::Scalar::all(200)), map, nullptr, flat(3, 2, cv::Scalar::all(40)));
        EXPECT_EQ(test::largestDifference(mixed, flat(3, 2, cv::Scalar::all(level))), 0);
    }
}

TEST(ColorMap, WritesNothingWhenRefusedOrStopped)
{
    const ColorMap map;
    const UniqueImage source = copyToImage(test::gradient(8, 8));
    // The fill of 7 shows a write by any of the calls below, since they share this target and it
    // is compared after the last one.
    const UniqueImage target = copyToImage(flat(8, 8, cv::Scalar::all(7)));
    Progress_info stopped;
    // Zero flags ask the render to stop.
    stopped.flags = 0;

    EXPECT_FALSE(ptApplyMap(createImage({8, 8}, IPL_DEPTH_32F, 3).get(), nullptr, target.get(), &map));
    EXPECT_FALSE(ptApplyMap(createImage({8, 8}, IPL_DEPTH_8U, 4).get(), nullptr, target.get(), &map));
    EXPECT_FALSE(ptApplyMap(source.get(), createImage({8, 7}, IPL_DEPTH_8U, 3).get(), target.get(), &map));
    EXPECT_FALSE(ptApplyMap(source.get(), nullptr, createImage({8, 8}, IPL_DEPTH_16U, 3).get(), &map));
    EXPECT_FALSE(ptApplyMap(source.get(), nullptr, target.get(), &map, nullptr, &stopped));
    EXPECT_EQ(test::largestDifference(viewOf(target.get()), flat(8, 8, cv::Scalar::all(7))), 0);
}

} // namespace
} // namespace pixel
