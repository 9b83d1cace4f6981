/*
 * Works out which region of the picture a view needs, where the answer belongs on the canvas, and
 * which picture pixels a rectangle in the view stands for. computeZoomRoi starts from a scale and
 * sets region, canvas and covered size; pan then shifts the region and reduces the covered size.
 * requestRoi and requestPlace split the region into the part to fetch and its place, while
 * pictureRectOf and cropOf go the other way. Region and canvas follow the picture's own axes, and
 * the angle is applied on the way to the view. View size, picture size and angle must be current
 * before computeZoomRoi runs.
 */
#include "ui/view/ViewGeometry.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Tolerance for results that miss a whole number or a tie by a floating-point remainder.
constexpr double kNearlyZero = 0.00001;

struct SSpan
{
    double start;
    double length;
};

/// From the first pixel to the one behind the last.
struct SPixels
{
    int first;
    int last;
};

// Cuts towards zero, so -2.7 becomes -2 and not -3.
int truncated(double value)
{
    return static_cast<int>(value);
}

/// The part of a canvas `extent` long that shows the picture, when the region may hang over either end of it.
SSpan placeOnCanvas(const SSpan& region, int pictureLength, double extent)
{
    // A region from -100 with length 400 on a canvas of 200 has 0.5 canvas pixels per picture
    // pixel, so the picture starts at 50 and is 150 long. If it starts at 800 in a picture of
    // 1000, 200 hang over the far end and the picture takes 0 to 100. The region's length must not
    // be zero.
    const int whole = truncated(extent);
    const auto perPixel = static_cast<float>(whole / region.length);
    const int start = region.start < 0 ? truncated(perPixel * -region.start) : 0;
    const double overhang = std::max(0.0, region.start + region.length - pictureLength);
    return {double(start), std::trunc(whole - start - perPixel * overhang)};
}

/// Whether the sides are as near to the ratio as rounding one of them allows.
bool isAtRatio(const QSize& size, double ratio)
{
    // Rounding the height by half a pixel shifts the difference by half the ratio, rounding the
    // width by half a pixel. At 1.5, 1000 x 667 differs by 0.5 and passes, as up to 0.75 is
    // allowed.
    return std::abs(size.width() - size.height() * ratio) <= std::max(1.0, ratio) / 2 + kNearlyZero;
}

/// The largest size within `most` at a ratio. Its longer side may give up to `spare` pixels when whole pixels then meet
/// the ratio better.
QSize largestAtRatio(const QSize& most, double ratio, double spare)
{
    // Swaps the sides so that the height is always the longer one below.
    if (ratio > 1)
        return largestAtRatio(most.transposed(), 1 / ratio, spare).transposed();
    // The tolerance keeps a product just below a whole number from losing a pixel.
    const int widest = std::min(most.width(), truncated(most.height() * ratio + kNearlyZero));
    QSize nearest;
    double smallestError = 1;
    // One pixel of width costs 1 / ratio pixels of height, so this bound limits the loss in height
    // to the spare. Within 100 x 200 at 0.5625, width 100 needs a height of 177.78, but 99 needs
    // exactly 176; a spare of 2 allows that step and 99 x 176 wins.
    for (int width = widest; width > 0 && widest - width <= spare * ratio; --width) {
        const double exact = width / ratio;
        const QSize size(width, int(std::lround(exact)));
        const double error = std::abs(exact - size.height());
        // A smaller size must be better by more than the tolerance, so among equals the largest
        // stays.
        if (size.height() <= most.height() && error < smallestError - kNearlyZero) {
            nearest = size;
            smallestError = error;
        }
    }
    return nearest;
}

} // namespace

QPoint SViewGeometry::canvasOrigin() const
{
    const QSizeF shown = shownCanvas();
    return {truncated((m_iViewWidth - shown.width()) / 2), truncated((m_iViewHeight - shown.height()) / 2)};
}

double SViewGeometry::fitScale() const
{
    const QSizeF size = turned(QSizeF(m_iImgWidth, m_iImgHeight));
    // Without an area on either side there is nothing to fit, and the divisions below would fail.
    if (size.isEmpty() || m_iViewWidth <= 0 || m_iViewHeight <= 0)
        return 1.0;
    // The 1.0 keeps small pictures from being enlarged. 6000 x 4000 in a view of 900 x 700 gives
    // 0.15, from the width.
    return std::min({1.0, m_iViewWidth / size.width(), m_iViewHeight / size.height()});
}

