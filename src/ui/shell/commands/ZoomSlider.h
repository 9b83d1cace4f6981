#pragma once

#include <QSlider>

class QLabel;

/// The status bar's zoom, in per cent. A click far from the handle jumps there, and the wheel does nothing.
class CZoomSlider : public QSlider
{
    Q_OBJECT

public:
    explicit CZoomSlider(QWidget* parent = nullptr);

    /// Shows a scale (1.0 is 100 %) without emitting `valueChanged`.
    void showScale(double scale);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    bool jumpTo(const QMouseEvent& event);
    void showPercent(int percent);

    QLabel* m_pZoomNum;
};
