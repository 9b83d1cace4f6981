#pragma once

#include "Sheet.h"

/// Outlines, and small things drawn from them. Angles are in radians, clockwise.
namespace textures {

QPointF towards(float angle, float distance);

QPainterPath disc(QPointF centre, float radius);
QPainterPath box(const QRectF& rect, float cornerRadius = 0);
QPainterPath polyline(std::initializer_list<QPointF> points);
/// The points that `at` gives from 0 to 1.
QPainterPath curve(const std::function<QPointF(float)>& at, int steps = 160);
/// A stroke that bows sideways by the share `bend` of its length.
QPainterPath arc(QPointF start, float angle, float length, float bend);
QPainterPath star(QPointF centre, float radius, int points, float waist, float turn = 0);
QPainterPath heart(QPointF centre, float radius, float turn = 0);
QPainterPath leaf(QPointF stem, float angle, float length, float breadth);
/// A disc with another one, `shift` of its radius to the right, taken out.
QPainterPath crescent(QPointF centre, float radius, float shift);
QPainterPath lettering(const QString& text, QPointF baseline, float height);

void drawLeaf(CSheet& sheet, QPointF stem, float angle, float length, const SColour& colour);
void drawFlower(CSheet& sheet, QPointF centre, float radius, int petals, const SColour& colour, float turn);
/// A polished dome, lit from the top left.
void drawBead(CSheet& sheet, QPointF centre, float radius, const SColour& colour);

struct SScratches
{
    int count;
    SColour colour;
    float length;
    float thickness;
    /// The direction, and how far they stray from it.
    float angle = 0;
    float spread = kPi;
    float bend = 0.08f;
};

void drawScratches(CSheet& sheet, const SScratches& scratches, int seed);
void drawDust(CSheet& sheet, int count, const SColour& colour, float largest, int seed);

/// A point at `inset` from the sheet's sides, the share `along` of the way round.
QPointF aroundSheet(const CSheet& sheet, float along, float inset);

} // namespace textures
