#pragma once

#include "pixel/Image.h"

namespace ZOR {

/// What the merge leaves for tone mapping and for the Radiance writer.
struct tomParam
{
    float maxLum = 0;
    float minLum = 0;
    /// The lowest luminance that counts in the estimate of the offset.
    float floorLum = 0;
    float evRange = 0;
    float lumOffset = 0;
    /// One channel of floats, so its rows are not padded. Null before the first merge.
    pixel::SharedImage lumPlane;
};

/// A merged picture with the record that belongs to it.
struct SRadiance
{
    /// Three planes of floats: blue, green and red, each divided by the pixel's luminance.
    pixel::SharedImage ratios;
    tomParam record;
};

} // namespace ZOR
