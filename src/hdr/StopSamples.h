#pragma once

#include "hdr/Radiance.h"

#include <cmath>
#include <vector>

namespace hdr {

/// A luminance plane's statistics in stops below its brightest value, taken on a lattice that is the same for every
/// size of the picture. That is what makes a preview and the full picture look alike.
class CStopSamples
{
public:
    /// Luminance more than `range` stops below the brightest counts as that floor.
    CStopSamples(const cv::Mat1f& lum, SLuminanceRange extremes, double range);

    /// At most 0, and finite whatever the luminance.
    float stopsOf(float luminance) const
    {
        return std::log2(luminance > m_floor ? std::min(luminance, m_top) / m_top : m_floor / m_top);
    }

    float luminanceOf(float stops) const { return m_top * std::exp2(stops); }

    /// The stops below which `share` of the picture lies.
    float level(double share) const;
    float average() const { return m_average; }
    const cv::Mat1f& lattice() const { return m_lattice; }
    bool isBlack() const { return m_isBlack; }

private:
    float m_top = 1;
    float m_floor = 1;
    bool m_isBlack = false;
    float m_average = 0;
    cv::Mat1f m_lattice;
    std::vector<double> m_shareBelow;
};

/// A size of the same shape whose longer side is `longSide`.
cv::Size withLongSide(cv::Size size, int longSide);

} // namespace hdr
