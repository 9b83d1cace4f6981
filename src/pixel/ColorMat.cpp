/*
 * Composes two fixed-point colour matrices, adding each entry's products in 64 bits and dividing
 * once, so precision is lost only in that last truncation toward zero.
 */
#include "pixel/ColorMat.h"

#include "pixel/FixedPoint.h"

#include <cstdint>

namespace pixel {

void mat_mul(const ColorMat& a, const ColorMat& b, ColorMat& out)
{
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            std::int64_t sum = 0;
            for (int k = 0; k < 4; ++k)
                sum += std::int64_t{a[row][k]} * b[k][column];
            out[row][column] = static_cast<int>(sum / kFixedOne);
        }
    }
}

} // namespace pixel
