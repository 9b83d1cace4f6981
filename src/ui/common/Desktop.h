#pragma once

#include <QPoint>

class QWidget;

/// What differs between the user's desktops.
namespace desktop {

/// Under Wayland a window can neither choose its place nor learn it: only the desktop moves windows.
bool isWayland();

/// Moves `window` with the pointer that is being dragged, so that its point `held` stays under the pointer. False when
/// the desktop has taken the drag over, whose end the window will not see.
bool followPointer(QWidget& window, QPoint pointer, QPoint held);

} // namespace desktop
