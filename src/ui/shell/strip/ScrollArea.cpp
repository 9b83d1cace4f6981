/*
 * Scrolls the strip sideways by wheel, scroll bar or two overlaid buttons that show while the
 * pointer is inside. A held button steps through the repeat timer until it is released, the end is
 * reached or the pointer leaves. Changes of the bar's value keep the buttons' state current and
 * start the settle timer, so that moveEnd follows however the strip was moved.
 */
#include "ui/shell/strip/ScrollArea.h"

#include "ui/common/PictureButton.h"
#include "ui/shell/strip/ActionLabel.h"

#include <QScrollBar>
#include <QWheelEvent>

namespace {

constexpr int kRepeatMs = 100;
constexpr int kSettleMs = 500;
constexpr int kButtonTop = 25;
constexpr int kLeftButtonInset = 48;
constexpr int kRightButtonInset = 95;

} // namespace

CScrollArea::CScrollArea(QWidget* parent)
    : QScrollArea(parent),
      m_pLeftBtn(addNavigatorBtn("m_pLeftBtn", tr("Scroll left"), "ToolBar/previous", -ActionLabel::kWidth)),
      m_pRightBtn(addNavigatorBtn("m_pRightBtn", tr("Scroll right"), "ToolBar/next", ActionLabel::kWidth))
{
    setFocusPolicy(Qt::NoFocus);
    setNavigatorBtnVisible(false);

    m_repeatTimer.setInterval(kRepeatMs);
    connect(&m_repeatTimer, &QTimer::timeout, this, &CScrollArea::moveOneStep);

    m_settleTimer.setInterval(kSettleMs);
    m_settleTimer.setSingleShot(true);
    connect(&m_settleTimer, &QTimer::timeout, this, &CScrollArea::moveEnd);
    connect(horizontalScrollBar(), &QScrollBar::sliderReleased, this, &CScrollArea::moveEnd);
    connect(horizontalScrollBar(), &QScrollBar::valueChanged, this, [this] {
        setNavigatorBtnVisible(m_pLeftBtn->isVisible());
        // A running timer is not restarted, so a long scroll emits moveEnd about every 500 ms and
        // not only when it stops.
        if (!m_settleTimer.isActive())
            m_settleTimer.start();
    });
}

QPushButton* CScrollArea::addNavigatorBtn(const char* name, const QString& caption, const QString& picture, int step)
{
    auto* button = new CPictureButton(this, name, caption, SButtonPictures::of(picture, {"", "_hover", "_pressed"}));
    // The first step comes at once and the others every 100 ms, so holding the button moves the
    // strip by one item width, 88, each time.
    connect(button, &QPushButton::pressed, this, [this, step] {
        m_iStep = step;
        m_repeatTimer.start();
        moveOneStep();
    });
    connect(button, &QPushButton::released, this, &CScrollArea::onCloseMove);
    return button;
}

void CScrollArea::setNavigatorBtnVisible(bool visible)
{
    const QScrollBar* bar = horizontalScrollBar();
    m_pLeftBtn->setVisible(visible);
    m_pRightBtn->setVisible(visible);
    // With nothing to scroll, minimum and maximum are equal and both buttons are disabled.
    m_pLeftBtn->setEnabled(bar->value() != bar->minimum());
    m_pRightBtn->setEnabled(bar->value() != bar->maximum());
}

void CScrollArea::moveOneStep()
{
    QScrollBar* bar = horizontalScrollBar();
    bar->setValue(bar->value() + m_iStep);
    // The bar keeps its value within range: from 40, a step of -88 ends at a minimum of 0, and the
    // repeat stops.
    if (bar->value() == bar->minimum() || bar->value() == bar->maximum())
        onCloseMove();
}

void CScrollArea::onCloseMove()
{
    m_repeatTimer.stop();
    // One movement can emit this several times, at the end of the range, on release and from the
    // settle timer, so receivers must cope with repeats.
    emit moveEnd();
}

void CScrollArea::enterEvent(QEnterEvent*)
{
    setNavigatorBtnVisible(horizontalScrollBar()->isVisible());
}

void CScrollArea::leaveEvent(QEvent*)
{
    // No moveEnd is emitted here; the settle timer still sends one after the last change.
    m_repeatTimer.stop();
    setNavigatorBtnVisible(false);
}

void CScrollArea::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    m_pLeftBtn->move(kLeftButtonInset, kButtonTop);
    // The right button follows the width: in an area 800 wide it sits at 705.
    m_pRightBtn->move(width() - kRightButtonInset, kButtonTop);
}

void CScrollArea::wheelEvent(QWheelEvent* event)
{
    // The scroll bar takes only sideways turns, so an ordinary wheel is turned for it.
    const QPoint turn = event->angleDelta();
    // A sideways turn wins if there is one; otherwise a wheel notch of 0, -120 becomes -120, 0.
    const QPoint sideways(turn.x() != 0 ? turn.x() : turn.y(), 0);
    QWheelEvent turned(event->position(), event->globalPosition(), {}, sideways, event->buttons(), event->modifiers(),
                       event->phase(), event->inverted());
    horizontalScrollBar()->event(&turned);
    // Accepted whatever the bar made of it, so that the turn does not go on to a parent widget.
    event->accept();
}
