/*
 * Turns a picture into a small chart of three overlapping histograms. histogramBars() counts the
 * levels, mixes in a smoothed copy and scales the result by fullCount(). drawHistogram() then
 * sorts the three heights of each bin and asks colorAt() for each pixel, from the top row down.
 * Heights and levels are counted upwards from the bottom row, which is level 0.
 */
#include "ui/adjust/HistogramChart.h"

#include "pixel/SortedHeights.h"

#include <QImage>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>

namespace {

constexpr int kBins = 256;
constexpr int kChannels = 3;
// Clipped shadows and highlights pile up in the outer bins and would flatten the rest.
constexpr int kFirstPeakBin = 9;
constexpr int kLastPeakBin = 246;
// The shading factor in colorAt() rises up to a distance of 5 and would fall again beyond it.
constexpr int kShadeDepth = 5;

/// The normalised Gaussian exp(-k * k / 9) for k = -4..4.
constexpr std::array l_kernel{0.032844746549672905, 0.071490858439652, 0.12460206049450016,
                              0.173896183817453,    0.194332301397444, 0.173896183817453,
                              0.12460206049450016,  0.071490858439652, 0.032844746549672905};

using Rgb = std::array<uchar, 3>;

/// Indexed by the channels that cover a pixel: 1 red, 2 green, 4 blue.
constexpr std::array<Rgb, 8> kCoverColors{{
    {47, 47, 47},
    {205, 39, 39},
    {72, 180, 72},
    {215, 204, 54},
    {43, 91, 179},
    {214, 5, 180},
    {48, 228, 228},
    {149, 149, 149},
}};

HistogramBars countLevels(const QImage& picture)
{
    const QImage rgb = picture.convertToFormat(QImage::Format_RGB888);
    HistogramBars counts{};
    for (int y = 0; y < rgb.height(); ++y) {
        const uchar* in = rgb.constScanLine(y);
        for (int x = 0; x < rgb.width(); ++x, in += kChannels) {
            ++counts[in[0]][0];
            ++counts[in[1]][1];
            ++counts[in[2]][2];
        }
    }
    return counts;
}

// Bins past either end repeat the end bin, so the weights still add up to 1. Bin 0 therefore takes
// about 60% of its value from itself.
int smoothed(const HistogramBars& counts, int bin, int channel)
{
    constexpr int kReach = static_cast<int>(l_kernel.size()) / 2;
    double sum = 0;
    for (int k = -kReach; k <= kReach; ++k)
        sum += l_kernel[k + kReach] * counts[std::clamp(bin + k, 0, kBins - 1)][channel];
    return static_cast<int>(sum);
}

/// The count that fills the height of the chart.
int fullCount(const HistogramBars& counts, int peak)
{
    constexpr double kValues = kBins * kChannels;
    double powerSum = 0;
    for (const auto& bin : counts) {
        for (const int count : bin)
            powerSum += std::pow(count, 6);
    }
    // The sixth root of the summed sixth powers is ruled by the largest counts: a lone count of
    // 768000 gives 1000. Spikes in the outer bins, which `peak` ignores, thus raise the cap only
    // when they are huge. The 3 keeps the cap above zero for the divisions that follow.
    const int cap = std::max(peak, static_cast<int>(std::pow(powerSum, 1.0 / 6) / kValues)) + 3;

    double emptyArea = 0;
    for (const auto& bin : counts) {
        for (const int count : bin)
            emptyArea += std::max(cap - count, 0);
    }
    // Bars that would cover more than half of the box are lowered, by up to a half.
    const double emptyShare = emptyArea / (cap * kValues);
    // With a cap of 100 and a quarter of the box empty this gives 150, so a bar of 100 fills two
    // thirds of the height.
    return emptyShare < 0.5 ? static_cast<int>(cap * 2 * (1 - emptyShare)) : cap;
}

/// The colour of the channels that reach `level`, darkened just above each lower envelope.
Rgb colorAt(const HistogramBars& bars, const pixel::TS& sorted, int bin, int level)
{
    unsigned cover = 0;
    for (int channel = 0; channel < kChannels; ++channel) {
        if (level <= bars[bin][channel])
            cover |= 1U << channel;
    }
    const std::array envelopes{sorted.largest[bin], sorted.middle[bin], sorted.smallest[bin]};

    Rgb color = kCoverColors[cover];
    // The envelopes run from high to low, and the first popcount(cover) of them reach this level,
    // so the loop starts at the nearest one below. For bars 50, 30 and 10 at level 32, only the 50
    // covers; the 30 is 2 away and darkens by 56/67, and the 10 is too far.
    for (int envelope = std::popcount(cover); envelope < kChannels; ++envelope) {
        const int distance = level - envelopes[envelope];
        if (distance > kShadeDepth)
            break;
        for (uchar& byte : color)
            byte = static_cast<uchar>(byte * ((10 - distance) * distance + 40) / 67);
    }
    return color;
}

} // namespace

HistogramBars histogramBars(const QImage& picture, int fullHeight)
{
    const HistogramBars counts = countLevels(picture);
    HistogramBars bars{};
    int peak = 0;
    for (int bin = 0; bin < kBins; ++bin) {
        for (int channel = 0; channel < kChannels; ++channel) {
            const int smooth = smoothed(counts, bin, channel);
            // Seven parts smoothed to three parts raw: 100 and 200 give 130. The 64-bit products
            // keep large counts from overflowing.
            bars[bin][channel] =
                static_cast<int>((std::int64_t{7} * smooth + std::int64_t{3} * counts[bin][channel]) / 10);
            if (bin >= kFirstPeakBin && bin <= kLastPeakBin)
                peak = std::max(peak, smooth);
        }
    }
    const int cap = fullCount(bars, peak);
    for (auto& bin : bars) {
        for (int& bar : bin)
            bar = static_cast<int>(std::int64_t{bar} * fullHeight / cap);
    }
    return bars;
}

void drawHistogram(const QImage& picture, QImage& chart)
{
    const Rgb& background = kCoverColors[0];
    chart.fill(QColor(background[0], background[1], background[2]));
    if (picture.isNull())
        return;

    const int top = chart.height() - 1;
    const HistogramBars bars = histogramBars(picture, top);
    pixel::TS sorted;
    // dispatch() is not told the bin, so the bars have to be passed in bin order for colorAt() to
    // index the sorted heights by bin.
    for (const auto& [red, green, blue] : bars)
        pixel::dispatch(red, green, blue, sorted);
    for (int row = 0; row <= top; ++row) {
        // Fetched anew for each row because QImage pads rows to four bytes: 154 pixels take 462
        // bytes but the next row starts at 464.
        uchar* out = chart.scanLine(row);
        for (int x = 0; x < chart.width(); ++x) {
            // Spreads the bins over the width, so the chart must be at least 2 pixels wide. At a
            // width of 154, x = 77 shows bin 128 and x = 153 shows bin 255; bins in between are
            // skipped, not averaged.
            const Rgb color = colorAt(bars, sorted, (kBins - 1) * x / (chart.width() - 1), top - row);
            out = std::ranges::copy(color, out).out;
        }
    }
}
