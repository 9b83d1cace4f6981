/*
 * Maps a crop of a photo to a frame that the user drags in a small window, and back. Fitting the
 * photo into the window gives the bounds, and the zoom sizes a preview centred on them; the frame
 * is kept in the coordinates of the bounds. A press picks a handle and remembers the frame, and
 * drags then compute a new frame from that memory. The aspect ratio is set at construction and
 * steers resizing and turning.
 */
#include "ui/pages/collage/CellCrop.h"

#include <algorithm>

namespace {

constexpr QSize kWindow(148, 133);
constexpr QSize kOnePixel(1, 1);
constexpr int kGrip = 5;
constexpr int kSmallestSide = 20;

// A 4000x3000 photo becomes 148x111 in the 148x133 window; the minimum keeps a very thin one from
// losing a side.
QSize fitted(QSize size, QSize room)
{
    return size.scaled(room, Qt::KeepAspectRatio).expandedTo(kOnePixel);
}

QSize truncatedProduct(QSize size, double factor)
{
    return {int(size.width() * factor), int(size.height() * factor)};
}

/// Pushes `rect` into `room`, and cuts it only where it is too large.
QRect keptInside(const QRect& rect, QSize room)
{
    // A size no larger than the room keeps the upper limits of the clamps from falling below 0.
    const QSize size = rect.size().expandedTo(kOnePixel).boundedTo(room);
    return {
        {std::clamp(rect.x(), 0, room.width() - size.width()), std::clamp(rect.y(), 0, room.height() - size.height())},
        size};
}

QRect scaled(const QRect& rect, double factor)
{
    return {rect.topLeft() * factor, rect.size() * factor};
}

} // namespace

CCellCrop::CCellCrop(QSize photo, const QRect& crop, double zoom)
    : m_photo(photo.expandedTo(kOnePixel)), m_bounds(fitted(m_photo, kWindow)),
      m_preview(truncatedProduct(m_bounds, zoom)), m_dZoom(zoom)
{
    const QRect frame = scaled(crop, 1 / photoScale()).translated(previewRect().topLeft());
    // Taken before the frame is cut to the bounds, so that cutting does not alter the ratio.
    m_dAspect = double(std::max(1, frame.width())) / std::max(1, frame.height());
    m_frame = keptInside(frame, m_bounds);
}

double CCellCrop::photoScale() const
{
    // Photo pixels per frame pixel: 4000 / 148 is about 27 at zoom 1, and half that at zoom 2.
    return double(m_photo.width()) / m_bounds.width() / m_dZoom;
}

QRect CCellCrop::previewRect() const
{
    // Negative when the preview is larger than the bounds: with bounds of 148x111, zoom 2 puts its
    // corner at (-74, -55).
    const QSize spare = m_bounds - m_preview;
    return {{spare.width() / 2, spare.height() / 2}, m_preview};
}

QRect CCellCrop::crop() const
{
    return keptInside(scaled(m_frame.translated(-previewRect().topLeft()), photoScale()), m_photo);
}

void CCellCrop::setZoom(double zoom)
{
    m_dZoom = zoom;
    m_preview = fitted(m_photo, truncatedProduct(m_bounds, zoom));
}

void CCellCrop::turn()
{
    m_photo.transpose();
    m_bounds = fitted(m_photo, kWindow);
    QSize size = m_frame.size();
    // Bounds of 99x133 shrink a 148x111 frame to 99x74, which keeps its ratio.
    if (size.width() > m_bounds.width())
        size = {m_bounds.width(), int(m_bounds.width() / m_dAspect)};
    if (size.height() > m_bounds.height())
        size = {int(m_bounds.height() * m_dAspect), m_bounds.height()};
    const QSize spare = m_bounds - size;
    m_frame = keptInside({{spare.width() / 2, spare.height() / 2}, size}, m_bounds);
    setZoom(m_dZoom);
}

