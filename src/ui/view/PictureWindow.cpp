/*
 * Gives picture windows their common behaviour: a close button that keeps to the corner, Escape to
 * close, scaling to device pixels and going full screen. The button and Escape both go through
 * close(), so a subclass can catch either in closeEvent().
 */
#include "ui/view/PictureWindow.h"

#include "ui/common/PictureButton.h"

#include <QKeyEvent>
#include <QScreen>

CPictureWindow::CPictureWindow(QWidget* parent, const QString& objectName, const QString& closePicture)
    : QWidget(parent, Qt::Window | Qt::FramelessWindowHint),
      m_pQuitButton(
          new CPictureButton(this, "quitFullScreenBtn", tr("Close"), SButtonPictures::of(closePicture, {"", "_hover"})))
{
    setObjectName(objectName);
    setCursor(Qt::ArrowCursor);
    connect(m_pQuitButton, &QPushButton::clicked, this, &QWidget::close);
}

QImage CPictureWindow::scaledForScreen(const QImage& picture, const QSize& size) const
{
    if (picture.isNull())
        return {};
    // At a ratio of 1.5, a size of 200 by 100 yields 300 by 150 pixels. The aspect is the caller's
    // affair. Setting the ratio on the copy makes it draw at 200 by 100 again.
    QImage scaled = picture.scaled(size * devicePixelRatioF(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    scaled.setDevicePixelRatio(devicePixelRatioF());
    return scaled;
}

void CPictureWindow::fillScreen()
{
    // A window already showing stays on the monitor it is on.
    if (isHidden() && parentWidget()) {
        // A window manager looks where the window is. One that is full screen stays on its monitor.
        setWindowState(Qt::WindowNoState);
        setScreen(parentWidget()->screen());
        move(screen()->geometry().topLeft());
    }
    showFullScreen();
}

void CPictureWindow::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        close();
}

void CPictureWindow::resizeEvent(QResizeEvent*)
{
    // A subclass that overrides resizeEvent() must call this one, or the button stays behind.
    m_pQuitButton->move(width() - m_pQuitButton->width(), 0);
}
