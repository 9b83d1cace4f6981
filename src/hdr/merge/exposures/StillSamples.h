#pragma once

#include "hdr/merge/exposures/Bracket.h"

namespace hdr {

/// Each bracket's levels over the places where nothing moved, so that a passer-by who hides a window in one of them
/// is not taken for a change of exposure. Over the whole pictures when they are not in register.
std::vector<CSampleLevels> levelsOfStillSamples(const std::vector<SBracket>& brackets);

} // namespace hdr
