/*
 * Measures a picture's levels once, on construction, and keeps them beside its pixels, which share
 * memory with the given cv::Mat.
 */
#pragma once

#include "hdr/merge/exposures/SampleLevels.h"

namespace hdr {

struct SBracket
{
    explicit SBracket(const cv::Mat& picture) : pixels(picture), levels(picture) {}

    cv::Mat pixels;
    CSampleLevels levels;
};

} // namespace hdr
