/*
 * Counts the levels of a picture band by band and finds the levels that cut off a given share of
 * the samples. The constructor does all the counting, and clip only walks the finished bins,
 * upwards for the low end and downwards for the high end.
 */
#include "effects/pipeline/Histogram.h"

#include "pixel/Bands.h"
#include "platform/Assert.h"

#include <mutex>

namespace effects::pr {

PRHistogram::PRHistogram(const cv::Mat& picture) : m_pixels(picture.total())
{
    SOLVANE_ASSERT(picture.empty() || picture.type() == CV_8UC3);
    std::mutex mutex;
    pixel::forEachBand(picture.rows, [&](int first, int end) {
        Bins bins{};
        for (int y = first; y < end; ++y) {
            const uchar* in = picture.ptr(y);
            for (const uchar* last = in + 3 * picture.cols; in < last; in += 3) {
                ++bins[0][in[0]];
                ++bins[1][in[1]];
                ++bins[2][in[2]];
            }
        }
        // Bands count into bins of their own, so the lock is needed only once per band, for the
        // sum.
        const std::scoped_lock lock(mutex);
        for (size_t channel = 0; channel < bins.size(); ++channel) {
            for (size_t level = 0; level < bins[channel].size(); ++level)
                m_bins[channel][level] += bins[channel][level];
        }
    });
}

void PRHistogram::clip(float lo, float hi, float& low, float& high) const
{
    low = firstLevelBeyond(lo, 0, 1);
    high = firstLevelBeyond(hi, 255, -1);
}

float PRHistogram::firstLevelBeyond(float fraction, int start, int step) const
{
    // Each pixel counts three times, once per channel. With 1000 pixels and a fraction of 0.25 the
    // limit is 750, and the level that holds the 751st sample is returned. A fraction of 0 finds
    // the first level that occurs.
    const auto limit = int64_t(3.0f * (fraction * float(m_pixels)));
    int64_t passed = 0;
    for (int level = start; level >= 0 && level <= 255; level += step) {
        passed += m_bins[0][level] + m_bins[1][level] + m_bins[2][level];
        if (passed > limit)
            return float(level) / 255.0f;
    }
    // Reached for an empty picture or a fraction of 1, as the count then never exceeds the limit.
    return 0.0f;
}

} // namespace effects::pr
