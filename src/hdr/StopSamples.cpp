/*
 * Reduces a luminance plane to a small lattice of stops, with its mean and a cumulative histogram.
 * The constructor settles the top and the floor first, because stopsOf needs both, and then fills
 * the lattice and counts it. Later queries only read these results.
 */
#include "hdr/StopSamples.h"

#include "pixel/Bands.h"

#include <opencv2/core.hpp>

#include <algorithm>
#include <cfloat>
#include <numeric>

namespace hdr {
namespace {

constexpr int kLatticeSide = 640;
constexpr int kBins = 1024;

// Skips NaN as well, and gives 0 if no value is both finite and positive.
float largestFinite(const cv::Mat1f& lum)
{
    return std::accumulate(lum.begin(), lum.end(), 0.0F,
                           [](float top, float value) { return value > top && value <= FLT_MAX ? value : top; });
}

} // namespace

// Also enlarges: 320 by 200 becomes 640 by 400 for a long side of 640. A very narrow picture keeps
// at least one pixel across.
cv::Size withLongSide(cv::Size size, int longSide)
{
    const double scale = double(longSide) / std::max(size.width, size.height);
    return {std::max(cvRound(size.width * scale), 1), std::max(cvRound(size.height * scale), 1)};
}

CStopSamples::CStopSamples(const cv::Mat1f& lum, SLuminanceRange extremes, double range)
    : m_lattice(withLongSide(lum.size(), kLatticeSide)), m_shareBelow(kBins + 1)
{
    const float top = std::isfinite(extremes.maxL) ? extremes.maxL : largestFinite(lum);
    m_isBlack = top < FLT_MIN;
    m_top = std::max(top, FLT_MIN);
    // Both limits keep the ratio of floor to top above zero, and so its logarithm finite. A top of
    // 16 and a range of 4 stops give a floor of 1.
    m_floor = std::max(float(m_top / std::exp2(std::min(range, 100.0))), FLT_MIN);
    if (extremes.minL > m_floor)
        m_floor = std::min(extremes.minL, m_top);

    pixel::forEachRow(m_lattice.rows, [&](int y) {
        // Reads the pixel at the centre of the lattice cell; with 1280 rows on 640, lattice row 0
        // reads row 1.
        const float* in = lum[int((y + 0.5) * lum.rows / m_lattice.rows)];
        for (int x = 0; x < m_lattice.cols; ++x)
            m_lattice(y, x) = stopsOf(in[int((x + 0.5) * lum.cols / m_lattice.cols)]);
    });
    m_average = float(cv::mean(m_lattice)[0]);

    const float bottom = stopsOf(0);
    const float binsPerStop = kBins / std::max(-bottom, 1e-6F);
    // Bin i is counted in slot i + 1 and slot 0 stays 0, so after the summing slot k holds the
    // share in the first k bins.
    for (const float stops : m_lattice)
        ++m_shareBelow[1 + std::clamp(int((stops - bottom) * binsPerStop), 0, kBins - 1)];
    std::partial_sum(m_shareBelow.begin(), m_shareBelow.end(), m_shareBelow.begin());
    for (double& share : m_shareBelow)
        share /= double(m_lattice.total());
}

// Finds the bin in which the share is reached and interpolates within it. With a bottom of -8
// stops, a share reached exactly at slot 512 of 1024 gives -4.
float CStopSamples::level(double share) const
{
    const auto above = std::lower_bound(m_shareBelow.begin() + 1, m_shareBelow.end() - 1, share);
    const double inBin = (share - above[-1]) / std::max(above[0] - above[-1], 1e-12);
    return stopsOf(0) * float(1 - (double(above - m_shareBelow.begin() - 1) + inBin) / kBins);
}

} // namespace hdr
