#include "effects/tiltshift/ShiftBlur.h"

#include "effects/pipeline/Gamma.h"
#include "effects/tiltshift/Focus.h"
#include "pixel/Bands.h"
#include "pixel/FixedPoint.h"
#include "pixel/Vectorised.h"
#include "platform/Assert.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <span>

namespace effects {

namespace {

/// Blue, green and red in the first three lanes of a vector.
using Light [[gnu::vector_size(16)]] = uint32_t;

Light lightOf(const cv::Vec3w& pixel)
{
    return Light{pixel[0], pixel[1], pixel[2], 0};
}

/// Quicker, but reads on into the next pixel.
Light lightBeforeNext(const cv::Vec3w& pixel)
{
    using Samples [[gnu::vector_size(8)]] = uint16_t;
    Samples samples;
    std::memcpy(&samples, pixel.val, sizeof samples);
    return __builtin_convertvector(samples, Light);
}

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
    static Light mixed(Light lower, Light upper, uint32_t share, int bits)
    {
        return (lower * ((1u << bits) - share) + upper * share) >> bits;
    }

    Light sharp(int x) const { return lightOf(m_rows[0][x]); }

    Light sample(int level, int x) const
    {
        const ShiftData::Weights& w = m_kernel[(x << (8 - level)) & 255];
        const cv::Vec3w* row = m_rows[level];
        const int width = m_widths[level];
        const int at = x >> level;
        const auto weighted = [&](auto read) {
            return (w[0] * read(at - 1) + w[1] * read(at) + w[2] * read(at + 1) + w[3] * read(at + 2)) >> 16;
        };
        if (at >= 1 && at + 3 < width)
            return weighted([&](int index) { return lightBeforeNext(row[index]); });
        return weighted([&](int index) { return lightOf(row[mirrored(index, width)]); });
    }

    const ShiftData::Weights* m_kernel;
    int m_depth;
    std::array<const cv::Vec3w*, ShiftData::kMostLevels> m_rows{};
    std::array<int, ShiftData::kMostLevels> m_widths{};
};

/// Which pixel of the pyramid each pixel of the destination shows, along one axis.
std::vector<int> sourcePixels(int count, int origin, int64_t scale, int limit)
{
    std::vector<int> pixels(count);
    for (int index = 0; index < count; ++index)
        pixels[index] = int(std::clamp<int64_t>(((origin + index) * scale) >> 15, 0, limit - 1));
    return pixels;
}

SOLVANE_VECTORISED void encodeRow(const CPyramidRow levels, std::span<const int> columns, const int* amounts,
                                  const uchar* encoding, uchar* out)
{
    for (const int x : columns) {
        const Light light = levels.blurred(x, *amounts++);
        *out++ = encoding[light[0]];
        *out++ = encoding[light[1]];
        *out++ = encoding[light[2]];
    }
}

/// Renders each pixel with the blur `amountAt(x, y)`, kept within the range.
template <typename Amount>
void renderBlur(const ShiftData& pyramid, cv::Mat& dst, const _Position* pos, SBlurRange range, Amount amountAt)
{
    static const std::vector<uchar> kEncoding = pr::PRGamma().encord_table();
    SOLVANE_ASSERT(dst.type() == CV_8UC3);
    const cv::Size size = pyramid.levels.front().size();
    const int64_t scale =
        pos ? std::min((int64_t(size.width) << 15) / pos->w, (int64_t(size.height) << 15) / pos->h) : pixel::kFixedOne;
    const std::vector<int> columns = sourcePixels(dst.cols, pos ? pos->x : 0, scale, size.width);
    const std::vector<int> rows = sourcePixels(dst.rows, pos ? pos->y : 0, scale, size.height);
    pixel::forEachBand(dst.rows, [&](int first, int end) {
        std::vector<int> amounts(columns.size());
        for (int row = first; row < end; ++row) {
            std::ranges::transform(columns, amounts.begin(), [amountAt, range, y = rows[row]](int x) {
                return int(std::clamp<int64_t>(amountAt(x, y), range.least, range.full));
            });
            encodeRow({pyramid, rows[row], range.depth}, columns, amounts.data(), kEncoding.data(), dst.ptr(row));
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
