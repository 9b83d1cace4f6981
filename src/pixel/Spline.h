#pragma once

#include <span>
#include <vector>

namespace pixel {

/// The natural cubic spline through a list of points, flat beyond both ends: the shape of every tone curve,
/// whether it is drawn or applied.
class CSpline
{
public:
    struct SPoint
    {
        double x = 0;
        double y = 0;
    };

    /// Takes points by ascending x. One that does not lie to the right of the point before it is left out.
    explicit CSpline(std::span<const SPoint> points);

    /// The height at x, which can overshoot the points; 0 when there are none.
    double at(double x) const;

private:
    std::vector<SPoint> m_points;
    std::vector<double> m_curvatures;
};

} // namespace pixel
