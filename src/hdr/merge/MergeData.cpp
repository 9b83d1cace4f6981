#include "hdr/merge/MergeData.h"

#include <algorithm>

namespace hdr {

void MergeData::setPictures(const std::vector<cv::Mat>& pictures)
{
    brackets = std::vector<SBracket>(pictures.begin(), pictures.end());
    std::ranges::stable_sort(brackets, {}, [](const SBracket& bracket) { return bracket.levels.mean(); });
}

size_t MergeData::reference() const
{
    return std::ranges::max_element(brackets, {},
                                    [](const SBracket& bracket) { return bracket.levels.wellExposedShare(); }) -
           brackets.begin();
}

} // namespace hdr
