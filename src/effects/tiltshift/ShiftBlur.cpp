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
    const auto smallerSide = [&](int level) { return std::min(float(levels[level].cols), pyramid.height); };
    while (range.depth + 2 < int(levels.size()) && smallerSide(range.depth + 1) > 1.0f / blur)
        ++range.depth;
    const float coarsest = 1.0f / smallerSide(range.depth + 1);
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

/// One level of the pyramid along one row, at full width. It keeps the four samples around the last pixel asked for,
/// since the neighbours of that pixel mostly have the same.
class CSplineRow
{
public:
    CSplineRow(const ShiftData& pyramid, int level, int y)
        : m_kernel(pyramid.kernel.data()), m_row(pyramid.levels[level].ptr<cv::Vec3w>(y)),
          m_width(pyramid.levels[level].cols), m_level(level), m_stretch(8 - level)
    {}

    Light operator()(int x)
    {
        if (x >> m_level != m_at)
            moveTo(x >> m_level);
        const ShiftData::Weights& w = m_kernel[(x << m_stretch) & 255];
        return (m_base + w[0] * m_before + w[2] * m_after + w[3] * m_beyond) >> 16;
    }

private:
    /// The weights add up to 1, so differences from one sample save a product. They wrap; the sum does not.
    void moveTo(int at)
    {
        const auto load = [&](auto read) {
            const Light centre = read(at);
            m_base = centre << 16;
            m_before = read(at - 1) - centre;
            m_after = read(at + 1) - centre;
            m_beyond = read(at + 2) - centre;
        };
        if (at >= 1 && at + 3 < m_width)
            load([&](int index) { return lightBeforeNext(m_row[index]); });
        else
            load([&](int index) { return lightOf(m_row[mirrored(index, m_width)]); });
        m_at = at;
    }

    const ShiftData::Weights* m_kernel;
    const cv::Vec3w* m_row;
    int m_width;
    int m_level;
    int m_stretch;
    int m_at = -1;
    Light m_base{};
    Light m_before{};
    Light m_after{};
    Light m_beyond{};
};

/// Which pixel of the pyramid each pixel of the destination shows, along one axis.
std::vector<int> sourcePixels(int count, int origin, int64_t scale, int limit)
{
    std::vector<int> pixels(count);
    for (int index = 0; index < count; ++index)
        pixels[index] = int(std::clamp<int64_t>(((origin + index) * scale) >> 15, 0, limit - 1));
    return pixels;
}

/// Goes along row `y` in runs of pixels that mix the same two levels.
SOLVANE_VECTORISED void encodeRow(const ShiftData& pyramid, int y, int depth, std::span<const int> columns,
                                  const int* amounts, const uchar* encoding, uchar* out)
{
    size_t at = 0;
    // Takes the amounts from `least`, which is `lower` alone, up to 2 ^ `bits` more, which would be `upper` alone.
    const auto encodeRun = [&](auto lower, auto upper, uint32_t least, int bits) {
        for (uint32_t share = 0; at < columns.size() && (share = amounts[at] - least) >> bits == 0; ++at) {
            const int x = columns[at];
            const Light base = lower(x);
            const Light light = ((base << bits) + (upper(x) - base) * share) >> bits;
            *out++ = encoding[light[0]];
            *out++ = encoding[light[1]];
            *out++ = encoding[light[2]];
        }
    };
    const auto sharp = [row = pyramid.levels.front().ptr<cv::Vec3w>(y)](int x) { return lightOf(row[x]); };
    while (at < columns.size()) {
        const int octave = int(std::bit_width(uint32_t(amounts[at]))) - 1;
        const int level = depth + octave - 14;
        if (amounts[at] == 0)
            encodeRun(sharp, sharp, 0, 0);
        else if (level <= 0)
            encodeRun(sharp, CSplineRow(pyramid, 1, y), 0, 15 - depth);
        else
            encodeRun(CSplineRow(pyramid, level, y), CSplineRow(pyramid, level + 1, y), 1u << octave, octave);
    }
}

template <typename Amount>
SOLVANE_VECTORISED void findAmounts(Amount amountAt, int y, SBlurRange range, std::span<const int> columns, int* out)
{
    using Number = decltype(amountAt(0, 0));
    for (const int x : columns)
        *out++ = int(std::min(std::max(amountAt(x, y), Number(range.least)), Number(range.full)));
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
            findAmounts(amountAt, rows[row], range, columns, amounts.data());
            encodeRow(pyramid, rows[row], range.depth, columns, amounts.data(), kEncoding.data(), dst.ptr(row));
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
    const double sharpPart = std::trunc(float(zone.inner) * slope);
    renderBlur(pyramid, dst, pos, range,
               [=](int x, int y) { return double(distanceBetween(x, y, cx, cy) * slope) - sharpPart; });
}

void shift_blur(const ShiftData& pyramid, cv::Mat& dst, const _Position* pos, float blur)
{
    const SBlurRange range = rangeOf(pyramid, blur, pos);
    renderBlur(pyramid, dst, pos, range, [=](int, int) { return range.full; });
}

} // namespace effects
