/*
 * Reads pictures into runs, either texel for texel or interpolated through a map in fixed point.
 * The bilinear stages and the masks share one path: sampler settles the channel layout when the
 * stage is made, and CTextureRow then picks two texture rows per run and steps along them pixel by
 * pixel. What is done with each texel is passed in as a function, so sources and masks differ only
 * in that. The map functions at the end compute the start and step that such a stage needs.
 */
#include "effects/pipeline/Samplers.h"

#include "platform/Assert.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>

namespace effects::pr {

namespace {

/// The two texels around a position on one axis, and the share of the second.
struct SNeighbours
{
    int first;
    int second;
    int fraction;
};

// Splits a position into a texel index and a 15-bit fraction. With 4 texels, position -16384 tiles
// to 114688, which is texels 3 and 0 at half each; with PRWRepeat it is clamped to 0, which is
// texel 0 alone.
template <EWrap Wrap>
SNeighbours neighbours(int64_t position, int texels)
{
    const int64_t end = int64_t(texels) * kOne;
    // The remainder of a negative position is negative, so `end` is added and the remainder taken
    // again.
    if constexpr (Wrap == PRWTile)
        position = (position % end + end) % end;
    else
        position = std::clamp<int64_t>(position, 0, end - 1);
    const int first = int(position >> 15);
    // The last texel has no right neighbour: tiling goes on with texel 0, while repeating pairs
    // the texel with itself.
    const int beyond = Wrap == PRWTile ? 0 : first;
    return {first, first + 1 < texels ? first + 1 : beyond, int(position & kFull)};
}

/// Interpolates along one row of the picture.
template <int Channels, EWrap Wrap>
class CTextureRow
{
public:
    // A run lies in one row of the picture, so the two texture rows and their weights are fixed
    // here once. Positions come from `at.x` and `at.y`, so a texture stays in place whichever part
    // of the picture is the destination.
    CTextureRow(const cv::Mat& texture, const PRVector4& map, const PREP& at)
        : m_width(texture.cols), m_step(map.dx), m_next(map.x + map.dx * at.x)
    {
        const SNeighbours rows = neighbours<Wrap>(map.y + map.dy * at.y, texture.rows);
        m_upper = texture.ptr(rows.first);
        m_lower = texture.ptr(rows.second);
        m_down = rows.fraction;
    }

    // Has to be called before each pixel is read, the first one included, since it is what sets
    // the columns.
    void advance()
    {
        m_columns = neighbours<Wrap>(m_next, m_width);
        m_next += m_step;
    }

    int channel(int index) const { return sum(index) >> 8; }
    PRColor color() const { return {channel(2), channel(1), channel(0)}; }

    /// The upper half is lifted by one level so that an opaque texel gives exactly 1.
    int alpha() const
    {
        if constexpr (Channels < 4)
            return kOne;
        // A byte of 255 sums to 8355840; adding 32768 gives 8388608, and the shift makes that
        // exactly 32768. Without the lift it would be 32640.
        const int value = sum(3);
        return (value > 0x3FFFFF ? value + kOne : value) >> 8;
    }

private:
    int vertical(int offset) const { return m_upper[offset] + (((m_lower[offset] - m_upper[offset]) * m_down) >> 15); }

    // The result is a byte times 32768, at most 8355840, so it fits an int; a shift by 8 brings it
    // to the scale of byte << 7.
    int sum(int index) const
    {
        const int left = vertical(m_columns.first * Channels + index);
        const int right = vertical(m_columns.second * Channels + index);
        return left * kOne + (right - left) * m_columns.fraction;
    }

