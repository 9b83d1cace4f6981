#pragma once

#include "hdr/merge/exposures/Bracket.h"
#include "hdr/merge/exposures/Exposures.h"

#include <optional>
#include <vector>

namespace hdr {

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
    /// One for each bracket, measured when `exposuresOf` is first called.
    std::vector<SExposure> exposures;
    bool hasResponse = false;
    std::optional<SGhostMaps> ghosts;

    void setPictures(const std::vector<cv::Mat>& pictures);
};

const std::vector<SExposure>& exposuresOf(MergeData& merger);

} // namespace hdr
