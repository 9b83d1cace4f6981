/*
 * Collects colour adjustments in a map and hands the finished map to the render pass, so pixels
 * are touched only in ptApplyMaps. The light and dark, levels and gamma builders each make a curve
 * and pass it to ptApplyCurveSPs, which folds it into the master table and raises the tone flag.
 * The matrix builders multiply from the left onto the matrix already there, so for curves and
 * matrices alike the order of calls shapes the result. ptApplyCurves, saturatematss and ptFades
 * store their setting without raising a flag.
 */
#include "pixel/EffectColorMap.h"
#include "pixel/Image.h"

#include "pixel/FixedPoint.h"
#include "pixel/Spline.h"
#include "pixel/render/Pass.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <vector>

namespace pixel {

ColorMapDatass* ptNewColorMaps()
{
    return new ColorMapDatass;
}

ColorMapDatass* ptNewColorMapWithHistographys(const void* statistics)
{
    ColorMapDatass* map = ptNewColorMaps();
    std::memcpy(map->stats.data(), statistics, map->stats.size());
    return map;
}

void ptDeleteColorMaps(ColorMapDatass* map)
{
    delete map;
}

void ptGetTemps(const void* statistics, double* kelvin, double* tint)
{
    // Both values are copied out byte by byte, so the record needs no particular alignment, but it
    // must reach at least to byte 3096.
    constexpr std::size_t kKelvinOffset = 3080;
    constexpr std::size_t kTintOffset = 3088;
    const auto* bytes = static_cast<const std::byte*>(statistics);
    std::memcpy(kelvin, bytes + kKelvinOffset, sizeof *kelvin);
    std::memcpy(tint, bytes + kTintOffset, sizeof *tint);
}

void ptLightDarkSPs(ColorMapDatass* map, int light, int dark)
{
    if (light == 0 && dark == 0)
        return;
    // Only a negative light and a positive dark are held back, to 68 per cent. The division
    // truncates toward zero, so a light of -50 becomes -34 while +50 stays 50.
    const int heldLight = light >= 0 ? light : 68 * light / 100;
    const int heldDark = dark <= 0 ? dark : 68 * dark / 100;
    ptApplyCurveSPs(map, lightDarkCurve(heldLight, heldDark).data());
}

void init_levelss(int& count, double* x, double* y, int black, int mid, int white)
{
    count = 0;
    const auto add = [&](int level, double height) {
        x[count] = level / 255.0;
        y[count++] = height;
    };
    // Points are added in the order black, mid, white, so the levels must ascend for the spline to
    // get its x values in order. An absent end falls back to 0 or 255, while an absent mid adds no
    // point and leaves a count of 2.
    add(black == -1 ? 0 : black, 0);
    if (mid != -1)
        add(mid, 0.5);
    add(white == -1 ? 255 : white, 1);
}

void ptLevelSPss(ColorMapDatass* map, int black, int mid, int white)
{
    // Only these exact values count as neutral. A black or white of -1 gives the same end points,
    // but still goes through the spline and raises the tone flag.
    if (black == 0 && mid == -1 && white == 255)
        return;
    int count = 0;
    std::array<double, 3> x{};
    std::array<double, 3> y{};
    init_levelss(count, x.data(), y.data(), black, mid, white);
    ToneTable curve;
    ptDrawCurves(count, x.data(), y.data(), curve.data());
    ptApplyCurveSPs(map, curve.data());
}

void ptGammaSPss(ColorMapDatass* map, double gamma)
{
    if (gamma != 1.0)
        ptApplyCurveSPs(map, gammaCurve(gamma).data());
}

void ptApplyCurveSPs(ColorMapDatass* map, const int* curve)
{
    composeTones(map->lut, curve);
    map->flags |= ColorMap::kTone;
}

int* ptApplyCurves(ColorMapDatass* map, const int* curve, int channel)
{
    // The three tables come into being together, as identities, at the first call for any channel,
    // so the two channels not asked for stay unchanged. The pointer returned below leads into the
    // map itself and must not outlive it.
    if (!map->curves)
        map->curves = {identityTones(), identityTones(), identityTones()};
    ToneTable& table = (*map->curves)[channel == 0 || channel == 1 ? channel : 2];
    composeTones(table, curve);
    return table.data();
}

void ptDrawCurves(int count, const double* x, const double* y, int* out)
{
    std::vector<CSpline::SPoint> points(count);
    for (int i = 0; i < count; ++i)
        points[i] = {x[i], y[i]};
    std::ranges::copy(splineCurve(CSpline(points)), out);
}

void ptWhiteBalanceSPs(ColorMapDatass* map, double kelvin, double tint)
{
    compensateLight(*map, kelvin, tint);
}

void ptRealExposures(ColorMapDatass* map, int hundredthsOfAStop)
{
    if (hundredthsOfAStop == 0)
        return;
    // A hundred doubles the light: a multiplier of 8192 becomes 16384, and at -100 it becomes
    // 4096. All three channels share the gain, so their balance stays, apart from truncation.
    const auto gain = static_cast<float>(std::exp2(hundredthsOfAStop * 0.01));
    for (int& multiplier : map->wb_mul)
        multiplier = truncated(static_cast<float>(multiplier) * gain);
    map->pflags |= ColorMap::kWhiteBalance;
}

void ptAdjustColosr(ColorMapDatass* map, const int* hue, const int* saturation, const int* light)
{
    for (int sector = 0; sector < ColorMapDatass::kSectors; ++sector) {
        // Earlier sector settings are overwritten, not added to. A hue of 100 becomes 400 tenths,
        // or 40 degrees; a saturation of 50 becomes 384, where 256 is neutral; a light of 100
        // becomes 16384, half of full scale.
        map->sector_hue[sector] = hue[sector] * 4;
        map->sector_sat[sector] = ColorMap::kUnitSaturation + saturation[sector] * ColorMap::kUnitSaturation / 100;
        map->sector_light[sector] = light[sector] * (kFixedOne / 2) / 100;
    }
    map->flags |= ColorMap::kHueSectors;
}

void ptAdjustColorGlobalss(ColorMapDatass* map, int hue, int saturation)
{
    if (hue == 0 && saturation == 0)
        return;
    // The level is held at 0 before the cast, because a negative sum would turn into a huge
    // unsigned number. A saturation of 50 gives level 150.
    saturatematss(map, static_cast<unsigned int>(std::max(saturation + 100, 0)));
    map->pflags |= ColorMapDatass::kMatrix;
}

void saturatematss(ColorMapDatass* map, unsigned int level)
{
    // Each row mixes the pixel's luminance with its own channel. At level 150 the grey share is
    // -50, so the red row is 44253, -9617, -1868. That adds up to 32768, which is why greys keep
    // their value.
    const int greyShare = 100 - static_cast<int>(level);
    ColorMat saturate{};
    for (int row = 0; row < 3; ++row) {
        saturate[row] = {greyShare * kRedWeight / 100, greyShare * kGreenWeight / 100, greyShare * kBlueWeight / 100,
                         0};
        saturate[row][row] += static_cast<int>(level * kFixedOne / 100);
    }
    // The product needs a copy of the old matrix, since mat_mul must not write into one of its
    // inputs.
    const ColorMat before = map->mat;
    mat_mul(saturate, before, map->mat);
}

void ptColorMats(ColorMapDatass* map, const float* matrix)
{
    // Every new row draws on all three old rows, so they are read from a copy. The fourth column
    // is left alone, and earlier offsets stay as they were.
    const ColorMat before = map->mat;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            float sum = 0;
            for (int k = 0; k < 3; ++k)
                sum += matrix[3 * row + k] * static_cast<float>(before[k][column]);
            map->mat[row][column] = truncated(sum);
        }
    }
    map->pflags |= ColorMapDatass::kMatrix;
}

