/*
 * Maps view positions to picture pixels and holds the angle and cursor arithmetic that the circle
 * and the band share. Angles are whole degrees that grow clockwise, because y points down;
 * direction yields them, sectorOf groups them by eights, and resizeCursor turns a sector into an
 * arrow.
 */
#include "ui/pages/tiltshift/FocusShape.h"

#include "ui/view/ViewGeometry.h"

#include <algorithm>
#include <array>
#include <cmath>

QPoint SFocusMapping::point(const QPoint& position) const
{
    // The scale is undone first, since the region is measured in picture pixels. Then the turn: at
    // 90 the shown top-left corner is the region's top-right one, so in a region 400 wide (30,
    // 100) becomes (300, 30).
    const int x = length(position.x());
    const int y = length(position.y());
    const QRectF& region = view.m_rcRoi;
    QPoint inRegion(x, y);
    if (view.m_iRotateAngle == 90)
        inRegion = {int(region.width() - y), x};
    else if (view.m_iRotateAngle == 180)
        inRegion = {int(region.width() - x), int(region.height() - y)};
    else if (view.m_iRotateAngle == 270)
        inRegion = {y, int(region.height() - x)};
    const QPointF inPicture = region.topLeft() + cutOrigin + inRegion;
    return {int(inPicture.x()), int(inPicture.y())};
}

int SFocusMapping::length(int viewPixels) const
{
    // Cuts towards zero: 75 at a scale of 0.5 is 150. The scale must not be zero.
    return int(viewPixels / view.m_dScale);
}

namespace focus {

namespace {

// A little short of pi, so that the whole degrees of a right angle are 90 and not 89.
constexpr double kHalfTurn = 3.1415926;

int wholeDegrees(double angle)
{
    return int(angle * 180 / kHalfTurn);
}

} // namespace

double radians(int degrees)
{
    return degrees * (kHalfTurn / 180);
}

double distance(const QPoint& offset)
{
    return std::hypot(offset.x(), offset.y());
}

int direction(const QPoint& offset)
{
    const float length = std::sqrt(float(QPoint::dotProduct(offset, offset)));
    const int fromRight = wholeDegrees(std::acos(double(float(offset.x()) / length)));
    const int downwards = wholeDegrees(std::asin(double(float(offset.y()) / length)));
    // The arcsine cannot tell left from right, so the arccosine chooses the half. Straight up
    // gives -90 and becomes 270; straight left gives 0 and becomes 180.
    return fromRight <= 90 ? (downwards + 360) % 360 : 180 - downwards;
}

int sectorOf(int degrees)
{
    constexpr std::array kFirstOfNext{23, 67, 113, 157, 203, 247, 293, 347};
    // Counts the limits that are not above the angle: 22 is sector 0 and 23 is sector 1. From 347
    // the count is 8, which wraps to 0.
    return int(std::ranges::upper_bound(kFirstOfNext, degrees) - kFirstOfNext.begin()) % int(kFirstOfNext.size());
}

Qt::CursorShape resizeCursor(int sector)
{
    constexpr std::array kArrows{Qt::SizeHorCursor, Qt::SizeFDiagCursor, Qt::SizeVerCursor, Qt::SizeBDiagCursor};
    // Opposite sectors share an arrow, so 2 and 6 are both vertical.
    return kArrows[sector % kArrows.size()];
}

QPoint keptOn(const QSize& picture, const QPoint& position)
{
    return {std::clamp(position.x(), 0, picture.width()), std::clamp(position.y(), 0, picture.height())};
}

} // namespace focus
