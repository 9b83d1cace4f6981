/*
 * Turns the control points of the curve editor into a tone table and applies it to the colour map
 * of the scene, without touching a pixel. The step splits the stored list into points and box,
 * leaves early for a list that draws nothing or only the diagonal, and otherwise scales the points
 * to the unit square for the spline.
 */
#include "nodes/adjust/AlgorithmCurve.h"

#include "engine/scene/ObjectManager.h"
#include "pixel/ColorMap.h"
#include "pixel/Spline.h"

#include <algorithm>
#include <span>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

// The points must not be empty. The test is cross-multiplied to avoid division, and in 64 bits so
// that the products cannot overflow: in a box of 200 by 100 the point (50, 75) gives 50 * 100 =
// (100 - 75) * 200, so it lies on the diagonal.
bool isDiagonal(std::span<const QPoint> points, QPoint box)
{
    const auto onIt = [box](QPoint point) {
        return qint64{point.x()} * box.y() == qint64{box.y() - point.y()} * box.x();
    };
    return points.front().x() == 0 && points.back().x() == box.x() && std::ranges::all_of(points, onIt);
}

} // namespace

const SNodeDescription& CAlgorithmCurve::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmCurve"_s,
        .displayName = u"ACurve"_s,
        .objectType = 37,
        .instanceName = u"AlgorithmGlobal_Curve"_s,
        .properties = {sourceRow(), targetRow()},
    };
    return kDescription;
}

EChain CAlgorithmCurve::step()
{
    // Two points and the box are the least that make a curve.
    if (m_CurveValue.size() < 3)
        return EChain::Continue;
    const QPoint box = m_CurveValue.constLast();
    const std::span points(m_CurveValue.constData(), m_CurveValue.size() - 1);
    // The table of the diagonal is a level low here and there, and an untouched curve must not change a byte.
    if (box.x() <= 0 || box.y() <= 0 || isDiagonal(points, box))
        return EChain::Continue;

    // Dividing by the box and flipping y makes the result independent of the editor's size: (50,
    // 75) in a box of 200 by 100 becomes (0.25, 0.25).
    QPolygonF curve;
    for (const QPoint& point : points)
        curve.append({static_cast<double>(point.x()) / box.x(), 1 - static_cast<double>(point.y()) / box.y()});
    std::array<unsigned int, pixel::kToneLevels> table{};
    ptDrawCurve(curve, table.data());
    pixel::ptApplyCurveSP(&m_pObjectMgr->colorMap(), table.data());
    return EChain::Continue;
}

void ptDrawCurve(const QPolygonF& points, unsigned int* table)
{
    std::vector<pixel::CSpline::SPoint> knots;
    for (const QPointF& point : points)
        knots.push_back({point.x(), point.y()});
    const pixel::CSpline spline(knots);

    // Dividing by the highest level, not by the number of levels, lets the last entry sample the
    // spline at the right edge.
    constexpr double kStep = 1.0 / pixel::kToneMax;
    for (int level = 0; level < pixel::kToneLevels; ++level)
        table[level] = pixel::toneLevel(spline.at(level * kStep));
}

} // namespace ZOR
