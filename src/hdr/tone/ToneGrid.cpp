/*
 * Counts the sampled tones into a histogram for each grid cell, blends these over the neighbouring
 * cells, and lets the caller's function turn each blend into a display curve. A pixel then gets
 * its value by mixing the curves of the nearest cells, so that no cell borders show. Counting and
 * mapping both place a tone through levelOf, which keeps a curve in step with the histogram it
 * came from. shapeCurves has to run before mapRow, which reads the curves that it stores.
 */
#include "hdr/tone/ToneGrid.h"

#include "pixel/Bands.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// A scene with less contrast than this, such as fog, is not stretched to black and white.
constexpr float kLeastStops = 6;

/// A place between two neighbouring cells.
struct SBetween
{
    /// `centre` is in cells, from the grid's edge.
    SBetween(float centre, int cells)
    {
        // Curves belong to cell centres, half a cell in. Of 4 cells, a centre of 2.25 gives place
        // 1.75: cells 1 and 2 with share 0.75. Beyond the outermost centres the edge cell's curve
        // holds alone.
        const float place = std::clamp(centre - 0.5F, 0.0F, float(cells - 1));
        first = int(place);
        second = std::min(first + 1, cells - 1);
        share = place - float(first);
    }

    int first;
    int second;
    float share;
};

float mix(float from, float to, float share)
{
    return from + (to - from) * share;
}

} // namespace

CToneGrid::CToneGrid(const CStopSamples& samples, int cells, float top)
    : m_samples(samples), m_curves(withLongSide(samples.lattice().size(), cells))
{
    const float low = samples.level(kStrayShare);
    const float span = top - low;
    // A span of 3 stops lacks 3: the low end moves down by 2 and the top up by 1.
    const float lacking = std::max(kLeastStops - span, 0.0F);
    m_low = low - lacking * 2 / 3;
    m_step = (span + lacking) / (kLevels - 1);
}

float CToneGrid::levelOf(float stops) const
{
    // Stays just short of the last level, since callers also read or write the level above the
    // whole part.
    return std::clamp((stops - m_low) / m_step, 0.0F, kLevels - 1.001F);
}

cv::Mat_<CToneGrid::Curve> CToneGrid::countCells() const
{
    const cv::Mat1f& lattice = m_samples.lattice();
    cv::Mat_<Curve> counts(m_curves.size(), Curve::all(0));
    for (int y = 0; y < lattice.rows; ++y) {
        Curve* row = counts[y * counts.rows / lattice.rows];
        for (int x = 0; x < lattice.cols; ++x) {
            const float level = levelOf(lattice(y, x));
            const int below = int(level);
            Curve& cell = row[x * counts.cols / lattice.cols];
            // Level 10.25 adds 0.75 to level 10 and 0.25 to level 11, so a slight change of tone
            // never makes a count jump.
            cell[below] += float(below + 1) - level;
            cell[below + 1] += level - float(below);
        }
    }
    return counts;
}

void CToneGrid::shapeCurves(std::span<const double> reaches, const std::function<Curve(const Curve&)>& curveOf)
{
    const cv::Mat_<Curve> counts = countCells();
    cv::Mat_<Curve> around = counts.clone();
    if (!reaches.empty())
        around = Curve::all(0);
    for (const double reach : reaches) {
        cv::Mat blurred;
        cv::GaussianBlur(counts, blurred, {}, reach * std::max(counts.cols, counts.rows), 0, cv::BORDER_REFLECT);
        cv::add(around, blurred, around);
    }

    pixel::forEachRow(int(m_curves.total()), [&](int cell) {
        const Curve& histogram = around(cell / around.cols, cell % around.cols);
        // Dividing by the sum evens out both the number of reaches added up and cells that hold
        // different numbers of samples.
        m_curves(cell / around.cols, cell % around.cols) =
            m_samples.isBlack() ? Curve::all(0) : curveOf(histogram / histogram.dot(Curve::all(1))) * 255.0F;
    });
}

void CToneGrid::mapRow(const cv::Mat1f& lum, int y, float* out) const
{
    const SBetween rows((float(y) + 0.5F) * float(m_curves.rows) / float(lum.rows), m_curves.rows);
    std::vector<Curve> curves(m_curves.cols);
    for (int cell = 0; cell < m_curves.cols; ++cell) {
        const Curve& upper = m_curves(rows.first, cell);
        const Curve& lower = m_curves(rows.second, cell);
        for (int level = 0; level < kLevels; ++level)
            curves[cell][level] = mix(upper[level], lower[level], rows.share);
    }

    const float* in = lum[y];
    const float cellsPerPixel = float(m_curves.cols) / float(lum.cols);
    for (int x = 0; x < lum.cols; ++x) {
        const SBetween columns((float(x) + 0.5F) * cellsPerPixel, m_curves.cols);
        const float level = levelOf(m_samples.stopsOf(in[x]));
        const int below = int(level);
        const auto valueIn = [&](const Curve& curve) {
            return mix(curve[below], curve[below + 1], level - float(below));
        };
        out[x] = mix(valueIn(curves[columns.first]), valueIn(curves[columns.second]), columns.share);
    }
}

} // namespace hdr
