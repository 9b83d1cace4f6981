/*
 * Lays out, hit-tests, drags and paints a straight band of focus, and turns it into the numbers
 * that are sent. The whole shape is a centre, an angle and two widths, and every line and handle
 * is worked out from these when needed. grab notes which part is held and copies the centre and
 * widths; each drag then starts from that copy and not from the last position, so rounding does
 * not add up and a width that hit its limit follows the pointer back. Everything is in view pixels
 * until parameters maps it to the picture.
 */
#include "ui/pages/tiltshift/FocusBand.h"

#include "client/ClientTypes.h"
#include "ui/common/Resources.h"

#include <QPainter>

#include <cmath>

using focus::kReach;

namespace {

constexpr int kHandleDistance = 52;
constexpr int kHandleReach = 8;
constexpr int kLineHalfLength = 2000;
constexpr int kStrengthDropAfterMove = 6;
constexpr double kInnerShare = 0.3;
constexpr double kFirstOuterRatio = 2.5;

// The blur starts so gently that it seems to begin at the lines only when it is given wider ones.
constexpr double kInnerFactor = 1.8;
constexpr int kOuterFactor = 2;

// The pictures are numbered from 1 and the sectors from 0: 45 degrees is sector 1 and takes
// picture 2.
QCursor turnCursor(int degrees)
{
    return resources::cursor(resources::pixmap(QStringLiteral("TiltShift/%1.png").arg(focus::sectorOf(degrees) + 1)),
                             {3, 3});
}

QPen axisPen()
{
    QLinearGradient sheen(-7, -25, 7, -25);
    sheen.setStops({{0, QColor(96, 96, 96, 125)}, {0.5, QColor(220, 220, 220, 125)}, {1, QColor(140, 140, 140, 125)}});
    return {sheen, 8};
}

void drawMark(QPainter& painter, const QString& picture, const QPoint& centre)
{
    const QPixmap mark = resources::pixmap(picture);
    // In device-independent pixels, the unit in which the painter places it, so a mark with a
    // higher pixel ratio is centred too.
    const QSize size = mark.deviceIndependentSize().toSize();
    painter.drawPixmap(centre - QPoint((size.width() + 1) / 2, (size.height() + 1) / 2), mark);
}

} // namespace

// Shown at 800 by 600, the shorter side gives a third of 200 and a quarter of 150, so the inner
// lines start 60 from the centre line, the outer ones 150, and the inner ones can be drawn in to
// 45.
CFocusBand::CFocusBand(const QSize& shown, int angle) : m_angle(angle)
{
    const int side = std::min(shown.width(), shown.height());
    const int third = side / 2 * 2 / 3;
    const int quarter = side / 4;
    const int inner = int(third * kInnerShare);
    m_lines = {
        .centre = {shown.width() / 2, shown.height() / 2}, .inner = inner, .outer = int(inner * kFirstOuterRatio)};
    m_leastInner = int(quarter * kInnerShare);
}

QLine CFocusBand::centreLine(int halfLength) const
{
    const double angle = focus::radians(m_angle);
    const QPoint first(int(m_lines.centre.x() - halfLength * std::cos(angle)),
                       int(m_lines.centre.y() - halfLength * std::sin(angle)));
    // Mirrored through the centre instead of computed, so that cutting to whole pixels cannot push
    // the centre off the middle of the line.
    return {first, 2 * m_lines.centre - first};
}

QLine CFocusBand::handles() const
{
    return centreLine(kHandleDistance);
}

int CFocusBand::distanceFromCentreLine(const QPoint& position) const
{
    const QPoint offset = position - m_lines.centre;
    // Right angles skip the sine and cosine, which are slightly off for the shortened pi: at 90
    // degrees a point 60 to the right and 10 down would come out just below 60 and be cut to 59.
    if (m_angle % 90 == 0)
        return std::abs(m_angle % 180 == 0 ? offset.y() : offset.x());
    const double angle = focus::radians(m_angle);
    return std::abs(int(offset.x() * std::sin(angle) - offset.y() * std::cos(angle)));
}

// The order decides where parts overlap. Handles come first because they lie inside the band, and
// the inner line comes before the outer: with lines at 60 and 70, a press at 65 is in reach of
// both and takes the inner one.
CFocusBand::EPart CFocusBand::partAt(const QPoint& position) const
{
    for (const QPoint& handle : {handles().p1(), handles().p2()}) {
        if (int(focus::distance(position - handle)) <= kHandleReach)
            return EPart::Handle;
    }
    const int distance = distanceFromCentreLine(position);
    if (std::abs(distance - m_lines.inner) <= kReach)
        return EPart::InnerLine;
    if (std::abs(distance - m_lines.outer) <= kReach)
        return EPart::OuterLine;
    return distance < m_lines.outer ? EPart::Whole : EPart::Nothing;
}

