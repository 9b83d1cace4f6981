/*
 * Follows presses, moves and releases of the mouse in an application-wide filter, and remembers
 * the pressed widget with the pointer's last place on it. When that widget's window closes or is
 * blocked, or a move comes with no button down, `letGo` sends the widget a made-up release.
 * `follow` then swallows a real release that still arrives for it, until the next press clears the
 * memory.
 */
#include "ui/shell/commands/HeldControl.h"

#include "ui/adjust/CurveWidget.h"
#include "ui/pages/collage/SpliceNavigation.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/view/RenderViewWidget.h"

#include <QAbstractSlider>
#include <QApplication>
#include <QMouseEvent>

namespace {

// Buttons, thumbnails and menus are left out, for they would take the release as a click.
bool isDraggable(const QWidget* widget)
{
    return qobject_cast<const QAbstractSlider*>(widget) || qobject_cast<const CCurveWidget*>(widget) ||
           qobject_cast<const CRenderViewWidget*>(widget) || qobject_cast<const CColorSpleshViewWidget*>(widget) ||
           qobject_cast<const CSpliceNavigation*>(widget);
}

} // namespace

CHeldControl::CHeldControl(QObject* parent) : QObject(parent)
{
    qApp->installEventFilter(this);
}

void CHeldControl::letGo()
{
    // Emptied before the sending, so that whatever the release sets off cannot let go a second
    // time.
    const QPointer<QWidget> held = std::exchange(m_pHeld, nullptr);
    if (!held)
        return;
    QMouseEvent release(QEvent::MouseButtonRelease, m_position, held->mapToGlobal(m_position), m_button, Qt::NoButton,
                        Qt::NoModifier);
    QApplication::sendEvent(held, &release);
    // Set only now, because the made-up release passes through this filter too and `follow` would
    // swallow it.
    m_pLetGo = held;
}

bool CHeldControl::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::MouseButtonRelease:
        return watched->isWidgetType() && follow(*static_cast<QWidget*>(watched), *static_cast<QMouseEvent*>(event));
    case QEvent::Close:
    case QEvent::WindowBlocked:
        if (m_pHeld && watched == m_pHeld->window())
            letGo();
        return false;
    default:
        return false;
    }
}

bool CHeldControl::follow(QWidget& widget, const QMouseEvent& event)
{
    const bool allButtonsUp = event.buttons() == Qt::NoButton;
    if (event.type() == QEvent::MouseButtonRelease) {
        if (allButtonsUp && &widget == m_pHeld)
            m_pHeld = nullptr;
        return &widget == m_pLetGo;
    }

    if (event.type() != QEvent::MouseMove) {
        m_pLetGo = nullptr;
        // Only the first button down starts a drag: pressing right while left is held gives two
        // `buttons()` but one `button()`.
        if (event.buttons() == event.button() && widget.isEnabled() && isDraggable(&widget)) {
            m_pHeld = &widget;
            m_button = event.button();
        }
    } else if (allButtonsUp) {
        // The release was lost on the way; without a held widget this does nothing.
        letGo();
    }
    if (&widget == m_pHeld)
        m_position = event.position();
    return false;
}
