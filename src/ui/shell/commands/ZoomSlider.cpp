/*
 * Keeps a slider and its hidden text label at the same zoom, whether the value comes from the user
 * or from `showScale`. Presses and releases go through `jumpTo` first or last, and short distances
 * are left to the ordinary slider.
 */
#include "ui/shell/commands/ZoomSlider.h"

#include <QLabel>
#include <QMouseEvent>

#include <algorithm>

CZoomSlider::CZoomSlider(QWidget* parent) : QSlider(Qt::Horizontal, parent), m_pZoomNum(new QLabel(this))
{
    setObjectName("m_pZoomSlider");
    setAccessibleName(tr("Zoom"));
    setRange(1, 200);
    // (200 - 1) / 10 gives 19, which is also the distance up to which `jumpTo` leaves a click
    // alone.
    setPageStep((maximum() - minimum()) / 10);
    setValue(100);
    setFixedSize(160, 28);
    setFocusPolicy(Qt::NoFocus);
    setEnabled(false);

    m_pZoomNum->setObjectName("m_pZoomNum");
    m_pZoomNum->hide();
    showPercent(value());
    connect(this, &QSlider::valueChanged, this, &CZoomSlider::showPercent);
}

void CZoomSlider::showScale(double scale)
{
    const int percent = static_cast<int>(scale * 100);
    const QSignalBlocker blocker(this);
    setValue(percent);
    // The blocked signal cannot update the label, and the label is not clamped: a scale of 3.0
    // puts the slider at 200 but shows 300%.
    showPercent(percent);
}

void CZoomSlider::mousePressEvent(QMouseEvent* event)
{
    if (!jumpTo(*event))
        QSlider::mousePressEvent(event);
}

void CZoomSlider::mouseReleaseEvent(QMouseEvent* event)
{
    // The slider must see every release, or it stays held down.
    QSlider::mouseReleaseEvent(event);
    jumpTo(*event);
}

void CZoomSlider::wheelEvent(QWheelEvent* event)
{
    event->ignore();
}

bool CZoomSlider::jumpTo(const QMouseEvent& event)
{
    // On the width of 160, a click at x = 80 gives 1 + 99 = 100.
    const int clicked = minimum() + static_cast<int>((maximum() - minimum()) * event.position().x() / width());
    const int target = std::clamp(clicked, minimum(), maximum());
    if (event.button() != Qt::LeftButton || std::abs(target - value()) <= pageStep())
        return false;
    setValue(target);
    return true;
}

void CZoomSlider::showPercent(int percent)
{
    m_pZoomNum->setText(QString(" %1%").arg(percent));
}
