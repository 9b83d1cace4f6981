#pragma once

#include "hdr/merge/ghosts/Motions.h"

namespace hdr {

/// For each motion, by its label, the bracket that it is taken from: the least noisy one in which it is not clipped.
std::vector<int> chooseLeads(const std::vector<CCellLights>& brackets, const SMotions& motions);

} // namespace hdr
