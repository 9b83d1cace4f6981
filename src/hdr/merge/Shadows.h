#pragma once

#include "hdr/Radiance.h"
#include "hdr/merge/PixelNotes.h"

namespace hdr {

/// Tone mapping lifts the shadows, and with them colours that are only noise. Where even the best bracket was dark,
/// this gives a pixel the colour of its dark surroundings, and less of that the nearer they are to black.
void calmShadows(Planes& planes, const CPixelNotes& notes);

} // namespace hdr