void CCellCrop::mirror(bool horizontal)
{
    if (horizontal)
        m_frame.moveLeft(m_bounds.width() - m_frame.x() - m_frame.width());
    else
        m_frame.moveTop(m_bounds.height() - m_frame.y() - m_frame.height());
    setZoom(m_dZoom);
}

CCellCrop::EHandle CCellCrop::handleAt(QPoint position) const
{
    using enum EHandle;
    const int fromLeft = position.x() - m_frame.x();
    const int fromTop = position.y() - m_frame.y();
    const int fromRight = m_frame.width() - fromLeft;
    const int fromBottom = m_frame.height() - fromTop;
    // Distances are negative outside the frame, where the grip still reaches 5 pixels.
    if (std::min({fromLeft, fromTop, fromRight, fromBottom}) < -kGrip)
        return None;

    const bool left = fromLeft <= kGrip;
    if (left || fromRight <= kGrip) {
        if (fromTop <= kGrip)
            return left ? TopLeft : TopRight;
        if (fromBottom <= kGrip)
            return left ? BottomLeft : BottomRight;
        return left ? Left : Right;
    }
    return std::abs(fromTop) < kGrip ? Top : std::abs(fromBottom) < kGrip ? Bottom : Move;
}

void CCellCrop::press(QPoint position)
{
    m_handle = handleAt(position);
    m_pressPosition = position;
    // Drags measure from this copy, so rounding does not pile up from one move to the next.
    m_frameAtPress = m_frame;
}

void CCellCrop::dragTo(QPoint position)
{
    if (m_handle == EHandle::None)
        return;
    const QPoint offset = position - m_pressPosition;
    m_frame = keptInside(m_handle == EHandle::Move ? m_frameAtPress.translated(offset) : resizedBy(offset), m_bounds);
}

QRect CCellCrop::resizedBy(QPoint offset) const
{
    using enum EHandle;
    const QRect& start = m_frameAtPress;
    // Growth goes away from a fixed corner: dragging Left or Top holds the bottom right one still.
    const bool movesTopLeft = m_handle == TopLeft || m_handle == Left || m_handle == Top;
    const bool movesLeft = movesTopLeft || m_handle == BottomLeft;
    const bool movesTop = movesTopLeft || m_handle == TopRight;

    QSize growth;
    const auto widenBy = [&](int pixels) { growth = {pixels, int(pixels / m_dAspect)}; };
    const auto heightenBy = [&](int pixels) { growth = {int(pixels * m_dAspect), pixels}; };

    const bool steepDiagonal =
        (m_handle == TopLeft || m_handle == BottomRight) && std::abs(offset.y()) >= std::abs(offset.x());
    if (steepDiagonal || m_handle == Top || m_handle == Bottom)
        heightenBy(movesTop ? -offset.y() : offset.y());
    else
        widenBy(movesLeft ? -offset.x() : offset.x());

    // Stops growth at the bounds. A 60x40 frame at (40, 30) in 148x111, widened by 60, has room
    // for 48 and ends as 108x72.
    if (const int room = movesLeft ? start.x() : m_bounds.width() - start.right() - 1; growth.width() >= room)
        widenBy(room);
    if (const int room = movesTop ? start.y() : m_bounds.height() - start.bottom() - 1; growth.height() >= room)
        heightenBy(room);
    // A frame that is already too thin only stops shrinking: growing could take it beyond the window.
    if (const int least = std::min(0, kSmallestSide - start.width()); growth.width() < least)
        widenBy(least);
    // Both limits apply in turn: a 60x40 frame narrowed by 50 is held first to a change of
    // -40x-26, then to -30x-20, which leaves 30x20.
    if (const int least = std::min(0, kSmallestSide - start.height()); growth.height() < least)
        heightenBy(least);

    return {start.topLeft() - QPoint(movesLeft ? growth.width() : 0, movesTop ? growth.height() : 0),
            start.size() + growth};
}