void SViewGeometry::computeZoomRoi(double scale)
{
    m_dScale = scale;
    m_ptDragTotal = {};
    const QSizeF scaled = QSizeF(m_iImgWidth, m_iImgHeight) * scale;
    // The view as seen along the picture's axes: after a quarter turn its height limits the
    // picture's width.
    const QSizeF room = turned(QSizeF(m_iViewWidth, m_iViewHeight));
    const double spareX = room.width() - std::trunc(scaled.width() + 0.5);
    const double spareY = room.height() - std::trunc(scaled.height() + 0.5);
    m_bPartShown = spareX < 0 || spareY < 0;

    const auto spanOf = [&](double spare, int length, double scaledLength, double roomLength, double& canvasLength) {
        // Upright, a side that exactly fills the view counts as clipped when the other one is.
        const bool fits = m_bPartShown && !isSideways() ? spare > 0 : spare >= 0;
        canvasLength = fits ? scaledLength : roomLength;
        if (fits)
            return SSpan{0, double(length)};
        // A clipped side shows its middle. A picture 4000 wide at 0.25 is 1000 in a view of 800,
        // so the region starts at 200 / 0.5 = 400 and is 3200 long.
        return SSpan{double(truncated((scaledLength - roomLength) / (2 * scale))), std::trunc(roomLength / scale)};
    };
    const SSpan x = spanOf(spareX, m_iImgWidth, scaled.width(), room.width(), m_canvas.rwidth());
    const SSpan y = spanOf(spareY, m_iImgHeight, scaled.height(), room.height(), m_canvas.rheight());
    m_rcRoi = QRectF(x.start, y.start, x.length, y.length);
    // Equal sizes mean that nothing has been panned since this zoom.
    m_covered = m_canvas;
}

void SViewGeometry::fitPicture(const QSize& size)
{
    m_iImgWidth = size.width();
    m_iImgHeight = size.height();
    computeZoomRoi(fitScale());
    // Cuts the canvas to whole pixels. The covered size has to follow, or the picture would pass
    // for panned.
    m_canvas = QSizeF(std::trunc(m_canvas.width()), std::trunc(m_canvas.height()));
    m_covered = m_canvas;
}

QPoint SViewGeometry::pan(const QPoint& step)
{
    const QSizeF extent = turned(QSizeF(m_iImgWidth, m_iImgHeight)) * m_dScale;
    const bool wider = truncated(extent.width()) > m_iViewWidth;
    const bool taller = truncated(extent.height()) > m_iViewHeight;
    // A direction in which the picture fits stays put while the other one overflows. If both fit
    // or both overflow, both move.
    const QPoint taken(wider || !taller ? panAlong(Qt::Horizontal, step.x()) : 0,
                       taller || !wider ? panAlong(Qt::Vertical, step.y()) : 0);
    m_ptDragTotal += taken;
    return taken;
}

int SViewGeometry::panAlong(Qt::Orientation direction, int step)
{
    const bool horizontal = direction == Qt::Horizontal;
    // After a quarter turn, a horizontal drag runs along the picture's y axis.
    const bool alongX = horizontal != isSideways();
    // Upright, the region moves against the pointer; a turn reverses one or both axes.
    const bool reversed = m_iRotateAngle == 180 || m_iRotateAngle == (horizontal ? 270 : 90);
    const int sign = reversed ? 1 : -1;

    double& covered = alongX ? m_covered.rwidth() : m_covered.rheight();
    const double origin = alongX ? m_rcRoi.x() : m_rcRoi.y();
    const double length = alongX ? m_rcRoi.width() : m_rcRoi.height();
    const int pictureLength = alongX ? m_iImgWidth : m_iImgHeight;

    const int advance = sign * step;
    const int halfPicture = pictureLength / 2;
    const int halfView = (horizontal ? m_iViewWidth : m_iViewHeight) / 2;
    const bool atLimit = advance < 0 ? origin <= kNearlyZero : origin >= halfPicture;
    // At the picture's edge a drag may still go on until half the view or less counts as covered.
    if (atLimit && covered <= halfView)
        return 0;

    // However far the pointer jumps, half of the region stays on the picture.
    const int farthestBack = std::min(0, truncated((-length / 2 - origin) * m_dScale));
    const int farthestOn = std::max(0, truncated((pictureLength - length / 2 - origin) * m_dScale));
    // Both limits include 0, so the range is valid even when the region is already past one of
    // them. With length 400 at 300 in a picture of 1000 and scale 0.5, they are -250 and 250 view
    // pixels.
    const int taken = std::clamp(advance, farthestBack, farthestOn);
    m_rcRoi.translate(alongX ? QPointF(taken / m_dScale, 0) : QPointF(0, taken / m_dScale));
    // Counts the distance travelled in either direction, so dragging back doesn't restore it.
    covered -= std::abs(taken);
    // Turned back into the pointer's direction, so the caller can move the drawn picture by what
    // was really taken.
    return sign * taken;
}

