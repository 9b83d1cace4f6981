#pragma once

#include <opencv2/core/mat.hpp>

#include <array>
#include <cstdint>

namespace effects::pr {

/// How often each level occurs in each channel of an 8-bit BGR picture.
class PRHistogram
{
public:
    explicit PRHistogram(const cv::Mat& picture);

    /// The levels, from 0 to 1, below which the fraction `lo` and above which the fraction `hi` of all samples lie;
    /// 0 where there is no such level.
    void clip(float lo, float hi, float& low, float& high) const;

private:
    using Bins = std::array<std::array<int64_t, 256>, 3>;

    float firstLevelBeyond(float fraction, int start, int step) const;

    Bins m_bins{};
    size_t m_pixels;
};

} // namespace effects::pr