void ptTechnicolors(ColorMapDatass* map, float redToRed, float redToGreen, float redToBlue, float greenToRed,
                    float greenToGreen, float greenToBlue)
{
    const std::array weights{redToRed, redToGreen, redToBlue, greenToRed, greenToGreen, greenToBlue};
    std::ranges::transform(weights, map->techni.begin(), [](float weight) { return truncated(weight * kFixedOne); });
    map->pflags |= ColorMapDatass::kTechnicolor;
}

void ptFades(ColorMapDatass* map, int percent)
{
    map->fade = percent * 256 / 100;
}

int ptApplyMaps(const IplImage* source, const IplImage* second, IplImage* target, const ColorMapDatass* map,
                const PTransform* transform, Progress_info* progress)
{
    const auto isArgb = [](const IplImage* picture) {
        return picture && picture->nChannels == 4 && picture->depth == IPL_DEPTH_8U;
    };
    if (!isArgb(source) || !isArgb(target))
        return 0;
    // The pixel data is compared rather than the headers, so two headers over one buffer are
    // refused as well.
    if (source->imageData == target->imageData || (second && second->imageData == target->imageData))
        return 0;
    if ((map->flags & ~(ColorMap::kTone | ColorMap::kHueSectors | ColorMap::kBlend)) != 0)
        return 0;

    return render::run({source, second, target, transform, progress}, *map, map) ? 1 : 0;
}

} // namespace pixel
