/*
 * Keeps the picture unchanged and paints only into a one-byte mask, where 255 shows grey and 0
 * shows colour. Strokes, history and display use a working copy of limited size; result stretches
 * the mask over the full picture for saving. Picture, mask and history must keep the same
 * orientation, which rotate sees to.
 */
#include "ui/pages/splash/SplashPainting.h"

#include "pixel/Bands.h"

#include <QTransform>

#include <opencv2/imgproc.hpp>

namespace {

constexpr int kLargestWorkingSide = 1800;
constexpr int kLargestHistorySide = 800;
constexpr std::size_t kHistoryLength = 6;
constexpr int kGrey = 255;
constexpr QImage::Format kFormat = QImage::Format_ARGB32_Premultiplied;

QSize reducedTo(QSize size, int side)
{
    if (size.width() <= side && size.height() <= side)
        return size;
    // A picture of 3600 x 2400 becomes 1800 x 1200 for side 1800. A strip of 10000 x 2 would round
    // to height 0, hence the lower bound.
    return size.scaled(side, side, Qt::KeepAspectRatio).expandedTo({1, 1});
}

QImage smoothlyScaled(const QImage& picture, QSize size)
{
    // Scaling may change the format, while viewOf and composed count on four bytes per pixel.
    return picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).convertToFormat(kFormat);
}

cv::Mat resized(const cv::Mat& mask, QSize size, int interpolation)
{
    cv::Mat result;
    cv::resize(mask, result, {size.width(), size.height()}, 0, 0, interpolation);
    return result;
}

/// For reading only: it shares the pixels.
cv::Mat viewOf(const QImage& picture)
{
    // The matrix does not own the pixels, so the image has to outlive it.
    return {picture.height(), picture.width(), CV_8UC4, const_cast<uchar*>(picture.constBits()),
            std::size_t(picture.bytesPerLine())};
}

/// The rectangle `part` of `plane` stretched to `size`, without stretching the rest.
cv::Mat partOf(const cv::Mat& plane, QSize size, const QRect& part)
{
    if (plane.cols == size.width() && plane.rows == size.height())
        return plane({part.x(), part.y(), part.width(), part.height()});
    const double stepX = double(plane.cols) / size.width();
    const double stepY = double(plane.rows) / size.height();
    // Maps result pixels back to the plane by their centres. With a step of 2, column 10 of the
    // stretched picture reads at 10.5 * 2 - 0.5 = 20.5. The place depends on the position in the
    // whole, so patches drawn separately join without a seam.
    const cv::Matx23d toPlane(stepX, 0, (part.x() + 0.5) * stepX - 0.5, 0, stepY, (part.y() + 0.5) * stepY - 0.5);
    cv::Mat result;
    cv::warpAffine(plane, result, toPlane, {part.width(), part.height()}, cv::INTER_LINEAR | cv::WARP_INVERSE_MAP,
                   cv::BORDER_REPLICATE);
    return result;
}

int dividedBy255(int value)
{
    // Rounds to the nearest for values from zero up: 127 gives 0, 128 gives 1.
    return (value + 127) / 255;
}

/// Lays the picture's own BT.601 luma over it, as thickly as the mask says.
QImage composed(const cv::Mat& picture, const cv::Mat& mask, ColorVer view)
{
    QImage result(picture.cols, picture.rows, kFormat);
    if (result.isNull())
        return result;
    // The auxiliary view drops green and blue from the colour share only; the luma is still taken
    // from the full pixel. Both constants have full alpha, so the pixel's alpha passes through.
    const QRgb shownChannels = view == kAuxiliaryLayer ? qRgb(255, 0, 0) : qRgb(255, 255, 255);
    cv::Mat target(picture.size(), CV_8UC4, result.bits(), std::size_t(result.bytesPerLine()));
    pixel::forEachRow(picture.rows, [&](int y) {
        const auto* in = picture.ptr<QRgb>(y);
        const uchar* cover = mask.ptr(y);
        auto* out = target.ptr<QRgb>(y);
        for (int x = 0; x < picture.cols; ++x) {
            // For the pixel (200, 100, 50) the luma is 124. With a cover of 128 its red becomes
            // (124 * 128 + 200 * 127) / 255, rounded to 162.
            const int grey = (299 * qRed(in[x]) + 587 * qGreen(in[x]) + 114 * qBlue(in[x])) / 1000 * cover[x];
            const auto mixed = [&](int channel) { return dividedBy255(grey + channel * (kGrey - cover[x])); };
            const QRgb under = in[x] & shownChannels;
            out[x] = qRgba(mixed(qRed(under)), mixed(qGreen(under)), mixed(qBlue(under)), qAlpha(under));
        }
    });
    return result;
}

} // namespace

CSplashPainting::CSplashPainting(const QImage& picture) : m_srcImage(picture.convertToFormat(kFormat))
{
    m_srcImage.setDevicePixelRatio(1);
    m_workImage = smoothlyScaled(m_srcImage, reducedTo(m_srcImage.size(), kLargestWorkingSide));
    // Comes last, as the mask takes the working size.
    clear();
}

