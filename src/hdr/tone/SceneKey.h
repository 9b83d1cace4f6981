#pragma once

#include "hdr/StopSamples.h"

namespace hdr {

/// What kind of scene a luminance plane shows. Tones are in stops below the brightest value.
struct SSceneKey
{
    /// The average tone of all that is not black.
    float middle = 0;
    /// The brightest tone that covers a good part of the picture, such as a sky.
    float highlights = 0;
    /// The brightest thing that is more than a speck: a lamp, or else the sky.
    float lights = 0;
    /// From 0, a range of tones that fits a display, to 1, that of a dim room and the sky outside.
    float width = 0;
    /// From 0, a scene that is lit throughout, to 1, a few lights in the dark.
    float night = 0;
};

SSceneKey keyOf(const CStopSamples& samples);

} // namespace hdr
