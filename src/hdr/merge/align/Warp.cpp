/*
 * Resamples a bracket onto the pixels of the anchor and finds the rectangle that it fills there.
 * With parallax, both tasks look up sources backwards through sourcesOf, so the crop is judged by
 * the same points that are later drawn. Without it, the corners and a single perspective warp are
 * enough.
 */
#include "hdr/merge/align/Warp.h"

#include "hdr/merge/align/Homography.h"
#include "pixel/Bands.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// For each pixel of an area of the anchor, the point of the bracket that belongs there.
cv::Mat2f sourcesOf(const SWarp& warp, const cv::Rect& area)
{
    // The spread parallax doubles as the output: each entry is read once before its source
    // replaces it. Parallax is in pixels of the anchor, so it is added before the motion is
    // undone.
    cv::Mat2f sources = warp.spread(warp.parallax, area);
    const cv::Matx33d back = warp.motion.inv();
    for (int y = 0; y < area.height; ++y) {
        for (int x = 0; x < area.width; ++x)
            sources(y, x) =
                cv::Point2f(transformed(back, cv::Point2f(area.tl() + cv::Point(x, y)) + cv::Point2f(sources(y, x))));
    }
    return sources;
}

/// Draws in the side that has the most pixels from outside the bracket, until none has any.
cv::Rect withoutGaps(const SWarp& warp, cv::Rect area)
{
    // Larger pictures shrink in larger steps to limit the number of rounds: a long side of 4000
    // gives 9 pixels.
    const int step = 1 + std::max(area.width, area.height) / 500;
    const cv::Rect2f bracket({}, cv::Size2f(warp.size));
    while (area.width > step && area.height > step) {
        // The order matters below: even entries are upright sides that move horizontally, and the
        // first two move the top left corner.
        const std::array sides{cv::Rect(area.x, area.y, 1, area.height), cv::Rect(area.x, area.y, area.width, 1),
                               cv::Rect(area.br().x - 1, area.y, 1, area.height),
                               cv::Rect(area.x, area.br().y - 1, area.width, 1)};
        std::array<ptrdiff_t, 4> gaps{};
        std::ranges::transform(sides, gaps.begin(), [&](const cv::Rect& side) {
            const cv::Mat2f sources = sourcesOf(warp, side);
            return std::count_if(sources.begin(), sources.end(),
                                 [&](cv::Point2f source) { return !bracket.contains(source); });
        });
        const auto worst = std::ranges::max_element(gaps) - gaps.begin();
        if (gaps[worst] == 0)
            break;
        const cv::Point inwards = worst % 2 == 0 ? cv::Point(step, 0) : cv::Point(0, step);
        area = worst < 2 ? cv::Rect(area.tl() + inwards, area.br()) : cv::Rect(area.tl(), area.br() - inwards);
    }
    return area;
}

} // namespace

cv::Rect SWarp::coveredArea() const
{
    // A tripod trembles, and one repeated pixel along the border does not show.
    if (parallax.empty() && furthestMove(motion, size) <= 1)
        return {{}, size};
    auto corners = cornersOf(size);
    for (cv::Point2d& corner : corners)
        corner = transformed(motion, corner);
    const auto& [topLeft, topRight, bottomRight, bottomLeft] = corners;
    // Takes the inner one of the two corners on each side and rounds inwards. With the left edge
    // at 3.2 and the right at 996.7, columns 4 to 996 remain, a width of 996 + 1 - 4 = 993.
    const int left = cvCeil(std::max(topLeft.x, bottomLeft.x));
    const int top = cvCeil(std::max(topLeft.y, topRight.y));
    const cv::Rect area =
        cv::Rect({}, size) & cv::Rect(left, top, cvFloor(std::min(topRight.x, bottomRight.x)) + 1 - left,
                                      cvFloor(std::min(bottomLeft.y, bottomRight.y)) + 1 - top);
    return parallax.empty() ? area : withoutGaps(*this, area);
}

cv::Mat SWarp::apply(const cv::Mat& picture, const cv::Rect& crop) const
{
    // This is a view that shares memory with the picture, so writing to the result would change
    // the picture too.
    if (isStill(motion) && parallax.empty())
        return picture(crop);
    // Must have the final size and type already, or remap would allocate a new buffer for a band
    // instead of filling these rows.
    cv::Mat result(crop.size(), picture.type());
    if (parallax.empty()) {
        // Moves the corner of the crop to the origin, so that only the crop is computed.
        // warpPerspective inverts the matrix itself, hence the forward motion here.
        const cv::Matx33d intoCrop(1, 0, -crop.x, 0, 1, -crop.y, 0, 0, 1);
        cv::warpPerspective(picture, result, intoCrop * motion, crop.size(), cv::INTER_CUBIC, cv::BORDER_REPLICATE);
        return result;
    }
    // The map of sources takes two floats per pixel, so it is built for one band at a time. Bands
    // count from the top of the crop.
    pixel::forEachBand(crop.height, [&](int first, int end) {
        cv::remap(picture, result.rowRange(first, end),
                  sourcesOf(*this, {crop.x, crop.y + first, crop.width, end - first}), cv::noArray(), cv::INTER_CUBIC,
                  cv::BORDER_REPLICATE);
    });
    return result;
}

cv::Mat SWarp::spread(const cv::Mat& grid, const cv::Rect& area) const
{
    // Read from right to left: a pixel of the area is first shifted to its place in the anchor,
    // then scaled to the grid. It leads from output to input, as WARP_INVERSE_MAP expects.
    const cv::Matx33d toGrid = resizing(size, grid.size()) * cv::Matx33d(1, 0, area.x, 0, 1, area.y, 0, 0, 1);
    cv::Mat values;
    cv::warpAffine(grid, values, toGrid.get_minor<2, 3>(0, 0), area.size(), cv::INTER_LINEAR | cv::WARP_INVERSE_MAP,
                   cv::BORDER_REPLICATE);
    return values;
}

SWarp SWarp::resized(cv::Size newSize) const
{
    const cv::Matx33d change = resizing(size, newSize);
    SWarp warp{newSize, seenThrough(change, motion)};
    // Offsets are in pixels and scale with the picture: at half size, 6 becomes 3. The grid keeps
    // its own dimensions, since spread derives the scale from them.
    if (!parallax.empty())
        cv::multiply(parallax, cv::Scalar(change(0, 0), change(1, 1)), warp.parallax);
    return warp;
}

} // namespace hdr
