#include "codec/DragoCurve.h"

#include "pixel/Bands.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <vector>

namespace codec {
namespace {

/// Of a colour with the Rec. 709 primaries.
float luminanceOf(const cv::Vec3f& bgr)
{
    return 0.21263903F * std::max(bgr[2], 0.F) + 0.71516865F * std::max(bgr[1], 0.F) +
           0.072192319F * std::max(bgr[0], 0.F);
}

struct SLight
{
    double largest = 0;
    double mean = 0;
};

/// The mean is that of the logarithms. Each row has a sum of its own, so that the result is the same on any number of
/// cores.
SLight lightOf(const cv::Mat& picture)
{
    constexpr float kDarkest = 2.3e-5F;
    std::vector<float> largest(picture.rows);
    std::vector<double> logarithms(picture.rows);
    pixel::forEachRow(picture.rows, [&](int y) {
        const auto* row = picture.ptr<cv::Vec3f>(y);
        for (int x = 0; x < picture.cols; ++x) {
            const float light = luminanceOf(row[x]);
            largest[y] = std::max(largest[y], light);
            logarithms[y] += std::log(kDarkest + light);
        }
    });
    const double sum = std::accumulate(logarithms.begin(), logarithms.end(), 0.0);
    return {*std::ranges::max_element(largest), std::exp(sum / double(picture.total()))};
}

/// Nearly ln(1 + value), as in the paper that describes the curve.
double quickLogarithm(double value)
{
    if (value < 1)
        return value * (6 + value) / (6 + 4 * value);
    if (value < 2)
        return value * (6 + 0.7662 * value) / (5.9897 + 3.7658 * value);
    return std::log1p(value);
}

/// The curve of Rec. 709, for a display gamma of 2.2.
uint8_t encoded(float value)
{
    constexpr float kStraightPart = 0.012F;
    constexpr float kSlope = 6.75F;
    constexpr float kExponent = 0.9F / 2.2F;
    const float shaped = value <= kStraightPart ? kSlope * value : 1.099F * std::pow(value, kExponent) - 0.099F;
    return uint8_t(255 * std::clamp(shaped, 0.F, 1.F) + 0.5F);
}

} // namespace

pixel::UniqueImage dragoToneMapped(const cv::Mat& picture)
{
    static const double kBias = std::log(0.85) / std::log(0.5);
    const SLight light = lightOf(picture);
    const double brightest = light.largest / light.mean;
    const double divider = std::log1p(brightest) / std::log(10);

    pixel::UniqueImage image = pixel::createImageOfType(picture.size(), CV_8UC3);
    cv::Mat rows = pixel::viewOf(image.get());
    pixel::forEachRow(picture.rows, [&](int y) {
        const auto* in = picture.ptr<cv::Vec3f>(y);
        auto* out = rows.ptr<cv::Vec3b>(y);
        for (int x = 0; x < picture.cols; ++x) {
            const float luminance = luminanceOf(in[x]);
            const double adapted = luminance / light.mean;
            const double base = std::log(2 + 8 * std::pow(adapted / brightest, kBias));
            // One over a smaller number would be infinite.
            const bool isBlack = luminance < std::numeric_limits<float>::min();
            const auto gain = isBlack ? 0 : float(quickLogarithm(adapted) / base / divider / luminance);
            for (int channel = 0; channel < 3; ++channel)
                out[x][channel] = encoded(in[x][channel] * gain);
        }
    });
    return image;
}

} // namespace codec
