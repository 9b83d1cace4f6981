/*
 * Compares exposures by how their tones are distributed, not pixel by pixel, so the pictures need
 * not be aligned. The constructor samples a small lattice and turns each channel into 4096
 * ascending values from 0 to 1; equal ranks in two pictures are then taken for the same light. The
 * methods only read these ranks, and those that compare need at least as many channels in the
 * other object. Two free functions make the small copies, one by picking samples and one by
 * averaging.
 */
#include "hdr/merge/SampleLevels.h"

#include "hdr/StopSamples.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

#include <numeric>
#include <span>

namespace hdr {
namespace {

constexpr int kRanks = 4096;
constexpr int kLatticeSide = 400;

/// Sample values that follow the light: above the noise, and below the camera's shoulder.
struct SUsable
{
    float least;
    float most;
};

constexpr SUsable kWellExposed{0.12F, 0.88F};
constexpr SUsable kUnclipped{0.01F, 0.99F};

std::vector<float> ranked(const cv::Mat1w& samples, const cv::Mat1b& counted)
{
    std::vector<int> counts(65536);
    const bool countsAll = counted.empty();
    // A nonzero entry of the mask counts as one sample, whatever its value. Both matrices are read
    // as one long row, so the mask must be continuous and of the lattice's size.
    for (int index = 0; index < samples.rows * samples.cols; ++index)
        counts[samples[0][index]] += countsAll || counted[0][index];
    const double total = std::reduce(counts.begin(), counts.end());

    std::vector<float> ranks(kRanks);
    int value = 0;
    int64_t seen = counts[0];
    for (int rank = 0; rank < kRanks; ++rank) {
        // Here `seen` is the number of samples up to `value`. Each rank takes the sample in the
        // middle of its share: of 160000 samples, rank 0 takes number 19, counted from 0. The
        // targets only rise, so one pass suffices.
        while (seen <= int64_t((rank + 0.5) * total / kRanks))
            seen += counts[++value];
        ranks[rank] = float(value) / 65535;
    }
    return ranks;
}

// Leaves out a quarter at either end, so that outliers have no say: of 10 values the middle 6
// count. The input must not be empty.
double meanOfMiddleHalf(std::vector<double> values)
{
    std::ranges::sort(values);
    const size_t quarter = values.size() / 4;
    const std::span middle = std::span(values).subspan(quarter, values.size() - 2 * quarter);
    return std::accumulate(middle.begin(), middle.end(), 0.0) / double(middle.size());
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
    for (const auto& channel : m_ranked)
        count += double(std::ranges::upper_bound(channel, kWellExposed.most) -
                        std::ranges::lower_bound(channel, kWellExposed.least));
    return count / double(kRanks * m_ranked.size());
}

double CSampleLevels::stopsTo(const CSampleLevels& brighter) const
{
    constexpr size_t kEnoughRanks = 32;
    const auto stopsBetween = [](double dark, double bright) {
        return std::log2(pixel::srgbToLinear(bright) / pixel::srgbToLinear(dark));
    };

    // The wider range is tried only when the stricter one leaves too few ranks.
    for (const SUsable usable : {kWellExposed, kUnclipped}) {
        std::vector<double> stops;
        for (size_t channel = 0; channel < m_ranked.size(); ++channel) {
            for (int rank = 0; rank < kRanks; ++rank) {
                // Both values must be usable: 0.5 against 0.95 is passed over in the first round
                // and counted in the second.
                const auto [least, most] = std::minmax(m_ranked[channel][rank], brighter.m_ranked[channel][rank]);
                if (least >= usable.least && most <= usable.most)
                    stops.push_back(stopsBetween(m_ranked[channel][rank], brighter.m_ranked[channel][rank]));
            }
        }
        if (stops.size() >= kEnoughRanks)
            return std::max(meanOfMiddleHalf(std::move(stops)), 0.0);
    }
    // The two have no tone in common; their order is all that is known.
    return stopsBetween(mean() + kUnclipped.least, brighter.mean() + kUnclipped.least);
}

// Matches the two distributions: a level is given the brighter picture's value at the middle of
// the ranks that it holds here.
cv::Mat CSampleLevels::tableTo(const CSampleLevels& brighter) const
{
    const int channels = int(m_ranked.size());
    cv::Mat table(1, 256, CV_8UC(channels));
    for (int channel = 0; channel < channels; ++channel) {
        const std::vector<float>& own = m_ranked[channel];
        for (int value = 0; value < 256; ++value) {
            const auto first = std::ranges::lower_bound(own, (float(value) - 0.5F) / 255) - own.begin();
            const auto end = std::ranges::lower_bound(own, (float(value) + 0.5F) / 255) - own.begin();
            // For a level that does not occur, `first` equals `end` and this is the next higher
            // value's rank, or the last one. If the top ranks are 0.5 and 0.8, level 200 gets a
            // gain of 1.6 and saturates at 255.
            const auto rank = std::min<ptrdiff_t>((first + end) / 2, kRanks - 1);
            // Outside the values that occur, carry on in proportion.
            const float gain = brighter.m_ranked[channel][rank] / std::max(own[rank], 1.0F / 255);
            table.ptr(0, value)[channel] =
                cv::saturate_cast<uchar>(first < end ? 255 * brighter.m_ranked[channel][rank] : float(value) * gain);
        }
    }
    return table;
}

cv::Mat latticeOf(const cv::Mat& picture)
{
    cv::Mat lattice;
    // Picking the nearest sample keeps noise and clipping as they are; averaging would invent
    // tones between them.
    cv::resize(picture, lattice, withLongSide(picture.size(), kLatticeSide), 0, 0, cv::INTER_NEAREST);
    lattice.convertTo(lattice, CV_16U, picture.depth() == CV_8U ? 257 : 1);
    return lattice;
}

cv::Mat reducedCopy(const cv::Mat& picture, int longSide)
{
    cv::Mat reduced;
    // The side is capped at the picture's own, so a small picture is never enlarged.
    cv::resize(picture, reduced, withLongSide(picture.size(), std::min(longSide, std::max(picture.cols, picture.rows))),
               0, 0, cv::INTER_AREA);
    reduced.convertTo(reduced, CV_8U, picture.depth() == CV_8U ? 1 : 1.0 / 257);
    return reduced;
}

} // namespace hdr