    const uchar* m_upper;
    const uchar* m_lower;
    int m_down;
    int m_width;
    int64_t m_step;
    int64_t m_next;
    SNeighbours m_columns{};
};

template <int Channels, EWrap Wrap, typename Use>
Stage samplerOf(const cv::Mat& texture, const PRVector4& map, Use use)
{
    // The capture copies the cv::Mat header, not the pixels, so the stage sees later changes to
    // the texture.
    return [=](Run run, PREP& at) {
        CTextureRow<Channels, Wrap> row(texture, map, at);
        for (PRColorA& pixel : run) {
            row.advance();
            use(pixel, row);
        }
    };
}

/// The stage that calls `use(pixel, texel)` for every pixel, whatever the layout of the texture.
template <EWrap Wrap, typename Use>
Stage sampler(const cv::Mat& texture, const PRVector4& map, Use use)
{
    SOLVANE_ASSERT(!texture.empty() && texture.depth() == CV_8U);
    if (texture.channels() == 4)
        return samplerOf<4, Wrap>(texture, map, use);
    // Grey is expanded once, when the stage is made, so that runs only meet three or four
    // channels.
    cv::Mat colour;
    if (texture.channels() == 3)
        colour = texture;
    else
        cv::cvtColor(texture, colour, cv::COLOR_GRAY2BGR);
    return samplerOf<3, Wrap>(colour, map, use);
}

} // namespace

Stage TransparentSampler(const cv::Mat& picture, PRPoint offset)
{
    SOLVANE_ASSERT(picture.empty() || picture.type() == CV_8UC3);
    return [=](Run run, PREP& at) {
        const int row = at.row + offset.y;
        const int left = at.col + offset.x;
        const int count = int(run.size());
        // Pixels from `first` up to `end` lie inside the picture. With `left` -10, a run of 256
        // and 100 columns, they are 10 to 109 and read columns 0 to 99. A row outside the picture
        // sets `end` to 0, which leaves the whole run black.
        const int first = std::max(0, -left);
        const int end = row >= 0 && row < picture.rows ? std::min(count, picture.cols - left) : 0;
        if (first > 0 || end < count)
            std::ranges::fill(run, PRColorA{{0, 0, 0}, kOne});
        // Comes before the pointer is formed, because `left + first` may lie beyond the last
        // column.
        if (first >= end)
            return;
        const uchar* in = picture.ptr(row, left + first);
        for (int i = first; i < end; ++i, in += 3)
            run[i] = {{in[2] << 7, in[1] << 7, in[0] << 7}, kOne};
    };
}

Stage BilinearSampler(const cv::Mat& texture, const PRVector4& map)
{
    return sampler<PRWRepeat>(texture, map, [](PRColorA& pixel, const auto& texel) { pixel = {texel.color(), kOne}; });
}

Stage BilinearSamplerA(const cv::Mat& texture, const PRVector4& map, EWrap wrap)
{
    const auto use = [](PRColorA& pixel, const auto& texel) { pixel = {texel.color(), texel.alpha()}; };
    return wrap == PRWTile ? sampler<PRWTile>(texture, map, use) : sampler<PRWRepeat>(texture, map, use);
}

Stage AlphaMask(const cv::Mat& texture, const PRVector4& map, int percentage)
{
    // Changes alpha only and keeps the colours. A texture without alpha counts as opaque, so the
    // whole run then gets the plain percentage.
    return sampler<PRWRepeat>(
        texture, map, [percentage](PRColorA& pixel, const auto& texel) { pixel.a = texel.alpha() * percentage / 100; });
}

Stage GreenMask(const cv::Mat& texture, const PRVector4& map)
{
    return sampler<PRWRepeat>(texture, map, [](PRColorA& pixel, const auto& texel) {
        const int green = texel.channel(1);
        pixel.a = green >= 128 ? green + 1 : green;
    });
}

PRVector4 stretchMap(cv::Size texture, const PRROI& roi)
{
    // A texture 101 wide across a picture 200 wide gives 100 * 32768 / 200 = 16384, half a texel
    // per pixel. The picture's sides must not be 0.
    return {0, 0, texelSpan(texture.width) / roi.w, texelSpan(texture.height) / roi.h};
}

PRVector4 coverMap(cv::Size texture, const PRROI& roi)
{
    const PRVector4 stretched = stretchMap(texture, roi);
    // The smaller step keeps both axes inside the texture; the larger one would run past the edge
    // on the other axis.
    const int64_t step = std::min(stretched.dx, stretched.dy);
    return {0, 0, step, step};
}

PRVector4 centredCoverMap(cv::Size texture, const PRROI& roi)
{
    const double across = double(texelSpan(texture.width)) / roi.w;
    const double down = double(texelSpan(texture.height)) / roi.h;
    // The axis with texels to spare is cut equally at both ends. For a texture of 201 by 101 and a
    // square picture of 100, the step is 32768 and `x` starts at 1638400, which is 50 texels in.
    if (across > down)
        return {(texelSpan(texture.width) - int64_t(roi.w * down)) / 2, 0, int64_t(down), int64_t(down)};
    return {0, (texelSpan(texture.height) - int64_t(roi.h * across)) / 2, int64_t(across), int64_t(across)};
}

} // namespace effects::pr
