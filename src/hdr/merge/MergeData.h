#pragma once

#include "hdr/merge/SampleLevels.h"

#include <opencv2/core/mat.hpp>

#include <vector>

namespace hdr {

struct SBracket
{
    explicit SBracket(const cv::Mat& picture) : pixels(picture), levels(picture) {}

    cv::Mat pixels;
    CSampleLevels levels;
    /// 255 where this exposure shows the same scene as the reference, 0 where something moved. Empty: everywhere.
    cv::Mat1b trust;
};

/// The state of one merge.
struct MergeData
{
    /// From the darkest to the brightest.
    std::vector<SBracket> brackets;
    bool hasResponse = false;

    void setPictures(const std::vector<cv::Mat>& pictures);
    /// The exposure with the most well-exposed samples.
    size_t reference() const;
};

} // namespace hdr
