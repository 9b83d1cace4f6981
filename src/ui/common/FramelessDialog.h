#pragma once

#include <QDialog>
#include <QPixmap>

/// A window without a frame that takes its size and outline from a background picture, and that is moved by
/// dragging that background with the left button.
class CFramelessDialog : public QDialog
{
    Q_OBJECT

public:
    /// `background` is named as `resources::pixmap` takes it.
    CFramelessDialog(QWidget* parent, const QString& objectName, const QString& background);

    void setBackground(const QString& background);
    /// Opens in the middle of its parent's window, unless its owner or the user has put it elsewhere.
    void setVisible(bool visible) override;

protected:
    /// The window stays where it is until the next press on the background.
    void endDrag() { m_bPressed = false; }

    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    QPixmap m_background;
    QPoint m_ptPressPos;
    bool m_bPressed = false;
};
