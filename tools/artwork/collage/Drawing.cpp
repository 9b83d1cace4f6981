/*
 * Paints a template's pictures: the backdrop with scenery and mounts, the plain placeholder, one
 * fastener per cell and the thumbnail. Each public picture function opens a transparent CSheet,
 * lets the helpers paint on it and returns the finished image. Mount and fastener helpers expect
 * the photo's rectangle centred on the origin, so they work both through inCell, which moves and
 * turns the painter, and in fastenerOf, which stays upright. Nothing is kept between calls, so
 * templates can be drawn in parallel.
 */
#include "Drawing.h"

#include <QLinearGradient>
#include <QPainter>
#include <QPainterPath>

#include <array>
#include <random>

namespace artwork {
namespace {

constexpr QColor kPaper(252, 251, 247);
constexpr QColor kCharcoal(44, 42, 41);
constexpr QColor kGold(186, 152, 92);
constexpr std::array kPastels{QColor(240, 150, 130), QColor(120, 190, 185), QColor(244, 200, 105),
                              QColor(150, 165, 220)};
constexpr int kPrintBorder = 20;
// How far a fastener picture extends past its cell on each side. The peg starts 90 above the photo
// and so just fits; a fastener that reached further would be cut off at the picture's edge.
constexpr int kFastenerReach = 96;

/// A transparent picture and a painter on it.
class CSheet
{
public:
    explicit CSheet(QSize size) : m_image(size, QImage::Format_ARGB32_Premultiplied)
    {
        m_image.fill(Qt::transparent);
        painter.begin(&m_image);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        painter.setPen(Qt::NoPen);
    }