bool CFocusBand::grab(const QPoint& position)
{
    m_atPress = m_lines;
    m_held = partAt(position);
    return m_held != EPart::Nothing;
}

bool CFocusBand::drag(const QPoint& position, const QPoint& pressPosition, const QSize& picture)
{
    // Distances have no sign, so a pointer that crosses the centre line makes the band wider
    // again.
    const int growth = distanceFromCentreLine(position) - distanceFromCentreLine(pressPosition);
    switch (m_held) {
    case EPart::Nothing:
        return false;
    case EPart::Whole:
        m_lines.centre = focus::keptOn(picture, m_atPress.centre + position - pressPosition);
        break;
    case EPart::Handle:
        // A direction needs a length to divide by, and at the centre there is none, so the angle
        // stays. Either handle may be held: the angle then points to the pointer, and half a turn
        // gives the same band.
        if (position != m_lines.centre)
            m_angle = focus::direction(position - m_lines.centre);
        break;
    case EPart::InnerLine:
        // The outer lines move along and keep their gap. From 60 and 150, a growth of -52 stops at
        // the least width of 45 and takes the outer lines to 135.
        m_lines.inner = std::max(m_atPress.inner + growth, m_leastInner);
        m_lines.outer = m_atPress.outer + m_lines.inner - m_atPress.inner;
        break;
    case EPart::OuterLine:
        m_lines.outer = std::max(m_atPress.outer + growth, m_lines.inner + focus::kLeastGap);
        break;
    }
    return true;
}

QCursor CFocusBand::cursorAt(const QPoint& position) const
{
    constexpr int kSectorsInRightAngle = 2;
    switch (partAt(position)) {
    case EPart::Handle:
        return turnCursor(focus::direction(position - m_lines.centre));
    case EPart::InnerLine:
    case EPart::OuterLine:
        // Two sectors on is a right angle, so the arrow points across the lines. The sum can pass
        // 7, which resizeCursor allows.
        return focus::resizeCursor(focus::sectorOf(m_angle) + kSectorsInRightAngle);
    case EPart::Whole:
        return Qt::OpenHandCursor;
    case EPart::Nothing:
        break;
    }
    return Qt::ArrowCursor;
}

std::optional<QCursor> CFocusBand::dragCursor() const
{
    return m_held == EPart::Handle ? std::optional(turnCursor(m_angle)) : std::nullopt;
}

QList<int> CFocusBand::parameters(const SFocusMapping& mapping, int strength) const
{
    // Ends this far apart keep the slope nearly exact after each is cut to whole pixels.
    const QLine line = centreLine(kLineHalfLength);
    const QPoint first = mapping.point(line.p1());
    const QPoint second = mapping.point(line.p2());
    const int inner = int(mapping.length(m_lines.inner) * kInnerFactor);
    const int outer = mapping.length(m_lines.outer) * kOuterFactor;
    return {ZOR::kFocusLine, strength, first.x(), first.y(), second.x(), second.y(), inner, outer};
}

// Moving a band at the usual strength of 36 sends 30; the number on the panel is not changed here.
int CFocusBand::strengthAfterMove(int chosen) const
{
    return chosen - kStrengthDropAfterMove;
}

void CFocusBand::paint(QPainter& painter) const
{
    // The caller's pen is kept for the four lines, since the axis needs its own.
    const QPen linePen = painter.pen();
    painter.setPen(axisPen());
    painter.drawLine(handles());
    drawMark(painter, "TiltShift/shiftAxes.png", m_lines.centre);
    for (const QPoint& handle : {handles().p1(), handles().p2()})
        drawMark(painter, "TiltShift/shiftAxesDrag.png", handle);

    painter.setPen(linePen);
    const QLine line = centreLine(kLineHalfLength);
    // At right angles to the band. The same offset, added and taken away, gives the lines on both
    // sides.
    const double across = focus::radians(m_angle - 90);
    for (const int width : {m_lines.inner, m_lines.outer}) {
        const QPoint offset(int(std::cos(across) * width), int(std::sin(across) * width));
        painter.drawLine(line.translated(-offset));
        painter.drawLine(line.translated(offset));
    }
}
