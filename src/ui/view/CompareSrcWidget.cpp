/*
 * Lays two pictures out on either side of a fixed divider and paints them from copies scaled
 * beforehand. A new pair of pictures or a new window size leads to arrange(), which fits each side
 * into its half, makes the scaled copy, places the badges and asks for a repaint. paintEvent()
 * only draws what arrange() has stored, so a change to a picture shows only after arrange() has
 * run again.
 */
#include "ui/view/CompareSrcWidget.h"

#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QLabel>
#include <QPainter>

namespace {

constexpr int kLeftMargin = 21;
constexpr int kRightMargin = 19;
constexpr int kDividerWidth = 3;
constexpr QColor kDividerColour{28, 28, 28};

} // namespace

CCompareSrcWidget::CCompareSrcWidget(QWidget* parent) : CPictureWindow(parent, "CompareSrc", "Other/compare_close")
{
    setWindowTitle(tr("Before and after"));
    m_before.badge = resources::pictureLabel(this, "lblpreInfo", "ToolBar/afterModify.png", tr("Before"));
    m_after.badge = resources::pictureLabel(this, "lblAfterInfo", "ToolBar/preModify.png", tr("After"));
    resize(685, 548);
}

void CCompareSrcWidget::setCompareImage(const QImage& before, const QImage& after)
{
    m_before.picture = before;
    m_after.picture = after;
    arrange();
}

void CCompareSrcWidget::compare(const QImage& before, const QImage& after)
{
    // Should the full-screen size come later than this call, resizeEvent() lays the new pictures
    // out again.
    fillScreen();
    setCompareImage(before, after);
}

void CCompareSrcWidget::onUpdateCompareImage()
{
    update();
}

void CCompareSrcWidget::onCancelFullSrc()
{
    // hide() raises no close event, so cancelFullSrc() is not emitted on this path.
    hide();
}

void CCompareSrcWidget::arrange()
{
    // At the initial 685 by 548 each half is (685 - 21 - 3 - 19) / 2 = 321 wide.
    const QSize pane((width() - kLeftMargin - kDividerWidth - kRightMargin) / 2, height());
    for (SSide* side : {&m_before, &m_after}) {
        QSize size = side->picture.deviceIndependentSize().toSize();
        // Only a picture that overruns the pane is scaled: 1000 by 500 becomes 321 by 160, while
        // 200 by 100 stays as it is.
        if (size.boundedTo(pane) != size)
            size.scale(pane, Qt::KeepAspectRatio);
        side->scaled = scaledForScreen(side->picture, size);
        side->place = QRect(QPoint(0, (pane.height() - size.height()) / 2), size);
    }

    // Both pictures and their badges keep to the divider.
    const int divider = kLeftMargin + pane.width();
    // With panes of 321 the divider covers columns 342 to 344, so the left picture ends at 341 and
    // the right one starts at 345.
    m_before.place.moveRight(divider - 1);
    m_after.place.moveLeft(divider + kDividerWidth);
    const QSize badge = m_before.badge->size();
    m_before.badge->move(divider - badge.width(), m_before.place.bottom() + 1 - badge.height());
    m_after.badge->move(m_after.place.left(), m_after.place.bottom() + 1 - badge.height());
    update();
}

void CCompareSrcWidget::resizeEvent(QResizeEvent* event)
{
    // The base class keeps the close button in its corner.
    CPictureWindow::resizeEvent(event);
    arrange();
}

void CCompareSrcWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), theme::kCanvas);
    painter.fillRect(m_before.place.right() + 1, m_before.place.top(), kDividerWidth, m_before.place.height(),
                     kDividerColour);
    for (const SSide* side : {&m_before, &m_after})
        painter.drawImage(side->place.topLeft(), side->scaled);
}

void CCompareSrcWidget::closeEvent(QCloseEvent*)
{
    // Hidden first, so that whoever receives the signal finds the window already gone.
    hide();
    emit cancelFullSrc();
}
