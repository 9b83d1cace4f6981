/*
 * Translates an orientation number into flip steps and carries them out, mirroring before
 * transposing, which the table relies on.
 */
#include "codec/Orientation.h"

#include <opencv2/core.hpp>

#include <array>

namespace codec {

// Number 6, for instance, gives `MirrorRows | Transpose`, which together make a quarter turn
// clockwise.
int flipOf(int orientation)
{
    constexpr std::array<int, 8> kFlips{0,
                                        MirrorColumns,
                                        MirrorColumns | MirrorRows,
                                        MirrorRows,
                                        Transpose,
                                        MirrorRows | Transpose,
                                        MirrorColumns | MirrorRows | Transpose,
                                        MirrorColumns | Transpose};
    return orientation >= kUpright && orientation <= std::ssize(kFlips) ? kFlips[orientation - kUpright] : 0;
}

// Mirroring writes into the caller's pixels, as the copied header shares them; transposing makes a
// new matrix.
cv::Mat upright(cv::Mat stored, int flip)
{
    if (flip & MirrorColumns)
        cv::flip(stored, stored, 1);
    if (flip & MirrorRows)
        cv::flip(stored, stored, 0);
    return flip & Transpose ? cv::Mat(stored.t()) : stored;
}

} // namespace codec
