#pragma once

#include "pixel/ColorMat.h"
#include "pixel/FixedPoint.h"
#include "pixel/ToneCurves.h"
#include "pixel/render/Run.h"

/// The stages that work on red, green and blue as they are. Values may leave the range 0 to 1 between them.
namespace pixel::render {

/// Reads a tone table at a 15-bit value, between its entries.
inline int lookUp(const ToneTable& table, int value)
{
    const int index = std::max(value, 0) >> 5;
    const int step = index > kToneMax ? 31 : std::max(value, 0) & 31;
    if (index < kToneMax)
        return (32 - step) * table[index] + step * table[index + 1];
    return std::clamp((32 + step) * table[kToneMax] - step * table[kToneMax - 1], 0, kFixedMax);
}

void applyMultipliers(SRun& run, const std::array<int, 3>& multipliers);
void applyMatrix(SRun& run, const ColorMat& matrix);
void applyCurves(SRun& run, const std::array<ToneTable, 3>& blueGreenRed);
void applyTechnicolor(SRun& run, const std::array<int, 6>& weights);

/// Leaves a stop of headroom above white, from which a darkening tone curve can still take colour.
void limitHeadroom(SRun& run);

} // namespace pixel::render
