/*
 * Paints one picture centred on black, as large as the margins allow, and keeps the scaled copy
 * until the picture or the size needed changes.
 */
#include "ui/view/FullScreenWidget.h"

#include <QPainter>

namespace {

constexpr QMargins kMargins(30, 30, 30, 30);

} // namespace

CFullScreenWidget::CFullScreenWidget(QWidget* parent)
    : CPictureWindow(parent, "FullScreenWidget", "Other/fullScreen_close")
{
    setWindowTitle(tr("Full screen"));
    resize(590, 524);
}

void CFullScreenWidget::setFullScreenImage(const QImage& picture)
{
    m_picture = picture;
    // paintEvent() compares sizes only, so without this a new picture of the same size would show
    // the old copy.
    m_scaled = {};
    update();
    fillScreen();
}

void CFullScreenWidget::onQuitFullScreen()
{
    close();
}

void CFullScreenWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), Qt::black);
    if (m_picture.isNull())
        return;
    const QSize shown = m_picture.size().scaled(size().shrunkBy(kMargins), Qt::KeepAspectRatio);
    // The copy is measured in device pixels: 1000 shown at a ratio of 1.5 needs 1500.
    if (m_scaled.size() != shown * devicePixelRatioF())
        m_scaled = scaledForScreen(m_picture, shown);
    painter.drawImage((width() - shown.width()) / 2, (height() - shown.height()) / 2, m_scaled);
}
