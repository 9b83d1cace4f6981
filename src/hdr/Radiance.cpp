/*
 * Separates light into luminance and colour ratios, and estimates the offset for a logarithmic
 * tone curve. The split takes two passes: the first finds the range of each row, and the second
 * caps infinite luminance at the largest finite value of the whole plane. The estimate works on
 * sampled stops and solves for the offset with a bounded Newton iteration.
 */
#include "hdr/Radiance.h"

#include "hdr/StopSamples.h"
#include "pixel/Bands.h"

#include <opencv2/core.hpp>

#include <cfloat>
#include <vector>

namespace hdr {
namespace {

/// Leaves infinite luminance as it is, and returns the range of the rest.
SLuminanceRange splitRow(float* blue, float* green, float* red, float* lum, int width)
{
    // Starts inverted, so that the first finite pixel sets both ends. A row of infinite pixels
    // leaves minL at FLT_MAX.
    SLuminanceRange range{.maxL = kBlackLuminance, .minL = FLT_MAX};
    // Comparing with NaN is false, so NaN becomes 0, as does negative infinity; positive infinity
    // passes.
    const auto usable = [](float sample) { return sample >= -FLT_MAX ? sample : 0.0F; };
    for (int x = 0; x < width; ++x) {
        const float b = usable(blue[x]);
        const float g = usable(green[x]);
        const float r = usable(red[x]);
        const float l = 0.114F * b + (0.299F * r + 0.587F * g);
        // Dark and infinite pixels get neutral ratios, as dividing by their luminance would give
        // no usable colour. A pure red of 1 has luminance 0.299 and a red ratio of about 3.34.
        const bool coloured = l >= kBlackLuminance && l <= FLT_MAX;
        blue[x] = coloured ? b / l : 1;
        green[x] = coloured ? g / l : 1;
        red[x] = coloured ? r / l : 1;
        lum[x] = std::max(l, kBlackLuminance);
        if (l <= FLT_MAX) {
            range.maxL = std::max(range.maxL, lum[x]);
            range.minL = std::min(range.minL, lum[x]);
        }
    }
    return range;
}

/// Where log(L + d) puts the average between the two ends; all four are given in stops.
double placeOfAverage(double low, double average, double high, double offset)
{
    // This is log(L + d) less log(d), a constant that cancels out in the quotient below. The high
    // end must lie above the low one.
    const auto curve = [&](double stops) { return std::log1p(std::exp2(stops - offset)); };
    return (curve(average) - curve(low)) / (curve(high) - curve(low));
}

} // namespace

SLuminanceRange splitLuminance(Planes& planes, cv::Mat1f& lum)
{
    // Each row writes to its own slot. The plane needs at least one row, since the search for the
    // extremes needs an element.
    std::vector<SLuminanceRange> rows(lum.rows);
    pixel::forEachRow(lum.rows,
                      [&](int y) { rows[y] = splitRow(planes[0][y], planes[1][y], planes[2][y], lum[y], lum.cols); });

    SLuminanceRange range{.maxL = std::ranges::max(rows, {}, &SLuminanceRange::maxL).maxL,
                          .minL = std::ranges::min(rows, {}, &SLuminanceRange::minL).minL};
    // Matters when no pixel is finite and minL is still FLT_MAX.
    range.minL = std::min(range.minL, range.maxL);
    pixel::forEachRow(lum.rows, [&](int y) {
        std::transform(lum[y], lum[y] + lum.cols, lum[y], [&](float l) { return std::min(l, range.maxL); });
    });
    return range;
}

SOffsetEstimate bestGuessOffset(double range, SLuminanceRange extremes, const cv::Mat1f& lum)
{
    constexpr int kNewtonSteps = 21;
    // The target for an average halfway between the ends. It falls to 0.235 for an average at the
    // low end and rises to 0.94 at the high end.
    constexpr double kMiddleKey = 0.47;

    const CStopSamples samples(lum, extremes, range);
    const double low = samples.level(0.01);
    // At least one stop apart, so that a flat picture does not lead to a division by zero.
    const double high = std::max(samples.level(0.99), float(low + 1));
    const double average = std::clamp<double>(samples.average(), low, high);
    // A scene that is mostly bright is shown brighter, so that snow stays snow and night stays night.
    const double key = kMiddleKey * std::exp2((2 * average - low - high) / (high - low));

    double offset = average;
    for (int step = 0; step < kNewtonSteps; ++step) {
        constexpr double kDelta = 1e-3;
        const double place = placeOfAverage(low, average, high, offset);
        const double slope = (placeOfAverage(low, average, high, offset + kDelta) - place) / kDelta;
        // The place falls as the offset grows, so the slope is held below zero, and a step is
        // limited to two stops where the curve is nearly flat.
        offset -= std::clamp((place - key) / std::min(slope, -1e-6), -2.0, 2.0);
        offset = std::clamp(offset, low, high);
    }
    // With a maximum of 8 and a range of 4 stops the floor is 0.5, unless the least luminance is
    // higher.
    return {.floor = std::max(extremes.minL, float(extremes.maxL / std::exp2(range))),
            .offset = samples.luminanceOf(float(offset))};
}

} // namespace hdr
