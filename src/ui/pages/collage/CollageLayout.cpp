/*
 * Keeps a collage as a list whose first element is the canvas and whose others are cells, and
 * finds the cell under a point. setTemplate fills two lists: m_elements receives the photos, while
 * m_template stays as given, so that move and replace can put a cell back to its unfilled state.
 * hasPhoto tests its index against the list; place, move, replace and shownRect use theirs as
 * given.
 */
#include "ui/pages/collage/CollageLayout.h"

#include <algorithm>
#include <cmath>

namespace {

// The smaller of the two ratios is the largest scale at which the cell's shape still fits into the
// photo. A 400x300 photo in a 100x100 cell gives min(4, 3) = 3, so the crop is 300x300 at (50, 0).
// Sides are held to at least 1, which also keeps a tiny cell from dividing by zero.
QRect centredCrop(QSize photo, const QRectF& cell)
{
    const float cellWidth = std::max(1.0f, std::trunc(float(cell.width())));
    const float cellHeight = std::max(1.0f, std::trunc(float(cell.height())));
    const float ratio = std::min(float(photo.width()) / cellWidth, float(photo.height()) / cellHeight);
    return {int((float(photo.width()) - cellWidth * ratio) * 0.5f),
            int((float(photo.height()) - cellHeight * ratio) * 0.5f), std::max(1, int(cellWidth * ratio)),
            std::max(1, int(cellHeight * ratio))};
}

} // namespace

QSize CCollageLayout::size() const
{
    const QRectF& canvas = m_elements.front().m_rect;
    return {int(canvas.width()), int(canvas.height())};
}

bool CCollageLayout::hasPhoto(int cell) const
{
    return cell > kNoCell && cell < m_elements.size() && m_elements[cell].m_bHasPhoto;
}

bool CCollageLayout::hasPhotos() const
{
    return std::ranges::any_of(m_elements, &ZOR::spliceParam::m_bHasPhoto);
}

bool CCollageLayout::setTemplate(const QList<ZOR::spliceParam>& elements)
{
    if (elements.size() < 2 || elements.front().m_rect.isEmpty())
        return false;
    // The photos are collected before the list is overwritten, as m_elements holds them.
    QList<QImage> photos;
    for (int cell = 1; cell < m_elements.size(); ++cell) {
        if (hasPhoto(cell))
            photos << m_elements[cell].m_image;
    }

    m_elements = m_template = elements;
    for (int cell = 1; cell < m_elements.size() && !photos.isEmpty(); ++cell) {
        if (m_elements[cell].m_bDrop)
            place(cell, photos.takeFirst());
    }
    return true;
}

void CCollageLayout::setBackColor(int index)
{
    m_elements.front().m_iBackColor = index;
}

void CCollageLayout::place(int cell, const QImage& photo)
{
    ZOR::spliceParam& element = m_elements[cell];
    element.m_image = photo;
    element.m_bHasPhoto = true;
    element.m_cropRect = centredCrop(photo.size(), element.m_rect);
    element.m_bCropped = true;
    element.m_dZoom = 1;
}

void CCollageLayout::move(int from, int to, const QImage& photo)
{
    if (hasPhoto(to))
        place(from, QImage(m_elements[to].m_image));
    else
        m_elements[from] = m_template[from];
    place(to, photo);
}

void CCollageLayout::replace(int cell, const ZOR::spliceParam& edited)
{
    m_elements[cell] = edited.m_bHasPhoto ? edited : m_template[cell];
}

QRect CCollageLayout::shownRect(int cell, double scale) const
{
    const QRectF& rect = m_elements[cell].m_rect;
    return {int(rect.x() * scale), int(rect.y() * scale), int(rect.width() * scale), int(rect.height() * scale)};
}

int CCollageLayout::cellAt(QPoint position, double scale) const
{
    // Runs from the end so that of overlapping cells the later one wins. The left and top edges
    // are outside: a cell at x 10 with width 20 takes 11 to 29.
    for (int cell = int(m_elements.size()) - 1; cell > kNoCell; --cell) {
        const QRect rect = shownRect(cell, scale);
        if (m_elements[cell].m_bDrop && position.x() > rect.left() && position.x() <= rect.right() &&
            position.y() > rect.top() && position.y() <= rect.bottom())
            return cell;
    }
    return kNoCell;
}
