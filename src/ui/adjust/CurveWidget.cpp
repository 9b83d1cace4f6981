/*
 * Draws the grid, the crosshair and the frame around a curve whose points live in a CCurvePoints
 * child. That child filters this widget's mouse events and its signal is passed on as
 * curveChanged(). Loading goes through setPoints(), which turns scaled points into fractions for
 * the child.
 */
#include "ui/adjust/CurveWidget.h"

#include "platform/Assert.h"
#include "ui/adjust/CurvePoints.h"
#include "ui/common/Resources.h"

#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr QColor kGridColor(100, 100, 100);

} // namespace

CCurveWidget::CCurveWidget(QWidget* parent)
    : QWidget(parent), m_background(resources::pixmap("Algorightm/curvframe.png"))
{
    // The size must be fixed before the editor is made, as the editor takes its box from it once.
    setFixedSize(kSide, kSide);
    setMouseTracking(true);
    m_pEditor = new CCurvePoints(this, CCurvePoints::CircleShape);
    rsetPoints();
    connect(m_pEditor, &CCurvePoints::pointsChanged, this, &CCurveWidget::curveChanged);
}

QPolygonF CCurveWidget::points() const
{
    return m_pEditor->points();
}

// The last point is the divisor: (0, 166), (166, 0), (166, 166) gives the fractions (0, 1) and (1,
// 0). The result of points() has no such entry, so (kSide, kSide) must be appended before it is
// loaded again.
void CCurveWidget::setPoints(QPolygonF points)
{
    if (points.isEmpty())
        return;
    const QPointF scale = points.takeLast();
    SOLVANE_ASSERT(!points.isEmpty() && scale.x() != 0 && scale.y() != 0);
    for (QPointF& point : points)
        point = {point.x() / scale.x(), point.y() / scale.y()};
    m_pEditor->setPoints(points);
    update();
}

void CCurveWidget::rsetPoints()
{
    setPoints(QPolygonF({QPointF(0, kSide), QPointF(kSide, 0), QPointF(kSide, kSide)}));
}

void CCurveWidget::setCurveEnabled(bool enabled)
{
    m_pEditor->setEnabled(enabled);
}

void CCurveWidget::mouseMoveEvent(QMouseEvent* event)
{
    m_hover = event->pos();
    update();
}

void CCurveWidget::leaveEvent(QEvent*)
{
    // (0, 0) lies outside the rectangle that paintEvent() tests, which hides the crosshair.
    m_hover = {};
    update();
}

void CCurveWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.drawPixmap(0, 0, m_background);

    painter.setPen(QPen(kGridColor, 0, Qt::DotLine));
    for (const int line : {kSide / 4, kSide / 2, 3 * kSide / 4}) {
        painter.drawLine(line, 0, line, kSide);
        painter.drawLine(0, line, kSide, line);
    }
    painter.drawLine(0, kSide, kSide, 0);

    painter.setPen(kGridColor);
    painter.drawRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5));
    if (QRect(1, 1, kSide - 1, kSide - 1).contains(m_hover)) {
        painter.drawLine(m_hover.x(), 0, m_hover.x(), kSide);
        painter.drawLine(0, m_hover.y(), kSide, m_hover.y());
    }

    // Comes last to lie on top, and because it switches on antialiasing, which the grid lines are
    // drawn without.
    m_pEditor->paintPoints(painter);
}
