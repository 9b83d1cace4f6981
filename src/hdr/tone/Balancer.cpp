#include "hdr/tone/ToneMapping.h"

#include "hdr/tone/BaseCurve.h"
#include "hdr/tone/Colouring.h"
#include "hdr/tone/Film.h"
#include "hdr/tone/SceneKey.h"
#include "hdr/tone/ToneGrid.h"
#include "pixel/Bands.h"

namespace hdr {
namespace {

using Curve = CToneGrid::Curve;
constexpr int kLevels = CToneGrid::kLevels;

constexpr int kCells = 48;
/// Several widths at once, and none narrow, so that no rim shows around things.
constexpr std::array kReaches{0.06, 0.11, 0.22};
/// The curves go on for this many stops above the lights, for specks that are brighter still.
constexpr float kSpeckStops = 2;
/// Highlights such as clouds keep room below white for this much detail.
constexpr float kHighlightDetailStops = 0.9F;
/// Much of the detail in the dark is noise.
constexpr float kNightDetail = 0.75F;

/// Splits a tone into base and detail, compresses the one, keeps the other, and encodes the sum for the display.
class CBalancerCurve
{
public:
    CBalancerCurve(const CToneGrid& grid, const SSceneKey& key, float strength, float lighting)
        : m_grid(grid), m_base(key, strength, lighting),
          m_detailGain((0.95F + 0.9F * lighting) * std::lerp(1.0F, kNightDetail, key.night)),
          m_film(m_base(grid.stopsAt(0)),
                 std::max(m_base(key.highlights) + kHighlightDetailStops * m_detailGain, m_base(key.lights)))
    {
        // A difference of many times this, in stops, is an edge between lit and unlit and not detail. A wide scene's
        // base is made flatter, so more of its contrast has to come from the detail.
        const float detailStops = std::lerp(1.7F, 2.6F, key.width);
        for (int index = 0; index < int(m_detailOf.size()); ++index) {
            const float stops = float(kLevels - 1 - index) * grid.stopsPerLevel();
            m_detailOf[index] = stops * std::exp(-stops * stops / (2 * detailStops * detailStops));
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
            const float stops = m_base(m_grid.stopsAt(level) - details[level]) + m_detailGain * details[level];
            // Strong detail next to an edge must not turn the order of tones round.
            previous = std::max(stops, previous + 0.2F * m_base.slope() * m_grid.stopsPerLevel());
            curve[level] = m_film.displayed(previous);
        }
        return curve;
    }

private:
    const CToneGrid& m_grid;
    CBaseCurve m_base;
    float m_detailGain;
    CFilm m_film;
    /// By how many levels a neighbour is brighter, from the most to the least: how much of that is detail.
    std::array<float, 2 * kLevels - 1> m_detailOf{};
};

} // namespace

void Xxx6000Tmo3(SToneJob& job)
{
    const CStopSamples samples(job.lum, job.extremes, kToneRange);
    const SSceneKey key = keyOf(samples);
    report(job.progress, 10);
    CToneGrid grid(samples, kCells, key.lights + kSpeckStops);
    grid.shapeCurves(kReaches, CBalancerCurve(grid, key, 1 - job.strengthF, 1 - job.d));
    report(job.progress, 40);

    pixel::forEachBand(job.lum.rows, [&](int first, int end) {
        std::vector<float> luminance(job.lum.cols);
        for (int y = first; y < end; ++y) {
            grid.mapRow(job.lum, y, luminance.data());
            colourRowTowardsWhite(job, y, luminance.data());
        }
    });
}

} // namespace hdr
