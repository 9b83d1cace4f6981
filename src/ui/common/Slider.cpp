/*
 * Claims the movement keys for a focused slider ahead of window shortcuts, and clears the focus
 * inside a widget that is being hidden.
 */
#include "ui/common/Slider.h"

#include <QKeyEvent>

namespace {

bool isSliderKey(const QKeyEvent& event)
{
    switch (event.key()) {
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
    case Qt::Key_Home:
    case Qt::Key_End:
        return !(event.modifiers() & ~Qt::KeypadModifier);
    default:
        return false;
    }
}

} // namespace

bool CSlider::event(QEvent* event)
{
    if (event->type() == QEvent::ShortcutOverride && isSliderKey(*static_cast<QKeyEvent*>(event))) {
        // Qt then delivers the key as an ordinary press instead of running a shortcut.
        event->accept();
        return true;
    }
    return QSlider::event(event);
}

void dropFocusOf(const QWidget& hidden, const QHideEvent& event)
{
    // A window that is itself hidden or minimised keeps its focus widget for its return.
    const bool withItsWindow = event.spontaneous() || !hidden.window()->isVisible();
    if (QWidget* focused = hidden.focusWidget(); focused && !withItsWindow)
        focused->clearFocus();
}
