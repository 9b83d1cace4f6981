#pragma once

#include "hdr/merge/align/PairViews.h"

namespace hdr {

/// Where the middle of a patch of the fixed picture lies in the moving one.
struct SPatchMatch
{
    cv::Point2d from;
    cv::Point2d to;
    /// Of `to`. A patch on a straight edge is exact across it and says nothing along it.
    cv::Matx22d covariance;
};

struct SPatchMatches
{
    std::vector<SPatchMatch> found;
    /// How many patches have detail in both pictures, found or not.
    int detailed = 0;
};

/// Looks for every patch of an even grid within a few pixels of where `motion` puts it. The pair is a level of a
/// `detailPyramid`, and its fixed picture should be the less noisy one.
SPatchMatches matchPatches(const SPairView& pair, const cv::Matx33d& motion);

} // namespace hdr
