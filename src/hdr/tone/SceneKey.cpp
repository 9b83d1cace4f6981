#include "hdr/tone/SceneKey.h"

#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

#include <functional>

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

/// Luminance has no unit here, so night is told by its shape, from signs that add up. `level` gives the tone below
/// which a share of the picture lies.
float nightOf(const std::function<float(double)>& level, float brightestArea)
{
    // One share alone would jump by many stops when a crop or a resize takes it over the edge of a lamp or a sky.
    const auto band = [&](double from, double to) {
        constexpr int kSteps = 64;
        float sum = 0;
        for (int step = 0; step < kSteps; ++step)
            sum += level(std::lerp(from, to, (step + 0.5) / kSteps));
        return sum / kSteps;
    };
    const float middle = band(0.35, 0.65);
    // The middle tones lie much nearer to the shadows than to the lights, which under the sun they do not.
    const float lowKey = band(0.99, 1) - middle - 2 * (middle - band(0, 0.25));
    // The lights are points, which a window is not. Glints alone make no night, so this counts only so far.
    const float points = std::min(band(0.9995, 1) - brightestArea, 5.0F);
    // A tenth of the picture far above the rest is daylight behind a foreground in the shade.
    const float daylight = 3 * std::max(band(0.85, 0.95) - middle - 3.25F, 0.0F);
    return pixel::smoothStep(5, 9, lowKey + points - daylight);
}

} // namespace

SSceneKey keyOf(const CStopSamples& samples)
{
    // Black has no place on a scale of stops: counted at the floor, it would drag every figure down with it.
    const cv::Mat1f& lattice = samples.lattice();
    const cv::Mat1b isLit = lattice > samples.stopsOf(0);
    const double litShare = double(cv::countNonZero(isLit)) / double(lattice.total());
    const auto level = [&](double share) { return samples.level(1 - litShare * (1 - share)); };

    return {.middle = litShare > 0 ? float(cv::mean(lattice, isLit)[0]) : samples.average(),
            .highlights = level(0.99),
            .lights = samples.level(1 - kSpeckShare),
            .width = std::clamp((level(0.99) - level(0.01) - kNarrowStops) / (kWideStops - kNarrowStops), 0.0F, 1.0F),
            .night = nightOf(level, brightestArea(lattice))};
}

} // namespace hdr
