/*
 * Composes fixed looks into a colour map that the caller owns, so that they cost nothing extra per
 * pixel. The looks are of three kinds: two-strip parameters passed straight on, a matrix that
 * flattens colours onto a plane, and tone curves for single channels. Each call adds to what the
 * map already holds.
 */
#include "effects/presets/MapPresets.h"

#include "pixel/EffectColorMap.h"

#include <opencv2/core.hpp>

namespace effects {

using pixel::ColorMapDatass;

namespace {

// The values are passed on as channel numbers, so the order matters.
enum EChannel { kBlue, kGreen, kRed };

// `Count` is deduced from both arrays, so lists of unequal length don't compile.
template <int Count>
void composeCurve(ColorMapDatass* map, EChannel channel, const double (&x)[Count], const double (&y)[Count])
{
    std::array<int, pixel::kToneLevels> curve;
    pixel::ptDrawCurves(Count, x, y, curve.data());
    pixel::ptApplyCurves(map, curve.data(), channel);
}

} // namespace

void technicolor1(ColorMapDatass* map)
{
    pixel::ptTechnicolors(map, 0.992f, 0.137f, 0.314f, 0.204f, 0.98f, 0.725f);
}

void technicolor2(ColorMapDatass* map)
{
    pixel::ptTechnicolors(map, 0.984f, 0.302f, 0.442f, 0.569f, 0.835f, 0.882f);
}

void technicolor3(ColorMapDatass* map)
{
    pixel::ptTechnicolors(map, 1.0f, 0.835f, 0.835f, 0.0f, 0.588f, 1.0f);
}

void exclude(ColorMapDatass* map, float r1, float g1, float b1, float r2, float g2, float b2)
{
    const cv::Vec3f unitLuminance(0.44723311f, 0.87801284f, 0.17051697f);
    const cv::Vec3f normal = cv::Vec3f(r1, g1, b1).cross({r2, g2, b2});
    // Taking the luminance part out of the normal leaves a direction along which luminance doesn't
    // change.
    const cv::Vec3f removed = normal - normal.dot(unitLuminance) * unitLuminance;
    const cv::Matx33f basis(r1, r2, removed[0], g1, g2, removed[1], b1, b2, removed[2]);
    const cv::Matx33f kept(r1, r2, 0.0f, g1, g2, 0.0f, b1, b2, 0.0f);
    // The inverse splits a colour into shares of the two given colours and of the removed
    // direction, and `kept` rebuilds it without the last. Both given colours map to themselves.
    // SVD still yields a pseudo-inverse when the two are parallel.
    const cv::Matx33f projection = kept * basis.inv(cv::DECOMP_SVD);
    pixel::ptColorMats(map, projection.val);
}

void ptVintage(ColorMapDatass* map)
{
    composeCurve(map, kBlue, {0, 0.25, 0.75, 1}, {0, 0.09, 0.5, 0.88});
    composeCurve(map, kGreen, {0, 0.25, 0.75, 1}, {0, 0.16, 0.83, 1});
    composeCurve(map, kRed, {0, 0.25, 0.75, 1}, {0.063, 0.39, 0.66, 0.92});
}

void ptMemo(ColorMapDatass* map)
{
    composeCurve(map, kBlue, {0, 1}, {0.15, 0.95});
}

void ptLomo(ColorMapDatass* map)
{
    composeCurve(map, kBlue, {0, 1}, {0.09, 0.85});
    composeCurve(map, kGreen, {0, 0.25, 0.725, 1}, {0, 0.25, 0.83, 1});
    composeCurve(map, kRed, {0, 0.35, 0.7, 0.87}, {0, 0.17, 0.74, 1});
}

} // namespace effects
