#pragma once

#include <QWidget>

class QLabel;

/// A title bar for a frameless window: dragging it moves the window, and a press on its right end closes it.
/// No window of the program has one.
class CTitleBar : public QWidget
{
    Q_OBJECT

public:
    CTitleBar(QWidget* window, const QString& title);

    void setTitleBarName(const QString& title);
    void setCloseBtVisible(bool visible);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    QLabel* m_pTitleLabel;
    QLabel* m_pCloseButton;
    QPoint m_ptDragOffset;
    bool m_bDragging = false;
};
