#pragma once

#include <QRect>
#include <QSize>

namespace ZOR {

/// What a preview shows: `region` of the picture, scaled to `size` and then turned counter-clockwise by `angle`.
struct SViewport
{
    QSize size;
    QRectF region;
    int angle = 0;

    /// The region, in which a side of 0 or less stands for the picture's.
    QRectF regionIn(QSize pictureSize) const
    {
        return {region.x(), region.y(), region.width() > 0 ? region.width() : pictureSize.width(),
                region.height() > 0 ? region.height() : pictureSize.height()};
    }

    /// Pixels of the preview to one pixel of the picture.
    double scaleIn(QSize pictureSize) const { return size.width() / regionIn(pictureSize).width(); }
};

/// Where a preview lies in the whole picture: its top-left corner, and the size that the whole would have.
/// Both are at the preview's scale and turned like it.
QRect placementOf(const SViewport& view, QSize pictureSize);

} // namespace ZOR
