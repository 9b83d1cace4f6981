#include "hdr/merge/exposures/StillSamples.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr int kBins = 64;
/// How many bins a sample may lie beside the curve.
constexpr int kTolerance = 3;

/// Marks the surroundings of the rising curve that runs through the most of a joint histogram. Still samples lie
/// along one such curve whatever the camera; what moved lies in clumps beside it.
cv::Mat1b aroundRisingCurve(const cv::Mat1f& counts)
{
    cv::Mat1f best(kBins + 1, kBins + 1, -1.0F);
    best(0, 1) = 0;
    for (int dark = 0; dark < kBins; ++dark) {
        for (int bright = 0; bright < kBins; ++bright) {
            // Black and white go with anything, and the root prefers a long ridge to a high clump.
            const bool tells = dark > 0 && bright >= dark - 1 && bright < kBins - 2;
            best(dark + 1, bright + 1) = std::max(best(dark, bright + 1), best(dark + 1, bright)) +
                                         (tells ? std::sqrt(counts(dark, bright)) : 0);
        }
    }
    cv::Mat1b curve(kBins, kBins, uchar(0));
    for (int dark = kBins, bright = kBins; dark > 0 && bright > 0;) {
        curve(dark - 1, bright - 1) = 255;
        --(best(dark - 1, bright) >= best(dark, bright - 1) ? dark : bright);
    }
    cv::dilate(curve, curve, cv::Mat(), {-1, -1}, kTolerance);
    return curve;
}

void dropMoved(const cv::Mat3w& dark, const cv::Mat3w& bright, cv::Mat1b& still)
{
    const size_t count = still.total();
    const auto* darkPixels = dark[0];
    const auto* brightPixels = bright[0];
    for (int channel = 0; channel < 3; ++channel) {
        const auto binOf = [&](size_t index) {
            return cv::Point(brightPixels[index][channel] * kBins >> 16, darkPixels[index][channel] * kBins >> 16);
        };
        cv::Mat1f counts(kBins, kBins, 0.0F);
        for (size_t index = 0; index < count; ++index)
            ++counts(binOf(index));
        const cv::Mat1b fits = aroundRisingCurve(counts);
        for (size_t index = 0; index < count; ++index)
            still[0][index] &= fits(binOf(index));
    }
}

} // namespace

std::vector<CSampleLevels> levelsOfStillSamples(const std::vector<SBracket>& brackets)
{
    std::vector<cv::Mat> lattices(brackets.size());
    std::ranges::transform(brackets, lattices.begin(), latticeOf, &SBracket::pixels);
    cv::Mat1b still(lattices[0].size(), 255);
    for (size_t index = 1; index < lattices.size(); ++index)
        dropMoved(lattices[index - 1], lattices[index], still);
    if (size_t(cv::countNonZero(still)) < (still.total() + 2) / 3)
        still.release();

    std::vector<CSampleLevels> levels;
    levels.reserve(lattices.size());
    for (const cv::Mat& lattice : lattices)
        levels.emplace_back(lattice, still);
    return levels;
}

} // namespace hdr
