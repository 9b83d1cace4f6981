#pragma once

#include "hdr/tone/ToneMapping.h"

/// Gives a row of display luminance, from 0 to 255, its colours back and writes it to the job's `out8`.
namespace hdr {

/// Each channel is the luminance times its ratio to the power, and clips by itself.
void colourRow(SToneJob& job, int y, const float* luminance);

/// A colour too bright for the display keeps its hue, and rolls off towards white.
void colourRowTowardsWhite(SToneJob& job, int y, const float* luminance);

} // namespace hdr
