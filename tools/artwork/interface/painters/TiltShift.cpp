/*
 * Two painters draw their shapes in the middle of the canvas, scaled or turned by a number it
 * supplies. Each builds one finished outline before painting, so cuts and joins never show as
 * overlaps. The table at the end pairs each painter with a name.
 */
#include "../Canvas.h"

#include <cmath>
#include <numbers>

namespace artwork {
namespace {

/// A lens iris whose `opening` is that fraction of its diameter.
void iris(const CCanvas& canvas)
{
    constexpr int kBlades = 6;
    const double radius = canvas.rect().width() / 2;
    const double opening = radius * canvas.number("opening", 0.5);
    // Half a side of the hexagonal hole, whose sides lie `opening` from the centre. A radius of 20
    // at 0.5 gives 10 and about 5.77.
    const double halfEdge = opening * std::tan(std::numbers::pi / kBlades);
    const double gap = 1.1;

    QPainterPath blades;
    blades.addEllipse(QPointF(), radius, radius);
    QPolygonF hole;
    for (int blade = 0; blade < kBlades; ++blade) {
        const QTransform turn = QTransform().rotate(360.0 * blade / kBlades);
        QPainterPath cut;
        // The slit starts at a corner of the hole, and a full diameter takes it past the rim.
        cut.addPolygon(turn.map(QPolygonF(QRectF(-halfEdge, -opening - gap / 2, 2 * radius, gap))));
        blades -= cut;
        hole << turn.map(QPointF(-halfEdge, -opening));
    }
    QPainterPath centre;
    centre.addPolygon(hole);
    canvas.painter().fillPath((blades - centre).translated(canvas.rect().center()), canvas.ink());
}

/// The cursor for turning something: an arc with two heads, bulging in the direction `rotate`, clockwise from the
/// right.
void turnCursor(const CCanvas& canvas)
{
    QPainterPath arc({-1, -5});
    arc.quadTo(6, 0, -1, 5);
    QPainterPathStroker stroker;
    stroker.setWidth(1.6);
    QPainterPath arrow = stroker.createStroke(arc);
    for (const double end : {-1.0, 1.0}) {
        QPainterPath head;
        head.addPolygon({{-3.5, 7 * end}, {2.5, 7 * end}, {-2, 1.8 * end}});
        arrow |= head;
    }
    QPainter& painter = canvas.painter();
    painter.translate(canvas.rect().center());
    painter.rotate(canvas.number("rotate", 0));
    // The fill covers the inner half of this dark line, leaving a rim 1 wide.
    painter.strokePath(arrow, QPen(QColor(0, 0, 0, 210), 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(arrow, theme::kBright);
}

const CKind kKinds[]{{"iris", iris}, {"turnCursor", turnCursor}};

} // namespace
} // namespace artwork
