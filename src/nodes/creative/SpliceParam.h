#pragma once

#include <QImage>
#include <QRect>
#include <QRectF>

namespace ZOR {

/// One element of a collage. Element 0 of a list is the canvas; the others are its cells, the topmost first.
/// Copies share their pictures, so a list passes between threads by value.
struct spliceParam
{
    /// The cell's photo or placeholder. The canvas's own is not drawn.
    QImage m_image;
    /// Canvas only: the backdrop, drawn unscaled at the origin.
    QImage m_texture;
    /// The cell's position in the list; 0 stands for no cell.
    int m_iImageID = 1;
    /// The set of edge pieces drawn around the photo; 0 for none.
    int m_iFrame = 1;
    /// Canvas only: 1 black, 2 grey, 3 olive, anything else white.
    int m_iBackColor = 0;
    /// Degrees clockwise about the centre of m_rect.
    int m_iRotation = 0;
    /// In canvas pixels.
    QRectF m_rect;
    /// The part of m_image that the cell shows while m_bCropped is set.
    QRect m_cropRect{QPoint(0, 0), QPoint(0, 0)};
    /// The cell takes a photo; otherwise it is a fixed decoration and gets no frame.
    bool m_bDrop = false;
    /// Marks the canvas.
    bool m_bBackground = false;
    bool m_bCropped = false;
    bool m_bHasPhoto = false;
    /// The navigator's zoom, 1 to 2. The crop rectangle already reflects it.
    double m_dZoom = 1.0;
};

} // namespace ZOR
