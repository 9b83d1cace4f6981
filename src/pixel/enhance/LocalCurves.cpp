#include "pixel/enhance/LocalCurves.h"

#include "pixel/Shaping.h"
#include "pixel/enhance/Levels.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace pixel::enhance {
namespace {

constexpr int kKnots = 33;
constexpr int kPixelsPerCell = 4; ///< of the overview

/// Tones further apart than about this belong to different things.
constexpr float kToneSpread = 0.09F;

// The sizes of a neighbourhood, in cells: one for texture and one for shapes.
constexpr double kFineSpread = 1.2;
constexpr double kBroadSpread = 5;

// At full strength. Brightness changes are in the logarithm of the odds tone / (1 - tone), which has no ends.
constexpr float kFineDetail = 3.6F;
constexpr float kBroadDetail = 2.6F;
constexpr float kShadowLift = 1.1F;
constexpr float kShadowExposure = 1.4F; ///< the further share of an exposure change that shadows get
constexpr float kHighlightHold = 0.55F;
constexpr float kMiddleContrast = 1.2F;
constexpr float kExposurePull = 0.5F;
constexpr float kWellExposed = 0.47F;

float logOdds(float tone)
{
    return std::log(tone / (1 - tone));
}

float brightened(float tone, float change)
{
    const float raised = tone * std::exp(change);
    return raised / (raised + 1 - tone);
}

/// The change of brightness that takes a picture part of the way to a good exposure. A bright picture is mostly
/// bright on purpose (snow, paper, a white wall), and is hardly darkened.
float exposureChange(float meanTone)
{
    return std::clamp(kExposurePull * (logOdds(kWellExposed) - logOdds(std::clamp(meanTone, 0.01F, 0.99F))), -0.1F,
                      0.6F);
}

/// The change of brightness for a surface of this tone. Black stays black: there is only noise to find there.
float surfaceChange(float tone, float exposure)
{
    const float shadow = smoothStep(0.55F, 0.0F, tone) * smoothStep(-0.06F, 0.06F, tone);
    const float highlight = smoothStep(0.55F, 0.95F, tone);
    const float contrast = (tone - 0.5F) * 4 * tone * (1 - tone);
    return (kShadowLift + kShadowExposure * exposure) * shadow - kHighlightHold * highlight +
           kMiddleContrast * contrast + exposure * (1 - highlight);
}

/// How far `tone` stands above the similar tones of each cell. It is not divided by their number, so it fades where
/// they are few, as beside an edge.
cv::Mat1f prominenceOf(float tone, const cv::Mat1b& overview, const std::array<float, 256>& tones, cv::Size grid)
{
    cv::Mat1f byLevel(1, 256);
    for (int level = 0; level < 256; ++level) {
        const float difference = tone - tones[level];
        byLevel(level) = difference * std::exp(-difference * difference / (2 * kToneSpread * kToneSpread));
    }
    cv::Mat byPixel;
    cv::LUT(overview, byLevel, byPixel);
    cv::Mat1f byCell;
    cv::resize(byPixel, byCell, grid, 0, 0, cv::INTER_AREA);
    return byCell;
}

cv::Mat1f spread(const cv::Mat1f& cells, double sigma)
{
    cv::Mat1f result;
    cv::GaussianBlur(cells, result, {}, sigma, sigma, cv::BORDER_REFLECT);
    return result;
}

} // namespace

CLocalCurves::CLocalCurves(const cv::Mat& overview, const CLevels& levels, float amount, cv::Size picture)
    : m_pictureHeight(picture.height)
{
    cv::Mat1b grey;
    cv::cvtColor(overview, grey, cv::COLOR_BGR2GRAY);
    std::array<float, 256> tones{};
    for (int level = 0; level < 256; ++level)
        tones[level] = levels(static_cast<float>(level) / 255);
    const float exposure = exposureChange(levels(static_cast<float>(cv::mean(grey)[0]) / 255));

    const cv::Size grid((grey.cols - 1) / kPixelsPerCell + 1, (grey.rows - 1) / kPixelsPerCell + 1);
    std::vector<cv::Mat1f> knots(kKnots);
    for (int knot = 0; knot < kKnots; ++knot) {
        const float tone = levels(static_cast<float>(knot) / (kKnots - 1));
        const cv::Mat1f prominence = prominenceOf(tone, grey, tones, grid);
        const cv::Mat1f fine = spread(prominence, kFineSpread);
        const cv::Mat1f broad = spread(prominence, kBroadSpread);

        knots[knot].create(grid);
        for (int cell = 0; cell < grid.area(); ++cell) {
            const float detail = kFineDetail * fine(cell) + kBroadDetail * broad(cell);
            const float change = surfaceChange(tone - broad(cell), exposure) + detail;
            const float floor = knot > 0 ? knots[knot - 1](cell) : 0;
            knots[knot](cell) = std::max(255 * brightened(tone, amount * change), floor);
        }
    }
    cv::merge(knots, m_curves);

    m_columns.reserve(picture.width);
    for (int x = 0; x < picture.width; ++x)
        m_columns.push_back(cellsAround(x, picture.width, grid.width));
}

CLocalCurves::SBetween CLocalCurves::cellsAround(int pixel, int pixels, int cells)
{
    const double position = std::clamp((pixel + 0.5) * cells / pixels - 0.5, 0.0, cells - 1.0);
    const int first = static_cast<int>(position);
    return {first, std::min(first + 1, cells - 1), static_cast<float>(position - first)};
}

void CLocalCurves::apply(int y, std::span<const float> luminance, std::span<float> toned) const
{
    const auto mix = [](float from, float to, float share) { return from + (to - from) * share; };

    const SBetween rows = cellsAround(y, m_pictureHeight, m_curves.rows);
    const auto* upper = m_curves.ptr<float>(rows.first);
    const auto* lower = m_curves.ptr<float>(rows.second);
    std::vector<float> curves(static_cast<std::size_t>(m_curves.cols) * kKnots);
    for (std::size_t i = 0; i < curves.size(); ++i)
        curves[i] = mix(upper[i], lower[i], rows.share);

    for (std::size_t x = 0; x < luminance.size(); ++x) {
        const float position = luminance[x] * ((kKnots - 1) / 255.0F);
        const int knot = std::min(static_cast<int>(position), kKnots - 2);
        const float along = position - static_cast<float>(knot);
        const SBetween& columns = m_columns[x];
        const float* left = &curves[columns.first * kKnots + knot];
        const float* right = &curves[columns.second * kKnots + knot];
        toned[x] = mix(mix(left[0], left[1], along), mix(right[0], right[1], along), columns.share);
    }
}

} // namespace pixel::enhance
