#pragma once

#include <algorithm>
#include <cstdint>

namespace pixel {

/// How the light of a lens changes away from its centre: a share of the law (1 + r²)^±2.
class CLensLaw
{
public:
    /// `amount` is the share in percent, negative to darken. The unit of r is `longerSide`, scaled by `midpoint`
    /// hundredths of an octave.
    CLensLaw(int amount, int midpoint, double longerSide);

    /// The gain at a squared distance in pixels, where 1 << bits is 1.
    std::int64_t gainAt(std::int64_t distanceSquared, int bits = 15) const
    {
        // Far beyond anything that shows in a picture; it only keeps the products inside 64 bits.
        constexpr std::int64_t kLargestFalloff = 1 << 20;

        // 1 + r² in 12 bits, then its square in 15.
        const std::int64_t sum = distanceSquared + m_radiusSquared;
        const std::int64_t falloff =
            std::min(m_reciprocal != 0 ? sum * m_reciprocal >> 18 : (sum << 12) / m_radiusSquared, kLargestFalloff);
        const std::int64_t rising = falloff * falloff >> 9;
        const std::int64_t law = (m_brightens ? rising : (1 << 30) / rising) >> (15 - bits);
        const std::int64_t one = 1 << bits;
        return one + ((law - one) * m_strength >> 8);
    }

private:
    bool m_brightens;
    std::int64_t m_strength; ///< of 256
    std::int64_t m_radiusSquared = 1;
    std::int64_t m_reciprocal = 0; ///< 2^30 / radius², or 0 when that is too coarse to use
};

} // namespace pixel
