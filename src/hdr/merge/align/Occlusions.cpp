/*
 * Covers the torn parts of a warped bracket with pixels of its parent, recoloured to fit. The
 * slope of the parallax gives a soft mask on the coarse grid, which is spread over the crop one
 * row at a time. A sparse lattice of pixels outside the mask teaches the colour match, and this
 * must come first, because the blending then overwrites `warped` in place.
 */
#include "hdr/merge/align/Occlusions.h"

#include "hdr/merge/align/ColourMatch.h"
#include "hdr/merge/exposures/Exposures.h"
#include "hdr/merge/exposures/SampleLevels.h"
#include "pixel/Bands.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// No surface is stretched by this share from one bracket to the next; an edge between near and far is.
constexpr double kTornStretch = 0.25;
/// In cells of the parallax: how far around a tear the picture is replaced, and over which it returns.
constexpr int kMargin = 5;
constexpr double kFade = 1.5;
constexpr int kExamplesAcross = 400;

/// From 0 to 1 for each cell of the parallax.
cv::Mat1f tearsOf(const SWarp& warp)
{
    cv::Mat2f across;
    cv::Mat2f down;
    // A 3x3 Sobel gives 8 for a slope of 1 per cell, hence the 8. With 500 cells over 2000 pixels,
    // an offset growing by 1.2 per cell gives 9.6 * 0.25 / 8 = 0.3, which counts as torn.
    const double perPixel = double(warp.parallax.cols) / warp.size.width / 8;
    cv::Sobel(warp.parallax, across, CV_32F, 1, 0, 3, perPixel);
    cv::Sobel(warp.parallax, down, CV_32F, 0, 1, 3, perPixel);
    cv::Mat1f squared;
    cv::transform(across.mul(across) + down.mul(down), squared, cv::Matx12f(1, 1));

    cv::Mat torn = squared > kTornStretch * kTornStretch;
    cv::dilate(torn, torn, cv::getStructuringElement(cv::MORPH_ELLIPSE, {2 * kMargin + 1, 2 * kMargin + 1}));
    torn.convertTo(torn, CV_32F, 1.0 / 255);
    // The margin is over three times the fade, so the mask stays close to 1 at the tear itself.
    // Far away it is exactly 0, which lets `fill` skip those pixels.
    cv::GaussianBlur(torn, torn, {}, kFade);
    return torn;
}

template <typename Sample>
void fill(cv::Mat& warped, const cv::Mat& parent, const SWarp& warp, const cv::Rect& crop)
{
    using Pixel = cv::Vec<Sample, 3>;
    constexpr float kLevel = std::numeric_limits<Sample>::max() / 255.0F;
    const auto colourAt = [&](const cv::Mat& picture, int y, int x) {
        return cv::Vec3f(picture.at<Pixel>(y, x)) / kLevel;
    };
    const cv::Mat1f tears = tearsOf(warp);
    const auto tearsInRow = [&](int y) { return cv::Mat1f(warp.spread(tears, {crop.x, crop.y + y, crop.width, 1})); };

    const CSampleLevels ownLevels(warped);
    const CSampleLevels parentLevels(parent);
    CColourMatch colours(parentLevels.tableTo(ownLevels));
    const int step = cv::divUp(std::max(crop.width, crop.height), kExamplesAcross);
    for (int y = 0; y < crop.height; y += step) {
        const cv::Mat1f torn = tearsInRow(y);
        for (int x = 0; x < crop.width; x += step) {
            if (torn(x) < 0.5F)
                colours.learn(colourAt(parent, y, x), colourAt(warped, y, x));
        }
    }

    const bool isDarker = ownLevels.mean() < parentLevels.mean();
    pixel::forEachRow(crop.height, [&](int y) {
        const cv::Mat1f torn = tearsInRow(y);
        for (int x = 0; x < crop.width; ++x) {
            if (torn(x) == 0)
                continue;
            const cv::Vec3f shown = colourAt(parent, y, x);
            // What the parent has lost, it cannot give.
            const float value = std::max({shown[0], shown[1], shown[2]}) / 255;
            // A brighter parent has lost highlights, so its share falls as it clips; a darker one
            // has lost shadows, so its share rises between 1% and 4% of full scale.
            const float share = torn(x) * (isDarker ? 1 - clipping(value) : pixel::smoothStep(0.01F, 0.04F, value));
            warped.at<Pixel>(y, x) = (colours.matched(shown) * share + colourAt(warped, y, x) * (1 - share)) * kLevel;
        }
    });
}

} // namespace

void fillOcclusions(cv::Mat& warped, const cv::Mat& parent, const SWarp& warp, const cv::Rect& crop)
{
    if (warp.parallax.empty())
        return;
    if (warped.depth() == CV_8U)
        fill<uchar>(warped, parent, warp, crop);
    else
        fill<ushort>(warped, parent, warp, crop);
}

} // namespace hdr
