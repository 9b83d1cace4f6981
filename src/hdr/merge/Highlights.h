#pragma once

#include "hdr/Radiance.h"
#include "hdr/merge/PixelNotes.h"

namespace hdr {

/// Beside a leaf that moved lies a sliver of sky that is clipped in some brackets and hidden in the others. At its
/// lower bound it would be a grey shadow; this raises it to the pixels around it that are clipped as often.
void patchHighlights(Planes& planes, const CPixelNotes& notes, int brackets);

} // namespace hdr
