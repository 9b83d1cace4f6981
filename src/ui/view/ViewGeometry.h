#pragma once

#include <QPoint>
#include <QRectF>

/// Which part of the working picture a view shows, and where.
///
/// The *region* is the visible part of the picture, in its own pixels. The *canvas* is the area of the view that the
/// picture occupies, in view pixels but measured along the picture's axes. *Shown* sizes are along the screen's axes.
struct SViewGeometry
{
    /// The working picture, unturned; while a crop is applied, the crop.
    int m_iImgWidth = 0;
    int m_iImgHeight = 0;
    /// The view for which all this was last worked out. The widget may differ by a pixel, which is not worth a refit.
    int m_iViewWidth = -1;
    int m_iViewHeight = -1;
    /// Degrees counter-clockwise: 0, 90, 180 or 270.
    int m_iRotateAngle = 0;
    /// View pixels to one pixel of the picture.
    double m_dScale = 1.0;

    /// A pan can move the region partly off the picture.
    QRectF m_rcRoi;
    QSizeF m_canvas{0, 0};
    /// How much of the canvas the last preview still covers.
    QSizeF m_covered{0, 0};
    /// The scaled picture is larger than the view.
    bool m_bPartShown = false;
    /// The pan since the last zoom, in view pixels.
    QPoint m_ptDragTotal;

    bool isSideways() const { return m_iRotateAngle == 90 || m_iRotateAngle == 270; }
    /// From the picture's axes to the screen's, or back.
    QSizeF turned(const QSizeF& size) const { return isSideways() ? size.transposed() : size; }
    QSizeF shownCanvas() const { return turned(m_canvas); }
    /// Where the top-left corner of the centred canvas lies in the view.
    QPoint canvasOrigin() const;

    /// The largest scale, up to 1, at which the whole picture is visible.
    double fitScale() const;
    /// Centres the region on the picture at a new scale.
    void computeZoomRoi(double scale);
    /// Takes a picture of a new size and fits it into the view, in whole pixels.
    void fitPicture(const QSize& size);

    /// Moves the picture by as much of `step` as is allowed, and returns that.
    QPoint pan(const QPoint& step);
    /// The part of the region that lies on the picture.
    QRectF requestRoi() const;
    /// Where `requestRoi()` belongs on the canvas, along the screen's axes.
    QRectF requestPlace() const;
    /// The pixels of the picture under a rectangle of the view, limited to the picture. An edge on that of the shown
    /// picture means its very last pixel, whatever the scale.
    QRect pictureRectOf(const QRect& viewRect) const;
    /// What a crop frame at a ratio cuts out of the picture. It may be a few view pixels smaller than the frame, to be
    /// as near to the ratio as whole pixels come. With a ratio of 0 it is what `pictureRectOf` gives.
    QRect cropOf(const QRect& frame, double ratio) const;

private:
    int panAlong(Qt::Orientation direction, int step);
};
