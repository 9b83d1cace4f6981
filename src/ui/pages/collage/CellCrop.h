#pragma once

#include <QRect>

/// The geometry of the cell navigator: a photo fitted into a small window, zoomed about its middle, and a frame of
/// fixed shape over it. Everything but `crop` is in the window's pixels.
class CCellCrop
{
public:
    enum class EHandle { None, Move, TopLeft, TopRight, BottomLeft, BottomRight, Left, Right, Top, Bottom };

    CCellCrop() = default;
    /// `crop` is in the photo's pixels.
    CCellCrop(QSize photo, const QRect& crop, double zoom);

    [[nodiscard]] QSize bounds() const { return m_bounds; }
    [[nodiscard]] double zoom() const { return m_dZoom; }
    /// Where the whole photo lies; when zoomed, it overflows the window.
    [[nodiscard]] QRect previewRect() const;
    /// The frame, with the drag in progress.
    [[nodiscard]] QRect frame() const { return m_frame; }
    /// The part of the photo under the frame. Never empty, never beyond the photo.
    [[nodiscard]] QRect crop() const;

    /// The frame stays where it is, and so holds less of the photo.
    void setZoom(double zoom);
    /// The photo makes a quarter turn; the frame keeps its shape and goes to the middle.
    void turn();
    /// The frame follows the part of the photo that it held.
    void mirror(bool horizontal);

    [[nodiscard]] EHandle handleAt(QPoint position) const;
    [[nodiscard]] EHandle heldHandle() const { return m_handle; }
    void press(QPoint position);
    void dragTo(QPoint position);
    void release() { m_handle = EHandle::None; }

private:
    [[nodiscard]] QRect resizedBy(QPoint offset) const;
    /// Photo pixels to one of the window.
    [[nodiscard]] double photoScale() const;

    QSize m_photo{1, 1};
    QSize m_bounds{1, 1};
    QSize m_preview{1, 1};
    double m_dZoom = 1;
    double m_dAspect = 1;
    QRect m_frame;

    EHandle m_handle = EHandle::None;
    QPoint m_pressPosition;
    QRect m_frameAtPress;
};
