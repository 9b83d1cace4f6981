#include "hdr/tone/SceneKey.h"

#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr double kSpeckShare = 2e-5;
constexpr float kNarrowStops = 6;
constexpr float kWideStops = 15;

/// The brightest tone of anything as large as a window.
float brightestArea(const cv::Mat1f& lattice)
{
    constexpr int kAreasAlong = 20;
    const int side = std::max(lattice.cols, lattice.rows) / kAreasAlong;
    cv::Mat1f areas;
    cv::blur(lattice, areas, {side, side});
    return *std::max_element(areas.begin(), areas.end());
}

/// Luminance has no unit here, so night is told by its shape, from two signs that add up. The median lies much nearer
/// to the shadows than to the bright parts, which under the sun it does not. And the brightest things are points,
/// which a room's window is not; glints alone make no night, so that sign counts only so far.
float nightOf(float medianAboveShadows, float brightAboveMedian, float pointsAboveAreas)
{
    const float signs = brightAboveMedian - 2 * medianAboveShadows + std::min(pointsAboveAreas, 5.0F);
    return pixel::smoothStep(4.5F, 8.5F, signs);
}

} // namespace

SSceneKey keyOf(const CStopSamples& samples)
{
    // Black has no place on a scale of stops: counted at the floor, it would drag every figure down with it.
    const cv::Mat1f& lattice = samples.lattice();
    const cv::Mat1b isLit = lattice > samples.stopsOf(0);
    const double litShare = double(cv::countNonZero(isLit)) / double(lattice.total());
    const auto level = [&](double share) { return samples.level(1 - litShare * (1 - share)); };

    const float night = nightOf(level(0.5) - level(0.1), (level(0.99) + level(0.999)) / 2 - level(0.5),
                                level(0.9998) - brightestArea(lattice));
    return {.middle = litShare > 0 ? float(cv::mean(lattice, isLit)[0]) : samples.average(),
            .highlights = level(0.99),
            .lights = samples.level(1 - kSpeckShare),
            .width = std::clamp((level(0.99) - level(0.01) - kNarrowStops) / (kWideStops - kNarrowStops), 0.0F, 1.0F),
            .night = night};
}

} // namespace hdr
