/*
 * Builds outlines in sheet units and paints small ornaments and wear marks with them. Several
 * outlines are laid out at a handy size around the origin, then scaled, turned and moved into
 * place by one transform. The painting functions fill and stroke such outlines back to front, so
 * the order of their calls decides what covers what. Scattered marks take every chance from one
 * dice made from the seed, so an added throw changes all marks after it.
 */
#include "Shapes.h"

#include <QFont>
#include <QRadialGradient>

namespace textures {

namespace {

// Qt applies the last call first: the shape is scaled, then turned, then moved. In another order
// the origin would be scaled or turned too.
QPainterPath placed(const QPainterPath& shape, QPointF origin, float angle, float scale)
{
    return QTransform().translate(origin.x(), origin.y()).rotateRadians(angle).scale(scale, scale).map(shape);
}

} // namespace

// Angle 0 points right and, as y grows downwards, kPi / 2 points down.
QPointF towards(float angle, float distance)
{
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}

QPainterPath disc(QPointF centre, float radius)
{
    QPainterPath shape;
    shape.addEllipse(centre, radius, radius);
    return shape;
}

QPainterPath box(const QRectF& rect, float cornerRadius)
{
    QPainterPath shape;
    shape.addRoundedRect(rect, cornerRadius, cornerRadius);
    return shape;
}

QPainterPath polyline(std::initializer_list<QPointF> points)
{
    QPainterPath shape;
    shape.addPolygon(QList(points));
    return shape;
}

// The last point is exactly at(1), so an outline closes only if at(1) meets at(0).
QPainterPath curve(const std::function<QPointF(float)>& at, int steps)
{
    QPainterPath shape(at(0));
    for (int step = 1; step <= steps; ++step)
        shape.lineTo(at(float(step) / float(steps)));
    return shape;
}

QPainterPath arc(QPointF start, float angle, float length, float bend)
{
    QPainterPath shape;
    // The curve rises to half its control point's height, so the middle bows by `bend`: 0.08 on a
    // stroke 0.5 long gives 0.04.
    shape.quadTo(0.5, 2 * bend, 1, 0);
    return placed(shape, start, angle, length);
}

QPainterPath star(QPointF centre, float radius, int points, float waist, float turn)
{
    return curve(
        [=](float along) {
            // Rounding recovers the step number despite float error: with 5 points, 0.3 is step 3,
            // a waist. Step 10 is a tip again and closes the outline.
            const bool isTip = std::lround(along * float(2 * points)) % 2 == 0;
            return centre + towards(turn - kPi / 2 + 2 * kPi * along, isTip ? radius : radius * waist);
        },
        2 * points);
}

QPainterPath heart(QPointF centre, float radius, float turn)
{
    QPainterPath shape({0, -0.45});
    shape.cubicTo(0.3, -1.15, 1.05, -0.9, 1, -0.25);
    shape.cubicTo(0.95, 0.25, 0.35, 0.6, 0, 0.95);
    shape.cubicTo(-0.35, 0.6, -0.95, 0.25, -1, -0.25);
    shape.cubicTo(-1.05, -0.9, -0.3, -1.15, 0, -0.45);
    return placed(shape, centre, turn, radius);
}

// Each side reaches 0.75 * breadth * length from the middle line: breadth 0.32 on length 0.5 gives
// 0.12.
QPainterPath leaf(QPointF stem, float angle, float length, float breadth)
{
    QPainterPath shape;
    shape.cubicTo(0.25, -breadth, 0.8, -breadth, 1, 0);
    shape.cubicTo(0.8, breadth, 0.25, breadth, 0, 0);
    return placed(shape, stem, angle, length);
}

QPainterPath crescent(QPointF centre, float radius, float shift)
{
    // Subtraction flattens curves to a fixed tolerance, so it is done large.
    constexpr float kLarge = 200;
    return placed(disc({}, kLarge) - disc({shift * kLarge, 0}, kLarge), centre, 0, radius / kLarge);
}

QPainterPath lettering(const QString& text, QPointF baseline, float height)
{
    constexpr int kPixels = 100;
    QFont font("Inter");
    font.setPixelSize(kPixels);
    font.setWeight(QFont::DemiBold);
    QPainterPath shape;
    // Parts of a glyph that overlap stay solid, where the odd-even rule would cut holes.
    shape.setFillRule(Qt::WindingFill);
    shape.addText(0, 0, font, text);
    // `height` is thus the font's pixel size in sheet units, not the height of a capital.
    return placed(shape, baseline, 0, height / kPixels);
}

void drawLeaf(CSheet& sheet, QPointF stem, float angle, float length, const SColour& colour)
{
    QLinearGradient light(stem, stem + towards(angle, length));
    light.setColorAt(0, (colour * 0.7f).ink());
    light.setColorAt(1, (colour * 1.2f).ink());
    sheet.fill(leaf(stem, angle, length, 0.32f), light);
    sheet.stroke(arc(stem, angle, length * 0.85f, 0.01f), (colour * 1.5f).withAlpha(0.6f), length * 0.03f);
}

void drawFlower(CSheet& sheet, QPointF centre, float radius, int petals, const SColour& colour, float turn)
{
    QRadialGradient light(centre, radius);
    light.setColorAt(0.15, (colour * 0.75f).ink());
    light.setColorAt(0.65, colour.ink());
    light.setColorAt(1, mix(colour, kWhite, 0.35f).ink());
    sheet.spot(centre + QPointF(0.06, 0.08) * radius, radius * 1.1f, kBlack.withAlpha(0.3f), 0.55f);
    for (int petal = 0; petal < petals; ++petal) {
        // The breadth shrinks with the count, so neighbours overlap at mid-length however many
        // there are.
        const QPainterPath shape =
            leaf(centre, turn + 2 * kPi * float(petal) / float(petals), radius, 2.5f / float(petals));
        sheet.fill(shape, light);
        sheet.stroke(shape, (colour * 0.6f).withAlpha(0.4f), radius * 0.02f);
    }
    // Comes last to hide the point where the petals meet.
    drawBead(sheet, centre, radius * 0.22f, rgb(0xf0b428));
}

void drawBead(CSheet& sheet, QPointF centre, float radius, const SColour& colour)
{
    // The far rim is 1 + 0.35 * sqrt(2), about 1.49 radii, from the light's centre, so the darkest
    // colour falls at the bottom right.
    QRadialGradient light(centre - QPointF(0.35, 0.35) * radius, radius * 1.45f);
    light.setColorAt(0, mix(colour, kWhite, 0.7f).ink());
    light.setColorAt(0.4, colour.ink());
    light.setColorAt(1, (colour * 0.4f).ink());
    sheet.fill(disc(centre, radius), light);
}

void drawScratches(CSheet& sheet, const SScratches& scratches, int seed)
{
    CDice dice(seed);
    for (int index = 0; index < scratches.count; ++index) {
        // Braces fix the order of the two throws, which the arguments of a plain call would leave
        // open.
        const QPointF middle{dice(0, sheet.width()), dice(0, 1)};
        const float angle = scratches.angle + dice(-scratches.spread, scratches.spread);
        const float length = scratches.length * dice(0.2f, 1);
        const QPainterPath shape =
            arc(middle - towards(angle, length / 2), angle, length, dice(-1, 1) * scratches.bend);
        const SColour colour = scratches.colour.withAlpha(scratches.colour.a * dice(0.25f, 1));
        sheet.stroke(shape, colour, scratches.thickness * dice(0.5f, 1));
    }
}

void drawDust(CSheet& sheet, int count, const SColour& colour, float largest, int seed)
{
    CDice dice(seed);
    for (int index = 0; index < count; ++index) {
        const QPointF centre{dice(0, sheet.width()), dice(0, 1)};
        const float size = dice(0.5f, 1);
        // The cube favours small specks: 0.5 gives an eighth of `largest`, 0.75 about 0.42.
        sheet.fill(disc(centre, largest * size * size * size), colour.withAlpha(colour.a * dice(0.3f, 1)));
    }
}

QPointF aroundSheet(const CSheet& sheet, float along, float inset)
{
    const QPainterPath outline = box({inset, inset, sheet.width() - 2 * inset, 1 - 2 * inset});
    // The way starts at the top left and runs clockwise by length: on a square sheet, 0.25 is the
    // top right corner. Qt accepts only shares from 0 to 1.
    return outline.pointAtPercent(std::clamp(along, 0.0f, 1.0f));
}

} // namespace textures
