/*
 * Keeps a crop rectangle over a picture and turns pointer movement into moves and resizes of it.
 * lay() sets the picture's place and the first frame; then grab() notes which edges are held,
 * drag() turns the pointer's way into a limited offset, and release() makes the result permanent.
 * Until the release m_frame stays as it was and only m_ptOffset changes, so dragged() can work out
 * the present frame at any moment for painting. At a fixed ratio two adjoining edges move together
 * and the opposite corner stays put.
 */
#include "ui/view/CropFrame.h"

#include <QPainter>

#include <algorithm>

namespace {

constexpr int kReach = 5;
// Binds resizing only; lay() may set a smaller frame on a small picture.
constexpr int kMinimumSide = 60;
constexpr int kMarkLength = 20;
constexpr int kMarkThickness = 3;

// Rounds towards zero, for negative growth too: -63.3 becomes -63.
int truncated(double value)
{
    return static_cast<int>(value);
}

// QRect's own right() and bottom() name the last pixel inside.
int rightOf(const QRect& rect)
{
    // One past the last pixel: x 10 and width 100 give 110, where right() gives 109.
    return rect.x() + rect.width();
}

int bottomOf(const QRect& rect)
{
    return rect.y() + rect.height();
}

void paintThirds(QPainter& painter, const QRect& frame, int inset)
{
    painter.setPen(QPen(Qt::white, 1, Qt::DotLine));
    for (const int third : {1, 2}) {
        const int x = frame.x() + third * frame.width() / 3;
        const int y = frame.y() + third * frame.height() / 3;
        painter.drawLine(x, frame.y() + inset, x, bottomOf(frame) - inset);
        painter.drawLine(frame.x() + inset, y, rightOf(frame) - inset, y);
    }
}

void paintCornerMarks(QPainter& painter, const QRect& frame)
{
    // An L with its corner at the origin, drawn for the top-left corner of the frame.
    static const QPolygon kMark({{0, 0},
                                 {kMarkLength, 0},
                                 {kMarkLength, kMarkThickness},
                                 {kMarkThickness, kMarkThickness},
                                 {kMarkThickness, kMarkLength},
                                 {0, kMarkLength}});
    painter.setPen(QPen(Qt::white, 1));
    painter.setBrush(Qt::white);
    for (const int across : {1, -1}) {
        for (const int down : {1, -1}) {
            // A factor of -1 mirrors the L, so that its arms point into the frame from each
            // corner: on the right, x 20 lands 20 pixels left of the edge.
            const QTransform toCorner(across, 0, 0, down, across > 0 ? frame.x() : rightOf(frame),
                                      down > 0 ? frame.y() : bottomOf(frame));
            painter.drawPolygon(toCorner.map(kMark));
        }
    }
}

} // namespace

void CCropFrame::lay(const QPoint& origin, const QSizeF& shownCanvas, const QSize& view)
{
    m_ptOrigin = origin;
    m_shownCanvas = shownCanvas;
    const QRect bounds = picture();
    // A free frame covers just the part of the picture that is in view.
    if (m_dRatio == 0) {
        m_frame = bounds.intersected(QRect(QPoint(), view));
        return;
    }
    QSize size = bounds.size();
    // The side that is too long for the ratio is shortened. In a picture of 300 by 200, ratio 1
    // gives 200 by 200 and ratio 2 gives 300 by 150.
    if (size.width() >= size.height() * m_dRatio)
        size.setWidth(truncated(size.height() * m_dRatio));
    else
        size.setHeight(truncated(size.width() / m_dRatio));
    size = size.expandedTo({1, 1});
    // Centred in whole pixels, a frame as long as the picture could still lie one beside it.
    const auto place = [](int length, int start, int whole, int room) {
        // A side as long as the picture's starts exactly where the picture does; a shorter one is
        // centred in the view.
        return length == whole ? start : (room - length) / 2;
    };
    m_frame = QRect(QPoint(place(size.width(), bounds.x(), bounds.width(), view.width()),
                           place(size.height(), bounds.y(), bounds.height(), view.height())),
                    size);
}

void CCropFrame::clear()
{
    // The ratio survives; a caller that wants a free frame again must also call setRatio(0).
    m_frame = {};
    m_bGrabbed = false;
    m_ptOffset = {};
}

QRect CCropFrame::picture() const
{
    // Zoomed out, a tiny picture is less than a view pixel long.
    const QSize size(truncated(m_shownCanvas.width()), truncated(m_shownCanvas.height()));
    return {m_ptOrigin, size.expandedTo({1, 1})};
}

