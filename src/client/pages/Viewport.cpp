/*
 * Works out where a scaled and turned view would lie if the whole picture were rendered at its
 * scale. The margins on all four sides are measured first, then the angle decides which two become
 * the offset.
 */
#include "client/pages/Viewport.h"

#include <algorithm>

namespace ZOR {

QRect placementOf(const SViewport& view, QSize pictureSize)
{
    const QRectF region = view.regionIn(pictureSize);
    const auto sx = static_cast<float>(view.size.width() / region.width());
    const auto sy = static_cast<float>(view.size.height() / region.height());

    const auto left = static_cast<int>(region.x() * sx);
    const auto top = static_cast<int>(region.y() * sy);
    const auto right = static_cast<int>((pictureSize.width() - region.x() - region.width()) * sx);
    const auto bottom = static_cast<int>((pictureSize.height() - region.y() - region.height()) * sy);
    // Rounding must not leave the whole a pixel short of the view: the effect node would then ignore the placement.
    const int width = std::max(static_cast<int>(static_cast<float>(pictureSize.width()) * sx),
                               std::max(left, right) + view.size.width());
    const int height = std::max(static_cast<int>(static_cast<float>(pictureSize.height()) * sy),
                                std::max(top, bottom) + view.size.height());

    // At 90 the right edge comes to the top and the top edge to the left. A 400 by 200 region at
    // (100, 50) of a 1000 by 800 picture, shown at 200 by 100, gives {25, 250, 400, 500}.
    switch (view.angle) {
    case 90:
        return {top, right, height, width};
    case 180:
        return {right, bottom, width, height};
    case 270:
        return {bottom, left, height, width};
    default:
        return {left, top, width, height};
    }
}

} // namespace ZOR
