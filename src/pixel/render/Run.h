#pragma once

#include <array>

namespace pixel::render {

/// Neighbouring pixels of one row on their way through the stages, as planes in 15-bit fixed point.
/// A run stays in the fastest cache, so each stage can be a plain loop of its own.
struct SRun
{
    static constexpr int kCapacity = 512;
    using Plane = std::array<int, kCapacity>;

    Plane red;
    Plane green;
    Plane blue;
    int x = 0; ///< of the first pixel, in the target
    int y = 0;
    int count = 0;
};

} // namespace pixel::render
