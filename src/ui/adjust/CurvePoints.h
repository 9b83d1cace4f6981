#pragma once

#include <QObject>
#include <QPolygonF>
#include <QSizeF>

class QMouseEvent;
class QPainter;
class QWidget;

/// The control points of a tone curve, edited with the mouse on the widget that it watches.
///
/// Points are in widget pixels, y downwards, in ascending x and never two in one column. The first
/// is held in the bottom-left corner and the last on the right edge. GUI thread only.
class CCurvePoints : public QObject
{
    Q_OBJECT

public:
    enum PointShape { CircleShape, RectangleShape };

    static constexpr int kSampleCount = 1024;

    /// Becomes a child and the event filter of `widget`, whose present size is the curve's box.
    CCurvePoints(QWidget* widget, PointShape shape);

    QPolygonF points() const { return m_points; }
    /// Takes the points as fractions of the box and ends a drag. Emits nothing.
    void setPoints(const QPolygonF& fractions);

    /// Fills `samples[0..kSampleCount)` with the natural cubic spline through `points`, kept in the box.
    void ptDrawCurve(const QPolygonF& points, double* samples) const;
    void paintPoints(QPainter& painter) const;

    bool eventFilter(QObject* watched, QEvent* event) override;

public slots:
    /// A disabled editor ignores the mouse and is still painted.
    void setEnabled(bool enabled);
    void setDisabled(bool disabled) { setEnabled(!disabled); }

signals:
    /// `record` is false for each step of an edit and true when the mouse button is released.
    void pointsChanged(bool record);

private:
    static constexpr int kNoPoint = -1;

    bool press(const QMouseEvent& event);
    void placePoint(QPointF position);
    void movePoint(int index, QPointF position);
    bool pullsNewPoint(int index, QPointF position) const;
    void mergeDraggedPoint();
    void firePointChange();

    int pointAt(QPointF position) const;
    bool isEndPoint(int index) const;
    QPointF clamped(QPointF point) const;

    QWidget* m_pWidget;
    QSizeF m_box;
    PointShape m_shape;
    QPolygonF m_points;
    int m_currentIndex = kNoPoint;
    bool m_enabled = true;
};
