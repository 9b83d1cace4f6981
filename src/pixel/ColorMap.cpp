/*
 * Collects picture adjustments in a ColorMap, which `ptApplyMap` hands to the renderer together
 * with the pictures. Tone curves are merged one after another into the map's single `lut`, while
 * hue, saturation, blend, lens and aberration values replace earlier ones. Flags mark the tone,
 * white balance and blend settings in use. Calls such as `ptExposureSP` and `ptBlend` return at
 * zero without touching the map, so a zero does not undo an earlier call.
 */
#include "pixel/ColorMap.h"
#include "pixel/Image.h"

#include "pixel/FixedPoint.h"
#include "pixel/WhiteBalance.h"
#include "pixel/render/Pass.h"

#include <algorithm>

namespace pixel {
namespace {

void compose(ColorMap* map, const ToneTable& curve)
{
    composeTones(map->lut, curve.data());
    map->flags |= ColorMap::kTone;
}

bool isNeutralLight(double kelvin, double tint)
{
    return kelvin == kNeutralKelvin && tint == kNeutralTint;
}

} // namespace

ColorMap* ptNewColorMap()
{
    return new ColorMap;
}

void ptDeleteColorMap(ColorMap* map)
{
    delete map;
}

void ptExposureSP(ColorMap* map, int amount)
{
    if (amount != 0)
        compose(map, exposureCurve(amount));
}

void ptBrightnessSP(ColorMap* map, int amount)
{
    if (amount != 0)
        compose(map, brightnessCurve(amount));
}

void ptContrastSP(ColorMap* map, int amount)
{
    if (amount != 0)
        compose(map, contrastCurve(amount));
}

// A light of -50 counts as -34 and a dark of 50 as 34, while a light of 50 and a dark of -50 pass
// unchanged.
void ptLightDarkSP(ColorMap* map, int light, int dark)
{
    // The directions that steepen an end are held back, or the cubic would fold over.
    if (light != 0 || dark != 0)
        compose(map, lightDarkCurve(light >= 0 ? light : 0.68 * light, dark <= 0 ? dark : 0.68 * dark));
}

void ptWhiteBlackPoint(ColorMap* map, int white, int black)
{
    if ((black != 0 || white != 255) && white >= black)
        compose(map, stretchCurve(white, black));
}

void ptApplyCurveSP(ColorMap* map, const unsigned int* table)
{
    ToneTable curve;
    // Levels are capped while still unsigned, so a huge one becomes kToneMax and not a negative
    // number. `table` must hold kToneLevels entries.
    std::transform(table, table + kToneLevels, curve.begin(),
                   [](unsigned int level) { return static_cast<int>(std::min<unsigned int>(level, kToneMax)); });
    compose(map, curve);
}

void ptAdjustColorGlobalSP(ColorMap* map, int hueDegrees, int saturation)
{
    if (hueDegrees == 0 && saturation == 0)
        return;
    // The second remainder brings negative turns into range: -30 becomes 330 and is kept as 3300,
    // in tenths of a degree.
    map->hue = (hueDegrees % 360 + 360) % 360 * 10;
    map->saturation = ColorMap::kUnitSaturation + saturation * ColorMap::kUnitSaturation / 100;
    map->flags |= ColorMap::kTone;
}

void ptWhiteBalanceSP(ColorMap* map, double kelvin, double tint)
{
    if (isNeutralLight(kelvin, tint))
        return;
    // Starts from the unit, so a second call replaces the first; `compensateLight` by itself
    // multiplies onto what is there.
    map->wb_mul.fill(ColorMap::kUnitMultiplier);
    compensateLight(*map, kelvin, tint);
}

void compensateLight(ColorMap& map, double kelvin, double tint)
{
    if (isNeutralLight(kelvin, tint))
        return;
    std::array<double, 3> light{};
    temp2mul(kelvin, tint, light[0], light[1], light[2]);
    // Dividing by this weighted sum keeps the luminance of a grey. For a light of 2, 1, 1 it is
    // 0.8505, so the factors are about 0.588, 1.176 and 1.176, whose weighted sum is 1 again.
    const double luminance = 0.299 / light[0] + 0.587 / light[1] + 0.114 / light[2];
    for (std::size_t channel = 0; channel < light.size(); ++channel)
        map.wb_mul[channel] = truncated(map.wb_mul[channel] * (1 / light[channel]) / luminance);
    map.pflags |= ColorMap::kWhiteBalance;
}

void ptBlend(ColorMap* map, int percent)
{
    if (percent == 0)
        return;
    map->blend = percent;
    map->flags |= ColorMap::kBlend;
}

void ptLensCorrection(ColorMap* map, int amount, int midpoint)
{
    map->lens_amount = amount;
    map->lens_midpoint = midpoint;
}

void ptAberration(ColorMap* map, int red, int blue)
{
    map->aberration_red = red;
    map->aberration_blue = blue;
}

bool ptApplyMap(const IplImage* source, const IplImage* second, IplImage* target, const ColorMap* map,
                const PTransform* transform, Progress_info* progress)
{
    const auto isBgr = [](const IplImage* picture, int depth) {
        return picture && picture->nChannels == 3 && picture->depth == depth;
    };
    if (!isBgr(target, IPL_DEPTH_8U) || !(isBgr(source, IPL_DEPTH_8U) || isBgr(source, IPL_DEPTH_16U)))
        return false;

    return render::run({source, second, target, transform, progress}, *map, nullptr);
}

} // namespace pixel
