#include "effects/tiltshift/ShiftBlur.h"

#include "effects/pipeline/Gamma.h"
#include "effects/tiltshift/Focus.h"
#include "pixel/Bands.h"
#include "pixel/FixedPoint.h"
#include "platform/Assert.h"

#include <algorithm>
#include <bit>

namespace effects {

namespace {

using Light = std::array<uint32_t, 3>;

int smallerSide(const cv::Mat& level)
{
    return std::min(level.cols, level.rows);
}

/// Blur amounts are 15-bit: 32768 would be level `depth` + 1 alone, and each half of that one level less.
struct SBlurRange
{
    int depth = 0;
    int least = 0;
    int full = 0;
};

SBlurRange rangeOf(const ShiftData& pyramid, float blur, const _Position* pos)
{
    const std::vector<cv::Mat>& levels = pyramid.levels;
    SBlurRange range;
    if (levels.size() < 2)
        return range;
    while (range.depth + 2 < int(levels.size()) && float(smallerSide(levels[range.depth + 1])) > 1.0f / blur)
        ++range.depth;
    const float coarsest = 1.0f / float(smallerSide(levels[range.depth + 1]));
    range.full = std::clamp(pixel::truncated(blur / coarsest * 32768.0f), 0, pixel::kFixedMax);
    // A reduced view must not be sharper than its own pixels, or it would alias.
    if (pos)
        range.least = std::min(int(1.0f / float(std::min(pos->w, pos->h)) * 32768.0f / coarsest * 0.5f), range.full);
    return range;
}

/// The distances between which the blur grows: at least one pixel apart.
struct SZone
{
    SZone(int sharp, int blurred)
        : inner(std::max(sharp, 0)), width(std::max<int64_t>(blurred >= inner ? blurred - inner : inner, 1))
    {}

    int64_t inner;
    int64_t width;
};

/// One row of the picture at every level.
class CPyramidRow
{
public:
    CPyramidRow(const ShiftData& pyramid, int y, int depth) : m_kernel(pyramid.kernel.data()), m_depth(depth)
    {
        for (size_t level = 0; level < pyramid.levels.size(); ++level) {
            m_rows[level] = pyramid.levels[level].ptr<cv::Vec3w>(y);
            m_widths[level] = pyramid.levels[level].cols;
        }
    }

    Light blurred(int x, uint32_t amount) const
    {
        if (amount == 0)
            return sharp(x);
        const int octave = int(std::bit_width(amount)) - 1;
        const int level = m_depth + octave - 14;
        if (level <= 0)
            return mixed(sharp(x), sample(1, x), amount, 15 - m_depth);
        return mixed(sample(level, x), sample(level + 1, x), amount - (1u << octave), octave);
    }

private:
    static Light mixed(const Light& lower, const Light& upper, uint32_t share, int bits)
    {
        const uint32_t rest = (1u << bits) - share;
        const auto channel = [&](int c) { return (lower[c] * rest + upper[c] * share) >> bits; };
        return {channel(0), channel(1), channel(2)};
    }

    Light sharp(int x) const { return {m_rows[0][x][0], m_rows[0][x][1], m_rows[0][x][2]}; }

    Light sample(int level, int x) const
    {
        const ShiftData::Weights& w = m_kernel[(x << (8 - level)) & 255];
        const auto weighted = [&](const cv::Vec3w& a, const cv::Vec3w& b, const cv::Vec3w& c, const cv::Vec3w& d) {
            const auto channel = [&](int i) { return (w[0] * a[i] + w[1] * b[i] + w[2] * c[i] + w[3] * d[i]) >> 16; };
            return Light{channel(0), channel(1), channel(2)};
        };
        const cv::Vec3w* row = m_rows[level];
        const int width = m_widths[level];
        const int at = x >> level;
        if (at >= 1 && at + 2 < width)
            return weighted(row[at - 1], row[at], row[at + 1], row[at + 2]);
        return weighted(row[mirrored(at - 1, width)], row[at], row[mirrored(at + 1, width)],
                        row[mirrored(at + 2, width)]);
    }

    const ShiftData::Weights* m_kernel;
    int m_depth;
    std::array<const cv::Vec3w*, ShiftData::kMostLevels> m_rows{};
    std::array<int, ShiftData::kMostLevels> m_widths{};
};

/// Renders each pixel with the blur `amountAt(x, y)`, kept within the range.
template <typename Amount>
void renderBlur(const ShiftData& pyramid, cv::Mat& dst, const _Position* pos, SBlurRange range, Amount amountAt)
{
    static const std::vector<uchar> kEncoding = pr::PRGamma().encord_table();
    SOLVANE_ASSERT(dst.type() == CV_8UC3);
    const cv::Size size = pyramid.levels.front().size();
    const cv::Point origin = pos ? cv::Point(pos->x, pos->y) : cv::Point();
    const int64_t scale =
        pos ? std::min((int64_t(size.width) << 15) / pos->w, (int64_t(size.height) << 15) / pos->h) : pixel::kFixedOne;
    pixel::forEachRow(dst.rows, [=, &pyramid, &dst](int row) {
        const int y = int(std::clamp<int64_t>(((origin.y + row) * scale) >> 15, 0, size.height - 1));
        const CPyramidRow levels(pyramid, y, range.depth);
        const uchar* encoding = kEncoding.data();
        uchar* out = dst.ptr(row);
        for (int col = 0, count = dst.cols; col < count; ++col) {
            const int x = int(std::clamp<int64_t>(((origin.x + col) * scale) >> 15, 0, size.width - 1));
            const auto amount = uint32_t(std::clamp<int64_t>(amountAt(x, y), range.least, range.full));
            for (const uint32_t light : levels.blurred(x, amount))
                *out++ = encoding[light];
        }
    });
}

} // namespace

void shift_line(const ShiftData& pyramid, cv::Mat& dst, int x1, int y1, int x2, int y2, float blur, int inner,
                int outer, const _Position* pos)
{
    const SBlurRange range = rangeOf(pyramid, blur, pos);
    if (x1 == x2 && y1 == y2)
        return renderBlur(pyramid, dst, pos, range, [](int, int) { return 0; });
    const SZone zone(inner, outer);
    const int shift = int(std::bit_width(uint64_t(zone.width)));
    const int64_t slope = (int64_t(range.full) << shift) / zone.width;
    const int64_t sharpPart = (zone.inner * slope) >> shift;
    const CFocusLine line(x1, y1, x2, y2);
    const auto cosine = int(line.cosine() * 32768.0f);
    renderBlur(pyramid, dst, pos, range, [=](int x, int y) {
        return ((((line.offsetOf(x, y) * cosine) >> 13) * slope) >> (shift + 2)) - sharpPart;
    });
}

void shift_round(const ShiftData& pyramid, cv::Mat& dst, int cx, int cy, int inner, int outer, float blur,
                 const _Position* pos)
{
    const SBlurRange range = rangeOf(pyramid, blur, pos);
    const SZone zone(inner, outer);
    const float slope = float(range.full) / float(zone.width);
    const auto sharpPart = int64_t(float(zone.inner) * slope);
    renderBlur(pyramid, dst, pos, range,
               [=](int x, int y) { return int64_t(distanceBetween(x, y, cx, cy) * slope) - sharpPart; });
}

void shift_blur(const ShiftData& pyramid, cv::Mat& dst, const _Position* pos, float blur)
{
    const SBlurRange range = rangeOf(pyramid, blur, pos);
    renderBlur(pyramid, dst, pos, range, [=](int, int) { return range.full; });
}

} // namespace effects
