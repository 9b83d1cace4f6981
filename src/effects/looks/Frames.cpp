/*
 * Draws frames over a picture, either as one stretched picture or as eight pieces around the
 * border. `frame2` works out the area of each piece in the whole picture, cuts it to the tile at
 * hand and draws there with a map anchored to the whole picture, so that a piece continues from
 * one tile to the next.
 */
#include "effects/looks/Frames.h"

#include "effects/pipeline/Merge.h"
#include "effects/pipeline/Samplers.h"

namespace effects {

using namespace pr;

namespace {

/// The part of the whole picture that each piece covers.
std::array<cv::Rect, kFramePieces> FramePhase(const PRROI& roi, int side)
{
    // A 100 by 60 picture with side 10 gives right 90, bottom 50, across 80 and down 40.
    const int right = roi.w - side;
    const int bottom = roi.h - side;
    const int across = right - side;
    const int down = bottom - side;
    return {{{0, 0, side, side},
             {side, 0, across, side},
             {right, 0, side, side},
             {right, side, side, down},
             {right, bottom, side, side},
             {side, bottom, across, side},
             {0, bottom, side, side},
             {0, side, side, down}}};
}

/// The step nearest to `step` at which `texels` repeat a whole number of times along `length` pixels.
int64_t repeatingStep(int64_t step, int texels, int length)
{
    // A piece of 30 texels at one texel per pixel fits 3.33 times into 100 pixels; rounded to 3
    // repeats, the step becomes 0.9 texels per pixel.
    const int64_t repeats = std::llround(float(length) * float(step) / float(texels) / float(kOne));
    return repeats * texels * kOne / length;
}

PRVector4 pieceMap(cv::Size piece, const cv::Rect& area, bool tile)
{
    int64_t dx = texelSpan(piece.width) / area.width;
    int64_t dy = texelSpan(piece.height) / area.height;
    // The larger step belongs to the direction in which the piece is stretched less. The other
    // step is derived from it, which nearly keeps the proportions of the pattern.
    if (tile && dx > dy)
        dy = repeatingStep(dx, piece.height, area.height);
    else if (tile)
        dx = repeatingStep(dy, piece.width, area.width);
    // Half a step puts the first sample at the centre of its pixel, and the subtraction makes the
    // map start at the corner of the area.
    return {dx / 2 - area.x * dx, dy / 2 - area.y * dy, dx, dy};
}

} // namespace

void frame(const cv::Mat& src, cv::Mat& dst, const cv::Mat& framePicture, const _Position* pos)
{
    const PRROI roi = regionOf(src, pos);
    Chain stages{TransparentSampler(src, {(src.cols - dst.cols) / 2, (src.rows - dst.rows) / 2})};
    if (!framePicture.empty())
        stages.push_back(
            ColorMerge<m_opacity>(kOne, {BilinearSamplerA(framePicture, stretchMap(framePicture.size(), roi))}));
    PRExecuter::run(stages, dst, roi);
}

void frame2(const cv::Mat& src, cv::Mat& dst, std::span<const cv::Mat> pieces, bool tile, const _Position* pos,
            float thickness)
{
    copyPicture(src, dst);
    if (!allLoaded(pieces, kFramePieces))
        return;
    const PRROI roi = regionOf(src, pos);
    // The limit of half the shorter side keeps opposite corners from overlapping and the edge
    // lengths from going negative.
    const int side = int(float(std::min(roi.w, roi.h)) * std::clamp(thickness, 0.0f, 0.5f));
    const cv::Point origin(roi.x, roi.y);
    const std::array areas = FramePhase(roi, side);
    for (int index = 0; index < kFramePieces; ++index) {
        const cv::Rect visible = areas[index] & cv::Rect(origin, dst.size());
        // This also keeps areas without width or height away from `pieceMap`, which divides by
        // both.
        if (visible.empty())
            continue;
        const bool isEdge = index % 2 == 1;
        const PRVector4 map = pieceMap(pieces[index].size(), areas[index], tile && isEdge);
        cv::Mat part = dst(visible - origin);
        PRExecuter::run(
            {TransparentSampler(part), ColorMerge<m_opacity>(kOne, {BilinearSamplerA(pieces[index], map, PRWTile)})},
            part, {visible.x, visible.y, roi.w, roi.h});
    }
}

} // namespace effects
