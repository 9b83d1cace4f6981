#pragma once

#include "hdr/Progress.h"
#include "hdr/merge/exposures/Bracket.h"

namespace hdr {

/// Where one bracket lies.
struct SPlacement
{
    size_t bracket = 0;
    /// The bracket that it was matched with.
    size_t parent = 0;
    /// From this bracket to the first of the placements.
    cv::Matx33d motion = cv::Matx33d::eye();
};

/// The largest group of brackets that match, directly or through others: first its best exposed one, and every other
/// after its parent. Progress runs from 0 to 100.
std::vector<SPlacement> placeBrackets(const std::vector<SBracket>& brackets, const Progress& progress);

} // namespace hdr
