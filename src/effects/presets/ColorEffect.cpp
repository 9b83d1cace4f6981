/*
 * Renders a record of effect settings in two stages. Tone and colour settings, with the fixed
 * looks, are first gathered in one colour map, which is applied in a single pass to a fresh ARGB
 * picture. Filters that need pixel positions or neighbours then run in place on that result, one
 * after another. Only the end result is written to `dst`, in the channel layout that `dst` already
 * has. A preset number is just an index into a table of such records.
 */
#include "effects/presets/ColorEffect.h"

#include "effects/looks/Recipe.h"
#include "effects/presets/Channels.h"
#include "effects/presets/ColorGradient.h"
#include "effects/presets/Halftone.h"
#include "effects/presets/MapPresets.h"
#include "effects/presets/Sepia.h"
#include "pixel/EffectColorMap.h"
#include "pixel/Image.h"

namespace effects {

namespace {

/// By number; the first stands for every number that has no preset.
constexpr std::array<EffectParams, 16> kPresets{{
    {},
    {.doSepia = true},
    {.lensAmount = -100, .lensMidpoint = -100, .saturation = -100},
    {.doTechnicolor3 = true},
    {.doEmboss = true, .embossMode = EEmboss::ShadedColour},
    {.doEmboss = true, .embossMode = EEmboss::GreyRelief},
    {.doGradientBlueYellow = true},
    {.lensAmount = -100, .lensMidpoint = -100, .doTechnicolor1 = true},
    {.doHalftoneYellow = true},
    {.lensAmount = -100, .lensMidpoint = -100, .doLomo = true},
    {.tint = 1.3f, .temperature = 12000, .lensAmount = -100, .lensMidpoint = -100},
    {.tint = 0.5f, .temperature = 6504},
    {.doGradientGreenRed = true},
    {.tint = 0.767f, .temperature = 4568.6f},
    {.tint = 1.5f, .temperature = 4568, .lensAmount = -100, .lensMidpoint = -100},
    {.doHalftoneWhite = true},
}};

cv::Mat mapped(const cv::Mat& argb, const EffectParams& params)
{
    pixel::ColorMapDatass map;
    // The whole-number settings lose their fraction here, so a brightness of 12.9 acts as 12. Only
    // temperature and tint reach the map as floats.
    pixel::ptBrightnessSPs(&map, int(params.brightness));
    pixel::ptContrastSPs(&map, int(params.contrast));
    pixel::ptLightDarkSPs(&map, int(params.light), int(params.dark));
    pixel::ptWhiteBlackPoints(&map, int(params.whitePoint), int(params.blackPoint));
    pixel::ptWhiteBalanceSPs(&map, params.temperature, params.tint);
    pixel::ptAdjustColorGlobalSsP(&map, 0, int(params.saturation));
    pixel::ptLensCorrections(&map, int(params.lensAmount), int(params.lensMidpoint));
    // The looks come after the plain adjustments, so they are composed into a map that already
    // holds those.
    ApplyColorEx(&map, params);

    cv::Mat result(argb.size(), CV_8UC4);
    const IplImage source = pixel::headerOver(argb);
    IplImage target = pixel::headerOver(result);
    pixel::ptApplyMaps(&source, nullptr, &target, &map);
    return result;
}

cv::Mat asArgb(const cv::Mat& picture)
{
    // This shares the caller's pixels instead of copying them. That is enough because `mapped`
    // writes to a picture of its own.
    if (picture.channels() == 4)
        return picture;
    cv::Mat argb(picture.size(), CV_8UC4);
    convertImageChannels(picture, argb, EConversion::BgrToArgb);
    return argb;
}

} // namespace

void ColorEffect(const cv::Mat& src, cv::Mat& dst, int preset)
{
    // The cast turns a negative number into a huge one, so a single comparison sends both -1 and
    // 16 to record 0.
    colorEffectalg(src, dst, kPresets[size_t(preset) < kPresets.size() ? preset : 0]);
}

void colorEffectalg(const cv::Mat& src, cv::Mat& dst, const EffectParams& params)
{
    // `dst` must come allocated, since its channel count chooses the output layout.
    if (src.empty() || dst.empty())
        return;
    // `result` has its own pixels, so `src` is no longer needed once it is built and `dst` may be
    // the same picture.
    cv::Mat result = mapped(asArgb(src), params);
    ApplyEffectEx(result, params);
    if (dst.channels() == 4)
        copyPicture(result, dst);
    else
        convertImageChannels(result, dst, EConversion::ArgbToBgr);
}

// The flags are independent and several may be set. The order of the tests is then the order in
// which the looks are composed: curves, exclusions, technicolor.
void ApplyColorEx(pixel::ColorMapDatass* map, const EffectParams& params)
{
    if (params.doMemo)
        ptMemo(map);
    if (params.doVintage)
        ptVintage(map);
    if (params.doLomo)
        ptLomo(map);
    // Red and cyan span the first plane, blue and yellow the second. Each pair adds up to white,
    // so greys lie on both planes.
    if (params.doExclude1)
        exclude(map, 255, 0, 0, 0, 255, 255);
    if (params.doExclude2)
        exclude(map, 0, 0, 255, 255, 255, 0);
    if (params.doTechnicolor1)
        technicolor1(map);
    if (params.doTechnicolor2)
        technicolor2(map);
    if (params.doTechnicolor3)
        technicolor3(map);
}

// Each filter reads what the one before it left, so reordering these tests changes any record with
// several flags set.
void ApplyEffectEx(cv::Mat& picture, const EffectParams& params)
{
    if (params.doEmboss)
        emboss(picture, picture, 8.0f, params.embossMode);
    // Offset 1 skips the alpha byte, and the gap is whatever padding the row step has beyond four
    // bytes per pixel.
    if (params.doSepia)
        iphone_sepia_engine(picture.data, int(picture.step) - 4 * picture.cols, picture.cols, picture.rows, 4, 1);
    if (params.doScanLines)
        _scanline(picture, picture, false, true);
    if (params.doScanDots)
        _scanline(picture, picture, true, false);
    if (params.doGradientGreenRed)
        colorGradient_gr(picture, picture);
    if (params.doGradientBlueYellow)
        colorGradient_by(picture, picture);
    if (params.doHalftoneYellow)
        halftone_color(picture, picture, {255, 255, 0}, {80, 40, 160});
    if (params.doHalftoneWhite)
        halftone_color(picture, picture, {255, 255, 255}, {0, 0, 0});
}

} // namespace effects
