#pragma once

#include <QCursor>
#include <QList>
#include <QPoint>

#include <optional>

class QPainter;
struct SViewGeometry;

/// Takes what is laid over the view into pixels of the uncropped, unturned working picture.
/// Positions are in view pixels from the top-left corner of the shown picture.
struct SFocusMapping
{
    const SViewGeometry& view;
    /// Of the applied crop.
    QPoint cutOrigin;

    [[nodiscard]] QPoint point(const QPoint& position) const;
    [[nodiscard]] int length(int viewPixels) const;
};

/// The part of the picture that stays sharp, as the user sees and drags it. It has no widget in it.
/// Positions are in view pixels from the top-left corner of the shown picture.
class IFocusShape
{
public:
    virtual ~IFocusShape() = default;

    /// Takes hold of whatever lies at `position`; false when nothing does.
    virtual bool grab(const QPoint& position) = 0;
    /// Follows the pointer, keeping the centre on a picture of this size. False when nothing is held.
    virtual bool drag(const QPoint& position, const QPoint& pressPosition, const QSize& picture) = 0;
    virtual void release() = 0;
    [[nodiscard]] virtual QCursor cursorAt(const QPoint& position) const = 0;
    /// The cursor of the drag under way, where it is not the one that the drag began with.
    [[nodiscard]] virtual std::optional<QCursor> dragCursor() const { return {}; }

    /// The payload of kApertureFocus.
    [[nodiscard]] virtual QList<int> parameters(const SFocusMapping& mapping, int strength) const = 0;
    /// The strength to send after a change of shape, for the one chosen on the panel.
    [[nodiscard]] virtual int strengthAfterMove(int chosen) const { return chosen; }
    virtual void paint(QPainter& painter) const = 0;
};

/// What the circle and the band have in common.
namespace focus {

/// How far from a line the pointer still catches it.
inline constexpr int kReach = 5;
/// The least distance between an inner and an outer line.
inline constexpr int kLeastGap = 10;

[[nodiscard]] double radians(int degrees);
[[nodiscard]] double distance(const QPoint& offset);
/// Whole degrees, 0 to 359, clockwise on the screen from the right. `offset` is not null.
[[nodiscard]] int direction(const QPoint& offset);
/// Which of eight directions is nearest, 0 to 7.
[[nodiscard]] int sectorOf(int degrees);
/// The double arrow that points along a sector.
[[nodiscard]] Qt::CursorShape resizeCursor(int sector);
[[nodiscard]] QPoint keptOn(const QSize& picture, const QPoint& position);

} // namespace focus