CCropFrame::SZone CCropFrame::zoneAt(const QPoint& position) const
{
    // The margins are lopsided because contains() counts the last pixel: for a frame from 100 to
    // 200 this accepts 95 to 205, five pixels either way.
    if (!m_frame.adjusted(-kReach, -kReach, kReach + 1, kReach + 1).contains(position))
        return {};
    const int toLeft = std::abs(position.x() - m_frame.x());
    const int toRight = std::abs(position.x() - rightOf(m_frame));
    const int toTop = std::abs(position.y() - m_frame.y());
    const int toBottom = std::abs(position.y() - bottomOf(m_frame));

    Qt::Edges edges;
    // In a frame so narrow that both sides are within reach, the left edge wins, as the top edge
    // does below.
    if (std::min(toLeft, toRight) <= kReach)
        edges = toLeft <= kReach ? Qt::LeftEdge : Qt::RightEdge;
    // Next to a side edge the top and bottom reach a pixel further, which makes the corners a
    // little easier to hit. Five pixels from the top is a corner there, but counts as the inside
    // along the middle.
    const int verticalReach = edges ? kReach : kReach - 1;
    if (std::min(toTop, toBottom) <= verticalReach)
        edges |= toTop <= verticalReach ? Qt::TopEdge : Qt::BottomEdge;
    return {true, edges};
}

Qt::CursorShape CCropFrame::cursorAt(const QPoint& position) const
{
    const auto [hit, edges] = zoneAt(position);
    if (!hit)
        return Qt::ArrowCursor;
    const bool across = edges & (Qt::LeftEdge | Qt::RightEdge);
    const bool down = edges & (Qt::TopEdge | Qt::BottomEdge);
    // Top-left and bottom-right share one diagonal: there both flags are set or neither is.
    if (across && down)
        return edges.testFlag(Qt::LeftEdge) == edges.testFlag(Qt::TopEdge) ? Qt::SizeFDiagCursor : Qt::SizeBDiagCursor;
    if (across || down)
        return across ? Qt::SizeHorCursor : Qt::SizeVerCursor;
    return Qt::OpenHandCursor;
}

void CCropFrame::grab(const QPoint& position)
{
    const SZone zone = zoneAt(position);
    // A miss leaves nothing grabbed, and drag() then does nothing.
    m_bGrabbed = zone.hit;
    m_grabbedEdges = zone.edges;
    m_ptOffset = {};
}

Qt::Edges CCropFrame::movingEdges() const
{
    // The left or top edge moves the top-left corner, the right or bottom edge the bottom-right
    // one. A grabbed corner is returned unchanged.
    if (m_dRatio != 0 && (m_grabbedEdges == Qt::LeftEdge || m_grabbedEdges == Qt::TopEdge))
        return Qt::LeftEdge | Qt::TopEdge;
    if (m_dRatio != 0 && (m_grabbedEdges == Qt::RightEdge || m_grabbedEdges == Qt::BottomEdge))
        return Qt::RightEdge | Qt::BottomEdge;
    return m_grabbedEdges;
}

void CCropFrame::drag(const QPoint& offset)
{
    // Zoomed far out, the frame is held at one pixel although the picture is smaller than that;
    // there is nothing to drag then.
    if (!m_bGrabbed || (m_shownCanvas.width() < m_frame.width() && m_shownCanvas.height() < m_frame.height()))
        return;
    // The offset replaces the last one, since it is measured from the grab and m_frame has not
    // moved meanwhile.
    if (!m_grabbedEdges)
        m_ptOffset = limitMove(offset);
    else
        m_ptOffset = m_dRatio == 0 ? limitFreeResize(offset) : limitResizeAtRatio(offset);
}

QPoint CCropFrame::limitMove(const QPoint& offset) const
{
    // `back` is zero or less and `on` zero or more for a frame within the picture. With a frame
    // from 100 to 300 in a picture from 50 to 400, a step of -80 becomes -50 and one of 130
    // becomes 100.
    const auto limit = [](int step, int back, int on) { return step < 0 ? std::max(step, back) : std::min(step, on); };
    const QRect bounds = picture();
    return {limit(offset.x(), bounds.x() - m_frame.x(), rightOf(bounds) - rightOf(m_frame)),
            limit(offset.y(), bounds.y() - m_frame.y(), bottomOf(bounds) - bottomOf(m_frame))};
}

QPoint CCropFrame::limitFreeResize(const QPoint& offset) const
{
    const QRect bounds = picture();
    // How far an edge may go inwards: 140 for a side of 200. It is negative for a side below the
    // minimum, which pushes the edge outwards instead.
    const QSize spare = m_frame.size() - QSize(kMinimumSide, kMinimumSide);
    QPoint limited;
    // The picture's limit comes first and the minimum size last, so the minimum wins where they
    // conflict. release() deals with an edge that ends up outside.
    if (m_grabbedEdges & Qt::LeftEdge)
        limited.setX(std::min(std::max(offset.x(), bounds.x() - m_frame.x()), spare.width()));
    if (m_grabbedEdges & Qt::RightEdge)
        limited.setX(std::max(std::min(offset.x(), rightOf(bounds) - rightOf(m_frame)), -spare.width()));
    if (m_grabbedEdges & Qt::TopEdge)
        limited.setY(std::min(std::max(offset.y(), bounds.y() - m_frame.y()), spare.height()));
    if (m_grabbedEdges & Qt::BottomEdge)
        limited.setY(std::max(std::min(offset.y(), bottomOf(bounds) - bottomOf(m_frame)), -spare.height()));
    return limited;
}

