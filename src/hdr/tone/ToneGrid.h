#pragma once

#include "hdr/StopSamples.h"

#include <functional>
#include <span>

namespace hdr {

/// A coarse grid over the picture with a tone curve in each cell; a pixel takes its value from the curves around it.
/// An operator only says how a cell's curve follows from the histogram of its surroundings. Since a curve tells
/// bright from dark, both sides of an edge get their own treatment and no halo forms.
class CToneGrid
{
public:
    static constexpr int kLevels = 128;
    /// So small a share of the picture does not count as its darkest or brightest tone.
    static constexpr double kStrayShare = 0.0005;
    using Curve = cv::Vec<float, kLevels>;

    /// `cells` along the longer side. The curves span the tones from the darkest, less a few stray pixels, to `top`.
    CToneGrid(const CStopSamples& samples, int cells, float top);

    float stopsAt(int level) const { return m_low + float(level) * m_step; }
    float stopsPerLevel() const { return m_step; }

    /// `curveOf` gets each level's share of the surroundings, and gives display values from 0 to 1. The
    /// surroundings are an even mix of Gaussians whose widths are `reaches`, as shares of the longer side.
    void shapeCurves(std::span<const double> reaches, const std::function<Curve(const Curve& histogram)>& curveOf);

    /// Writes the display luminance of a row, from 0 to 255.
    void mapRow(const cv::Mat1f& lum, int y, float* out) const;

private:
    float levelOf(float stops) const;
    cv::Mat_<Curve> countCells() const;

    const CStopSamples& m_samples;
    float m_low = 0;
    float m_step = 0;
    cv::Mat_<Curve> m_curves;
};

} // namespace hdr
