#pragma once

#include <QRect>

class QPainter;

/// The rectangle that the user drags over the picture to choose a crop. Everything is in view pixels.
class CCropFrame
{
public:
    /// Lays the frame over a picture drawn at `origin`: over all of it, or as much as the ratio allows.
    void lay(const QPoint& origin, const QSizeF& shownCanvas, const QSize& view);
    void clear();

    /// Width over height, or 0 for a free frame. It shows at the next `lay`.
    void setRatio(double ratio) { m_dRatio = ratio; }
    double ratio() const { return m_dRatio; }
    /// The frame as of the last release.
    QRect rect() const { return m_frame; }

    Qt::CursorShape cursorAt(const QPoint& position) const;
    /// Whether a corner, an edge or the inside is under `position`.
    bool reaches(const QPoint& position) const { return zoneAt(position).hit; }
    /// Takes hold of whichever that is.
    void grab(const QPoint& position);
    bool isGrabbed() const { return m_bGrabbed; }
    /// `offset` is the pointer's whole way since the grab.
    void drag(const QPoint& offset);
    void release();

    /// Draws the frame, and darkens the rest of a picture of `pictureSize`.
    void paint(QPainter& painter, const QSize& pictureSize) const;

private:
    struct SZone
    {
        bool hit = false;
        /// None for the inside.
        Qt::Edges edges;
    };

    SZone zoneAt(const QPoint& position) const;
    QRect picture() const;
    QRect dragged() const;
    QPoint limitMove(const QPoint& offset) const;
    QPoint limitFreeResize(const QPoint& offset) const;
    QPoint limitResizeAtRatio(const QPoint& offset) const;
    /// The edges that the drag moves: at a fixed ratio an edge takes a neighbour along.
    Qt::Edges movingEdges() const;

    QRect m_frame;
    QPoint m_ptOrigin;
    QSizeF m_shownCanvas;
    double m_dRatio = 0;
    bool m_bGrabbed = false;
    Qt::Edges m_grabbedEdges;
    QPoint m_ptOffset;
};
