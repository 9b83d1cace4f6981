#pragma once

#include "effects/Position.h"
#include "effects/tiltshift/Pyramid.h"

/// The tilt-shift blur. Each pixel mixes the two levels of the pyramid around the blur that it should have.
///
/// `blur`, from 0 to 1, is the full blur: the picture then looks like one that is 1 / blur pixels wide. The picture
/// is sharp up to the distance `inner` and fully blurred from `outer`, or from twice `inner` when `outer` is less.
/// Geometry is in pixels of the pyramid. `dst` is 8-bit BGR: of the pyramid's size, or with `pos` a tile of the
/// picture scaled to the size that `pos` gives.
namespace effects {

/// Sharp along a line. Points that coincide blur nothing.
void shift_line(const ShiftData& pyramid, cv::Mat& dst, int x1, int y1, int x2, int y2, float blur, int inner,
                int outer, const _Position* pos);

/// Sharp around a point.
void shift_round(const ShiftData& pyramid, cv::Mat& dst, int cx, int cy, int inner, int outer, float blur,
                 const _Position* pos);

/// Fully blurred everywhere.
void shift_blur(const ShiftData& pyramid, cv::Mat& dst, const _Position* pos, float blur);

} // namespace effects
