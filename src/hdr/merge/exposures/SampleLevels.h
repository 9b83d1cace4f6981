#pragma once

#include <opencv2/core/mat.hpp>

#include <vector>

namespace hdr {

/// How a picture's samples are distributed in each channel. Two exposures of a scene are compared rank by rank,
/// which needs no alignment and is little disturbed by what moved.
class CSampleLevels
{
public:
    /// Of an 8-bit or 16-bit picture with one or three channels. `counted` picks samples of its lattice; by default
    /// all.
    explicit CSampleLevels(const cv::Mat& picture, const cv::Mat1b& counted = {});

    const std::vector<float>& ranks(int channel) const { return m_ranked[channel]; }

    /// From 0 to 1.
    double mean() const;
    double wellExposedShare() const;

    /// How many stops more light `brighter` received, under the sRGB response.
    double stopsTo(const CSampleLevels& brighter) const;

    /// By how many stops blue, green and red gained more than their mean on the way to `brighter`, as when a camera
    /// chose its white balance anew. 0 where the two have too little in common.
    cv::Vec3d castTo(const CSampleLevels& brighter) const;

    /// The table for `cv::LUT` that makes an 8-bit copy of this picture look like one of `brighter`.
    cv::Mat tableTo(const CSampleLevels& brighter) const;

private:
    /// For each channel, samples from 0 to 1 at evenly spaced ranks.
    std::vector<std::vector<float>> m_ranked;
};

/// The 16-bit samples that a picture's levels are taken from.
cv::Mat latticeOf(const cv::Mat& picture);

/// An 8-bit copy whose longer side is at most `longSide`.
cv::Mat reducedCopy(const cv::Mat& picture, int longSide);

} // namespace hdr
