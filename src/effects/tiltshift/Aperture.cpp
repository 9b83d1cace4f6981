/*
 * Simulates a lens blur that grows with the distance from a line or a point, or follows a mask.
 * The costly part runs once: `shift_ap_start` blurs the picture at three radii and keeps them
 * beside a sharp copy. Each later call only works out a blur position per pixel and mixes two
 * neighbouring levels, so the focus can be moved without blurring again. The pyramid is only read
 * by these calls.
 */
#include "effects/tiltshift/Aperture.h"

#include "effects/looks/Recipe.h"
#include "effects/pipeline/Gamma.h"
#include "effects/tiltshift/Focus.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

#include <opencv2/imgproc.hpp>

namespace effects {

namespace {

using pr::kOne;

/// The blur positions over which each level fades into the next; between them a level stands alone.
struct SFade
{
    int start;
    int bits;
};

// Position 8000 shows level 1 alone, as the first fade ended at 4096. Position 12288 is halfway
// through the second fade and mixes levels 1 and 2 equally.
constexpr std::array<SFade, 3> kFades{{{0, 12}, {10240, 12}, {24576, 13}}};

/// Renders each pixel at the blur position `positionAt(x, y)`: 0 is sharp and 32768 the full blur.
template <typename Position>
void SAMerge(const SAperturePyramid& pyramid, cv::Mat& dst, Position positionAt)
{
    SOLVANE_ASSERT(dst.type() == CV_8UC3 && dst.size() == pyramid.levels[0].size());
    pixel::forEachRow(dst.rows, [&](int y) {
        for (int x = 0; x < dst.cols; ++x) {
            const int64_t position = positionAt(x, y);
            const int level = (position >= kFades[1].start) + (position >= kFades[2].start);
            const SFade fade = kFades[level];
            // Clamps before narrowing, so positions far outside the zone don't overflow. Negative
            // ones give a share of 0, the sharp picture.
            const auto share = int(std::clamp<int64_t>(position - fade.start, 0, 1 << fade.bits));
            const uchar* lower = pyramid.levels[level].ptr(y, x);
            const uchar* upper = pyramid.levels[level + 1].ptr(y, x);
            for (int c = 0; c < 3; ++c)
                dst.ptr(y, x)[c] = uchar(pr::mix(lower[c], upper[c], share, fade.bits));
        }
    });
}

int64_t zoneWidth(int inner, int outer)
{
    // At least 1, because the callers divide by it. An `outer` at or inside `inner` then makes a
    // nearly hard edge.
    return std::max<int64_t>(int64_t(outer) - inner, 1);
}

} // namespace

int lb(const cv::Mat& src, cv::Mat& dst, const cv::Mat& kernel, float fraction)
{
    // Always odd, so that the kernel has a centre: a shorter side of 1000 and a fraction of 0.0625
    // give 125.
    const int size = std::max(2 * int(float(std::min(src.cols, src.rows)) * fraction) + 1, 3);
    cv::Mat weights;
    cv::resize(kernel, weights, {size, size}, 0, 0, cv::INTER_AREA);
    cv::extractChannel(weights, weights, 1);
    if (const double sum = cv::sum(weights)[0]; sum > 0) {
        // Weights that add up to one keep the brightness of the picture.
        weights.convertTo(weights, CV_32F, float(1 / sum));
        cv::filter2D(src, dst, -1, weights, {-1, -1}, 0, cv::BORDER_REPLICATE);
    } else {
        src.copyTo(dst);
    }
    return size;
}

std::unique_ptr<SAperturePyramid> shift_ap_start(const cv::Mat& src, const cv::Mat& kernel, float radius)
{
    SOLVANE_ASSERT(src.type() == CV_8UC3 && kernel.type() == CV_8UC3);
    const pr::PRGamma gamma;
    // The blur mixes decoded values, and each level is encoded again afterwards.
    const cv::Mat linear = pr::ColorGamma(src, gamma.decord_table());
    const std::vector<uchar> encoding = gamma.encord_table();
    cv::Mat scratch;
    const auto blurred = [&](float share) {
        lb(linear, scratch, kernel, share * radius);
        return pr::ColorGamma(scratch, encoding);
    };
    // Level 0 is a clone, so later changes to `src` don't reach the pyramid.
    return std::make_unique<SAperturePyramid>(
        SAperturePyramid{{src.clone(), blurred(0.25f), blurred(0.5f), blurred(1.0f)}});
}

void shift_ap_line(const SAperturePyramid& pyramid, cv::Mat& dst, int x1, int y1, int x2, int y2, int inner, int outer)
{
    // Coinciding points define no direction, so the sharp level is copied before a line is built.
    if (x1 == x2 && y1 == y2)
        return copyPicture(pyramid.levels.front(), dst);
    const CFocusLine line(x1, y1, x2, y2);
    const auto scale = int(line.cosine() * float(kOne) / float(zoneWidth(inner, outer)));
    // Subtracting this puts position 0 at `inner` and `kOne` at `outer`.
    const int64_t offset = int64_t(inner) * kOne / zoneWidth(inner, outer);
    SAMerge(pyramid, dst, [=](int x, int y) { return line.offsetOf(x, y) * scale - offset; });
}

void shift_ap_round(const SAperturePyramid& pyramid, cv::Mat& dst, int cx, int cy, int inner, int outer)
{
    const float scale = float(kOne) / float(zoneWidth(inner, outer));
    const auto offset = int64_t(float(inner) * scale);
    // With an `inner` of 100 and an `outer` of 300, a distance of 200 gives half of `kOne`.
    SAMerge(pyramid, dst, [=](int x, int y) { return int64_t(distanceBetween(x, y, cx, cy) * scale) - offset; });
}

void shift_ap_alpha(const SAperturePyramid& pyramid, cv::Mat& dst, const cv::Mat& mask)
{
    SOLVANE_ASSERT(mask.depth() == CV_8U && mask.size() == dst.size());
    const int channel = mask.channels() == 4 ? 3 : mask.channels() == 3 ? 1 : 0;
    // The highest position is 127 * 128 = 16256, past the second fade but short of the third, so
    // the strongest level is never used. A mask value of 80 gives 5120, the quarter radius alone.
    SAMerge(pyramid, dst, [&](int x, int y) { return mask.ptr(y, x)[channel] / 2 * 128; });
}

void shift_ap_blur(const SAperturePyramid& pyramid, cv::Mat& dst)
{
    copyPicture(pyramid.levels.back(), dst);
}

} // namespace effects
