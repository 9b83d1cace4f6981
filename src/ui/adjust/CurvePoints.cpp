/*
 * Lets the user shape a curve by dragging points on a widget, and paints the result. eventFilter()
 * hands presses to press() and drag moves to movePoint(); their edits end in firePointChange(),
 * which sorts m_points and signals. m_currentIndex is the point being dragged, or kNoPoint, and
 * each step that reorders or removes points has to keep it in line. Points are told apart by their
 * rounded column, so no two may share one.
 */
#include "ui/adjust/CurvePoints.h"

#include "pixel/Spline.h"
#include "ui/common/Theme.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>
#include <QWidget>

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace {

// Half the side of a painted handle and also the reach of pointAt(), so that a handle is hit where
// it is seen.
constexpr double kPointRadius = 2.5;
constexpr double kCurveWidth = 1.5;
constexpr QColor kCurveColor(244, 92, 80);

// Loaded points have been divided and multiplied, so their x is only nearly whole.
int columnOf(QPointF point)
{
    return qRound(point.x());
}

} // namespace

CCurvePoints::CCurvePoints(QWidget* widget, PointShape shape)
    : QObject(widget), m_pWidget(widget), m_box(widget->size()), m_shape(shape)
{
    widget->installEventFilter(this);
    connect(this, &CCurvePoints::pointsChanged, widget, qOverload<>(&QWidget::update));
}

// The drag index is dropped because it may not exist in the new list. A fraction of 0.5 in a box
// 166 wide becomes x = 83; fractions outside 0..1 land on the border.
void CCurvePoints::setPoints(const QPolygonF& fractions)
{
    m_currentIndex = kNoPoint;
    m_points.clear();
    for (const QPointF& fraction : fractions)
        m_points << clamped({fraction.x() * m_box.width(), fraction.y() * m_box.height()});
}

void CCurvePoints::setEnabled(bool enabled)
{
    m_enabled = enabled;
    if (!enabled)
        m_currentIndex = kNoPoint;
}

bool CCurvePoints::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != m_pWidget)
        return false;
    if (!m_enabled || !m_pWidget->isEnabled()) {
        m_currentIndex = kNoPoint;
        return false;
    }
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        return press(*static_cast<QMouseEvent*>(event));
    // Passed on even during a drag, so that the widget's own mouseMoveEvent() can follow the
    // pointer.
    case QEvent::MouseMove:
        if (m_currentIndex != kNoPoint)
            movePoint(m_currentIndex, static_cast<QMouseEvent*>(event)->pos());
        return false;
    case QEvent::MouseButtonRelease:
        m_currentIndex = kNoPoint;
        emit pointsChanged(true);
        return false;
    default:
        return false;
    }
}

bool CCurvePoints::press(const QMouseEvent& event)
{
    const int hit = pointAt(event.pos());
    if (event.button() == Qt::LeftButton) {
        m_currentIndex = hit;
        if (hit == kNoPoint)
            placePoint(clamped(event.pos()));
        return true;
    }
    if (event.button() == Qt::RightButton && hit != kNoPoint) {
        // The index is cleared before the removal, since firePointChange() would otherwise look up
        // a point with it. An end point stays, but the press is still consumed and signalled.
        m_currentIndex = kNoPoint;
        if (!isEndPoint(hit))
            m_points.remove(hit);
        firePointChange();
        return true;
    }
    return false;
}

// Looks for the first point whose column is not left of the press. With columns 0, 80 and 166, a
// press at 100 inserts at index 2, while a press in column 80 moves that point instead of adding a
// second one there. In both cases the point is then being dragged.
void CCurvePoints::placePoint(QPointF position)
{
    const auto next =
        std::ranges::find_if(m_points, [&](QPointF point) { return columnOf(point) >= columnOf(position); });
    m_currentIndex = static_cast<int>(next - m_points.begin());
    if (next != m_points.end() && columnOf(*next) == columnOf(position))
        *next = position;
    else
        m_points.insert(m_currentIndex, position);
    firePointChange();
}

