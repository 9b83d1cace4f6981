#pragma once

#include "hdr/merge/exposures/Exposures.h"

#include <cfloat>

namespace hdr {

/// The range of light that one or more brackets leave open for a cell of the picture.
struct SLightRange
{
    /// Of the mean blue, green and red, and of the strongest of them. Noise widens the range, and a clipped pixel
    /// leaves it open at the top.
    cv::Vec4f least;
    cv::Vec4f most = cv::Vec4f::all(FLT_MAX);
    /// Of the mean of one over the light, which still tells something when part of the cell is clipped.
    float leastInverse = 0;
    float mostInverse = FLT_MAX;

    void narrowTo(const SLightRange& other);
    /// The factor by which a lower bound lies above its upper bound.
    float contradiction() const;
};

/// What one bracket knows about a cell.
struct SCellLight : SLightRange
{
    /// `least` with the colour as the camera shows it.
    cv::Vec4f light;
    /// The mean of the pixels' largest channels, with white at 1.
    float value = 0;
    /// The share of clipped pixels.
    float clipped = 0;
    /// Whether the cell is too dark for the bracket to see anything but its own noise.
    bool isBlind = false;
};

/// A bracket reduced to cells, in which brackets can be compared whatever their exposure.
class CCellLights
{
public:
    CCellLights(const cv::Mat& picture, const SExposure& exposure, int cellSide);

    /// Least and most blue, green and red; least and most inverse; value; clipped share.
    using Packed = cv::Vec<float, 10>;

    cv::Size size() const { return m_cells.size(); }

    /// Cells are counted row by row.
    SCellLight operator[](int cell) const;

private:
    cv::Mat_<Packed> m_cells;
    float m_blindValue;
};

/// The factor by which light of at least `least` is surely more than light of at most `most`, in some channel.
float excess(const cv::Vec4f& least, const cv::Vec4f& most);

/// An excess above the first may be motion, and above the second it is.
inline constexpr float kSlightExcess = 1.12F;
inline constexpr float kClearExcess = 1.45F;

bool agree(SLightRange first, const SLightRange& second);

} // namespace hdr
