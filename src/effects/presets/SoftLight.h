#pragma once

#include <array>
#include <cmath>

namespace effects {

/// The square roots of the 256 levels in 15-bit fixed point: how far soft light can brighten each.
inline std::array<int, 256> squareRootTable()
{
    std::array<int, 256> table;
    for (size_t level = 0; level < table.size(); ++level)
        table[level] = int(std::sqrt(double(level) / 256) * 32768);
    return table;
}

} // namespace effects
