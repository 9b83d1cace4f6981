/*
 * Paints one square picture from back to front with a single QPainter: sky, mountains, lake,
 * meadow, then balloon. The helpers share that painter's state: drawScene scales it to a grid of
 * 100 by 100 and switches the pen off, and the helpers set their own brushes. The order matters,
 * because the lake reads back the pixels painted before it, and the balloon leaves the painter's
 * origin moved. Random detail comes from dice with fixed seeds, separate for clouds, ridges,
 * ripples and flowers.
 */
#include "Scene.h"

#include "textures/Noise.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <array>
#include <cmath>

// Everything here is measured in hundredths of the picture's side.
namespace artwork {
namespace {

using textures::CDice;

constexpr double kShore = 70;
constexpr QRectF kWhole(0, 0, 100, 100);

QLinearGradient downwards(double top, double bottom, const QGradientStops& stops)
{
    QLinearGradient gradient(0, top, 0, bottom);
    gradient.setStops(stops);
    return gradient;
}

void drawGlow(QPainter& painter, const QRectF& box, QColor colour, double solid = 0)
{
    QRadialGradient glow(0.5, 0.5, 0.5);
    // Object mode stretches the gradient over the shape's bounding box, so one centre and radius
    // fit an ellipse of any size.
    glow.setCoordinateMode(QGradient::ObjectMode);
    glow.setColorAt(solid, colour);
    colour.setAlpha(0);
    glow.setColorAt(1, colour);
    painter.setBrush(glow);
    painter.drawEllipse(box);
}

void drawSky(QPainter& painter)
{
    painter.fillRect(kWhole,
                     downwards(0, kShore, {{0, 0x2c6cc0}, {0.38, 0x74b4e4}, {0.66, 0xf4dcc0}, {0.9, 0xffb070}}));
    drawGlow(painter, {-14, 14, 72, 64}, QColor(255, 226, 160, 190));
    drawGlow(painter, {14, 37, 16, 16}, QColor(255, 253, 236), 0.6);

    CDice dice(4);
    for (const QPointF cloud : {QPointF(17, 19), QPointF(90, 34), QPointF(40, 7)}) {
        for (int puff = 0; puff < 26; ++puff) {
            const double across = dice(-1, 1);
            // Puffs get lower towards the ends of a cloud: the factor is 1.15 in the middle and
            // 0.15 at either end. Taking the height off cloud.y below keeps the undersides nearly
            // level.
            const double height = dice(3, 9) * (1.15 - std::abs(across));
            const double width = dice(8, 14);
            drawGlow(painter, {cloud.x() + across * 13 - width / 2, cloud.y() - height + dice(0, 1.5f), width, height},
                     QColor(255, 248, 240, 120), 0.2);
        }
    }
}

/// Joins the peaks by jagged slopes, and closes the outline along the shore.
QPolygonF ridge(QPolygonF line, int seed)
{
    CDice dice(seed);
    // Roughness runs through 1.8, 0.99, 0.54 and 0.30, so there are four rounds. Each doubles the
    // segments: five become 80.
    for (float roughness = 1.8f; roughness > 0.2f; roughness *= 0.55f) {
        // Backwards, because an insertion shifts only the points behind it, and the pairs still to
        // be split keep their indices.
        for (qsizetype index = line.size() - 1; index > 0; --index)
            line.insert(index, (line[index - 1] + line[index]) / 2 + QPointF(0, dice(-roughness, roughness)));
    }
    return line << QPointF(100, kShore) << QPointF(0, kShore);
}

void drawMountains(QPainter& painter)
{
    painter.setBrush(downwards(42, kShore, {{0, 0xfff4f0}, {0.24, 0xa898c4}, {1, 0xe8a890}}));
    painter.drawPolygon(ridge({{0, 50}, {20, 55}, {42, 44}, {60, 56}, {84, 45}, {100, 52}}, 1));
    painter.setBrush(downwards(52, kShore, {{0, 0x4c5c98}, {1, 0x9888a8}}));
    painter.drawPolygon(ridge({{0, 54}, {26, 65}, {50, 58}, {72, 63}, {100, 55}}, 2));
    painter.setBrush(downwards(60, kShore, {{0, 0x2c5868}, {1, 0x1c3c48}}));
    painter.drawPolygon(ridge({{0, 63}, {30, 68}, {60, 68}, {100, 62}}, 3));
}

/// Mirrors what has been drawn so far.
void drawLake(QPainter& painter, const QImage& aboveWater)
{
    const QRectF lake(0, kShore, 100, 100 - kShore);
    const double pixels = aboveWater.height() / 100.0;
    // The copy is taken before painting, since `aboveWater` is the very image under the painter.
    // Heights 25 to 70 are flipped, so that the shore meets its own reflection, and squeezed into
    // the 30 units of the lake.
    painter.drawImage(lake, aboveWater.copy(0, int(25 * pixels), aboveWater.width(), int(45 * pixels)).mirrored());
    painter.fillRect(lake, downwards(kShore, 100, {{0, QColor(30, 130, 160, 90)}, {1, QColor(8, 90, 130, 210)}}));
    CDice dice(5);
    for (int ripple = 0; ripple < 50; ++ripple)
        drawGlow(painter, {dice(-5, 95), dice(71, 98), dice(8, 22), 0.8}, QColor(255, 236, 200, 90));
}

void drawFir(QPainter& painter, const QPointF& foot, double height)
{
    constexpr int kTiers = 7;
    painter.setBrush(downwards(foot.y() - height, foot.y(), {{0, 0x24502c}, {1, 0x0c2014}}));
    for (int tier = 1; tier <= kTiers; ++tier) {
        // The lowest tier stands on the foot, the top one at 6/8 of the height. Its triangle adds
        // the last 2/8, so the tip is exactly at `height`. Tiers are 1/8 apart but 1/4 tall, and
        // so overlap.
        const QPointF base = foot - QPointF(0, height * (kTiers - tier) / (kTiers + 1));
        const QPointF half(height * (0.03 + 0.027 * tier), 0);
        painter.drawPolygon(QPolygonF{base - half, base - QPointF(0, height / 4), base + half});
    }
}

void drawMeadow(QPainter& painter)
{
    QPainterPath meadow({0, 81});
    meadow.cubicTo(26, 79, 44, 95, 100, 92);
    meadow.lineTo(100, 100);
    meadow.lineTo(0, 100);
    painter.fillPath(meadow, downwards(80, 100, {{0, 0x9cc040}, {0.5, 0x54902c}, {1, 0x245820}}));
    drawFir(painter, {8, 86}, 33);
    drawFir(painter, {18, 87}, 22);

    CDice dice(6);
    for (int flower = 0; flower < 260; ++flower) {
        const QPointF place(dice(0, 100), dice(86, 100));
        const double radius = dice(0.25f, 0.6f);
        painter.setBrush(dice.pick(std::array{QColor(0xffe060), QColor(0xfff8e8), QColor(0xf06050)}));
        // Testing a point 1.5 higher keeps flowers off the meadow's upper edge. Radius and colour
        // are thrown before the test, so a flower left out doesn't change those that follow.
        if (meadow.contains(place - QPointF(0, 1.5)))
            painter.drawEllipse(place, radius, radius);
    }
}

/// The balloon's envelope about its widest point, narrowed to a fraction of its width.
QPainterPath envelope(double fraction)
{
    QPainterPath half({0, -19});
    half.cubicTo(11, -19, 18.5, -11.5, 18.5, -2);
    half.cubicTo(18.5, 8, 8, 15, 4, 22);
    half.lineTo(0, 22);
    QPainterPath whole = half;
    // Reversed, the mirrored half starts at (0, 22), where the first half ends, so the two join
    // into one outline.
    whole.connectPath(QTransform::fromScale(-1, 1).map(half).toReversed());
    return QTransform::fromScale(fraction, 1).map(whole);
}

void drawBalloon(QPainter& painter)
{
    painter.translate(60, 33);
    painter.setPen(QPen(QColor(0x38281c), 0.45));
    painter.drawLines(QList<QLineF>{{-3.8, 22, -2.4, 27}, {3.8, 22, 2.4, 27}});
    painter.setPen(Qt::NoPen);
    painter.setBrush(downwards(26, 31, {{0, 0xb07434}, {1, 0x4c2c14}}));
    painter.drawRoundedRect(QRectF(-3, 26.5, 6, 4.6), 1, 1);

    // Widest first: a narrower one paints over the middle of the one before and leaves a strip of
    // it on both sides.
    const std::pair<double, QColor> gores[]{{1, 0xe03830}, {0.84, 0xff9420}, {0.56, 0xffe9b0}, {0.21, 0xe03830}};
    for (const auto& [fraction, colour] : gores)
        painter.fillPath(envelope(fraction), colour);
    QRadialGradient light(-7, -7, 32);
    light.setStops({{0, QColor(255, 250, 230, 90)}, {0.4, QColor(120, 40, 40, 0)}, {1, QColor(50, 10, 50, 190)}});
    painter.fillPath(envelope(1), light);
}

} // namespace

QImage drawScene(int side)
{
    QImage scene(side, side, QImage::Format_RGB32);
    QPainter painter(&scene);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.setPen(Qt::NoPen);
    painter.scale(side / 100.0, side / 100.0);
    drawSky(painter);
    drawMountains(painter);
    drawLake(painter, scene);
    drawMeadow(painter);
    drawBalloon(painter);
    // Ends painting before the image is handed out, as the painter would otherwise still be active
    // on it.
    painter.end();
    return scene;
}

} // namespace artwork
