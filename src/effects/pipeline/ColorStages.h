#pragma once

#include "effects/pipeline/Converters.h"
#include "effects/pipeline/Executer.h"

/// Stages that change each colour on its own.
namespace effects::pr {

inline constexpr PRColorMat kGreyMatrix{9798, 19234, 3736, 9798, 19234, 3736, 9798, 19234, 3736};
inline constexpr PRColorMat kAverageMatrix{10923, 10923, 10922, 10923, 10923, 10922, 10923, 10923, 10922};
inline constexpr PRColorMat kHalfSaturationMatrix{21283, 9617, 1868, 4899, 26001, 1868, 4899, 9617, 18252};
/// Leaves each channel minus the luminance.
inline constexpr PRColorMat kChromaMatrix{22970, -19234, -3736, -9798, 13534, -3736, -9798, -19234, 29032};

Stage ColorMat(const PRColorMat& matrix);
/// The matrix, then `offset` added to every channel.
Stage ColorMatK(const PRColorMat& matrix, int offset);

/// Adds `scale.y`, then multiplies by `scale.x` / 1024.
Stage ColorScale(PRPoint scale);

Stage ColorLowLimit(int lower);
Stage ColorLowUpLimit(int lower, int upper);

/// Changes the saturation by hue. No channel may be negative.
Stage SaturationAdj(const HSVAdjParam& param);
Stage PRBright();
Stage PRSaturateAdobe(int amount);

} // namespace effects::pr
