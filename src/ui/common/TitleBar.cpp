/*
 * Turns mouse presses on a strip of labels into moving or closing the parent window. A plain left
 * press stores the pointer's offset and starts a drag, moves pass that offset on to place the
 * window, and a release ends the drag. Dragging and closing both act on the bar's parent, so the
 * bar must have one.
 */
#include "ui/common/TitleBar.h"

#include "ui/common/Desktop.h"
#include "ui/common/Resources.h"

#include <QBoxLayout>
#include <QLabel>
#include <QMouseEvent>

namespace {

constexpr int kHeight = 30;
/// Where the bar is expected to lie in its window.
constexpr QPoint kWindowBorder(5, 5);

} // namespace

CTitleBar::CTitleBar(QWidget* window, const QString& title)
    : QWidget(window), m_pTitleLabel(new QLabel(title, this)),
      m_pCloseButton(resources::pictureLabel(this, "m_pCloseButton", "Other/titleClose.png", tr("Close")))
{
    setObjectName("CTitleBar");
    m_pTitleLabel->setObjectName("m_pTitleLabel");
    m_pTitleLabel->setTextFormat(Qt::PlainText);
    m_pTitleLabel->setContentsMargins(5, 0, 0, 0);

    auto* layout = new QHBoxLayout(this);
    layout->setSpacing(0);
    layout->setContentsMargins(6, 0, 0, 0);
    layout->addWidget(resources::pictureLabel(this, "m_pTitleIcon", "Other/kestrine.ico"));
    layout->addWidget(m_pTitleLabel, 1);
    layout->addWidget(m_pCloseButton);
}

void CTitleBar::setTitleBarName(const QString& title)
{
    m_pTitleLabel->setText(title);
}

void CTitleBar::setCloseBtVisible(bool visible)
{
    m_pCloseButton->setVisible(visible);
    // The fixed title height keeps the bar from collapsing when the close button is hidden.
    m_pTitleLabel->setFixedHeight(kHeight);
}

void CTitleBar::mousePressEvent(QMouseEvent* event)
{
    const QPoint position = event->position().toPoint();
    if (event->button() == Qt::LeftButton && event->modifiers() == Qt::NoModifier) {
        // Converts from bar to window coordinates: a press at (20, 10) is stored as (25, 15).
        m_ptDragOffset = position + kWindowBorder;
        m_bDragging = true;
    } else if (event->button() == Qt::RightButton) {
        m_bDragging = false;
    }
    // `childAt` finds visible children only, so a hidden close button cannot be hit.
    if (childAt(position) == m_pCloseButton)
        parentWidget()->close();
}

void CTitleBar::mouseReleaseEvent(QMouseEvent*)
{
    m_bDragging = false;
}

void CTitleBar::mouseMoveEvent(QMouseEvent* event)
{
    if (m_bDragging)
        m_bDragging = desktop::followPointer(*parentWidget(), event->globalPosition().toPoint(), m_ptDragOffset);
}