void CCurvePoints::movePoint(int index, QPointF position)
{
    const QPointF inside = clamped(position);
    if (pullsNewPoint(index, position)) {
        // Appended out of order for now. m_currentIndex must name the new point at once, because
        // mergeDraggedPoint() works on it and firePointChange() follows it through the sort.
        m_points << inside;
        m_currentIndex = static_cast<int>(m_points.size()) - 1;
    } else if (index == 0) {
        m_points[index] = {0, m_box.height()};
    } else if (isEndPoint(index)) {
        m_points[index] = {m_box.width(), inside.y()};
    } else {
        m_points[index] = inside;
    }
    mergeDraggedPoint();
    firePointChange();
}

// An end point cannot leave its edge: dragging it inwards draws a new point out of it.
bool CCurvePoints::pullsNewPoint(int index, QPointF position) const
{
    return isEndPoint(index) && position.x() > 0 && position.x() < m_box.width();
}

// Joins the dragged point with another in its column. With columns 0, 50, 90 and 166, dragging
// index 1 to column 90 moves the point at index 2 to the dragged position, removes index 1 and
// goes on dragging at index 1. The first point keeps its own place, and the dragged one vanishes
// into it.
void CCurvePoints::mergeDraggedPoint()
{
    const int dragged = m_currentIndex;
    for (int other = 0; other < m_points.size(); ++other) {
        if (other == dragged || columnOf(m_points[other]) != columnOf(m_points[dragged]))
            continue;
        if (other != 0)
            m_points[other] = m_points[dragged];
        m_points.remove(dragged);
        m_currentIndex = other > dragged ? other - 1 : other;
        return;
    }
}

// Sorting can move the dragged point, so its column is noted before and searched for afterwards.
// Dragging 50 to 120 among 0, 50, 90 and 166 turns index 1 into 2; with the old index the drag
// would carry on with the point at 90.
void CCurvePoints::firePointChange()
{
    const bool dragging = m_currentIndex != kNoPoint;
    const int column = dragging ? columnOf(m_points[m_currentIndex]) : 0;
    std::ranges::sort(m_points, {}, &QPointF::x);
    if (dragging)
        m_currentIndex = static_cast<int>(std::ranges::find(m_points, column, columnOf) - m_points.begin());
    emit pointsChanged(false);
}

// An offset of (2, 2) misses a circle, at a distance of 2.83, but hits a rectangle, where only the
// larger offset counts.
int CCurvePoints::pointAt(QPointF position) const
{
    for (int i = 0; i < m_points.size(); ++i) {
        const QPointF offset = position - m_points[i];
        const double distance = m_shape == CircleShape ? std::hypot(offset.x(), offset.y())
                                                       : std::max(std::abs(offset.x()), std::abs(offset.y()));
        if (distance <= kPointRadius)
            return i;
    }
    return kNoPoint;
}

bool CCurvePoints::isEndPoint(int index) const
{
    return index == 0 || index == m_points.size() - 1;
}

QPointF CCurvePoints::clamped(QPointF point) const
{
    return {std::clamp(point.x(), 0.0, m_box.width()), std::clamp(point.y(), 0.0, m_box.height())};
}

void CCurvePoints::ptDrawCurve(const QPolygonF& points, double* samples) const
{
    std::vector<pixel::CSpline::SPoint> knots;
    for (const QPointF& point : points)
        knots.push_back({point.x(), point.y()});
    const pixel::CSpline spline(knots);
    // A cubic spline can overshoot between its knots, hence the clamp.
    for (int x = 0; x < kSampleCount; ++x)
        samples[x] = std::clamp(spline.at(x), 0.0, m_box.height());
}

void CCurvePoints::paintPoints(QPainter& painter) const
{
    if (m_points.isEmpty())
        return;
    std::array<double, kSampleCount> samples{};
    ptDrawCurve(m_points, samples.data());

    QPainterPath path(m_points.first());
    // A box 166 wide uses samples 0 to 166, both edges included.
    for (int x = 0; x < kSampleCount && x <= m_box.width(); ++x)
        path.lineTo(x, samples[x]);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.strokePath(path, QPen(kCurveColor, kCurveWidth, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));

    painter.setPen(QPen(kCurveColor, 1));
    painter.setBrush(theme::kBright);
    for (const QPointF& point : m_points) {
        const QPointF reach(kPointRadius, kPointRadius);
        const QRectF bounds(point - reach, point + reach);
        if (m_shape == CircleShape)
            painter.drawEllipse(bounds);
        else
            painter.drawRect(bounds);
    }
}
