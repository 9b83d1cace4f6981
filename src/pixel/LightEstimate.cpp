#include "pixel/LightEstimate.h"

#include "pixel/Shaping.h"

#include <opencv2/core.hpp>

#include <algorithm>
#include <cmath>
#include <vector>

namespace pixel {
namespace {

/// Blue, green and red, from 0 to 255.
using Colour = cv::Vec3d;

/// No lamp is greener or more purple than this; a picture that is, shows leaves or flowers.
constexpr double kFurthestTint = 1.3;

double leastOf(const Colour& colour)
{
    return std::min({colour[0], colour[1], colour[2]});
}

/// How a colour differs from grey, whatever its brightness.
cv::Vec2d chromaticityOf(const Colour& colour)
{
    return {std::log(colour[2] / colour[1]), std::log(colour[0] / colour[1])};
}

double warmthOf(const Colour& colour)
{
    return std::log(colour[2] / colour[0]);
}

std::vector<Colour> samplesOf(const cv::Mat& picture)
{
    constexpr int kSamplesPerSide = 200;
    const int stepX = picture.cols / kSamplesPerSide + 1;
    const int stepY = picture.rows / kSamplesPerSide + 1;
    const bool isDeep = picture.depth() == CV_16U;

    std::vector<Colour> samples;
    for (int y = stepY / 2; y < picture.rows; y += stepY) {
        for (int x = stepX / 2; x < picture.cols; x += stepX)
            samples.push_back(isDeep ? Colour(picture.at<cv::Vec3w>(y, x)) / 257 : Colour(picture.at<cv::Vec3b>(y, x)));
    }
    return samples;
}

/// Whether clipping or the dark took the colour. A white in lamplight clips in red alone and still shows much of its
/// cast; what clips in blue alone is nearly always sky.
bool isLost(const Colour& colour)
{
    constexpr double kDarkest = 10;
    constexpr double kClipped = 249.5;
    return leastOf(colour) < kDarkest || colour[0] > kClipped || std::min(colour[1], colour[2]) > kClipped;
}

/// The mean of the samples that would be the whitest under `light`: bright in every channel, and near its colour.
Colour whiteUnder(const Colour& light, const std::vector<Colour>& samples)
{
    constexpr double kWhitestShare = 0.002;
    // Halves the say of a sample for every 3 % that it is darker than the whitest.
    constexpr double kFalloff = 24;
    constexpr double kTolerance = 0.2;

    const Colour gains(1 / light[0], 1 / light[1], 1 / light[2]);
    const auto whitenessOf = [&](const Colour& sample) { return leastOf(sample.mul(gains)); };
    std::vector<double> ranked(samples.size());
    std::ranges::transform(samples, ranked.begin(), whitenessOf);
    const auto whitest = ranked.begin() + std::ptrdiff_t(kWhitestShare * double(ranked.size()));
    std::ranges::nth_element(ranked, whitest, std::greater());

    Colour sum;
    for (const Colour& sample : samples) {
        const cv::Vec2d offset = chromaticityOf(sample.mul(gains)) / kTolerance;
        const double closeness = 1 / (1 + offset.dot(offset));
        sum += sample * (std::pow(std::min(whitenessOf(sample) / *whitest, 1.0), kFalloff) * closeness * closeness);
    }
    return sum / sum[1];
}

/// Holds the light's warmth to what leaves the things that already look white nearer to neutral than they are.
Colour sparingWhites(const Colour& light, const std::vector<Colour>& samples)
{
    constexpr double kLeastShare = 0.0005;
    constexpr double kMostCastLeft = 0.8;
    constexpr double kUnseenWarmth = 0.025;

    Colour sum;
    int count = 0;
    for (const Colour& sample : samples) {
        if (leastOf(sample) >= 205 && std::max({sample[0], sample[1], sample[2]}) <= 245) {
            sum += sample;
            ++count;
        }
    }
    if (count <= kLeastShare * double(samples.size()))
        return light;
    const double cast = warmthOf(sum);
    const double leeway = std::max(kMostCastLeft * std::abs(cast), kUnseenWarmth);
    const double warmer = std::exp((std::clamp(warmthOf(light), cast - leeway, cast + leeway) - warmthOf(light)) / 2);
    return light.mul({1 / warmer, 1, warmer});
}

} // namespace

SLight estimateLight(const cv::Mat& picture)
{
    constexpr int kRounds = 5;

    const std::vector<Colour> samples = samplesOf(picture);
    std::vector<Colour> usable = samples;
    std::erase_if(usable, isLost);
    if (usable.empty())
        return {};

    // Which things are white depends on the light, so the two are found in turns.
    Colour white = Colour::all(1);
    for (int round = 0; round < kRounds; ++round)
        white = whiteUnder(white, usable);
    white = sparingWhites(white, samples);

    SLight light;
    mul2temp(white[2], white[1], white[0], light.kelvin, light.tint);
    // No lamp is both warm and purple. An evening sky is, and taking its pink for white would turn its yellow green.
    const double evening = smoothStep(5800, 5200, float(light.kelvin)) * smoothStep(1.1F, 1.22F, float(light.tint));
    return {.kelvin = std::lerp(std::max(light.kelvin, sliderToKelvin(0)), kNeutralKelvin, evening),
            .tint = std::lerp(std::clamp(light.tint, 1 / kFurthestTint, kFurthestTint), kNeutralTint, evening)};
}

} // namespace pixel
