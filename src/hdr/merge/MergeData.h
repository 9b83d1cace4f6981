#pragma once

#include "hdr/merge/SampleLevels.h"

#include <opencv2/core/mat.hpp>

#include <optional>
#include <vector>

namespace hdr {

struct SBracket
{
    explicit SBracket(const cv::Mat& picture) : pixels(picture), levels(picture) {}

    cv::Mat pixels;
    CSampleLevels levels;
};

/// What ghost removal tells the merge, in square cells of `cellSide` pixels.
struct SGhostMaps
{
    int cellSide = 1;
    /// For each bracket, from 0 to 1: how far it counts, and how far it counts where the brighter ones are clipped.
    std::vector<cv::Mat2f> trust;
};

/// The state of one merge.
struct MergeData
{
    /// From the darkest to the brightest.
    std::vector<SBracket> brackets;
    bool hasResponse = false;
    std::optional<SGhostMaps> ghosts;

    void setPictures(const std::vector<cv::Mat>& pictures);
    /// The exposure with the most well-exposed samples.
    size_t reference() const;
};

} // namespace hdr