QRectF SViewGeometry::requestRoi() const
{
    return m_rcRoi.intersected(QRectF(0, 0, m_iImgWidth, m_iImgHeight));
}

QRectF SViewGeometry::requestPlace() const
{
    // placeOnCanvas divides by the region's length.
    if (m_rcRoi.isEmpty())
        return {};
    const SSpan x = placeOnCanvas({m_rcRoi.x(), m_rcRoi.width()}, m_iImgWidth, m_canvas.width());
    const SSpan y = placeOnCanvas({m_rcRoi.y(), m_rcRoi.height()}, m_iImgHeight, m_canvas.height());
    // The gap behind the picture, which becomes the gap before it when a turn reverses the axis.
    // At 90 degrees the picture's left edge lies at the bottom: on a canvas of 800 x 600, an x
    // span from 50 with length 750 leaves its gap of 50 below the picture.
    const double mirroredX = m_canvas.width() - x.start - x.length;
    const double mirroredY = m_canvas.height() - y.start - y.length;
    switch (m_iRotateAngle) {
    case 90:
        return {y.start, mirroredX, y.length, x.length};
    case 180:
        return {mirroredX, mirroredY, x.length, y.length};
    case 270:
        return {mirroredY, x.start, y.length, x.length};
    default:
        return {x.start, y.start, x.length, y.length};
    }
}

QRect SViewGeometry::pictureRectOf(const QRect& viewRect) const
{
    const QPoint near = viewRect.topLeft() - canvasOrigin();
    const QSizeF shown = shownCanvas();
    // What the rectangle leaves free on each side of the view, clockwise from the left.
    const std::array<double, 4> margins{double(near.x()), double(near.y()), shown.width() - near.x() - viewRect.width(),
                                        shown.height() - near.y() - viewRect.height()};
    const int turn = m_iRotateAngle / 90;
    const auto spanOf = [&](int side, double start, double viewLength, double length) {
        // Picks the view side where this picture side lies after the turn; two steps on is the
        // opposite one. At 90 degrees, the picture's left takes the bottom margin.
        const double before = margins[(side + 4 - turn) % 4];
        const double after = margins[(side + 6 - turn) % 4];
        // A rectangle is in whole view pixels: one that leaves less free ends where the picture does.
        const int first = truncated(before < 1 ? start : start + before / m_dScale);
        // At scale 0.5, a free margin of 10 and a length of 100 from region start 0 give the
        // pixels 20 to 220. Start and length are converted separately, so moving the rectangle
        // doesn't change its size.
        const int last = after < 1 ? truncated(start + length)
                                   : truncated(start + before / m_dScale) + truncated(viewLength / m_dScale + 0.5);
        return SPixels{first, last};
    };
    const QSizeF size = turned(QSizeF(viewRect.size()));
    const auto [left, right] = spanOf(0, m_rcRoi.x(), size.width(), m_rcRoi.width());
    const auto [top, bottom] = spanOf(1, m_rcRoi.y(), size.height(), m_rcRoi.height());
    return QRect(left, top, right - left, bottom - top).intersected(QRect(0, 0, m_iImgWidth, m_iImgHeight));
}

QRect SViewGeometry::cropOf(const QRect& frame, double ratio) const
{
    const QRect framed = pictureRectOf(frame);
    if (ratio == 0)
        return framed;

    const QRect picture(0, 0, m_iImgWidth, m_iImgHeight);
    // The ratio belongs to the view, and a quarter turn swaps width and height.
    const double pictureRatio = isSideways() ? 1 / ratio : ratio;
    // A frame that spans one whole side counts as the largest possible, so the size is then sought
    // in the whole picture and not in the rounded frame.
    const bool isLargest = framed.width() == picture.width() || framed.height() == picture.height();
    if (isLargest && isAtRatio(picture.size(), pictureRatio))
        return picture;
    // The frame's edges lie on whole view pixels, and nobody sees one of those at either end.
    const double spare = 2 / m_dScale;
    const QSize size = largestAtRatio(isLargest ? picture.size() : framed.size(), pictureRatio, spare);
    const auto place = [](int first, int last, int length, int pictureLength) {
        // A frame that touches the far edge stays there: 300 to 1000 in a picture of 1000, cut to
        // 690, starts at 310. One ending at 990 keeps its start at 300. The minimum pulls a crop
        // back that would run over the edge.
        return last == pictureLength && first > 0 ? pictureLength - length : std::min(first, pictureLength - length);
    };
    return {QPoint(place(framed.x(), framed.x() + framed.width(), size.width(), picture.width()),
                   place(framed.y(), framed.y() + framed.height(), size.height(), picture.height())),
            size};
}
