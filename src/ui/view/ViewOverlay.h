#pragma once

class QPainter;
class QPoint;

/// Something that a tool page draws over the picture and lets the user drag, such as the tilt-shift band.
/// The view calls the pointer and paint hooks only while `isShown()`, and the crop frame comes first.
/// Positions are in view pixels; the overlay sets the view's cursor itself.
class IViewOverlay
{
public:
    virtual ~IViewOverlay() = default;

    virtual bool isShown() const = 0;
    /// Goes away without sending anything, as when the picture is turned.
    virtual void hide() = 0;
    /// The view has a new picture or a new page.
    virtual void reset() = 0;

    virtual void hover(const QPoint& position) = 0;
    /// True when the press took hold of something.
    virtual bool press(const QPoint& position) = 0;
    /// Every movement with a button held, whether or not the press took hold.
    virtual void drag(const QPoint& position, const QPoint& pressPosition) = 0;
    virtual void release() = 0;
    virtual void paint(QPainter& painter) = 0;
};
