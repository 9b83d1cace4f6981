#include "hdr/merge/exposures/Exposures.h"

#include "hdr/merge/exposures/StillSamples.h"

#include <array>

namespace hdr {
namespace {

constexpr int kKnots = 256;
constexpr double kFewRanks = 24;
constexpr double kLargestCorrection = 2.5;
/// Less light than one 8-bit level. Added to both sides, it keeps ratios of next to no light finite.
constexpr double kFaintLight = 1e-4;

/// For evenly spaced sample values, the factor by which a bracket's sRGB reading is off.
using Corrections = std::array<double, kKnots>;

/// More light means less noise, so the weight grows with the exposure. Where nothing is usable, the darkest decides.
float weightOf(float value, const std::vector<SExposure>& exposures, size_t index)
{
    const auto exposure = float(std::exp2(std::min(exposures[index].stops, 40.0)));
    const float aboveNoise = index + 1 == exposures.size() ? 1 : std::max(pixel::smoothStep(0.02F, 0.2F, value), 0.01F);
    return std::max(exposure * aboveNoise * headroom(value), 1e-4F / (exposure * exposure));
}

/// The brackets' mean under the sRGB response, rank by rank; 1 is white in the darkest. Middle tones count most,
/// since a camera's curve bends them least.
std::vector<double> commonLight(const std::vector<CSampleLevels>& levels, const std::vector<SExposure>& exposures,
                                int channel)
{
    std::vector<double> light(levels[0].ranks(channel).size());
    for (size_t rank = 0; rank < light.size(); ++rank) {
        double total = 0;
        for (size_t index = 0; index < levels.size(); ++index) {
            const float value = levels[index].ranks(channel)[rank];
            const double aboveToe = index + 1 == levels.size() ? 1 : pixel::smoothStep(0, 0.5F, value);
            const double belowShoulder = index == 0 ? 1 : pixel::smoothStep(0.98F, 0.45F, value);
            const double weight = aboveToe * belowShoulder + 1e-9;
            light[rank] += weight * pixel::srgbToLinear(value) / std::exp2(exposures[index].stops);
            total += weight;
        }
        light[rank] /= total;
    }
    return light;
}

/// A smooth curve through the ratios of the common light to the bracket's own. It returns to 1 where there are few
/// samples to go by.
Corrections fitCorrections(const CSampleLevels& levels, const std::array<std::vector<double>, 3>& common, double stops)
{
    const double exposure = std::exp2(stops);
    std::array<double, kKnots> sums{};
    std::array<double, kKnots> counts{};
    for (int channel = 0; channel < 3; ++channel) {
        const std::vector<float>& ranks = levels.ranks(channel);
        for (size_t rank = 0; rank < ranks.size() && clipping(ranks[rank]) < 1; ++rank) {
            const int knot = cvRound(ranks[rank] * (kKnots - 1));
            sums[knot] += std::log((common[channel][rank] * exposure + kFaintLight) /
                                   (pixel::srgbToLinear(ranks[rank]) + kFaintLight));
            ++counts[knot];
        }
    }
    Corrections corrections;
    for (int knot = 0; knot < kKnots; ++knot) {
        const double reach = 3 + 0.08 * knot;
        double sum = 0;
        double total = 0.03 * reach;
        for (int other = 0; other < kKnots; ++other) {
            const double distance = (other - knot) / reach;
            const double spread = (1 + distance * distance) * (1 + distance * distance);
            // A level that fills half the picture must not drown its neighbours.
            const double weight = 1 / (spread * spread * (counts[other] + kFewRanks));
            sum += weight * sums[other];
            total += weight * counts[other];
        }
        corrections[knot] = std::clamp(std::exp(sum / total), 1 / kLargestCorrection, kLargestCorrection);
    }
    return corrections;
}

/// What the darkest bracket still reads where the others tell that it received less light than one level.
float blackOf(const CSampleLevels& darkest, const std::array<std::vector<double>, 3>& common)
{
    const double oneLevel = pixel::srgbToLinear(1.0 / 255);
    float black = 0;
    for (int channel = 0; channel < 3; ++channel) {
        const auto isSeen = [&](double light) { return light >= oneLevel; };
        const auto dark = std::ranges::find_if(common[channel], isSeen) - common[channel].begin();
        if (dark > 0)
            black = std::max(black, darkest.ranks(channel)[dark - 1]);
    }
    return black;
}

double correctionAt(double value, const Corrections& corrections)
{
    const double place = value * (kKnots - 1);
    const int knot = std::min(int(place), kKnots - 2);
    return std::lerp(corrections[knot], corrections[knot + 1], place - knot);
}

/// The exposure with the most well-exposed samples.
size_t referenceOf(const std::vector<SBracket>& brackets)
{
    return std::ranges::max_element(brackets, {},
                                    [](const SBracket& bracket) { return bracket.levels.wellExposedShare(); }) -
           brackets.begin();
}

} // namespace

std::vector<SExposure> measureExposures(const std::vector<SBracket>& brackets)
{
    const std::vector<CSampleLevels> levels = levelsOfStillSamples(brackets);
    std::vector<SExposure> exposures(levels.size());
    std::vector<cv::Vec3d> casts(levels.size());
    for (size_t index = 1; index < levels.size(); ++index) {
        exposures[index].stops = exposures[index - 1].stops + levels[index - 1].stopsTo(levels[index]);
        casts[index] = casts[index - 1] + levels[index - 1].castTo(levels[index]);
    }

    // A camera's own contrast curve makes the brackets disagree under the sRGB response, each by its own amount at
    // each level. Their mean is kept, and every bracket is bent to it.
    const std::array common{commonLight(levels, exposures, 0), commonLight(levels, exposures, 1),
                            commonLight(levels, exposures, 2)};
    const int levelCount = brackets[0].pixels.depth() == CV_8U ? 256 : 65536;
    const size_t reference = referenceOf(brackets);
    const float black = blackOf(levels[0], common);
    for (size_t index = 0; index < levels.size(); ++index) {
        SExposure& exposure = exposures[index];
        const Corrections corrections = fitCorrections(levels[index], common, exposure.stops);
        exposure.black = black;
        const double gain = std::exp2(exposures[reference].stops - exposure.stops);
        const cv::Vec3d cast = casts[index] - casts[reference];
        const cv::Vec3d balance(std::exp2(-cast[0]), std::exp2(-cast[1]), std::exp2(-cast[2]));
        double light = 0;
        for (int level = 0; level < levelCount; ++level) {
            const double value = double(level) / (levelCount - 1);
            const double linear = pixel::srgbToLinear(value);
            light = std::max(light, linear * gain * correctionAt(value, corrections));
            exposure.linear.push_back(float(linear));
            // What is clipped is white under any balance.
            const cv::Vec3d tint = cv::Vec3d::all(1) + (balance - cv::Vec3d::all(1)) * headroom(float(value));
            exposure.gains.emplace_back(tint * (level > 0 ? light / linear : gain));
            exposure.weights.push_back(weightOf(float(value), exposures, index));
        }
    }
    return exposures;
}

} // namespace hdr
