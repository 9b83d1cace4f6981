/*
 * Checks the colour and print effects by rendering small synthetic pictures and comparing chosen
 * pixels with fixed numbers. Input is mostly a flat colour, turned by argbOf into the four-channel
 * layout where a case needs it; rendered then runs the effect and hands back what it drew. Some
 * cases compare two renderings instead, such as in place against separate or one pixel layout
 * against the other. No state passes from one case to the next.
 */
#include "Fixtures.h"

#include "effects/presets/Channels.h"
#include "effects/presets/ColorEffect.h"
#include "effects/presets/ColorGradient.h"
#include "effects/presets/Halftone.h"
#include "effects/presets/MapPresets.h"
#include "effects/presets/Sepia.h"
#include "pixel/EffectColorMap.h"

#include <gtest/gtest.h>

using namespace effects;
using cv::Scalar;
using cv::Vec3b;
using cv::Vec4b;
using test::flat;
using test::largestDifference;
using test::rendered;

namespace {

// Alpha comes first in memory: blue, green, red of 1, 2, 3 become the bytes 255, 3, 2, 1. In the
// Vec4b checks below index 1 is therefore red and index 3 is blue.
cv::Mat argbOf(const cv::Mat& bgr)
{
    cv::Mat argb(bgr.size(), CV_8UC4);
    convertImageChannels(bgr, argb, EConversion::BgrToArgb);
    return argb;
}

TEST(Channels, ConvertBothWaysAndIgnoreOtherLayouts)
{
    const cv::Mat argb = argbOf(flat(3, 2, {1, 2, 3}));
    EXPECT_EQ(argb.at<Vec4b>(1, 2), Vec4b(255, 3, 2, 1));
    // The first entry alone names its type, which the braced ones then take on. DropFourth copies
    // the first three bytes as they lie, 255, 3, 2, without reordering. BgrToArgb does not fit a
    // four-channel source, so the 9s already in the target must survive.
    for (const auto& [mode, colour] : {std::pair(EConversion::ArgbToBgr, Vec3b(1, 2, 3)),
                                       {EConversion::DropFourth, {255, 3, 2}},
                                       {EConversion::BgrToArgb, {9, 9, 9}}}) {
        cv::Mat bgr = flat(3, 2, Scalar::all(9));
        convertImageChannels(argb, bgr, mode);
        EXPECT_EQ(bgr.at<Vec3b>(1, 2), colour);
    }
}

TEST(Sepia, TonesBothLayoutsAndSkipsRowGaps)
{
    EXPECT_EQ(rendered(flat(2, 2, {50, 100, 200}), classic).at<Vec3b>(1, 1), Vec3b(114, 146, 164));
    // Two rows of five bytes, each holding one pixel between a 7 and an 8 that must come back
    // unchanged. The second pixel is the colour of the check above in reverse byte order, so its
    // result is reversed too: 164, 146, 114.
    std::array<uchar, 10> bytes{7, 255, 255, 255, 8, 7, 200, 100, 50, 8};
    iphone_sepia_engine(bytes.data(), 1, 1, 2, 4, 1);
    EXPECT_EQ(bytes, (std::array<uchar, 10>{7, 255, 255, 238, 8, 7, 164, 146, 114, 8}));
}

TEST(Emboss, ShadesFlatAreasAlikeAtBothDepths)
{
    // The 8-bit product is cut, not rounded: 200 x 2355 = 471000, and 471000 / 4096 = 114.99 gives
    // 114. The 16-bit grey agrees with the 8-bit one, as 37832 / 65535 x 255 = 147.2. The leading
    // 9 is alpha and has to pass through at both depths.
    for (const auto& [type, level, mode, result] : {std::tuple(CV_8UC4, 200, EEmboss::GreyRelief, 147),
                                                    {CV_8UC4, 200, EEmboss::ShadedColour, 200 * 2355 >> 12},
                                                    {CV_16UC4, 51200, EEmboss::GreyRelief, 37832},
                                                    {CV_16UC4, 51200, EEmboss::ShadedColour, 29556}}) {
        cv::Mat picture(5, 4, type, Scalar(9, level, level, level));
        emboss(picture, picture, 8, mode);
        EXPECT_EQ(largestDifference(picture, cv::Mat(5, 4, type, Scalar(9, result, result, result))), 0) << result;
    }
}

TEST(Emboss, LightsSlopesFromTheTopLeftInPlaceOrNot)
{
    cv::Mat bar = flat(12, 40, {});
    bar.colRange(4, 8) = Scalar::all(255);
    cv::Mat picture = argbOf(bar);
    // This must run before the in-place call, which overwrites the source. In place, a pixel's
    // neighbours may already have been replaced, so equality shows that the effect still works
    // from the old values.
    const cv::Mat separate = rendered(picture, [](auto& src, auto& dst) { emboss(src, dst, 8, EEmboss::GreyRelief); });
    emboss(picture, picture, 8, EEmboss::GreyRelief);
    EXPECT_EQ(largestDifference(picture, separate), 0);
    // Column 3 lies just left of the white bar and goes black, while column 8, just right of it,
    // is lit. The formula below gives 158.96, cut to 158; with a slope of 0 it gives 147.2, the
    // grey of a flat area.
    EXPECT_EQ(picture.at<Vec4b>(0, 3)[1], 0);
    // (2048 + 24480) x 147.2 / root(24480² + 2048²)
    EXPECT_EQ(picture.at<Vec4b>(39, 8)[1], 158);

    // The in-place call left a relief in picture, so the bar has to be made afresh.
    picture = argbOf(bar);
    emboss(picture, picture, 8, EEmboss::ShadedColour);
    EXPECT_EQ(picture.at<Vec4b>(20, 8)[1], 158) << "a black pixel takes the white of its neighbour";
}

TEST(Halftone, PrintsEightyDotsAlongThePicture)
{
    const auto printed = [](int level) {
        return rendered(argbOf(flat(800, 400, Scalar::all(level))), [](auto& src, auto& dst) {
            halftone_color(src, dst, {255, 255, 0}, {80, 40, 160});
        });
    };
    // Black prints the second colour over the whole area, without gaps between the dots.
    EXPECT_EQ(largestDifference(printed(0), flat(800, 400, {255, 80, 40, 160}, 4)), 0);
    const cv::Mat dots = printed(150);
    int count = 0;
    // Blue is 160 in the second colour and 0 in the first, so 80 is the midpoint. Counting only
    // the falls through it takes each dot once, at its right edge; 80 dots over 800 pixels are one
    // for every 10. The loop starts at 1 because it looks back one pixel.
    for (int x = 1; x < 800; ++x)
        count += dots.at<Vec4b>(0, x)[3] < 80 && dots.at<Vec4b>(0, x - 1)[3] >= 80;
    EXPECT_EQ(count, 80);
}

TEST(Scanlines, SoftLightRowsBothWays)
{
    // With 128 as one half of 256, the root is 0.7071 x 256 = 181 and the square 0.25 x 256 = 64.
    // Rows 10 and 15 fall into opposite phases of the pattern.
    const cv::Mat lines = rendered(argbOf(flat(800, 400, Scalar::all(128))),
                                   [](auto& src, auto& dst) { _scanline(src, dst, false, true); });
    // Fully lit is the root of one half, fully shaded its square.
    EXPECT_EQ(lines.at<Vec4b>(10, 333), Vec4b(255, 181, 181, 181));
    EXPECT_EQ(lines.at<Vec4b>(15, 333), Vec4b(255, 64, 64, 64));
}

TEST(ColorGradient, TintsFromCornerToCorner)
{
    // Over an even grey the differences between corners come from the gradient alone: red climbs
    // from 63 to 180. Black has to stay black under the tint, which the last check covers.
    const cv::Mat tinted = rendered(argbOf(flat(64, 64, Scalar::all(128))), colorGradient_gr);
    EXPECT_EQ(tinted.at<Vec4b>(0, 0), Vec4b(255, 63, 95, 155));
    EXPECT_EQ(tinted.at<Vec4b>(63, 63)[1], 180);
    EXPECT_EQ(rendered(argbOf(flat(4, 4, {})), colorGradient_by).at<Vec4b>(2, 2), Vec4b(255, 0, 0, 0));
}

TEST(MapPresets, ComposeCurvesAndATwoColourProjection)
{
    pixel::ColorMapDatass map;
    ptMemo(&map);
    // The tables are read up to index 1023. Channel 0 loses contrast at both ends, 0 rising to 153
    // and 1023 falling to 971, while channel 2 keeps 500 where it was.
    EXPECT_EQ(int((*map.curves)[0][0]), 153);
    EXPECT_EQ(int((*map.curves)[0][1023]), 971);
    EXPECT_EQ(int((*map.curves)[2][500]), 500);

    const auto redAndCyan = [](const Scalar& bgr) {
        return cv::mean(
            rendered(flat(2, 2, bgr), [](auto& src, auto& dst) { colorEffectalg(src, dst, {.doExclude1 = true}); }));
    };
    // A colour with equal blue and green already lies in the reachable plane and may shift only by
    // rounding. The green one does not: its blue and green have to meet, while its luma of 4.56 +
    // 117.4 + 29.9 = 151.86 is kept.
    EXPECT_LE(cv::norm(redAndCyan({90, 90, 200}) - Scalar(90, 90, 200)), 4);
    const Scalar green = redAndCyan({40, 200, 100});
    EXPECT_NEAR(green[0], green[1], 1);
    EXPECT_NEAR(green.dot({0.114, 0.587, 0.299}), 0.114 * 40 + 0.587 * 200 + 0.299 * 100, 2);
}

TEST(ColorEffect, RendersEitherLayoutAndAlmostNothingForAnUnknownPreset)
{
    const cv::Mat photo = test::photoLike(61, 40);
    const auto with = [](const cv::Mat& picture, int preset) {
        return rendered(picture, [&](auto& src, auto& dst) { ColorEffect(src, dst, preset); });
    };
    // Converting before or after the effect must give identical bytes, alpha of 255 included. The
    // mean difference above 5 proves that a preset had a visible effect, so that two untouched
    // pictures cannot pass as equal.
    for (int preset = 1; preset <= 15; ++preset) {
        EXPECT_EQ(largestDifference(argbOf(with(photo, preset)), with(argbOf(photo), preset)), 0) << preset;
        EXPECT_GT(test::meanDifference(with(photo, preset), photo), 5) << preset;
    }
    EXPECT_LE(largestDifference(with(photo, 16), photo), 1);
    EXPECT_LE(largestDifference(with(photo, -1), photo), 1);
}

} // namespace
