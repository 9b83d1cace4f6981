/*
 * Carries the tones of a preview over to a deep picture. hst_mt turns both histograms into running
 * totals in place, using up the caller's bins, and builds a luminance table from them; lt_trans
 * then applies that table to one pixel at a time.
 */
#include "pixel/HistogramMatch.h"

#include <algorithm>
#include <cstdint>
#include <numeric>

namespace pixel {
namespace {

constexpr int kDeepMax = kDeepBins - 1;

/// The preview's cumulative count at a 16-bit level, between its bins.
double previewCountAt(const unsigned int* cumulative, int level)
{
    const double position = static_cast<double>(level) * (kPreviewBins - 1) / kDeepMax;
    // The top level would land on the last bin, so the bin is held one lower to leave a neighbour
    // to interpolate towards.
    const int bin = std::min(static_cast<int>(position), kPreviewBins - 2);
    return cumulative[bin] + (position - bin) * (cumulative[bin + 1] - cumulative[bin]);
}

} // namespace

void hst_mt(unsigned int* preview, unsigned int* deep, unsigned int* table)
{
    std::partial_sum(preview, preview + kPreviewBins, preview);
    std::partial_sum(deep, deep + kDeepBins, deep);
    const double previewTotal = preview[kPreviewBins - 1];
    const double deepTotal = deep[kDeepMax];
    if (previewTotal == 0 || deepTotal == 0) {
        std::iota(table, table + kDeepBins, 0U);
        return;
    }

    table[0] = 0;
    int level = 0;
    for (int luminance = 1; luminance < kDeepBins; ++luminance) {
        const double wanted = deep[luminance] / deepTotal * previewTotal;
        // The wanted count never falls as luminance rises, so the level only moves forward and the
        // table never descends.
        while (level < kDeepMax && previewCountAt(preview, level) < wanted)
            ++level;
        table[luminance] = static_cast<unsigned int>(level);
    }
}

void lt_trans(unsigned short& red, unsigned short& green, unsigned short& blue, const unsigned int* table)
{
    const unsigned int luminance = cal_lum_16(red, green, blue);
    if (luminance == 0)
        return;

    // The gain has 16 fractional bits: luminance 1000 mapped to 1500 gives 98304, which takes a
    // channel of 800 to 1200.
    const std::uint64_t scale = (std::uint64_t{table[luminance]} << 16) / luminance;
    const std::uint64_t largest = std::max({red, green, blue});
    // If the largest channel would overflow, all three are scaled to put it at the maximum
    // instead, which keeps their proportions.
    const bool fits = (largest * scale >> 16) <= kDeepMax;
    for (unsigned short* channel : {&red, &green, &blue}) {
        const std::uint64_t value = *channel;
        *channel = static_cast<unsigned short>(fits ? value * scale >> 16 : value * kDeepMax / largest);
    }
}

} // namespace pixel
