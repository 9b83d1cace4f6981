#pragma once

#include "hdr/merge/Exposures.h"

#include <cfloat>

namespace hdr {

/// The range of light that one or more brackets leave open for a cell of the picture.
struct SLightRange
{
    /// Of the mean. Noise widens the range, and a clipped pixel leaves it open at the top.
    cv::Vec3f least;
    cv::Vec3f most = cv::Vec3f::all(FLT_MAX);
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
    /// The mean of the pixels' largest channels, with white at 1.
    float value = 0;
    /// The share of clipped pixels.
    float clipped = 0;
};

/// A bracket reduced to cells, in which brackets can be compared whatever their exposure.
class CCellLights
{
public:
    CCellLights(const cv::Mat& picture, const SExposure& exposure, int cellSide);

    /// The members of `SCellLight`, in its order.
    using Packed = cv::Vec<float, 10>;

    cv::Size size() const { return m_cells.size(); }

    /// Cells are counted row by row.
    SCellLight operator[](int cell) const
    {
        const float* packed = m_cells[0][cell].val;
        return {{cv::Vec3f(packed), cv::Vec3f(packed + 3), packed[6], packed[7]}, packed[8], packed[9]};
    }

private:
    cv::Mat_<Packed> m_cells;
};

/// The factor by which light of at least `least` is surely more than light of at most `most`, in some channel.
float excess(const cv::Vec3f& least, const cv::Vec3f& most);

/// An excess above the first may be motion, and above the second it is.
inline constexpr float kSlightExcess = 1.12F;
inline constexpr float kClearExcess = 1.45F;

bool agree(SLightRange first, const SLightRange& second);

} // namespace hdr
