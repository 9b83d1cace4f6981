/*
 * Turns the settings of a lens correction into the integer constants that gainAt works with.
 */
#include "pixel/LensLaw.h"

#include "pixel/FixedPoint.h"

#include <cmath>

namespace pixel {

CLensLaw::CLensLaw(int amount, int midpoint, double longerSide)
    : m_brightens(amount > 0), m_strength(std::abs(std::int64_t{amount}) * 256 / 100)
{
    constexpr std::int64_t kLargestRadiusForReciprocal = 4096;
    constexpr std::int64_t kLargestRadius = 1 << 24;
    // At least 1, since the squared radius is a divisor.
    const std::int64_t radius =
        std::clamp<std::int64_t>(truncated(longerSide * std::exp2(midpoint * 0.01)), 1, kLargestRadius);
    m_radiusSquared = radius * radius;
    // At 4096 the reciprocal is down to 64; for larger radii it stays 0 and gainAt divides
    // instead.
    if (radius <= kLargestRadiusForReciprocal)
        m_reciprocal = (1 << 30) / m_radiusSquared;
}

} // namespace pixel
