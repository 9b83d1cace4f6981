/*
 * A label that acts as a toggle for picking a neutral color. setArmed() is the one place that
 * changes the state, and it updates the picture and emits armedSet(). event() handles the mouse
 * and the painting itself, because the label is disabled while armed and QWidget would drop its
 * mouse events.
 */
#include "ui/adjust/ColorPicker.h"

#include "ui/common/Resources.h"

#include <QMouseEvent>
#include <QPainter>

CColorPicker::CColorPicker(QWidget* panel, QWidget* parent)
    : QLabel(parent), m_pPanel(panel),
      m_pen(resources::cursor(resources::pixmap("Algorightm/mousePickerPen.png"), {3, 3}))
{
    setObjectName("mousePicker");
    resources::describe(this, tr("Pick a neutral color"));
    setFixedSize(31, 31);
    setArmed(false);
}

// Emits even if the state has not changed, so a receiver can be brought into line by disarming
// again.
void CColorPicker::setArmed(bool armed)
{
    m_armed = armed;
    setEnabled(!armed);
    setPixmap(resources::pixmap(armed ? "Algorightm/mousePickerDisabled.png" : "Algorightm/mousePicker.png"));
    emit armedSet(armed);
}

bool CColorPicker::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Enter:
    case QEvent::Leave:
        showCursor(m_armed && event->type() == QEvent::Enter);
        return true;
    case QEvent::Paint:
        // A label would grey its picture while disabled, and armed has to stand out.
        QPainter(this).drawPixmap(0, 0, pixmap());
        return true;
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        // The label's own enabled state only mirrors m_armed, so the parent's decides whether a
        // click counts. The second of two quick clicks arrives as a double click and toggles as
        // well.
        if (static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton && parentWidget()->isEnabled()) {
            setArmed(!m_armed);
            // The pointer is already inside, so no Enter event will come to update the cursor.
            showCursor(m_armed);
        }
        return true;
    default:
        return QLabel::event(event);
    }
}

// Set on the whole panel, from which child widgets without a cursor of their own inherit it.
void CColorPicker::showCursor(bool pen)
{
    m_pPanel->setCursor(pen ? m_pen : QCursor(Qt::ArrowCursor));
}
