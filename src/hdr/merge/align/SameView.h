#pragma once

#include "hdr/merge/exposures/Bracket.h"

namespace hdr {

/// Whether the little that a bracket shows, being mostly white or black, lies where another one has it.
bool mayShowSameView(const SBracket& bracket, const SBracket& other);

} // namespace hdr
