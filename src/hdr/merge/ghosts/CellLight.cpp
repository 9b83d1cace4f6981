#include "hdr/merge/ghosts/CellLight.h"

#include "hdr/merge/Cells.h"
#include "hdr/merge/Light.h"
#include "pixel/Bands.h"

#include <limits>

namespace hdr {
namespace {

/// How far noise and compression may move a cell's mean, with white at 1.
constexpr float kNoise = 3.0F / 255;
constexpr float kFewClipped = 0.02F;
/// The inverse is only a makeshift, and is given more room.
constexpr float kInverseSlack = 0.75F;
constexpr float kUnbounded = 1e20F;
/// Near black, cameras show less colour than there is: next to none up to the first value, and all from the second.
constexpr float kGreyValue = 0.06F;
constexpr float kColouredValue = 0.12F;
/// The share of a cell by which an edge may be out of register without counting as motion.
constexpr float kHarmlessShift = 0.25F;

using Packed = CCellLights::Packed;
constexpr int kMost = 3;
constexpr int kLeastInverse = 6;
constexpr int kMostInverse = 7;
constexpr int kValue = 8;
constexpr int kClipped = 9;

/// Averages light and not levels, whose mean across an edge would depend on the exposure.
template <typename Sample>
cv::Mat_<Packed> measured(const cv::Mat& picture, const SExposure& exposure, int cellSide)
{
    constexpr int kWhite = std::numeric_limits<Sample>::max();
    constexpr int kMargin = int(kNoise * kWhite);
    const int black = cvRound(exposure.black * kWhite);
    // Channel by channel, which also evens out what the camera's curve does to the saturation.
    const auto lightOf = [&](int level) { return exposure.linear[level] * exposure.gains[level]; };
    struct SLevel
    {
        cv::Vec3f least, most;
        float leastInverse, mostInverse, clipped;
    };
    std::vector<SLevel> levels;
    for (int level = 0; level <= kWhite; ++level) {
        const float value = float(level) / kWhite;
        const cv::Vec3f least = lightOf(level - kMargin > black ? level - kMargin : 0);
        const cv::Vec3f most = lightOf(std::min(level + kMargin, kWhite));
        // The inverse of a dark sample is mostly noise, and a camera's shoulder hides more light the nearer to white.
        const float leastInverse =
            kInverseSlack * pixel::smoothStep(1, 0.85F, value) / std::max(largest(most), largest(lightOf(kWhite / 4)));
        levels.push_back({least, most, leastInverse, 1 / std::max(smallest(least), 1 / kUnbounded), clipping(value)});
    }
    return meanOverCells<Packed>(picture.size(), cellSide, [&](int y, int x, Packed& sum) {
        const auto& pixel = picture.ptr<cv::Vec<Sample, 3>>(y)[x];
        const SLevel& blue = levels[pixel[0]];
        const SLevel& green = levels[pixel[1]];
        const SLevel& red = levels[pixel[2]];
        const SLevel& top = levels[largest(pixel)];
        sum += Packed(blue.least[0], green.least[1], red.least[2], blue.most[0], green.most[1], red.most[2],
                      top.leastInverse, top.mostInverse, float(largest(pixel)) * (1.0F / kWhite), top.clipped);
    });
}

cv::Vec4f withStrongest(const float* channels)
{
    return {channels[0], channels[1], channels[2], std::max({channels[0], channels[1], channels[2]})};
}

} // namespace

CCellLights::CCellLights(const cv::Mat& picture, const SExposure& exposure, int cellSide)
    : m_blindValue(exposure.black + kNoise)
{
    const auto exact = (picture.depth() == CV_8U ? measured<uchar> : measured<ushort>)(picture, exposure, cellSide);
    m_cells.create(exact.size());
    pixel::forEachRow(exact.rows, [&](int y) {
        const Packed* row = exact[y];
        const Packed* above = exact[std::max(y - 1, 0)];
        const Packed* below = exact[std::min(y + 1, exact.rows - 1)];
        for (int x = 0; x < exact.cols; ++x) {
            const Packed& left = row[std::max(x - 1, 0)];
            const Packed& right = row[std::min(x + 1, exact.cols - 1)];
            Packed& cell = m_cells(y, x) = row[x];
            for (const int at : {kMost, kMost + 1, kMost + 2, kMostInverse}) {
                const float nearby = std::max({cell[at], left[at], right[at], above[x][at], below[x][at]});
                cell[at] += (nearby - cell[at]) * kHarmlessShift;
            }
            if (cell[kClipped] > kFewClipped)
                std::fill_n(cell.val + kMost, 3, kUnbounded);
        }
    });
}

SCellLight CCellLights::operator[](int cell) const
{
    const Packed& packed = m_cells[0][cell];
    const cv::Vec4f least = withStrongest(packed.val);
    SCellLight result{{least, withStrongest(packed.val + kMost), packed[kLeastInverse], packed[kMostInverse]},
                      least,
                      packed[kValue],
                      packed[kClipped],
                      packed[kValue] <= m_blindValue};
    const float colour = pixel::smoothStep(kGreyValue, kColouredValue, result.value);
    for (int channel = 0; channel < 3; ++channel) {
        if (least[channel] < least[3])
            result.least[channel] *= colour;
        result.most[channel] = std::lerp(result.most[3], result.most[channel], colour);
        // Where one channel clips, cameras let the others catch up with it, so that only the strongest tells anything.
        result.least[channel] *= 1 - result.clipped;
    }
    return result;
}

void SLightRange::narrowTo(const SLightRange& other)
{
    for (int channel = 0; channel < 4; ++channel) {
        least[channel] = std::max(least[channel], other.least[channel]);
        most[channel] = std::min(most[channel], other.most[channel]);
    }
    leastInverse = std::max(leastInverse, other.leastInverse);
    mostInverse = std::min(mostInverse, other.mostInverse);
}

float SLightRange::contradiction() const
{
    return std::max(excess(least, most), leastInverse / mostInverse);
}

bool agree(SLightRange first, const SLightRange& second)
{
    first.narrowTo(second);
    return first.contradiction() <= kSlightExcess;
}

float excess(const cv::Vec4f& least, const cv::Vec4f& most)
{
    // The weak channels of a strong colour are mostly the camera's invention.
    const float slack = 0.06F * least[3] + 1e-30F;
    float result = 0;
    for (int channel = 0; channel < 4; ++channel)
        result = std::max(result, least[channel] / (most[channel] + slack));
    return result;
}

} // namespace hdr
