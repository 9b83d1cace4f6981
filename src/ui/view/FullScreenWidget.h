#pragma once

#include "ui/view/PictureWindow.h"

#include <QImage>

/// Shows one picture alone on a black screen.
class CFullScreenWidget : public CPictureWindow
{
    Q_OBJECT

public:
    explicit CFullScreenWidget(QWidget* parent);

    /// Also shows the window.
    void setFullScreenImage(const QImage& picture);

public slots:
    void onQuitFullScreen();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QImage m_picture;
    /// The picture at the size it was last drawn.
    QImage m_scaled;
};
