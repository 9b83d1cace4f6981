#pragma once

#include <array>

namespace pixel {

/// A colour matrix in fixed point, row by row. Rows give red, green and blue; the fourth column is an offset.
using ColorMat = std::array<std::array<int, 4>, 4>;

/// out = a b / 32768, so a 15-bit `a` keeps the scale of `b`. `out` must be a third matrix.
void mat_mul(const ColorMat& a, const ColorMat& b, ColorMat& out);

} // namespace pixel
