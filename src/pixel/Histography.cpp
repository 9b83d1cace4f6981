#include "pixel/Histography.h"

#include "pixel/Bands.h"
#include "pixel/HistogramMatch.h"
#include "pixel/Image.h"
#include "pixel/WhiteBalance.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <mutex>
#include <vector>

namespace pixel {
namespace {

template <class Sample>
void countLevels(const cv::Mat& picture, Histography& statistics)
{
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
        const std::scoped_lock lock(mutex);
        for (auto histogram : {&Histography::red, &Histography::green, &Histography::blue, &Histography::luminance})
            std::ranges::transform(statistics.*histogram, band.*histogram, (statistics.*histogram).begin(),
                                   std::plus());
    });
    statistics.count = static_cast<std::int64_t>(picture.total());
}

/// How a colour differs from grey, whatever its brightness.
cv::Vec2d chromaticityOf(const cv::Vec3d& bgr)
{
    return {std::log(bgr[2] / bgr[1]), std::log(bgr[0] / bgr[1])};
}

struct SSample
{
    cv::Vec3d bgr; ///< 0 to 1
    cv::Vec2d chromaticity;
};

/// Pixels from all over the picture, without those whose colour was lost to clipping or to the dark.
template <class Sample>
std::vector<SSample> trustworthySamples(const cv::Mat& picture)
{
    constexpr int kSamplesPerSide = 200;
    constexpr double kDarkest = 0.04;
    constexpr double kBrightest = 0.98;
    const int stepX = picture.cols / kSamplesPerSide + 1;
    const int stepY = picture.rows / kSamplesPerSide + 1;

    std::vector<SSample> samples;
    for (int y = stepY / 2; y < picture.rows; y += stepY) {
        for (int x = stepX / 2; x < picture.cols; x += stepX) {
            const cv::Vec3d bgr = cv::Vec3d(picture.at<cv::Vec<Sample, 3>>(y, x)) / std::numeric_limits<Sample>::max();
            const auto [least, greatest] = std::minmax({bgr[0], bgr[1], bgr[2]});
            if (least >= kDarkest && greatest <= kBrightest)
                samples.push_back({bgr, chromaticityOf(bgr)});
        }
    }
    return samples;
}

/// The colour of the things that are probably grey. A plain mean would be pulled by every lawn and sky, so this
/// starts from neutral and moves to the mean of the colours near it, a few times over.
cv::Vec3d greyOf(const std::vector<SSample>& samples)
{
    constexpr int kRounds = 4;
    constexpr double kTolerance = 0.25;

    cv::Vec3d grey(1, 1, 1);
    for (int round = 0; round < kRounds; ++round) {
        const cv::Vec2d centre = chromaticityOf(grey);
        grey = {};
        for (const SSample& sample : samples) {
            const cv::Vec2d offset = (sample.chromaticity - centre) / kTolerance;
            const double closeness = 1 / (1 + offset.dot(offset));
            grey += sample.bgr * (closeness * closeness);
        }
    }
    return grey;
}

template <class Sample>
void measure(const cv::Mat& picture, Histography& statistics)
{
    countLevels<Sample>(picture, statistics);
    const std::vector<SSample> samples = trustworthySamples<Sample>(picture);
    if (samples.empty())
        return;
    const cv::Vec3d grey = greyOf(samples);
    mul2temp(grey[2], grey[1], grey[0], statistics.temperature, statistics.tint);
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