// Walks along x, or along y for steep lines, by transposing the points and back. The end with the
// larger coordinate is left out: (0, 0) to (4, 2) gives (0, 0), (1, 0), (2, 1), (3, 1). Equal ends
// give an empty list, so the division never sees a zero length.
QList<QPoint> CSplashPainting::getLineFromPoints(QPoint first, QPoint second)
{
    const QPoint run = second - first;
    const bool steep = std::abs(run.y()) >= 2 * std::abs(run.x());
    if (steep) {
        first = first.transposed();
        second = second.transposed();
    }
    if (first.x() > second.x())
        std::swap(first, second);

    QList<QPoint> points;
    const int length = second.x() - first.x();
    for (int step = 0; step < length; ++step) {
        const QPoint point(first.x() + step, int(double(step) * (second.y() - first.y()) / length + first.y()));
        points << (steep ? point.transposed() : point);
    }
    return points;
}

QRect CSplashPainting::stroke(const QImage& stamp, QPoint from, QPoint to, EPaintObject brush)
{
    QRect touched = dab(stamp, from, brush);
    const QList<QPoint> line = getLineFromPoints(from, to);
    // Dabs a quarter of the stamp apart overlap enough to look like one line: a stamp of 140 and a
    // line of 100 points add dabs at 35 and 70.
    const int spacing = std::max(1, stamp.width() / 4);
    for (qsizetype index = spacing; index < line.size(); index += spacing)
        touched |= dab(stamp, line[index], brush);
    return touched;
}

QRect CSplashPainting::dab(const QImage& stamp, QPoint centre, EPaintObject brush)
{
    const QPoint corner = centre - QPoint(stamp.width() / 2, stamp.height() / 2);
    const QRect area = QRect(corner, stamp.size()) & m_workImage.rect();
    // The colour brush thins the grey; the grey brush thins the colour, which is the mask inverted.
    const int inversion = brush == kPaintGray ? kGrey : 0;
    for (int y = area.top(); y <= area.bottom(); ++y) {
        const uchar* kept = stamp.constScanLine(y - corner.y()) + (area.left() - corner.x());
        uchar* mask = m_mask.ptr(y) + area.left();
        // Each dab multiplies what is left: a kept value of 200 takes the mask from 255 to 200,
        // then to 157. For the grey brush a mask of 0 rises to 55.
        for (int x = 0; x < area.width(); ++x)
            mask[x] = uchar(dividedBy255((mask[x] ^ inversion) * kept[x]) ^ inversion);
    }
    return area;
}

void CSplashPainting::recordStroke()
{
    // A new stroke after an undo discards the undone steps.
    if (canRedo())
        m_history.resize(m_historyIndex + 1);
    m_history.push_back(resized(m_mask, reducedTo(size(), kLargestHistorySide), cv::INTER_NEAREST_EXACT));
    // Six states allow five steps back. Once the oldest is dropped, undo no longer reaches the
    // all-grey start.
    if (m_history.size() > kHistoryLength)
        m_history.pop_front();
    m_historyIndex = m_history.size() - 1;
}

void CSplashPainting::undo()
{
    if (canUndo())
        restore(m_historyIndex - 1);
}

void CSplashPainting::redo()
{
    if (canRedo())
        restore(m_historyIndex + 1);
}

void CSplashPainting::restore(std::size_t index)
{
    m_historyIndex = index;
    // Makes a new matrix, so later dabs leave the stored state untouched. Masks stored smaller
    // than the working size are interpolated back up.
    m_mask = resized(m_history[index], size(), cv::INTER_LINEAR);
}

void CSplashPainting::clear()
{
    m_mask = cv::Mat(size().height(), size().width(), CV_8UC1, cv::Scalar(kGrey));
    m_history.clear();
    // Stores the all-grey mask as the first state, to which undoing the first stroke returns.
    recordStroke();
}

void CSplashPainting::rotate(bool clockwise)
{
    const QTransform turn = QTransform().rotate(clockwise ? 90 : -90);
    m_srcImage = m_srcImage.transformed(turn);
    m_workImage = m_workImage.transformed(turn);
    // The size check in pictureFor would not notice the turn of a square picture, so the cached
    // copy has to go.
    m_reduced = {};

    const auto turnMask = [clockwise](cv::Mat& mask) {
        cv::Mat turned;
        cv::rotate(mask, turned, clockwise ? cv::ROTATE_90_CLOCKWISE : cv::ROTATE_90_COUNTERCLOCKWISE);
        mask = turned;
    };
    turnMask(m_mask);
    // Undo after a turn would otherwise stretch an unturned mask over the turned picture.
    std::ranges::for_each(m_history, turnMask);
}

const QImage& CSplashPainting::pictureFor(QSize shownSize) const
{
    if (shownSize.width() >= size().width())
        return m_workImage;
    if (m_reduced.size() != shownSize)
        m_reduced = smoothlyScaled(m_workImage, shownSize);
    return m_reduced;
}

QImage CSplashPainting::render(QSize shownSize, const QRect& part, ColorVer view) const
{
    if (!QRect({}, shownSize).contains(part) || part.isEmpty())
        return {};
    // A reduced picture already has the shown size, so its part is a plain view; the mask is
    // sampled to match it pixel for pixel.
    return composed(partOf(viewOf(pictureFor(shownSize)), shownSize, part), partOf(m_mask, shownSize, part), view);
}

QImage CSplashPainting::result() const
{
    return composed(viewOf(m_srcImage), resized(m_mask, m_srcImage.size(), cv::INTER_LINEAR), kRealColors);
}
