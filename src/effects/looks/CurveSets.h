#pragma once

#include "effects/pipeline/Curves.h"

/// The tone curves of the looks, as red, green and blue control points. Each table is numbered from 1.
namespace effects {

/// 1 to 24: lomo, the film looks and the toned monochromes.
const pr::PRLTCurve& curveSet(int number);
/// 1 to 20: the looks of lomo2.
const pr::PRLTCurve& lomo2Curves(int number);
/// 2 to 9: the presets of color2 that have curves.
const pr::PRLTCurve& color2Curves(int preset);

/// The two grades of a look of texture3: where its texture is dark, and where it is light.
struct SGrades
{
    pr::PRLTCurve dark;
    pr::PRLTCurve light;
};

/// 1 to 8.
const SGrades& texture3Grades(int number);

} // namespace effects
