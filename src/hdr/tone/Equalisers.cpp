#include "hdr/tone/ToneMapping.h"

#include "hdr/tone/ToneGrid.h"
#include "pixel/Bands.h"

namespace hdr {
namespace {

using Curve = CToneGrid::Curve;
constexpr int kLevels = CToneGrid::kLevels;

struct SEqualiser
{
    int cells;
    std::span<const double> reaches;
    /// How many times steeper than the log curve equalising may make any stretch of tones.
    float steepest;
};

/// Keeps a large even highlight, such as a sky, short of white.
constexpr float kHeadroomStops = 0.4F;

constexpr std::array kBlockReaches{0.04, 0.12};
constexpr SEqualiser kEnhancer{.cells = 24, .reaches = kBlockReaches, .steepest = 2.6F};
constexpr SEqualiser kCompressor{.cells = 1, .reaches = {}, .steepest = 3.5F};

/// log(L + offset), from 0 at the grid's darkest level to 1 at its brightest.
Curve logCurve(const CToneGrid& grid, float offsetStops)
{
    const auto logAt = [&](int level) { return std::log1p(std::exp2(double(grid.stopsAt(level) - offsetStops))); };
    Curve curve;
    for (int level = 0; level < kLevels; ++level)
        curve[level] = float((logAt(level) - logAt(0)) / (logAt(kLevels - 1) - logAt(0)));
    return curve;
}

/// Gives each stretch of tones room in proportion to its pixels, up to a limit; what is over is shared out by `plain`.
Curve equalised(const Curve& histogram, const Curve& plain, float steepest)
{
    constexpr int kSmoothing = 4;
    Curve curve = Curve::all(0);
    for (int level = 1; level < kLevels; ++level) {
        float share = 0;
        for (int step = -kSmoothing; step < kSmoothing; ++step)
            share += histogram[std::clamp(level + step, 0, kLevels - 1)] / (2 * kSmoothing);
        const float limit = steepest * (plain[level] - plain[level - 1]);
        curve[level] = curve[level - 1] + share * limit / std::max(std::hypot(share, limit), 1e-12F);
    }
    const float used = std::max(curve[kLevels - 1], 1.0F);
    return curve / used + plain * (1 - curve[kLevels - 1] / used);
}

/// Lifts the shadows, keeps black, and fades out towards the highlights.
float filled(float value, float fill)
{
    const float rest = (1 - value) * (1 - value);
    return value + 2.4F * fill * value * rest * rest;
}

void equalise(SToneJob& job, const SEqualiser& equaliser, float fill)
{
    const CStopSamples samples(job.lum, job.extremes, kToneRange);
    report(job.progress, 10);
    CToneGrid grid(samples, equaliser.cells, samples.level(1 - CToneGrid::kStrayShare) + kHeadroomStops);
    const Curve plain = logCurve(grid, samples.stopsOf(job.d));
    const float strength = 1 - job.strengthF;
    grid.shapeCurves(equaliser.reaches, [&](const Curve& histogram) {
        Curve curve = plain * (1 - strength) + equalised(histogram, plain, equaliser.steepest) * strength;
        for (float& value : curve.val)
            value = filled(value, fill);
        return curve;
    });
    report(job.progress, 30);

    job.work.create(job.lum.size());
    pixel::forEachRow(job.lum.rows, [&](int y) { grid.mapRow(job.lum, y, job.work[y]); });
    report(job.progress, 75);
}

} // namespace

void ClassicTmo(SToneJob& job)
{
    equalise(job, kEnhancer, job.fill);
}

void TmoGlobal(SToneJob& job)
{
    equalise(job, kCompressor, 0);
}

} // namespace hdr
