#pragma once

#include <QPixmap>
#include <QPolygonF>
#include <QWidget>

class CCurvePoints;

/// The tone-curve editor that the adjustment panels embed. It shows and edits control points; the
/// engine makes the tone table from them. GUI thread only.
class CCurveWidget : public QWidget
{
    Q_OBJECT

public:
    static constexpr int kSide = 166;

    explicit CCurveWidget(QWidget* parent = nullptr);

    /// The control points in widget pixels, in ascending x.
    QPolygonF points() const;
    /// Loads control points followed by one point that gives their scale. An empty list changes
    /// nothing. Ends a drag and emits nothing.
    void setPoints(QPolygonF points);
    /// Returns to the identity curve. Ends a drag and emits nothing.
    void rsetPoints();
    void setCurveEnabled(bool enabled);

signals:
    /// `record` is false for each step of an edit and true when the mouse button is released.
    void curveChanged(bool record);

protected:
    void mouseMoveEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    CCurvePoints* m_pEditor = nullptr;
    QPixmap m_background;
    QPoint m_hover;
};
