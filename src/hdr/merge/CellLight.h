#pragma once

#include "hdr/merge/Exposures.h"

namespace hdr {

/// What one bracket knows about the light in one cell of the picture.
struct SCellLight
{
    /// Noise widens the range, and a clipped pixel leaves it open at the top.
    cv::Vec3f least;
    cv::Vec3f most;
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

    cv::Size size() const { return m_size; }
    /// Cells are counted row by row.
    const SCellLight& operator[](int cell) const { return m_cells[cell]; }

private:
    template <typename Sample>
    void measure(const cv::Mat& picture, const SExposure& exposure, int cellSide);
    void allowForShifts();

    cv::Size m_size;
    std::vector<SCellLight> m_cells;
};

/// The factor by which light of at least `least` is surely more than light of at most `most`, in some channel.
float excess(const cv::Vec3f& least, const cv::Vec3f& most);

/// An excess above the first may be motion, and above the second it is.
inline constexpr float kSlightExcess = 1.12F;
inline constexpr float kClearExcess = 1.45F;

inline bool agree(const SCellLight& first, const SCellLight& second)
{
    return excess(first.least, second.most) <= kSlightExcess && excess(second.least, first.most) <= kSlightExcess;
}

} // namespace hdr
