/*
 * Lays out, hit-tests, drags and paints two rings around one centre, and turns them into the
 * numbers that are sent. As in the band, grab copies the rings and names the held part, and drag
 * works from that copy. Sizes stay in view pixels until parameters or, for a circle just laid,
 * firstParameters maps them to the picture.
 */
#include "ui/pages/tiltshift/FocusCircle.h"

#include "client/ClientTypes.h"

#include <QPainter>

using focus::kReach;

namespace {

constexpr int kLeastRadius = 5;
constexpr double kFirstSize = 0.8;

// The blur starts so gently that it seems to begin at the rings only when it is given larger ones.
constexpr double kInnerFactor = 1.5;
constexpr int kOuterFactor = 2;

} // namespace

// Shown at 800 by 600, the outer radius starts at 240 and the inner one at 120, or at 80 for the
// macro strength. Any other strength gets the larger disc.
CFocusCircle::CFocusCircle(const QSize& shown, int strength)
{
    const int side = std::min(shown.width(), shown.height());
    const int innerShare = side / (strength == kMacroStrength ? 6 : 4);
    const int half = side / 2;
    m_rings = {.centre = {shown.width() / 2, shown.height() / 2},
               .inner = int(innerShare * kFirstSize),
               .outer = int(half * kFirstSize)};
}

// The reach is exclusive, so with rings at the least gap, say 60 and 70, a press at 65 belongs to
// neither ring and moves the whole circle.
CFocusCircle::EPart CFocusCircle::partAt(const QPoint& position) const
{
    const int distance = int(focus::distance(position - m_rings.centre));
    if (std::abs(distance - m_rings.inner) < kReach)
        return EPart::InnerRing;
    if (std::abs(distance - m_rings.outer) < kReach)
        return EPart::OuterRing;
    return distance < m_rings.outer ? EPart::Whole : EPart::Nothing;
}

bool CFocusCircle::grab(const QPoint& position)
{
    m_atPress = m_rings;
    m_held = partAt(position);
    return m_held != EPart::Nothing;
}

bool CFocusCircle::drag(const QPoint& position, const QPoint& pressPosition, const QSize& picture)
{
    // Measured from the centre at the press, which stays put while m_rings.centre moves.
    const int growth =
        int(focus::distance(position - m_atPress.centre)) - int(focus::distance(pressPosition - m_atPress.centre));
    switch (m_held) {
    case EPart::Nothing:
        return false;
    case EPart::Whole:
        m_rings.centre = focus::keptOn(picture, m_atPress.centre + position - pressPosition);
        break;
    case EPart::InnerRing:
        // The outer ring keeps its gap. From 120 and 240, a growth of -122 stops at radius 5 and
        // leaves the outer ring at 125.
        m_rings.inner = std::max(m_atPress.inner + growth, kLeastRadius);
        m_rings.outer = m_atPress.outer + m_rings.inner - m_atPress.inner;
        break;
    case EPart::OuterRing:
        m_rings.outer = std::max(m_atPress.outer + growth, m_rings.inner + focus::kLeastGap);
        break;
    }
    return true;
}

QCursor CFocusCircle::cursorAt(const QPoint& position) const
{
    const QPoint offset = position - m_rings.centre;
    const double distance = focus::distance(offset);
    // The null test also keeps direction() from getting an offset without length. The next test
    // alone would let it through when the inner radius is below kReach, as the 4 of a picture
    // shown 20 pixels high.
    if (offset.isNull() || distance <= m_rings.inner - kReach ||
        (distance >= m_rings.inner + kReach && distance <= m_rings.outer - kReach))
        return Qt::OpenHandCursor;
    // For a radius of 120 this is above 115 and up to 120. The arrow then follows the line from
    // the centre: straight below it, the arrow is vertical.
    const auto isJustInside = [distance](int radius) { return distance > radius - kReach && distance <= radius; };
    if (isJustInside(m_rings.inner) || isJustInside(m_rings.outer))
        return focus::resizeCursor(focus::sectorOf(focus::direction(offset)));
    return Qt::ArrowCursor;
}

QList<int> CFocusCircle::parameters(const SFocusMapping& mapping, int strength) const
{
    const QPoint centre = mapping.point(m_rings.centre);
    const int inner = int(mapping.length(m_rings.inner) * kInnerFactor);
    const int outer = mapping.length(m_rings.outer) * kOuterFactor;
    return {ZOR::kFocusCircle, strength, centre.x(), centre.y(), inner, outer};
}

QList<int> CFocusCircle::firstParameters(const SFocusMapping& mapping, int strength) const
{
    QList<int> values = parameters(mapping, strength);
    // Relies on the outer radius being the last value. It is built from the inner one, because the
    // two rings are rounded apart: a side of 610 gives radii 121 and 244, and this sends 242
    // before the factor where the drawn ring would give 244.
    values.last() = mapping.length(m_rings.inner) * (strength == kPortraitStrength ? 2 : 3) * kOuterFactor;
    return values;
}

void CFocusCircle::paint(QPainter& painter) const
{
    for (const int radius : {m_rings.outer, m_rings.inner})
        painter.drawEllipse(m_rings.centre, radius, radius);
}
