#pragma once

#include "hdr/merge/align/Patches.h"

#include <optional>

namespace hdr {

struct SMotionFit
{
    cv::Matx33d motion;
    /// How many matches bear it out.
    int support = 0;
    /// How far the worst corner of the picture may be off, in pixels, as a standard deviation.
    double doubt = 0;
};

/// The simplest motion that explains most of the matches: none, a shift, that with a turn, that with a zoom, or a
/// homography. The search begins at `start`. Nothing when there are too few matches.
std::optional<SMotionFit> fitMotion(const std::vector<SPatchMatch>& matches, const cv::Matx33d& start, cv::Size size);

} // namespace hdr
