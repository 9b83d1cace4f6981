/*
 * Checks the white balance arithmetic, from the slider scales and single conversions up to whole
 * synthetic pictures. For a picture, the pixels go into statistics, these give an estimate of the
 * light, the light becomes a colour map, and the map is applied to a fresh copy. The tests then
 * ask whether known greys come out grey, or whether colours that belong to the scene survive.
 * Pixel colours are written blue, green, red, in OpenCV's order.
 */
#include "pixel/WhiteBalance.h"

#include "pixel/ColorMap.h"
#include "pixel/Histography.h"
#include "pixel/Image.h"
#include "pixel/LightEstimate.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>
#include <opencv2/imgproc.hpp>

namespace pixel {
namespace {

SLight estimatedLight(const cv::Mat& picture)
{
    // The temporary image dies at the end of this statement, so the statistics must by then have
    // taken from it all that ptGetTemp needs.
    Histography* statistics = ptCreateHistography(copyToImage(picture).get());
    SLight light;
    ptGetTemp(statistics, &light.kelvin, &light.tint);
    ptDeleteHistography(statistics);
    return light;
}

cv::Mat3b balanced(const cv::Mat& scene)
{
    const SLight light = estimatedLight(scene);
    ColorMap map;
    ptWhiteBalanceSP(&map, light.kelvin, light.tint);
    const UniqueImage picture = copyToImage(scene);
    ptApplyMap(picture.get(), nullptr, picture.get(), &map);
    // The clone owns its pixels, so the result outlives picture, which is released on return.
    return viewOf(picture.get()).clone();
}

TEST(WhiteBalance, SliderScalesMeetAtNeutralAndInvertEachOther)
{
    EXPECT_EQ(sliderToKelvin(0), 3000);
    EXPECT_EQ(sliderToKelvin(kTempSliderNeutral), kNeutralKelvin);
    EXPECT_EQ(sliderToKelvin(kTempSliderMax), 12000);
    EXPECT_EQ(sliderToTint(0), 0.5);
    EXPECT_EQ(sliderToTint(kTintSliderNeutral), kNeutralTint);
    EXPECT_DOUBLE_EQ(sliderToTint(kTintSliderMax), 1.6);
    // Values outside the sliders' ranges are meant: -300 must come back as -300, so neither
    // conversion may clamp.
    for (const double slider : {-300.0, 300.0, 900.0, 8000.0}) {
        EXPECT_NEAR(kelvinToSlider(sliderToKelvin(slider)), slider, 1e-9);
        EXPECT_NEAR(tintToSlider(sliderToTint(slider)), slider, 1e-9);
    }
}

TEST(WhiteBalance, ModelAndInverseGiveTheWorkedValues)
{
    double r = 0, g = 0, b = 0;
    // Red is exactly 1 here, and blue lies slightly below zero: the model does not cut negative
    // values off.
    temp2mul(500, 1, r, g, b);
    EXPECT_EQ(r, 1);
    EXPECT_NEAR(g, 0.0814, 1e-4);
    EXPECT_NEAR(b, -0.0048, 1e-4);

    SLight light;
    ptBalanceToTem(0, 0, 0, &light.kelvin, &light.tint);
    EXPECT_NEAR(light.kelvin, 6504.65, 0.01);
    EXPECT_NEAR(light.tint, 1.00096, 1e-5);
    ptBalanceToTem(100, 0, 0, &light.kelvin, &light.tint);
    EXPECT_EQ(light.kelvin, 12000);
    EXPECT_EQ(static_cast<int>(tintToSlider(light.tint)), 165);

    for (const auto& [slider, expected] : {std::pair(4501, cv::Vec3i(1, 1, 0)), std::pair(9000, cv::Vec3i(60, 18, -77)),
                                           std::pair(0, cv::Vec3i(-100, 57, 156))}) {
        cv::Vec3i balance;
        ptTempToBalancesss(&balance[0], &balance[1], &balance[2], sliderToKelvin(slider), kNeutralTint);
        EXPECT_EQ(balance, expected);
    }
}

TEST(WhiteBalance, PickerReadsOnlyItsWindow)
{
    cv::Mat picture(10, 10, CV_8UC3, cv::Scalar(0, 0, 255));
    // The grey patch covers rows and columns 0 to 2, just what a reach of 2 pixels from (0, 0)
    // takes in. Grey alone gives the 6504.65 of a zero balance. Column 40 lies outside the 10
    // columns, and such a pick gives the neutral light.
    picture(cv::Rect(0, 0, 3, 3)).setTo(cv::Scalar::all(120));
    SLight light;
    ptPickTempsss(copyToImage(picture).get(), 0, 0, 2, &light.kelvin, &light.tint);
    EXPECT_NEAR(light.kelvin, 6504.65, 0.01);
    ptPickTempsss(copyToImage(picture).get(), 40, 0, 2, &light.kelvin, &light.tint);
    EXPECT_EQ(light.kelvin, kNeutralKelvin);
}

TEST(WhiteBalance, EstimateNeutralisesACastDespiteALawnAndABlownSky)
{
    for (const cv::Scalar& cast : {cv::Scalar(160, 130, 110), cv::Scalar(80, 125, 170)}) {
        SCOPED_TRACE(cast);
        cv::Mat scene(90, 60, CV_8UC3, cast);
        scene.rowRange(0, 30).setTo(cv::Scalar(255, 250, 235));
        scene.rowRange(60, 90).setTo(cv::Scalar(30, 140, 50));
        // Row 45 lies in the middle band, rows 30 to 59, which alone shows the bare cast. The sky
        // above has its blue at the limit of 255.
        const cv::Vec3b grey = balanced(scene)(45, 30);
        EXPECT_NEAR(grey[0], grey[1], 3);
        EXPECT_NEAR(grey[2], grey[1], 3);

        cv::Mat deep;
        // 257 stretches 8 bits to the full 16, as 255 * 257 = 65535, so the estimate must not
        // depend on the depth.
        scene.convertTo(deep, CV_16U, 257);
        EXPECT_NEAR(estimatedLight(deep).kelvin, estimatedLight(scene).kelvin, 1);
    }
    EXPECT_EQ(estimatedLight(cv::Mat(4, 4, CV_8UC3, cv::Scalar::all(0))).kelvin, kNeutralKelvin);
}

TEST(WhiteBalance, EstimateGoesByTheWhitesAndNotByTheScenery)
{
    const struct
    {
        const char* name;
        cv::Scalar scenery, white, gains;
    } cases[] = {
        {"blue hills", {190, 165, 140}, {236, 226, 216}, {1, 1, 1}},
        {"dry fields", {125, 160, 180}, {216, 228, 234}, {1, 1, 1}},
        {"a pale sky, nearly as bright as the whites", {244, 216, 196}, {212, 212, 212}, {1, 1, 1}},
        {"blue hills in lamplight", {190, 165, 140}, {225, 225, 225}, {0.65, 0.85, 1}},
        {"dry fields in the shade", {125, 160, 180}, {225, 225, 225}, {1, 0.88, 0.75}},
        {"under a green tube", {125, 160, 180}, {225, 225, 225}, {0.88, 1, 0.88}},
        {"whites whose red clips", {190, 165, 140}, {228, 228, 228}, {0.8, 1, 1.13}},
    };
    // The wall has 20 * 15 = 300 of 19200 pixels, about 1.6 percent, so an average over the
    // picture would follow the scenery instead.
    const cv::Rect wall(20, 20, 20, 15);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        cv::Mat3b scene(120, 160);
        cv::RNG noise(1);
        noise.fill(scene, cv::RNG::NORMAL, c.scenery, cv::Scalar::all(2));
        noise.fill(scene(wall), cv::RNG::NORMAL, c.white, cv::Scalar::all(2));
        // The gains act as the light, one for each channel, and the product saturates: in the last
        // case red becomes 228 * 1.13 = 258 and is cut to 255.
        cv::multiply(scene, c.gains, scene);

        const cv::Scalar white = cv::mean(balanced(scene)(wall));
        EXPECT_NEAR(white[0], white[2], 8);
        EXPECT_NEAR(white[1], (white[0] + white[2]) / 2, 8);
    }
}

TEST(WhiteBalance, EstimateStaysALightThatTheSlidersCanShow)
{
    // Slider 0 stands for 3000 kelvin, so an orange as strong as this ends at the warm limit and
    // not beyond it.
    EXPECT_EQ(kelvinToSlider(estimatedLight(cv::Mat3b(8, 8, {15, 130, 230})).kelvin), 0);
    const cv::Vec3b lawn = balanced(cv::Mat3b(8, 8, {60, 150, 70}))(0, 0);
    // The lawn's green leads its red by 80 at first. More than half of that must remain, so a
    // picture of one colour is not simply turned grey.
    EXPECT_GT(lawn[1], lawn[2] + 40);
}

TEST(WhiteBalance, EstimateLeavesAPinkEveningSkyItsColours)
{
    cv::Mat3b sky = (cv::Mat3b(3, 1) << cv::Vec3b(130, 80, 90), cv::Vec3b(110, 120, 190), cv::Vec3b(80, 160, 245));
    cv::resize(sky, sky, {8, 100});
    EXPECT_LT(test::meanDifference(balanced(sky), sky), 3);
}

TEST(Histography, CountsEveryPixelOnce)
{
    Histography* statistics = ptCreateHistography(copyToImage(test::fourCorners(10, 200)).get());
    EXPECT_EQ(statistics->count, 2000);
    for (const auto& histogram : {statistics->red, statistics->green, statistics->blue, statistics->luminance})
        EXPECT_EQ(cv::sum(std::vector<int>(histogram.begin(), histogram.end()))[0], 2000);
    // 1500 of the 2000 pixels share one blue value, as three equal quarters would.
    EXPECT_EQ(std::ranges::max(statistics->blue), 1500U);
    ptDeleteHistography(statistics);
}

} // namespace
} // namespace pixel
