#include "Designs.h"

namespace artwork {
namespace {

/// Bare photos on a grid of equal gaps. Each span is column, row, columns and rows.
SDesign tiled(QSize size, QSize grid, int margin, int gap, const QList<QRect>& spans)
{
    const auto edge = [&](int line, int lines, int length) {
        return margin + (length - 2 * margin + gap) * line / lines;
    };
    const auto corner = [&](QPoint line) {
        return QPoint(edge(line.x(), grid.width(), size.width()), edge(line.y(), grid.height(), size.height()));
    };
    SDesign design{size, {}};
    for (const QRect& span : spans) {
        const QPoint next = corner(span.bottomRight() + QPoint(1, 1));
        design.cells << SCell{{corner(span.topLeft()), next - QPoint(gap + 1, gap + 1)}};
    }
    return design;
}

} // namespace

QList<SDesign> designs()
{
    return {
        // A lead photo and two beside it
        tiled({1600, 1100}, {5, 2}, 48, 24, {{0, 0, 3, 2}, {3, 0, 2, 1}, {3, 1, 2, 1}}),
        // A facing pair
        tiled({1600, 1100}, {2, 1}, 72, 36, {{0, 0, 1, 1}, {1, 0, 1, 1}}),
        // Two instant prints, taped up
        {{1600, 1100}, {{{150, 200, 580, 580}, -5}, {{870, 250, 580, 580}, 4}}, EMount::Instant, EFastener::Tape},
        // Four squares
        tiled({1400, 1400}, {2, 2}, 48, 24, {{0, 0, 1, 1}, {1, 0, 1, 1}, {0, 1, 1, 1}, {1, 1, 1, 1}}),
        // A triptych
        tiled({1800, 1100}, {3, 1}, 60, 24, {{0, 0, 1, 1}, {1, 0, 1, 1}, {2, 0, 1, 1}}),
        // A gallery wall
        {{1800, 1200},
         {{{150, 250, 480, 700}}, {{810, 150, 480, 340}}, {{1470, 230, 200, 260}}, {{810, 670, 700, 380}}},
         EMount::Frame},
        // A strip of film
        {{2000, 900},
         {{{40, 240, 620, 420}}, {{690, 240, 620, 420}}, {{1340, 240, 620, 420}}},
         EMount::None,
         EFastener::None,
         EScenery::Film},
        // A pinwheel
        tiled({1400, 1400}, {3, 3}, 44, 20, {{0, 0, 2, 1}, {2, 0, 1, 2}, {1, 2, 2, 1}, {0, 1, 1, 2}, {1, 1, 1, 1}}),
        // A lead photo above three details
        tiled({1200, 1200}, {3, 3}, 48, 20, {{0, 0, 3, 2}, {0, 2, 1, 1}, {1, 2, 1, 1}, {2, 2, 1, 1}}),
        // Prints on a cord
        {{2000, 1000},
         {{{115, 264, 350, 450}, 6},
          {{592, 308, 350, 450}, 2},
          {{1058, 308, 350, 450}, -2},
          {{1535, 264, 350, 450}, -6}},
         EMount::Instant,
         EFastener::Peg,
         EScenery::Cord},
        // An album page
        {{1120, 1500},
         {{{170, 160, 780, 520}}, {{170, 820, 780, 520}}},
         EMount::Print,
         EFastener::Corners,
         EScenery::Rule},
        // A magazine page
        tiled({1120, 1500}, {2, 12}, 48, 20, {{0, 0, 1, 7}, {1, 0, 1, 4}, {1, 4, 1, 4}, {0, 7, 1, 5}, {1, 8, 1, 4}}),
        // Laid like bricks
        tiled({1800, 1200}, {10, 2}, 44, 20,
              {{0, 0, 4, 1}, {4, 0, 3, 1}, {7, 0, 3, 1}, {0, 1, 3, 1}, {3, 1, 3, 1}, {6, 1, 4, 1}}),
        // Postage stamps
        {{1600, 1200},
         {{{130, 130, 590, 390}, -3}, {{890, 120, 590, 390}, 2}, {{120, 690, 590, 390}, 2}, {{880, 680, 590, 390}, -3}},
         EMount::Stamp},
        // A mosaic round one corner
        tiled({1500, 1500}, {3, 3}, 40, 20,
              {{0, 0, 2, 2}, {2, 0, 1, 1}, {2, 1, 1, 1}, {0, 2, 1, 1}, {1, 2, 1, 1}, {2, 2, 1, 1}}),
        // Prints after a party
        {{1800, 1200},
         {{{110, 140, 480, 360}, -6},
          {{715, 100, 370, 450}, 3},
          {{1210, 150, 480, 360}, 6},
          {{300, 690, 540, 380}, 4},
          {{970, 690, 540, 380}, -4}},
         EMount::Print,
         EFastener::None,
         EScenery::Confetti},
    };
}

} // namespace artwork
