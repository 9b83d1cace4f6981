#include "hdr/merge/Merge.h"

#include "hdr/merge/MergeData.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr int kMaskSide = 600;
/// In 8-bit levels: the noise of the darker picture, and how far the brighter may then be from what it predicts.
constexpr int kNoise = 2;
constexpr int kTolerance = 18;

/// 255 where the two do not show the same thing. The darker picture predicts the brighter, not the other way round,
/// because a clipped sample predicts nothing.
cv::Mat1b disagreement(const cv::Mat& dark, const cv::Mat& bright, const cv::Mat& table)
{
    cv::Mat least;
    cv::Mat most;
    cv::LUT(dark - cv::Scalar::all(kNoise), table, least);
    cv::LUT(dark + cv::Scalar::all(kNoise), table, most);
    cv::Mat1b agrees;
    cv::inRange(bright, least - cv::Scalar::all(kTolerance), most + cv::Scalar::all(kTolerance), agrees);
    return ~agrees;
}

/// Drops the thin lines that every hard edge leaves, fills the holes in what moved, and fades out well outside it.
cv::Mat1b trustAround(cv::Mat1b moved)
{
    const auto disc = [](int radius) {
        return cv::getStructuringElement(cv::MORPH_ELLIPSE, {2 * radius + 1, 2 * radius + 1});
    };
    cv::morphologyEx(moved, moved, cv::MORPH_OPEN, disc(1));
    cv::morphologyEx(moved, moved, cv::MORPH_CLOSE, disc(8));
    cv::dilate(moved, moved, disc(10));
    cv::GaussianBlur(moved, moved, {13, 13}, 3);
    return ~moved;
}

} // namespace

int hmAntiGhost(MergeData* merger)
{
    const size_t referenceIndex = merger->reference();
    const SBracket& reference = merger->brackets[referenceIndex];
    const cv::Mat shown = reducedCopy(reference.pixels, kMaskSide);

    for (size_t index = 0; index < merger->brackets.size(); ++index) {
        if (index == referenceIndex)
            continue;
        SBracket& bracket = merger->brackets[index];
        const cv::Mat own = reducedCopy(bracket.pixels, kMaskSide);
        const cv::Mat1b moved = index < referenceIndex
                                    ? disagreement(own, shown, bracket.levels.tableTo(reference.levels))
                                    : disagreement(shown, own, reference.levels.tableTo(bracket.levels));
        cv::resize(trustAround(moved), bracket.trust, bracket.pixels.size(), 0, 0, cv::INTER_LINEAR);
    }
    return kMergeOk;
}

} // namespace hdr
