#pragma once

#include "pixel/Image.h"

/// Small picture and table functions of the effect library. No effect uses them.
namespace pixel {

/// A copy of an 8-bit BGR picture, turned clockwise by quarter turns and then mirrored left to right if asked.
/// Empty for any other kind of picture.
UniqueImage ptRotateClones(const IplImage* source, int quarterTurns, int mirror);

/// The least, mean and greatest of the channel averages over the 2 x 2 blocks of an 8-bit BGR picture.
/// All are 0 when it has no block.
void ptGetBrightRangess(const IplImage* picture, int* min, int* mean, int* max);

/// Moves a table of 256 entries towards the one that equalises a histogram of 256 bins.
void cal_curvess(unsigned char* table, const int* histogram, int strength);

/// Bends a table of 256 entries by `amount` about the level `centre`.
void channel_deviedss(unsigned char* table, int amount, int centre);

} // namespace pixel
