/*
 * Registers the `logo` kind, which is cut from a disc of radius 100 around the origin and then
 * scaled to the layer's rectangle.
 */
#include "../Canvas.h"

#include <QLinearGradient>

namespace artwork {
namespace {

/// The product mark: a sun whose rays are the blades of an iris. `plate` puts it on a dark tile.
void logo(const CCanvas& canvas)
{
    constexpr int kBlades = 7;
    const double side = std::min(canvas.rect().width(), canvas.rect().height());
    if (canvas.has("plate"))
        canvas.drawBox(canvas.rect(), theme::kBar, theme::kRaised, side * 0.22);

    QPainterPath disc;
    disc.addEllipse(QPointF(), 100, 100);
    QPainterPath cuts;
    // The strips overlap near the middle; with the default odd-even rule the overlaps would not
    // count as cut.
    cuts.setFillRule(Qt::WindingFill);
    QPolygonF opening;
    for (int blade = 0; blade < kBlades; ++blade) {
        const QTransform turn = QTransform().rotate(360.0 * blade / kBlades);
        cuts.addPolygon(turn.map(QPolygonF(QRectF(-18, -42, 140, 8))));
        // The middles of the strips' inner ends become the corners of the central opening.
        opening << turn.map(QPointF(-18, -38));
    }
    QPainterPath centre;
    centre.addPolygon(opening);

    QLinearGradient glow(-70, -90, 70, 90);
    glow.setColorAt(0, QColor(255, 214, 120));
    glow.setColorAt(0.5, theme::kAccent);
    glow.setColorAt(1, QColor(228, 108, 48));
    // The disc spans the whole short side, or 72% of it on a plate.
    const double scale = side * (canvas.has("plate") ? 0.36 : 0.5) / 100;
    canvas.painter().translate(canvas.rect().center());
    canvas.painter().scale(scale, scale);
    canvas.painter().fillPath(disc.subtracted(cuts).subtracted(centre), glow);
}

const CKind kLogo("logo", logo);

} // namespace
} // namespace artwork
