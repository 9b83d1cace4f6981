#pragma once

#include <QWidget>

class QPushButton;

/// A frameless window for looking at pictures, closed by Escape or by the button in its top-right corner.
class CPictureWindow : public QWidget
{
    Q_OBJECT

protected:
    /// `closePicture` is the button's picture without ".png"; it has a "_hover" twin.
    CPictureWindow(QWidget* parent, const QString& objectName, const QString& closePicture);

    /// A copy of `picture` that has one pixel for each of the screen's in a rectangle of `size`.
    QImage scaledForScreen(const QImage& picture, const QSize& size) const;

    /// Shows the window full screen, on the monitor that its owner is on.
    void fillScreen();

    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    QPushButton* m_pQuitButton;
};
