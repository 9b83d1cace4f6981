/*
 * Fits a smooth curve through points once, in the constructor, then evaluates it at a position by
 * binary search and a cubic formula. The two vectors run in parallel: entry i of m_curvatures is
 * the second derivative at m_points[i]. Both change only during construction, and at() just reads
 * them.
 */
#include "pixel/Spline.h"

#include <algorithm>

namespace pixel {

CSpline::CSpline(std::span<const SPoint> points)
{
    for (const SPoint& point : points) {
        if (m_points.empty() || point.x > m_points.back().x)
            m_points.push_back(point);
    }

    // The second derivatives solve a tridiagonal system: eliminate forwards, substitute backwards.
    const int count = static_cast<int>(m_points.size());
    // Until the backward pass this holds the factors of the elimination. Its first and last
    // entries stay 0, which leaves the curve without bend at both ends.
    m_curvatures.assign(m_points.size(), 0.0);
    std::vector<double> rightSide(m_points.size(), 0.0);
    for (int i = 1; i < count - 1; ++i) {
        const SPoint& before = m_points[i - 1];
        const SPoint& here = m_points[i];
        const SPoint& after = m_points[i + 1];
        const double share = (here.x - before.x) / (after.x - before.x);
        const double pivot = share * m_curvatures[i - 1] + 2;
        const double bend = (after.y - here.y) / (after.x - here.x) - (here.y - before.y) / (here.x - before.x);
        m_curvatures[i] = (share - 1) / pivot;
        rightSide[i] = (6 * bend / (after.x - before.x) - share * rightSide[i - 1]) / pivot;
    }
    for (int i = count - 2; i >= 0; --i)
        m_curvatures[i] = m_curvatures[i] * m_curvatures[i + 1] + rightSide[i];
}

double CSpline::at(double x) const
{
    if (m_points.empty())
        return 0;
    const auto next = std::ranges::lower_bound(m_points, x, {}, &SPoint::x);
    if (next == m_points.end())
        return m_points.back().y;
    if (next == m_points.begin())
        return m_points.front().y;

    const auto high = next - m_points.begin();
    const auto low = high - 1;
    const double width = m_points[high].x - m_points[low].x;
    const double a = (m_points[high].x - x) / width;
    const double b = (x - m_points[low].x) / width;
    // Both brackets are zero at the two points, so the curve passes through them; halfway each is
    // 0.125 - 0.5 = -0.375.
    const double bulge = (a * a * a - a) * m_curvatures[low] + (b * b * b - b) * m_curvatures[high];
    return a * m_points[low].y + b * m_points[high].y + bulge * (width * width) / 6;
}

} // namespace pixel
