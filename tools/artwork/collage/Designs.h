#pragma once

#include <QList>
#include <QRect>

namespace artwork {

/// What a photo lies on.
enum class EMount { None, Print, Instant, Frame, Stamp };
/// What holds it, drawn over the photo.
enum class EFastener { None, Tape, Peg, Corners };
/// What else is on the canvas.
enum class EScenery { None, Film, Cord, Rule, Confetti };

struct SCell
{
    QRect rect;
    /// Degrees clockwise. Keep it small: the canvas finds a cell by its upright rectangle.
    int rotation = 0;
};

/// One template. Its cells do not overlap, and whatever it draws must suit all four background colours.
struct SDesign
{
    QSize size;
    QList<SCell> cells;
    EMount mount = EMount::None;
    EFastener fastener = EFastener::None;
    EScenery scenery = EScenery::None;
};

/// In the order of the catalogue.
[[nodiscard]] QList<SDesign> designs();

} // namespace artwork
