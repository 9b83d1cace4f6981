/*
 * Reduces each channel of a picture to 4096 sorted sample values and compares exposures by rank
 * instead of by place. More light keeps the order of tones, so equal ranks stand for about the
 * same light even if the camera moved. The constructor takes a sparse lattice of samples and ranks
 * it; the comparisons then read nothing but these lists. They rely on the lists being sorted and
 * equally long.
 */
#include "hdr/merge/exposures/SampleLevels.h"

#include "hdr/StopSamples.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

#include <array>
#include <numeric>
#include <span>

namespace hdr {
namespace {

constexpr int kRanks = 4096;
// A 3:2 picture gives about 400 x 267 samples, some 26 for each rank.
constexpr int kLatticeSide = 400;

/// Sample values that follow the light: above the noise, and below the camera's shoulder.
struct SUsable
{
    float least;
    float most;
};

constexpr SUsable kWellExposed{0.12F, 0.88F};
constexpr SUsable kUnclipped{0.01F, 0.99F};
// One 8-bit level, which keeps the ratio of light finite where a rank is black.
constexpr float kFaintest = 1.0F / 255;

// A counting sort over 16-bit values. Both matrices are read as one long row, so they must be
// continuous, and a mask must have the size of the lattice. At least one sample has to count, or
// the walk through the values would find no end.
std::vector<float> ranked(const cv::Mat1w& samples, const cv::Mat1b& counted)
{
    std::vector<int> counts(65536);
    const bool countsAll = counted.empty();
    for (int index = 0; index < samples.rows * samples.cols; ++index)
        counts[samples[0][index]] += countsAll || counted[0][index];
    const double total = std::reduce(counts.begin(), counts.end());

    std::vector<float> ranks(kRanks);
    int value = 0;
    int64_t seen = counts[0];
    for (int rank = 0; rank < kRanks; ++rank) {
        // Each rank takes the value in the middle of its share. With 106800 samples, rank 0 looks
        // past the first 13 and takes the 14th smallest.
        while (seen <= int64_t((rank + 0.5) * total / kRanks))
            seen += counts[++value];
        ranks[rank] = float(value) / 65535;
    }
    return ranks;
}

/// The first of the ranks that round to an 8-bit level, and their end.
std::pair<ptrdiff_t, ptrdiff_t> ranksAt(const std::vector<float>& ranks, int level)
{
    // Level 128 covers values from 127.5 / 255 up to 128.5 / 255. If a level does not occur, both
    // ends are equal and may be kRanks, one past the last rank.
    return {std::ranges::lower_bound(ranks, (float(level) - 0.5F) / 255) - ranks.begin(),
            std::ranges::lower_bound(ranks, (float(level) + 0.5F) / 255) - ranks.begin()};
}

// Positive if the second value is the lighter one: from 0.5 to 0.686 the linear light doubles,
// which is one stop. The first must be above 0.
double stopsBetween(double dark, double bright)
{
    return std::log2(pixel::srgbToLinear(bright) / pixel::srgbToLinear(dark));
}

double meanOfMiddleHalf(std::vector<double> values)
{
    std::ranges::sort(values);
    // Of 8 values the 2 lowest and the 2 highest are dropped, so ranks disturbed by movement weigh
    // little. The list must not be empty.
    const size_t quarter = values.size() / 4;
    const std::span middle = std::span(values).subspan(quarter, values.size() - 2 * quarter);
    return std::accumulate(middle.begin(), middle.end(), 0.0) / double(middle.size());
}

/// The value nearest to 0 that two thirds of the values reach.
double agreedOn(std::vector<double> values)
{
    std::ranges::sort(values);
    // For -0.1, 0.1, 0.2, 0.3, 0.4 and 0.5 the bounds are 0.2 and 0.4, which gives 0.2. Bounds of
    // opposite sign give 0, so channels that disagree on a direction report no cast.
    return std::clamp(0.0, values[values.size() / 3], values[values.size() * 2 / 3]);
}

} // namespace

CSampleLevels::CSampleLevels(const cv::Mat& picture, const cv::Mat1b& counted)
{
    std::vector<cv::Mat> channels;
    cv::split(latticeOf(picture), channels);
    for (const cv::Mat& channel : channels)
        m_ranked.push_back(ranked(channel, counted));
}

double CSampleLevels::mean() const
{
    double sum = 0;
    for (const auto& channel : m_ranked)
        sum = std::accumulate(channel.begin(), channel.end(), sum);
    return sum / double(kRanks * m_ranked.size());
}

double CSampleLevels::wellExposedShare() const
{
    double count = 0;
    // Sorted ranks allow counting by two binary searches; both limits are included.
    for (const auto& channel : m_ranked)
        count += double(std::ranges::upper_bound(channel, kWellExposed.most) -
                        std::ranges::lower_bound(channel, kWellExposed.least));
    return count / double(kRanks * m_ranked.size());
}

double CSampleLevels::stopsTo(const CSampleLevels& brighter) const
{
    constexpr size_t kEnoughRanks = 32;

    // The strict range is tried first, and the wider one only if too few ranks pass. A rank counts
    // only when its value is usable in both pictures.
    for (const SUsable usable : {kWellExposed, kUnclipped}) {
        std::vector<double> stops;
        for (size_t channel = 0; channel < m_ranked.size(); ++channel) {
            for (int rank = 0; rank < kRanks; ++rank) {
                const auto [least, most] = std::minmax(m_ranked[channel][rank], brighter.m_ranked[channel][rank]);
                if (least >= usable.least && most <= usable.most)
                    stops.push_back(stopsBetween(m_ranked[channel][rank], brighter.m_ranked[channel][rank]));
            }
        }
        // A brighter bracket that measures darker is taken as equally exposed, so the result is
        // never negative.
        if (stops.size() >= kEnoughRanks)
            return std::max(meanOfMiddleHalf(std::move(stops)), 0.0);
    }
    // The two have no tone in common, so they lie at least as far apart as any one rank shows them.
    double stops = 0;
    for (size_t channel = 0; channel < m_ranked.size(); ++channel) {
        // With black raised to one level, the widest gap, from black to white, comes to about 11.7
        // stops.
        for (int rank = 0; rank < kRanks; ++rank)
            stops = std::max(stops, stopsBetween(std::max(m_ranked[channel][rank], kFaintest),
                                                 std::max(brighter.m_ranked[channel][rank], kFaintest)));
    }
    return stops;
}

cv::Vec3d CSampleLevels::castTo(const CSampleLevels& brighter) const
{
    constexpr size_t kEnoughLevels = 20;
    // Where ranks are sparser than this, a few samples that moved shift them by many levels.
    constexpr int kLeastRanksPerLevel = kRanks / 1000;
    // Further down, channels that are cut off unevenly at black would pass for a cast.
    constexpr float kClearOfBlack = 0.28F;

    // A camera's curve is the same for all channels, so they are compared where they reach the same level.
    std::array<std::vector<double>, 3> casts;
    for (int level = 0; float(level) <= 255 * kWellExposed.most; ++level) {
        cv::Vec3d stops;
        int channels = 0;
        for (int channel = 0; channel < 3; ++channel) {
            const auto [first, end] = ranksAt(brighter.m_ranked[channel], level);
            const auto rank = (first + end) / 2;
            // The count is tested first, which also keeps the index within the list: for an absent
            // level the rank may be kRanks.
            if (end - first >= kLeastRanksPerLevel && m_ranked[channel][rank] >= kClearOfBlack)
                stops[channels++] = stopsBetween(m_ranked[channel][rank], level / 255.0);
        }
        // A level enters for all three channels or for none, so the lists stay equally long.
        // Subtracting the mean leaves only the colour: gains of 2.1, 2.0 and 1.9 stops become 0.1,
        // 0 and -0.1.
        for (int channel = 0; channels == 3 && channel < 3; ++channel)
            casts[channel].push_back(stops[channel] - (stops[0] + stops[1] + stops[2]) / 3);
    }
    // Too few levels to judge by give a cast of zero.
    if (casts[0].size() < kEnoughLevels)
        return {};
    return {agreedOn(casts[0]), agreedOn(casts[1]), agreedOn(casts[2])};
}

// Maps each 8-bit value to the one that the other picture has at the same rank. Despite the
// parameter's name, it works towards a darker picture as well.
cv::Mat CSampleLevels::tableTo(const CSampleLevels& brighter) const
{
    const int channels = int(m_ranked.size());
    cv::Mat table(1, 256, CV_8UC(channels));
    for (int channel = 0; channel < channels; ++channel) {
        const std::vector<float>& own = m_ranked[channel];
        for (int value = 0; value < 256; ++value) {
            const auto [first, end] = ranksAt(own, value);
            const auto rank = std::min<ptrdiff_t>((first + end) / 2, kRanks - 1);
            // Outside the values that occur, carry on in proportion.
            const float gain = brighter.m_ranked[channel][rank] / std::max(own[rank], 1.0F / 255);
            // If the list ends at 0.5 where the other has 0.8, the absent value 140 is multiplied
            // by 1.6 and becomes 224. Larger results saturate at 255.
            table.ptr(0, value)[channel] =
                cv::saturate_cast<uchar>(first < end ? 255 * brighter.m_ranked[channel][rank] : float(value) * gain);
        }
    }
    return table;
}

cv::Mat latticeOf(const cv::Mat& picture)
{
    cv::Mat lattice;
    // Nearest picks real samples; averaging would blend clipped ones with their neighbours into
    // tones that look usable.
    cv::resize(picture, lattice, withLongSide(picture.size(), kLatticeSide), 0, 0, cv::INTER_NEAREST);
    // 255 * 257 = 65535, so both depths share one scale.
    lattice.convertTo(lattice, CV_16U, picture.depth() == CV_8U ? 257 : 1);
    return lattice;
}

cv::Mat reducedCopy(const cv::Mat& picture, int longSide)
{
    cv::Mat reduced;
    // Never enlarges, as the long side is capped at the picture's own. Unlike the lattice, this
    // averages areas, which dampens noise.
    cv::resize(picture, reduced, withLongSide(picture.size(), std::min(longSide, std::max(picture.cols, picture.rows))),
               0, 0, cv::INTER_AREA);
    reduced.convertTo(reduced, CV_8U, picture.depth() == CV_8U ? 1 : 1.0 / 257);
    return reduced;
}

} // namespace hdr
