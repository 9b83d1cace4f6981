/*
 * Counts how often each of 256 levels occurs in the channels and the luminance of a picture, and
 * has its light estimated from the same pixels. ptCreateHistography picks the sample type by
 * depth, and measure then runs the count and the estimate. The light is set to neutral beforehand,
 * so a picture of another kind comes back with zero counts and that light.
 */
#include "pixel/Histography.h"

#include "pixel/Bands.h"
#include "pixel/HistogramMatch.h"
#include "pixel/Image.h"
#include "pixel/LightEstimate.h"

#include <algorithm>
#include <memory>
#include <mutex>

namespace pixel {
namespace {

template <class Sample>
void countLevels(const cv::Mat& picture, Histography& statistics)
{
    // 0 for bytes and 8 for 16-bit samples, so that a sample of 51400 counts in bin 200.
    constexpr int kShift = 8 * (sizeof(Sample) - 1);
    std::mutex mutex;
    forEachBand(picture.rows, [&](int first, int end) {
        Histography band;
        for (int y = first; y < end; ++y) {
            const Sample* pixel = picture.ptr<Sample>(y);
            for (int x = 0; x < picture.cols; ++x, pixel += 3) {
                ++band.blue[pixel[0] >> kShift];
                ++band.green[pixel[1] >> kShift];
                ++band.red[pixel[2] >> kShift];
                ++band.luminance[cal_lum_16(pixel[2], pixel[1], pixel[0]) >> kShift];
            }
        }
        // The pixel loop counts into the band's own histograms, so the lock is needed only once a
        // band, for adding them up.
        const std::scoped_lock lock(mutex);
        for (auto histogram : {&Histography::red, &Histography::green, &Histography::blue, &Histography::luminance})
            std::ranges::transform(statistics.*histogram, band.*histogram, (statistics.*histogram).begin(),
                                   std::plus());
    });
    statistics.count = static_cast<std::int64_t>(picture.total());
}

template <class Sample>
void measure(const cv::Mat& picture, Histography& statistics)
{
    countLevels<Sample>(picture, statistics);
    const SLight light = estimateLight(picture);
    statistics.temperature = light.kelvin;
    statistics.tint = light.tint;
}

} // namespace

Histography* ptCreateHistography(const IplImage* picture)
{
    auto statistics = std::make_unique<Histography>();
    statistics->temperature = kNeutralKelvin;
    statistics->tint = kNeutralTint;
    if (picture->nChannels == 3 && picture->depth == IPL_DEPTH_8U)
        measure<uchar>(viewOf(picture), *statistics);
    else if (picture->nChannels == 3 && picture->depth == IPL_DEPTH_16U)
        measure<ushort>(viewOf(picture), *statistics);
    // Until here the unique_ptr owns the record, which frees it if measuring throws.
    return statistics.release();
}

void ptDeleteHistography(Histography* statistics)
{
    delete statistics;
}

double ptGetTemp(const Histography* statistics, double* kelvin, double* tint)
{
    *kelvin = statistics->temperature;
    *tint = statistics->tint;
    return *tint;
}

} // namespace pixel
