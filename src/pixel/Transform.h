#pragma once

#include <cstdint>

namespace pixel {

/// Where a rendered tile lies inside the whole picture, and how it is read from its source.
///
/// Pixel (x, y) of the tile comes from the source position (a x + b y + tx, c x + d y + ty) less the origin,
/// in 15-bit fixed point. The translation wraps at 32 bits, and so does the subtraction of the origin, so a tile
/// that was shifted by its own origin reads the right place however far the view is zoomed in.
struct PTransform
{
    std::int32_t x0 = 0; ///< origin of the tile, pixels
    std::int32_t y0 = 0;
    std::int32_t x1 = 0; ///< width of the whole picture
    std::int32_t y1 = 0; ///< height of the whole picture
    std::int32_t a = 32768;
    std::int32_t b = 0;
    std::int32_t tx = 0;
    std::int32_t c = 0;
    std::int32_t d = 32768;
    std::int32_t ty = 0;
};

/// A transform with the identity mapping, to be freed with ptDeleteTransform.
[[nodiscard]] PTransform* ptNewTransform(int x0, int y0, int x1, int y1);
void ptDeleteTransform(PTransform* transform);

/// Moves the picture by (dx, dy) source pixels.
void ptTransformShift(PTransform* transform, float dx, float dy);

// The effect library's names for the same record.
[[nodiscard]] PTransform* ptNewTransforms(int x0, int y0, int x1, int y1);
void ptDeleteTransforms(PTransform* transform);
void ptTransformShifts(PTransform* transform, float dx, float dy);
void ptTransformScales(PTransform* transform, float sx, float sy);
void ptTransformRotates(PTransform* transform, float radians);

} // namespace pixel
