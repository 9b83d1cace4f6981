#pragma once

#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <utility>

namespace effects {

inline float distanceBetween(int x, int y, int centreX, int centreY)
{
    const double dx = double(x) - centreX;
    const double dy = double(y) - centreY;
    return std::sqrt(float(dx * dx + dy * dy));
}

/// A line through two different points, for measuring how far pixels lie from it in whole numbers.
class CFocusLine
{
public:
    CFocusLine(int64_t x1, int64_t y1, int64_t x2, int64_t y2) : m_steep(std::abs(y2 - y1) > std::abs(x2 - x1))
    {
        if (m_steep) {
            std::swap(x1, y1);
            std::swap(x2, y2);
        }
        const auto along = float(x2 - x1);
        const auto across = float(y2 - y1);
        m_slope = (y2 - y1) * 32768 / (x2 - x1);
        m_intercept = y1 - ((x1 * m_slope) >> 15);
        m_cosine = std::sqrt(along * along / (along * along + across * across));
    }

    /// The distance along the row for a steep line, and along the column for any other.
    int64_t offsetOf(int x, int y) const
    {
        return std::abs((m_steep ? x : y) - m_intercept - (((m_steep ? y : x) * m_slope) >> 15));
    }

    /// Turns such an offset into the perpendicular distance.
    float cosine() const { return m_cosine; }

private:
    bool m_steep;
    int64_t m_slope;
    int64_t m_intercept;
    float m_cosine;
};

} // namespace effects