QPoint CCropFrame::limitResizeAtRatio(const QPoint& offset) const
{
    // Worked out as growth in width and height, which is the same for all four corners.
    const bool left = movingEdges() & Qt::LeftEdge;
    const bool top = movingEdges() & Qt::TopEdge;
    // Turns pointer movement into growth: the left edge going 10 to the left, an offset of -10, is
    // a growth of 10.
    const QPoint outward(left ? -1 : 1, top ? -1 : 1);
    // The ratio must not be 0 here; drag() sends free frames to limitFreeResize(). At ratio 1.5 a
    // width of 30 goes with a height of 20.
    const auto byWidth = [&](int width) { return QSize(width, truncated(width / m_dRatio)); };
    const auto byHeight = [&](int height) { return QSize(truncated(height * m_dRatio), height); };

    // Growth follows the horizontal movement for the side edges and for the top-right and
    // bottom-left corners; the cases below differ.
    QSize growth = byWidth(outward.x() * offset.x());
    if (m_grabbedEdges == Qt::TopEdge || m_grabbedEdges == Qt::BottomEdge)
        growth = byHeight(outward.y() * offset.y());
    else if (m_grabbedEdges == movingEdges() && left == top)
        growth = byWidth(outward.x() * std::min(offset.x(), offset.y()));

    const QRect bounds = picture();
    // Room left between the moving edges and the picture's. `least` is the opposite bound,
    // normally negative: -140 for a side of 200.
    const QSize most(left ? m_frame.x() - bounds.x() : rightOf(bounds) - rightOf(m_frame),
                     top ? m_frame.y() - bounds.y() : bottomOf(bounds) - bottomOf(m_frame));
    const QSize least = QSize(kMinimumSide, kMinimumSide) - m_frame.size();
    // Each limit recomputes the other side, so the ratio holds, and the height is tested after the
    // width has been corrected. At ratio 1, growth 50 by 50 with room for 40 by 30 becomes 40 by
    // 40, then 30 by 30. The minimum comes last and therefore wins.
    if (growth.width() >= most.width())
        growth = byWidth(most.width());
    if (growth.height() >= most.height())
        growth = byHeight(most.height());
    if (growth.width() <= least.width())
        growth = byWidth(least.width());
    if (growth.height() <= least.height())
        growth = byHeight(least.height());
    return {outward.x() * growth.width(), outward.y() * growth.height()};
}

QRect CCropFrame::dragged() const
{
    // With nothing grabbed the offset is zero, and this is m_frame itself.
    if (!m_bGrabbed || !m_grabbedEdges)
        return m_frame.translated(m_ptOffset);
    const Qt::Edges edges = movingEdges();
    return m_frame.adjusted(edges & Qt::LeftEdge ? m_ptOffset.x() : 0, edges & Qt::TopEdge ? m_ptOffset.y() : 0,
                            edges & Qt::RightEdge ? m_ptOffset.x() : 0, edges & Qt::BottomEdge ? m_ptOffset.y() : 0);
}

void CCropFrame::release()
{
    // On a small picture the minimum size can push an edge over the picture's; such a resize is dropped.
    const QRect frame = dragged();
    const QRect bounds = picture();
    const Qt::Edges edges = movingEdges();
    // Only edges that moved are tested; the others cannot have been pushed out by this drag.
    const bool outside = ((edges & Qt::LeftEdge) && frame.x() < bounds.x()) ||
                         ((edges & Qt::TopEdge) && frame.y() < bounds.y()) ||
                         ((edges & Qt::RightEdge) && rightOf(frame) > rightOf(bounds)) ||
                         ((edges & Qt::BottomEdge) && bottomOf(frame) > bottomOf(bounds));
    if (m_bGrabbed && !outside)
        m_frame = frame;
    m_bGrabbed = false;
    m_ptOffset = {};
}

void CCropFrame::paint(QPainter& painter, const QSize& pictureSize) const
{
    const QRect frame = dragged();
    if (frame.isEmpty())
        return;
    const bool resizing = m_bGrabbed && m_grabbedEdges;
    // At rest the two-pixel outline is drawn one pixel further in.
    const int inset = resizing ? 0 : 1;

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing, false);
    // Subtracting the frame leaves the strips around it, so the inside keeps its brightness.
    for (const QRect& part : QRegion(QRect(m_ptOrigin, pictureSize + QSize(1, 1))).subtracted(frame))
        painter.fillRect(part, QColor(0, 0, 0, 160));
    painter.setPen(QPen(Qt::white, 2, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
    painter.setBrush(Qt::NoBrush);
    painter.drawRect(frame.adjusted(inset, inset, -inset, -inset));
    paintThirds(painter, frame, inset);
    if (!resizing)
        paintCornerMarks(painter, frame);
    painter.restore();
}