    QImage finish()
    {
        painter.end();
        return m_image;
    }

private:
    // Declared before the painter and so destroyed after it, because a painter must not outlive
    // the image it draws on.
    QImage m_image;

public:
    QPainter painter;
};

QRectF grown(const QRectF& rect, double by)
{
    return rect.adjusted(-by, -by, by, by);
}

QRectF aroundOrigin(QSizeF size)
{
    return {QPointF(-size.width() / 2, -size.height() / 2), size};
}

/// Calls `draw` with the cell's rectangle, the painter being centred on the cell and turned with it.
void inCell(QPainter& painter, const SCell& cell, const auto& draw)
{
    // Restored afterwards because `draw` may move the painter further, as drawTape does, and the
    // next cell has to start from the sheet's own coordinates.
    painter.save();
    painter.translate(QRectF(cell.rect).center());
    painter.rotate(cell.rotation);
    draw(aroundOrigin(cell.rect.size()));
    painter.restore();
}

// Imitates a blur with 22 faint rounded rectangles, from 4 pixels inside the object to 17 outside,
// all shifted 6 down. Their alpha falls from 8 to 1, and the inner area lies under more of them,
// so the shadow fades outwards.
void drawShadow(QPainter& painter, const QRectF& object)
{
    constexpr int kLayers = 22;
    for (int layer = 0; layer < kLayers; ++layer) {
        painter.setBrush(QColor(0, 0, 0, 1 + (kLayers - layer) / 3));
        painter.drawRoundedRect(grown(object.translated(0, 6), layer - 4), layer + 2, layer + 2);
    }
}

void drawCard(QPainter& painter, const QRectF& card, const QColor& colour)
{
    drawShadow(painter, card);
    painter.setBrush(colour);
    painter.drawRoundedRect(card, 3, 3);
}

void drawFrame(QPainter& painter, const QRectF& photo)
{
    drawCard(painter, grown(photo, 62), kCharcoal.lighter(125));
    painter.fillRect(grown(photo, 48), kPaper.darker(112));
    painter.fillRect(grown(photo, 48).adjusted(2, 4, -2, -1), kPaper);
    painter.fillRect(grown(photo, 3), kPaper.darker(115));
}

void drawStamp(QPainter& painter, const QRectF& photo)
{
    constexpr double kPitch = 30;
    constexpr double kHole = 9;
    const QRectF paper = grown(photo, 40);
    // Rounds down to whole steps, which are then stretched to fit so that a hole sits on each
    // corner. A 590 by 390 photo has paper of 670 by 470: 22 steps of about 30.5 across and 15 of
    // about 31.3 down.
    const int across = int(paper.width() / kPitch);
    const int down = int(paper.height() / kPitch);
    QPainterPath holes;
    for (int hole = 0; hole <= across; ++hole) {
        for (const double y : {paper.top(), paper.bottom()})
            holes.addEllipse({paper.left() + paper.width() * hole / across, y}, kHole, kHole);
    }
    // Leaves out both ends, since the rows above have already placed the corner holes.
    for (int hole = 1; hole < down; ++hole) {
        for (const double x : {paper.left(), paper.right()})
            holes.addEllipse({x, paper.top() + paper.height() * hole / down}, kHole, kHole);
    }
    QPainterPath stamp;
    stamp.addRect(paper);
    drawShadow(painter, grown(paper, -4));
    painter.fillPath(stamp.subtracted(holes), QColor(250, 244, 230));
}

void drawMount(QPainter& painter, EMount mount, const QRectF& photo)
{
    switch (mount) {
    case EMount::Print:
        return drawCard(painter, grown(photo, kPrintBorder), kPaper);
    case EMount::Instant:
        return drawCard(painter, grown(photo, 26).adjusted(0, 0, 0, photo.width() / 6), kPaper);
    case EMount::Frame:
        return drawFrame(painter, photo);
    case EMount::Stamp:
        return drawStamp(painter, photo);
    case EMount::None:
        return;
    }
}

// Takes the strip's height from the first cell alone, so the design needs at least one cell and
// all of them in one row. Cells at y 240 and 420 high give a strip from 144 to 756. Its ends lie
// 40 outside the canvas.
void drawFilm(QPainter& painter, const SDesign& design)
{
    const QRect frames = design.cells.front().rect;
    const QRectF strip(-40, frames.top() - 96, design.size.width() + 80, frames.height() + 192);
    drawShadow(painter, strip);
    painter.fillRect(strip, kCharcoal);
    painter.save();
    // Source mode replaces the charcoal instead of blending with it, so the holes become nearly
    // transparent and the background colour shows through.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.setBrush(QColor(0, 0, 0, 20));
    for (int x = 24; x < design.size.width(); x += 80) {
        for (const double y : {strip.top() + 26, strip.bottom() - 70})
            painter.drawRoundedRect(QRectF(x, y, 32, 44), 6, 6);
    }
    painter.restore();
}

// Only the width follows the canvas; the heights are fixed. The curve's lowest point is halfway
// between its ends and the control point, at y 250. The cells of the cord design are placed so
// that their pegs cross it, so change both together.
void drawCord(QPainter& painter, QSize size)
{
    QPainterPath cord({-10, 154});
    cord.quadTo({size.width() / 2.0, 346}, {size.width() + 10.0, 154});
    painter.strokePath(cord.translated(0, 6), QPen(QColor(0, 0, 0, 28), 8));
    painter.strokePath(cord, QPen(QColor(176, 140, 96), 6));
    painter.strokePath(cord, QPen(QColor(222, 196, 156), 3, Qt::DotLine));
}

void drawRule(QPainter& painter, QSize size)
{
    for (const auto& [inset, width] : {std::pair{48, 4}, {62, 2}}) {
        QPainterPath rule;
        rule.addRect(grown(QRectF({}, size), -inset));
        painter.strokePath(rule, QPen(kGold, width, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
    }
}

void drawConfetti(QPainter& painter, QSize size)
{
    constexpr int kPitch = 90;
    // The fixed seed and a plain remainder give the same dots in every run, so the pictures are
    // reproducible.
    std::minstd_rand random(7);
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    for (int y = 0; y < size.height(); y += kPitch) {
        for (int x = 0; x < size.width(); x += kPitch) {
            // The braces guarantee that x is drawn before y; in parentheses the order, and with it
            // the picture, could vary by compiler. Centres lie 10 to 79 into a 90 pixel square and
            // radii are 4 to 11, so a dot leaves its square by one pixel at most.
            const QPoint centre{x + below(kPitch - 20) + 10, y + below(kPitch - 20) + 10};
            const int radius = 4 + below(8);
            painter.setBrush(kPastels[below(kPastels.size())]);
            painter.drawEllipse(centre, radius, radius);
        }
    }
}

void drawScenery(QPainter& painter, const SDesign& design)
{
    switch (design.scenery) {
    case EScenery::Film:
        return drawFilm(painter, design);
    case EScenery::Cord:
        return drawCord(painter, design.size);
    case EScenery::Rule:
        return drawRule(painter, design.size);
    case EScenery::Confetti:
        return drawConfetti(painter, design.size);
    case EScenery::None:
        return;
    }
}

// Leaves the painter moved and turned, so it must be the last thing drawn unless the caller
// restores the painter.
void drawTape(QPainter& painter, const QRectF& photo, int cell)
{
    QPolygonF torn;
    for (int tooth = 0; tooth <= 8; ++tooth)
        torn << QPointF(120 - tooth % 2 * 6, tooth * 8 - 32);
    // The right end runs downwards and its half turn, the left end, runs upwards, so the points
    // join into one strip 240 long and 64 wide.
    torn << QTransform().rotate(180).map(torn);
    QColor colour = kPastels[cell % kPastels.size()];
    colour.setAlpha(205);
    painter.translate(0, photo.top() - 22);
    painter.rotate(cell % 2 ? -5 : 3);
    painter.setBrush(colour);
    painter.drawPolygon(torn);
}

void drawPeg(QPainter& painter, const QRectF& photo)
{
    const QRectF peg(-14, photo.top() - 90, 28, 112);
    painter.setBrush(QColor(0, 0, 0, 50));
    painter.drawRoundedRect(peg.translated(3, 4), 5, 5);
    QLinearGradient wood(peg.topLeft(), peg.topRight());
    wood.setStops({{0, QColor(232, 200, 152)}, {1, QColor(200, 160, 108)}});
    painter.setBrush(wood);
    painter.drawRoundedRect(peg, 4, 4);
    painter.fillRect(QRectF(peg.left() - 1, peg.top() + 44, peg.width() + 2, 5), QColor(128, 128, 132));
}

// Mirrors one pocket into the four corners, which works because the photo is centred on the
// origin. The tips lie 26 outside the photo, so legs of 92 still cover 40 pixels along each photo
// edge.
void drawCorners(QPainter& painter, const QRectF& photo)
{
    constexpr double kLeg = 92;
    const QPointF corner = grown(photo, kPrintBorder + 6).bottomRight();
    const QPolygonF pocket{{corner, corner - QPointF(kLeg, 0), corner - QPointF(0, kLeg)}};
    painter.setBrush(kGold);
    for (const int x : {-1, 1}) {
        for (const int y : {-1, 1})
            painter.drawPolygon(QTransform::fromScale(x, y).map(pocket));
    }
}

void drawFastener(QPainter& painter, EFastener fastener, const QRectF& photo, int cell)
{
    switch (fastener) {
    case EFastener::Tape:
        return drawTape(painter, photo, cell);
    case EFastener::Peg:
        return drawPeg(painter, photo);
    case EFastener::Corners:
        return drawCorners(painter, photo);
    case EFastener::None:
        return;
    }
}

/// Two hills and a sun that fill `box`.
void drawLandscape(QPainter& painter, const QRectF& box, const QColor& hills, const QColor& sun)
{
    const QTransform intoBox(box.width(), 0, 0, box.height(), box.left(), box.top());
    const double radius = std::min(box.width(), box.height()) * 0.12;
    painter.setBrush(sun);
    painter.drawEllipse(intoBox.map(QPointF(0.74, 0.28)), radius, radius);
    painter.setBrush(hills);
    painter.drawPolygon(
        intoBox.map(QPolygonF{{{0, 1}, {0, 0.82}, {0.32, 0.44}, {0.58, 0.76}, {0.74, 0.62}, {1, 0.88}, {1, 1}}}));
}

} // namespace

QImage backdropOf(const SDesign& design)
{
    CSheet sheet(design.size);
    drawScenery(sheet.painter, design);
    for (const SCell& cell : design.cells)
        inCell(sheet.painter, cell, [&](const QRectF& photo) { drawMount(sheet.painter, design.mount, photo); });
    return sheet.finish();
}

QImage placeholderOf(QSize size)
{
    constexpr QColor kGround(222, 225, 229);
    CSheet sheet(size);
    sheet.painter.fillRect(QRect({}, size), kGround);
    return sheet.finish();
}

QRect fastenerRect(const SCell& cell)
{
    return cell.rect.adjusted(-kFastenerReach, -kFastenerReach, kFastenerReach, kFastenerReach);
}

QImage fastenerOf(const SDesign& design, int cell)
{
    const QSize size = fastenerRect(design.cells[cell]).size();
    CSheet sheet(size);
    // Centres the origin as inCell does but leaves out the cell's rotation. The template's
    // description carries that separately, so turning the picture here would apply it twice.
    sheet.painter.translate(size.width() / 2.0, size.height() / 2.0);
    drawFastener(sheet.painter, design.fastener, aroundOrigin(design.cells[cell].rect.size()), cell);
    return sheet.finish();
}

QImage iconOf(const SDesign& design, const QImage& backdrop, int density)
{
    constexpr QSize kIcon(83, 73);
    constexpr std::array kSkies{QColor(126, 170, 205), QColor(236, 172, 120), QColor(132, 188, 172),
                                QColor(196, 150, 180), QColor(226, 196, 116), QColor(140, 150, 204)};
    CSheet sheet(kIcon * density);
    QPainter& painter = sheet.painter;
    painter.setBrush(QColor(0, 0, 0, 80));
    painter.drawRoundedRect(grown(QRectF({}, kIcon * density), -2 * density), 5 * density, 5 * density);

    const QSize page = design.size.scaled(QSize(69, 59) * density, Qt::KeepAspectRatio);
    const QSize spare = kIcon * density - page;
    painter.translate(spare.width() / 2, spare.height() / 2);
    painter.fillRect(QRect({}, page), QColor(240, 240, 240));
    painter.drawImage(0, 0, backdrop.scaled(page, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    // From here on the painter takes design coordinates. The two factors can differ slightly
    // because the page was rounded to whole pixels.
    painter.scale(double(page.width()) / design.size.width(), double(page.height()) / design.size.height());
    for (int cell = 0; cell < design.cells.size(); ++cell) {
        const QColor sky = kSkies[cell % kSkies.size()];
        inCell(painter, design.cells[cell], [&](QRectF photo) {
            // The true gaps would be thinner than a pixel.
            if (design.mount == EMount::None)
                photo = grown(photo, -8);
            painter.fillRect(photo, sky);
            drawLandscape(painter, photo, sky.darker(145), sky.lighter(135));
            drawFastener(painter, design.fastener, photo, cell);
        });
    }
    return sheet.finish();
}

} // namespace artwork
