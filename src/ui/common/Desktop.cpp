/*
 * Detects Wayland and moves a dragged window, through the desktop where needed.
 */
#include "ui/common/Desktop.h"

#include <QGuiApplication>
#include <QWidget>
#include <QWindow>

namespace desktop {

bool isWayland()
{
    return QGuiApplication::platformName().startsWith("wayland");
}

bool followPointer(QWidget& window, QPoint pointer, QPoint held)
{
    // The handle is null until the native window exists. A refused system move falls through to
    // move().
    if (isWayland() && window.windowHandle() && window.windowHandle()->startSystemMove())
        return false;
    window.move(pointer - held);
    return true;
}

} // namespace desktop
