#include "ui/common/FramelessDialog.h"

#include "ui/common/Desktop.h"
#include "ui/common/Resources.h"

#include <QBitmap>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPainter>

CFramelessDialog::CFramelessDialog(QWidget* parent, const QString& objectName, const QString& background)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint)
{
    setObjectName(objectName);
    // Nothing here shows it, but a desktop lists its windows by their titles.
    setWindowTitle("Solvane");
    setBackground(background);
}

void CFramelessDialog::setBackground(const QString& background)
{
    m_background = resources::pixmap(background);
    // A mask counts logical pixels, so it comes from the single-density picture.
    const QPixmap outline(resources::imagePath(background));
    if (outline.isNull())
        return;
    setFixedSize(outline.size());
    // The offscreen platform has no window shapes and says so each time.
    if (QGuiApplication::platformName() != "offscreen")
        setMask(outline.mask());
    update();
}

// Left to itself, a frameless window that is shown a second time lands in a corner of the screen.
void CFramelessDialog::setVisible(bool visible)
{
    const QWidget* owner = parentWidget() ? parentWidget()->window() : nullptr;
    const bool centres = visible && isHidden() && owner && owner->isVisible() && !testAttribute(Qt::WA_Moved);
    if (centres)
        move(owner->geometry().center() - rect().center());
    QDialog::setVisible(visible);
    if (centres)
        setAttribute(Qt::WA_Moved, false);
}

void CFramelessDialog::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(rect(), m_background);
}

void CFramelessDialog::mousePressEvent(QMouseEvent* event)
{
    // Closes a pop-up when the press is outside.
    if (windowType() == Qt::Popup)
        QDialog::mousePressEvent(event);
    if (event->button() != Qt::LeftButton || event->modifiers() != Qt::NoModifier)
        return;
    m_ptPressPos = event->position().toPoint();
    m_bPressed = true;
}

void CFramelessDialog::mouseMoveEvent(QMouseEvent* event)
{
    if (m_bPressed && event->buttons() != Qt::NoButton)
        m_bPressed = desktop::followPointer(*this, event->globalPosition().toPoint(), m_ptPressPos);
}

// Controls pass on the moves that they have no use for; with the drag over, those leave the window alone.
void CFramelessDialog::mouseReleaseEvent(QMouseEvent*)
{
    endDrag();
}
