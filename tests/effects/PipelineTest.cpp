/*
 * Tests the integer pixel pipeline below the looks: stages, samplers, converters, curves, blend
 * modes and level scaling. A chain of stages works on runs of pixels in which kOne, 32768, is full
 * strength and one byte level is 128 units. Values may leave that range between stages, and
 * PRExecuter clamps them when it writes bytes. Most tests evaluate one pixel or call one function
 * and compare exact integers, so a change in rounding or in the order of operations fails them.
 */
#include "Fixtures.h"

#include "effects/looks/CurveSets.h"
#include "effects/looks/Recipe.h"
#include "effects/pipeline/ColorStages.h"
#include "effects/pipeline/Gamma.h"
#include "effects/pipeline/Histogram.h"
#include "effects/pipeline/Merge.h"
#include "effects/pipeline/Samplers.h"
#include "effects/pipeline/Vignetting.h"

#include <gtest/gtest.h>

using namespace effects;
using namespace effects::pr;
using test::evaluated;

namespace {

// Value is in pipeline units, so grey(12800) would be byte level 100.
Stage grey(int value)
{
    return PRConstColor({value, value, value});
}

TEST(Executer, ClampsAndTruncatesToBytes)
{
    // Dividing by 128 drops the remainder: 32639 gives 254 and 32640 gives 255. Anything above
    // stays at 255 and negatives become 0.
    for (const auto& [value, byte] :
         {std::pair(-5, 0), {127, 0}, {128, 1}, {32639, 254}, {32640, 255}, {32768, 255}, {9000000, 255}}) {
        cv::Mat dst(1, 1, CV_8UC3);
        PRExecuter::run({PRConstColor({value, 0, 256})}, dst, {0, 0, 1, 1});
        EXPECT_EQ(dst.at<cv::Vec3b>(0, 0), cv::Vec3b(2, 0, byte)) << value;
    }
}

TEST(Executer, PassesAPictureWiderThanOneRunUnchanged)
{
    // The width makes two full runs and a remainder of 5, so a slip in position at either seam
    // would show.
    const cv::Mat photo = test::photoLike(2 * kLongestRun + 5, 40);
    const cv::Mat result = test::rendered(photo, [](auto& src, auto& dst) { render(src, dst, nullptr, {}); });
    EXPECT_EQ(test::largestDifference(result, photo), 0);
}

TEST(BilinearSampler, InterpolatesRepeatsItsEdgesAndTiles)
{
    const cv::Mat texture =
        (cv::Mat_<cv::Vec4b>(1, 3) << cv::Vec4b(0, 0, 0, 0), cv::Vec4b(255, 10, 20, 255), cv::Vec4b(40, 0, 0, 128));
    // Sampling starts one texel before the picture and moves half a texel per pixel, so pixel x
    // reads position x / 2 - 1.
    const PRVector4 halfSteps{-kOne, 0, kOne / 2, 0};
    const auto at = [&](int x, EWrap wrap = PRWRepeat) {
        return evaluated({BilinearSamplerA(texture, halfSteps, wrap)}, x);
    };

    // Position -1 lies outside and takes the edge texel.
    EXPECT_EQ(at(0).color.b, 0);
    // Position 0.5 mixes blue 0 and 255 equally: 255 * 128 / 2 = 16320.
    EXPECT_EQ(at(3).color.b, 16320);
    EXPECT_EQ(at(3).a, 16320);
    EXPECT_EQ(at(4).color, (PRColor{20 * 128, 10 * 128, 32640}));
    // Alpha 255 becomes a full 32768 although colour 255 stays at 32640, so opaque texels cover
    // completely.
    EXPECT_EQ(at(4).a, 32768);
    EXPECT_EQ(at(50).color.b, 40 * 128);
    EXPECT_EQ(at(50).a, 16512);
    // Position 2.5 lies between the last texel and the first when tiling, which halves blue 40 to
    // 20. Pixel 10 is position 4 and wraps to texel 1.
    EXPECT_EQ(at(7, PRWTile).color.b, 20 * 128);
    EXPECT_EQ(at(10, PRWTile).color.b, 32640);

    // The mask takes 51 per cent of the texel's alpha: of 32768 that is 16711, and of 16512 it is
    // 8421.
    EXPECT_EQ(evaluated({AlphaMask(texture, halfSteps, 51)}, 4).a, 16711);
    EXPECT_EQ(evaluated({AlphaMask(texture, halfSteps, 51)}, 6).a, 8421);
    // The texel here has alpha 0, but BilinearSampler without the A reports it as opaque.
    EXPECT_EQ(evaluated({BilinearSampler(texture, halfSteps)}, 0).a, kOne);
}

TEST(BilinearSampler, TakesPicturesWithoutColourOrAlphaAsOpaque)
{
    for (const int channels : {1, 3}) {
        const PRColorA texel = evaluated({BilinearSamplerA(test::flat(2, 2, cv::Scalar::all(100), channels), {})});
        EXPECT_EQ(texel.color, (PRColor{12800, 12800, 12800}));
        EXPECT_EQ(texel.a, kOne);
    }
}

TEST(TextureMaps, CoverThePictureFromTheCornerOrCentred)
{
    const auto fields = [](const PRVector4& map) { return std::array{map.x, map.y, map.dx, map.dy}; };
    using Fields = std::array<int64_t, 4>;
    // The 101 texels have 100 gaps. Over 400 pixels that is a step of 0.25, or 8192, and over 200
    // pixels it is 0.5, or 16384.
    EXPECT_EQ(fields(stretchMap({101, 101}, {0, 0, 400, 200})), (Fields{0, 0, 8192, 16384}));
    EXPECT_EQ(fields(coverMap({101, 101}, {0, 0, 400, 200})), (Fields{0, 0, 8192, 8192}));
    // Covering uses the smaller step both ways, so 200 rows span 50 of the 100 gaps, and centring
    // skips 25.
    EXPECT_EQ(fields(centredCoverMap({101, 101}, {0, 0, 400, 200})), (Fields{0, 25 * kOne, 8192, 8192}));
    EXPECT_EQ(fields(centredCoverMap({101, 101}, {0, 0, 200, 400})), (Fields{25 * kOne, 0, 8192, 8192}));
}

TEST(Converters, TurnColoursToHsvAndBack)
{
    EXPECT_EQ(RGB2HSV({32768, 32768, 32768}), (PRHSV{0, 0, 32768}));
    EXPECT_EQ(RGB2HSV({32640, 0, 0}), (PRHSV{0, 32768, 32640}));
    // Hue runs from 0 to 0x6000 in six sectors of 0x1000: yellow is 0x1000, cyan 0x3000 and
    // magenta 0x5000.
    EXPECT_EQ(RGB2HSV({32640, 32640, 0}).h, 0x1000);
    EXPECT_EQ(RGB2HSV({0, 500, 500}).h, 0x3000);
    EXPECT_EQ(RGB2HSV({500, 0, 500}).h, 0x5000);
    // Sector 5 runs from magenta back to red. The fraction 0x444 is 1092 of 4096, so blue falls
    // from 16384 by 8192 * 1092 / 4096 = 2184.
    EXPECT_EQ(HSV2RGB({0x5444, 16384, 16384}), (PRColor{16384, 8192, 14200}));

    cv::RNG random(1);
    for (int i = 0; i < 1000; ++i) {
        const PRColor color{random.uniform(0, kOne + 1), random.uniform(0, kOne + 1), random.uniform(0, kOne + 1)};
        const PRColor back = HSV2RGB(RGB2HSV(color));
        // Integer rounding costs a little on each way; 10 units is less than a tenth of a byte
        // level.
        ASSERT_LE(std::max({std::abs(back.r - color.r), std::abs(back.g - color.g), std::abs(back.b - color.b)}), 10);
    }
}

TEST(Converters, ChangeSaturationByHueAndKeepLightness)
{
    // One saturation change per sector boundary, starting at red, with values between them
    // interpolated.
    const HSVAdjParam greens{-22938, 0, 16384, 0, -22938, -2938};
    EXPECT_EQ(greens.get_param(0x1800), 8192);
    EXPECT_EQ(greens.get_param(0x0800), -11469);
    // Halfway through the last sector the next value is the first one again: (-2938 - 22938) / 2 =
    // -12938.
    EXPECT_EQ(greens.get_param(0x5800), -12938);
    // At green the change is +0.5, and 30000 * 1.5 is cut to 32768. At red it is about -0.7, which
    // leaves 8999.
    EXPECT_EQ(SAdjFilter({0x2000, 30000, 1}, greens).s, 32768);
    EXPECT_EQ(SAdjFilter({0, 30000, 1}, greens).s, 8999);

    EXPECT_EQ(BrightFilter({16320, 16320, 16320}), (PRColor{16320, 18768, 13872}));
    EXPECT_EQ(BrightFilter({32640, 32640, 32640}), (PRColor{32640, 32640, 32640}));
    EXPECT_EQ(SaturateAdobeFilter({30000, 2000, 9000}, kOne), (PRColor{30000, 2000, 9000}));
    // Without saturation each channel becomes the mean of the largest and smallest: (30000 + 2000)
    // / 2 = 16000.
    EXPECT_EQ(SaturateAdobeFilter({30000, 2000, 9000}, 0), (PRColor{16000, 16000, 16000}));
}

TEST(Curves, AreTabulatedFromPointsCutToTenThousandths)
{
    // 156 / 255 is 0.61176, which is cut to 0.6117 where rounding would give 0.6118.
    EXPECT_FLOAT_EQ(PRCICurve({{156, 212}})[0].x, 0.6117f);
    const std::vector<int> line = make_table(PRCICurve({{0, 0}, {255, 255}}));
    EXPECT_EQ(line[511], 16367);
    EXPECT_EQ(line[1023], 32767);

    // The natural spline through these points is 1.5 x - 2 x³ on its left half.
    const std::vector<int> arch = make_table(PRCFCurve({{0, 0}, {5000, 5000}, {10000, 0}}));
    const double x = 256 / 1023.0;
    EXPECT_NEAR(arch[256], (1.5 * x - 2 * x * x * x) * 32767, 1);

    EXPECT_EQ(make_table(curveSet(7)).red, std::vector(1024, 32767));
    EXPECT_NE(make_table(curveSet(14).blue), make_table(PRCICurve({{0, 0}, {64, 74}, {123, 145}, {239, 255}})));

    const std::vector<int> levels = make_table_Level_Adobe({0, 1.0f, 255});
    // Entry 255 is a quarter of 1020 and holds a quarter of 1024, so white sits at entry 1020.
    EXPECT_EQ(levels[255], 256);
    EXPECT_EQ(levels[510], 512);
}

TEST(Curves, LookupsInterpolateAndStayAtTheNearEndOutsideTheTable)
{
    std::vector<int> table(1024);
    // The curve bends, so interpolation differs from picking the nearest entry, and the 7 tells
    // the first entry from an empty result.
    for (int i = 0; i < 1024; ++i)
        table[i] = 7 + i * i / 33;
    EXPECT_EQ(lookUp(table.data(), 32640), table[1020]);
    // Entries are 32 units apart, so an offset of 8 weighs the two neighbours 24 to 8.
    EXPECT_EQ(lookUp(table.data(), 32 * 500 + 8), (24 * table[500] + 8 * table[501]) >> 5);
    // There is no entry after 1023, so the last 31 units extend the slope of the final pair
    // instead of reading past the table.
    EXPECT_EQ(lookUp(table.data(), 32767), (63 * table[1023] - 31 * table[1022]) >> 5);
    EXPECT_EQ(lookUp(table.data(), 5000000), lookUp(table.data(), 32767));
    EXPECT_EQ(lookUp(table.data(), -1966), 7);
}

TEST(Gamma, FollowsTheSrgbCurve)
{
    const std::vector<uint16_t> decoding = PRGamma().decord_table();
    // Bytes count as fractions of 256, so 128 is exactly 0.5 and 255 stays below 65535. Bytes 10
    // and 11 lie on either side of the switch from the straight part to the power curve.
    for (const auto& [byte, light] : {std::pair(0, 0), {10, 198}, {11, 218}, {128, 14027}, {255, 64955}})
        EXPECT_EQ(decoding[byte], light);
    const std::vector<uchar> encoding = PRGamma().encord_table();
    // Encoding cuts fractions off, so 128 decodes to 14027 and comes back as 127.
    for (const auto& [light, byte] : {std::pair(199, 10), {200, 10}, {14027, 127}, {65535, 255}})
        EXPECT_EQ(encoding[light], byte);
    EXPECT_EQ(PRGamma(0.055f, 1.0f).encord(0.3f), 0.3f);
}

TEST(BlendModes, GiveTheirWorkedValues)
{
    struct SCase
    {
        Wide (*mode)(Wide, Wide);
        int base;
        int blend;
        int result;
    };
    // Some modes overshoot on purpose of the scale: linear light reaches -32767 and vivid light
    // 4177920. Overlay switches on the base and hard light on the blend, so swapping the arguments
    // of one gives the other, as with the two results of 12288.
    const SCase cases[]{
        {m_multiply, 32640, 32640, 32512},
        {m_screen, 32640, 32640, 32768},
        {m_overlay, 8192, 24576, 12288},
        {m_overlay, 24576, 8192, 20481},
        {m_hard_light, 24576, 8192, 12288},
        {m_soft_light, 8192, 24576, 12288},
        {m_soft_light, 16384, 0, 8192},
        {m_soft_light, -4000, 24576, -2000},
        {m_color_dodge, 8192, 16384, 16384},
        {m_color_dodge, 30000, 32640, 32767},
        {m_color_dodge_adobe, 100, 32768, 32767},
        {m_color_burn, 24575, 16383, 16383},
        {m_color_burn, 100, 100, 0},
        {m_linear_dodge, 20000, 20000, 32767},
        {m_linear_burn, 20000, 20000, 7233},
        {m_linear_light, 0, 0, -32767},
        {m_vivid_light, 16383, 8192, 24575},
        {m_vivid_light, 32640, 32640, 4177920},
        {m_pin_light, 20000, 4000, 8000},
        {m_pin_light, 20000, 30000, 27232},
        {m_hard_mix, 16384, 16383, 32767},
        {m_hard_mix, 16384, 16256, 0},
        {m_difference, 100, 300, 200},
        {m_exclude, 16384, 32768, 16384},
    };
    // The subtraction binds tighter than the stream operator, so a failure prints the index of the
    // case.
    for (const SCase& each : cases)
        EXPECT_EQ(each.mode(each.base, each.blend), each.result) << "case " << &each - cases;
}

TEST(ColorMerge, MixesByOpacityTimesAlphaAndSeesWhatWasKept)
{
    const Stage halfTransparent = [](pr::Run run, PREP&) { run[0].a = kOne / 2; };
    // Opacity and alpha multiply: 8000 + (16000 - 8000) * 0.5 * 0.5 = 10000.
    EXPECT_EQ(evaluated({grey(8000), ColorMerge<m_opacity>(percent(50), {grey(16000), halfTransparent})}).color.r,
              10000);
    // PRWriter keeps 8000 before grey(1) replaces the pixel, and PRParam brings it back inside the
    // merge: 1 + 8000.
    EXPECT_EQ(evaluated({grey(8000), PRWriter(kY), grey(1), ColorMerge<m_add>(kOne, {PRParam(kY)})}).color.r, 8001);

    const Stage red = PRConstColor({kOne, 0, 0});
    // Red has a luminosity of 9798, so each channel is raised by 202 to reach 10000. Red then
    // exceeds kOne and is not clamped here. Swapping the layers under PRMLuminosity gives the same
    // colour.
    EXPECT_EQ(evaluated({grey(10000), ColorMerge(PRMColor, kOne, {red})}).color, (PRColor{32970, 202, 202}));
    EXPECT_EQ(evaluated({red, ColorMerge(PRMLuminosity, kOne, {grey(10000)})}).color, (PRColor{32970, 202, 202}));
}

TEST(ColorVignetting, GivesItsWorkedWeights)
{
    struct SCase
    {
        PRPoint setting;
        int bits;
        PRPoint size;
        int centre;
        int corner;
    };
    // Weights have the given number of bits, so neutral is 32768 at 15 bits and 4096 at 12.
    // Setting 100 raises the corner 2.25 times, and -100 divides it by the same factor.
    for (const SCase& each : {SCase{{-100, 0}, 15, {1024, 1024}, 32768, 14563},
                              {{-40, -20}, 15, {1000, 1000}, 32780, 24451},
                              {{-100, -80}, 15, {1000, 1000}, 32800, 5173},
                              {{-100, 0}, 12, {1000, 1000}, 4102, 1823},
                              {{-80, -100}, 12, {2000, 1000}, 4100, 1477},
                              {{100, 0}, 15, {1024, 1024}, 32768, 73728},
                              // Large pictures match small ones, however far they are zoomed in.
                              {{-100, 0}, 15, {24000, 24000}, 32768, 14563},
                              {{-100, 0}, 15, {90000, 90000}, 32768, 14563}}) {
        const ColorVignetting vignette(each.setting, each.bits, {0, 0, each.size.x, each.size.y});
        EXPECT_EQ(vignette.weightAt(each.size.x / 2, each.size.y / 2), each.centre) << each.corner;
        EXPECT_EQ(vignette.weightAt(0, 0), each.corner);
    }
}

TEST(Levels, ClipTheEndsOfTheReferencePicture)
{
    cv::Mat ramp(256, 1, CV_8UC3);
    for (int level = 0; level < 256; ++level)
        ramp.row(level) = cv::Scalar::all(level);
    const cv::Mat oneLevel = test::flat(4, 4, cv::Scalar::all(128));
    PRPoint scale;
    float range;

    // The tile itself has one level, so the expected scale can only come from the ramp given as
    // its whole picture.
    const _Position tile{ramp, 0, 0, 4, 4};
    get_scale(oneLevel, &tile, 0.01f, 0.01f, scale, range);
    // Clipping 1 per cent of 256 pixels drops two levels at each end. That leaves 251, and 1024 *
    // 255 / 251 = 1040; the offset -257 is 2 / 255 of kOne.
    EXPECT_EQ(std::pair(scale.x, scale.y), std::pair(1040, -257));
    EXPECT_FLOAT_EQ(range, 251 / 255.0f);

    get_scale(oneLevel, nullptr, 0.01f, 0.01f, scale, range);
    // A picture of one level has no range to stretch, so the neutral scale 1024 with no offset
    // comes back.
    EXPECT_EQ(std::pair(scale.x, scale.y), std::pair(1024, 0));

    float low;
    float high;
    PRHistogram(ramp).clip(0.5f, 1.0f, low, high);
    // Both ends are clipped independently, so with large shares the low end can pass the high one.
    EXPECT_EQ(std::pair(low, high), std::pair(128 / 255.0f, 0.0f));
}

TEST(Matrices, MixChannels)
{
    EXPECT_EQ(saturate(1.0), (PRColorMat{kOne, 0, 0, 0, kOne, 0, 0, 0, kOne}));
    EXPECT_EQ(saturate(0.5), kHalfSaturationMatrix);
    EXPECT_EQ(RGB_mix(0.34f, 0.48f, 0.22f), (PRColorMat{11141, 15728, 7208, 11141, 15728, 7208, 11141, 15728, 7208}));
    EXPECT_EQ(RGB_off(1.0f), (PRColorMat{9798, 19234, 3736, 19596, 38468, 7472, 0, 0, 0}));
    // The chroma rows cancel out for grey, which leaves only the added constant.
    EXPECT_EQ(evaluated({grey(20000), ColorMatK(kChromaMatrix, -1966)}).color, (PRColor{-1966, -1966, -1966}));
    // The offset is added before scaling: (16384 - 8192) * 2048 / 1024 = 16384. The other order
    // would give 24576.
    EXPECT_EQ(evaluated({grey(16384), ColorScale({2048, -8192})}).color.g, 16384);
}

} // namespace
