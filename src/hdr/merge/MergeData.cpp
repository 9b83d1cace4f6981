/*
 * Keeps the brackets sorted by mean level, and measures their exposures once, on demand.
 */
#include "hdr/merge/MergeData.h"

#include <algorithm>

namespace hdr {

void MergeData::setPictures(const std::vector<cv::Mat>& pictures)
{
    brackets = std::vector<SBracket>(pictures.begin(), pictures.end());
    std::ranges::stable_sort(brackets, {}, [](const SBracket& bracket) { return bracket.levels.mean(); });
    // Exposures match brackets by index; emptying them makes `exposuresOf` measure the new ones.
    exposures.clear();
}

const std::vector<SExposure>& exposuresOf(MergeData& merger)
{
    if (merger.exposures.empty())
        merger.exposures = measureExposures(merger.brackets);
    return merger.exposures;
}

} // namespace hdr
