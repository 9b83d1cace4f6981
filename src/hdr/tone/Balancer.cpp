#include "hdr/tone/ToneMapping.h"

#include "hdr/tone/ToneGrid.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

namespace hdr {
namespace {

using Curve = CToneGrid::Curve;
constexpr int kLevels = CToneGrid::kLevels;

constexpr int kCells = 48;
/// Several widths at once, so that no single one shows as a rim around things.
constexpr std::array kReaches{0.02, 0.06, 0.16};
/// A difference of many times this, in stops, is an edge between lit and unlit and not detail.
constexpr float kDetailStops = 1.7F;
/// What is left of the base layer's range at full strength.
constexpr float kFlattestStops = 3.2F;
constexpr float kMiddleGrey = 0.145F;
/// The slope of the film-like curve that gives the compressed picture its snap back.
constexpr float kFilmContrast = 1.3F;

/// Light for the display, rising from 0 towards 1; `stops` are from middle grey.
float film(float stops)
{
    return 1 / (1 + (1 / kMiddleGrey - 1) * std::exp2(-kFilmContrast * stops));
}

/// Splits a tone into base and detail, compresses the one, keeps the other, and encodes the sum for the display.
class CBalancerCurve
{
public:
    CBalancerCurve(const CToneGrid& grid, const CStopSamples& samples, float strength, float lighting)
        : m_grid(grid), m_average(samples.average()), m_detailGain(0.95F + 0.9F * lighting),
          m_shadowLift(0.45F * lighting)
    {
        const float range = std::max(samples.level(0.99) - samples.level(0.01), 2 * kFlattestStops);
        m_compression = std::pow(kFlattestStops / range, strength);
        m_black = film(std::min(compressed(grid.stopsAt(0)), -3.0F) - 0.7F);
        m_white = film(std::max(compressed(grid.stopsAt(kLevels - 1)), 1.5F) + 1.0F);

        for (int index = 0; index < int(m_detailOf.size()); ++index) {
            const float stops = float(kLevels - 1 - index) * grid.stopsPerLevel();
            m_detailOf[index] = stops * std::exp(-stops * stops / (2 * kDetailStops * kDetailStops));
        }
    }

    Curve operator()(const Curve& histogram) const
    {
        Curve details = Curve::all(0);
        for (int other = 0; other < kLevels; ++other) {
            for (int level = 0; level < kLevels; ++level)
                details[level] -= histogram[other] * m_detailOf[kLevels - 1 - other + level];
        }

        Curve curve;
        float previous = -INFINITY;
        for (int level = 0; level < kLevels; ++level) {
            const float stops = compressed(m_grid.stopsAt(level) - details[level]) + m_detailGain * details[level];
            // Strong detail next to an edge must not turn the order of tones round.
            previous = std::max(stops, previous + 0.2F * m_compression * m_grid.stopsPerLevel());
            curve[level] = displayed(previous);
        }
        return curve;
    }

private:
    /// A base tone, in stops from middle grey.
    float compressed(float base) const
    {
        const float stops = m_compression * (base - m_average);
        const float depth = std::log2(1 + std::exp2(-2 * stops)) / 2;
        return stops + m_shadowLift * depth;
    }

    float displayed(float stops) const
    {
        return float(pixel::linearToSrgb(std::clamp((film(stops) - m_black) / (m_white - m_black), 0.0F, 1.0F)));
    }

    const CToneGrid& m_grid;
    float m_average;
    float m_detailGain;
    float m_shadowLift;
    float m_compression = 1;
    float m_black = 0;
    float m_white = 1;
    /// By how many levels a neighbour is brighter, from the most to the least: how much of that is detail.
    std::array<float, 2 * kLevels - 1> m_detailOf{};
};

} // namespace

void Xxx6000Tmo3(SToneJob& job)
{
    const CStopSamples samples(job.lum, job.extremes, kToneRange);
    report(job.progress, 10);
    CToneGrid grid(samples, kCells);
    grid.shapeCurves(kReaches, CBalancerCurve(grid, samples, 1 - job.strengthF, 1 - job.d));
    report(job.progress, 40);

    pixel::forEachBand(job.lum.rows, [&](int first, int end) {
        std::vector<float> luminance(job.lum.cols);
        for (int y = first; y < end; ++y) {
            grid.mapRow(job.lum, y, luminance.data());
            colourRow(job, y, luminance.data());
        }
    });
}

} // namespace hdr
