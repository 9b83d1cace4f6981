#pragma once

#include <QTimer>

class QPainter;
class QRect;
class QWidget;

/// The turning wheel and the line of text that a view draws over its picture while the user waits.
/// While it runs it repaints the view at every step; the view's `paintEvent` calls `paintBar`.
class CWaitOverlay
{
public:
    explicit CWaitOverlay(QWidget* view);

    /// Starts, or starts again, from the first frame.
    void start();
    void stop();
    [[nodiscard]] bool isActive() const { return m_timer.isActive(); }

    /// Draws the bar, centred, at four fifths of the view's height.
    void paintBar(QPainter& painter, const QString& text) const;
    /// Darkens the picture that lies in `area`.
    static void paintVeil(QPainter& painter, const QRect& area);

private:
    QWidget* m_pView;
    QTimer m_timer;
    int m_iFrame = 0;
};
