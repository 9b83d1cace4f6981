/*
 * Animates a wheel by timer and draws it with a line of text into the owning view. Each tick
 * advances the frame number and asks the view to repaint; the drawing itself happens when the
 * view's paint code calls in with its painter. The tick's callback is connected once, so starting
 * again cannot double the steps.
 */
#include "ui/common/WaitOverlay.h"

#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QPainter>
#include <QWidget>

namespace {

constexpr int kFrameCount = 12;
// Twelve frames of 80 ms make one turn in 960 ms.
constexpr int kFrameMs = 80;
constexpr int kWheelInset = 10;

} // namespace

CWaitOverlay::CWaitOverlay(QWidget* view) : m_pView(view)
{
    m_timer.callOnTimeout([this] {
        m_iFrame = (m_iFrame + 1) % kFrameCount;
        m_pView->update();
    });
}

void CWaitOverlay::start()
{
    m_iFrame = 0;
    m_timer.start(kFrameMs);
}

void CWaitOverlay::stop()
{
    m_timer.stop();
    // One more repaint lets the view draw itself without the bar.
    m_pView->update();
}

void CWaitOverlay::paintBar(QPainter& painter, const QString& text) const
{
    const QPixmap background = resources::pixmap("Other/progressBackground.png");
    const QPixmap wheel = resources::pixmap(QString("Other/%1.png").arg(m_iFrame + 1));
    const QSize barSize = background.deviceIndependentSize().toSize();
    const QSize wheelSize = wheel.deviceIndependentSize().toSize();
    // The division by 5 comes first and truncates: a view 603 pixels high puts the bar's top edge
    // at 480.
    const QRect bar(QPoint((m_pView->width() - barSize.width()) / 2, m_pView->height() / 5 * 4), barSize);

    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(bar, background);
    painter.drawPixmap(bar.left() + kWheelInset, bar.top() + (bar.height() - wheelSize.height()) / 2, wheel);
    painter.setPen(Qt::white);
    painter.setFont(theme::font(15));
    painter.drawText(bar.adjusted(kWheelInset + wheelSize.width(), 0, -kWheelInset, 0), Qt::AlignCenter, text);
}

void CWaitOverlay::paintVeil(QPainter& painter, const QRect& area)
{
    painter.fillRect(area, QColor(35, 35, 35, 220));
}
