/*
 * Turns a type or preset number into a chain of levels, curves, saturation changes and vignettes,
 * and has render apply it. Numbers outside the known range fall back to a default recipe, except
 * in baw, which then leaves dst alone. Automatic levels are measured from the source while the
 * chain is built, and their result is limited before the colour stages that cannot take negative
 * channels.
 */
#include "effects/looks/ToneLooks.h"

#include "effects/looks/CurveSets.h"
#include "effects/pipeline/ColorStages.h"
#include "effects/pipeline/Merge.h"
#include "effects/pipeline/Vignetting.h"

namespace effects {

using namespace pr;

namespace {

constexpr PRColor kBlack{0, 0, 0};

// The saturation change runs first and the constant colour is overlaid on its result, so the tint
// also reaches hues that were faded.
struct SSelectiveColour
{
    // The six hues run from red to magenta. -22938 leaves about 30 percent of the saturation, and
    // 16384 adds half as much again.
    HSVAdjParam saturation;
    PRColor overlay;
    int opacity;
};

/// Types 2 to 5 of color.
constexpr std::array<SSelectiveColour, 4> kSelectiveColours{{
    {{-22938, -22938, -22938, 16384, 16384, -22938}, {7967, 2313, 19403}, percent(25)},
    {{-22938, -22938, 16384, 16384, -22938, -22938}, {2313, 19789, 18761}, percent(25)},
    {{-22938, 0, 16384, 0, -22938, -22938}, {9637, 18118, 2184}, percent(25)},
    {{-26214, 16384, 0, -26214, -26214, -26214}, {25571, 23258, 2955}, percent(28)},
}};

constexpr PRHSV ColorFilter1(PRHSV hsv)
{
    // 21572 is 5 * 4096 + 1092, about a quarter of the way from magenta to red.
    constexpr int kRose = 21572;
    hsv.h = kRose;
    return hsv;
}

// Raises reds and magentas by a tenth, fades the other hues to about 30 percent, then mixes in 31
// percent of the same colour turned to the rose hue. Saturation and value are shared by both
// halves of the mix.
PRColor redsOnRose(const PRColor& colour)
{
    const PRHSV hsv = SAdjFilter(RGB2HSV(colour), {3277, -22938, -22938, -22938, -22938, 3277});
    return mix(HSV2RGB(hsv), HSV2RGB(ColorFilter1(hsv)), percent(31));
}

Chain color_adj(int type)
{
    if (type == 1)
        return {PRFilter([](const PRColor& colour) { return redsOnRose(colour); })};
    // Type 5 and unknown types take the last entry; 2 to 4 index the table from 0.
    const SSelectiveColour& look = type >= 2 && type <= 4 ? kSelectiveColours[type - 2] : kSelectiveColours.back();
    return {SaturationAdj(look.saturation), ColorMerge<m_overlay>(look.opacity, {PRConstColor(look.overlay)})};
}

/// Presets 2 to 9 of color2.
constexpr std::array<HSVAdjParam, 8> kPresetSaturations{{
    {-13107, -28835, -20971, -28835, -32768, -13107},
    HSVAdjParam::uniform(-16384),
    {9830, 11468, -16384, -6553, -9830, 0},
    {10485, 0, 0, -13107, -16384, -6553},
    {9830, 3276, 0, 0, 0, 6553},
    {-16384, -22937, -26214, -16384, -16384, -16384},
    HSVAdjParam::uniform(-11468),
    {-6553, -6553, -6553, -6553, -14417, -6553},
}};

Chain gradeOfPreset(int preset)
{
    // The preset must be 2 to 9, or the index leaves the table; colorPreset checks this for its
    // default case.
    const Stage saturation = SaturationAdj(kPresetSaturations[preset - 2]);
    const Stage curves = ColorLookup(color2Curves(preset));
    // The order changes the result: presets 2 to 4 put the faded colours through the curves, while
    // the later ones change the saturation of what the curves made.
    return preset <= 4 ? Chain{saturation, curves} : Chain{curves, saturation};
}

Chain colorPreset(int preset, const PRROI& roi)
{
    const auto blueToYellow = [](const PRColor& colour) {
        return mix(PRColor{0, 0, kFull}, PRColor{kFull, kFull, 0}, PRLuma(colour));
    };
    switch (preset) {
    // The vignette runs before the writer, so the gradient sees the darkened corners and gives
    // them its blue end, while bright parts get yellow.
    case 1:
        return {ColorVignetting({-40, -20}, 15, roi).fadeTo(kBlack), PRWriter(kX),
                ColorMerge<m_hard_light>(percent(50), {PRParam(kX), PRFilter(blueToYellow)})};
    // The vignette acts as the alpha of the graded copy, so the share of the grade varies across
    // the picture.
    case 6:
        return {PRWriter(kX), ColorMerge<m_opacity>(kOne, Chain{PRParam(kX)} + gradeOfPreset(preset) +
                                                              Chain{ColorVignetting({-100, -80}, 15, roi).asAlpha()})};
    case 11:
        return {ColorMat(kGreyMatrix),
                ColorLookupMono(PRCICurve({{48, 23}, {67, 95}, {100, 184}, {164, 244}, {255, 255}}))};
    case 12:
        return {ColorMat(kGreyMatrix), ColorLookupMono(PRCICurve({{14, 0}, {127, 137}, {239, 255}}))};
    // The rows add up to about 1.35, 1.20 and 0.94, so a neutral grey comes out strongest in red
    // and weakest in blue.
    case 13:
        return {ColorMat({12877, 25198, 6193, 11436, 22478, 5505, 8912, 17498, 4292})};
    default:
        // With no saturation left, a colour becomes grey at its largest channel: 200, 100, 50
        // gives 200, not the luminance that kGreyMatrix would give.
        return preset >= 2 && preset <= 9 ? gradeOfPreset(preset) : Chain{SaturationAdj(HSVAdjParam::uniform(-kOne))};
    }
}

} // namespace

void lomo(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos)
{
    // The vignette comes before the curves, so the black of the corners is toned by them too. The
    // low limit removes the negative values that the levels leave in the darkest tenth.
    render(src, dst, pos,
           saturatedLevels(src, pos, {0.1f, type == 3 ? 0.2f : 0.1f}, type == 5 ? 0.3f : 1.0f) +
               Chain{ColorLowLimit(0), ColorVignetting({-100, 0}, 15, regionOf(src, pos)).fadeTo(kBlack),
                     ColorLookup(curveSet(type >= 1 && type <= 4 ? type : 5))});
}

void lomo2(const cv::Mat& src, cv::Mat& dst, int preset, const _Position* pos)
{
    render(src, dst, pos, {ColorLookup(lomo2Curves(preset >= 1 && preset <= 20 ? preset : 17))});
}

void bw_color(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos)
{
    // Entry 0 serves the unknown types. Type 3 is the harshest: clipping 45 percent at each end
    // leaves about a tenth of the samples between black and white.
    constexpr std::array<SClip, 6> kClips{
        {{0.01f, 0.01f}, {0.01f, 0.15f}, {0.2f, 0.2f}, {0.45f, 0.45f}, {0.01f, 0.25f}, {0.25f, 0.01f}}};
    Chain stages = greyLevels(src, pos, kClips[type >= 1 && type <= 5 ? type : 0]);
    if (type == 1)
        stages.push_back(ColorVignetting({-80, -100}, 12, regionOf(src, pos)).fadeTo(kBlack));
    render(src, dst, pos, stages);
}

void baw(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos)
{
    if (type != 1 && type != 2)
        return;
    // The shares add up to 1.04 and the offset takes off 328, so a white of 32768 would reach
    // about 33750 and black -328. The limits bring both back before the curves.
    render(src, dst, pos,
           {ColorMatK(RGB_mix(0.34f, 0.48f, 0.22f), -328), ColorLowUpLimit(0, kOne),
            ColorLookup(curveSet(type == 1 ? 24 : 23))});
}

void color(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos)
{
    // The limit has to stand before color_adj, whose conversion to HSV takes no negative channels.
    render(src, dst, pos,
           saturatedLevels(src, pos, {0.01f, 0.01f}, 1.0f) + Chain{ColorLowUpLimit(0, kOne)} + color_adj(type));
}

void color2(const cv::Mat& src, cv::Mat& dst, int preset, const _Position* pos)
{
    render(src, dst, pos, colorPreset(preset, regionOf(src, pos)));
}

} // namespace effects
