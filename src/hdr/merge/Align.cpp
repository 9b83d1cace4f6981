#include "hdr/merge/Merge.h"

#include "hdr/merge/MergeData.h"
#include "hdr/merge/Registration.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr int kMatchedProgress = 70;

cv::Mat1b greyOf(const cv::Mat& picture)
{
    cv::Mat grey;
    cv::cvtColor(picture, grey, cv::COLOR_BGR2GRAY);
    if (grey.depth() != CV_8U)
        grey.convertTo(grey, CV_8U, 1.0 / 257);
    return grey;
}

/// For each bracket, the way to the reference. Each is matched with its neighbour, which looks most like it.
std::optional<std::vector<cv::Matx33d>> motionsToReference(const MergeData& merger, const Progress& progress)
{
    const size_t count = merger.brackets.size();
    std::vector<cv::Matx33d> steps;
    cv::Mat1b dark = greyOf(merger.brackets[0].pixels);
    for (size_t index = 1; index < count; ++index) {
        const cv::Mat1b bright = greyOf(merger.brackets[index].pixels);
        const auto step = findCameraMotion(dark, bright);
        if (!step)
            return {};
        steps.push_back(*step);
        dark = bright;
        report(progress, int(kMatchedProgress * index / (count - 1)));
    }

    const size_t reference = merger.reference();
    std::vector<cv::Matx33d> motions(count, cv::Matx33d::eye());
    for (size_t index = reference; index-- > 0;)
        motions[index] = motions[index + 1] * steps[index];
    for (size_t index = reference + 1; index < count; ++index)
        motions[index] = motions[index - 1] * steps[index - 1].inv();
    return motions;
}

/// The upright rectangle that a moved picture still covers.
cv::Rect coveredArea(const cv::Matx33d& motion, cv::Size size)
{
    const cv::Point2d topLeft = transformed(motion, {0, 0});
    const cv::Point2d topRight = transformed(motion, cv::Point(size.width - 1, 0));
    const cv::Point2d bottomLeft = transformed(motion, cv::Point(0, size.height - 1));
    const cv::Point2d bottomRight = transformed(motion, cv::Point(size.width - 1, size.height - 1));
    const int left = cvCeil(std::max(topLeft.x, bottomLeft.x));
    const int top = cvCeil(std::max(topLeft.y, topRight.y));
    return {left, top, cvFloor(std::min(topRight.x, bottomRight.x)) + 1 - left,
            cvFloor(std::min(bottomLeft.y, bottomRight.y)) + 1 - top};
}

cv::Mat warped(const cv::Mat& picture, const cv::Matx33d& motion, const cv::Rect& crop)
{
    if (motion == cv::Matx33d::eye())
        return picture(crop);
    const cv::Matx33d intoCrop(1, 0, -crop.x, 0, 1, -crop.y, 0, 0, 1);
    cv::Mat result;
    cv::warpPerspective(picture, result, intoCrop * motion, crop.size(), cv::INTER_CUBIC, cv::BORDER_REPLICATE);
    return result;
}

} // namespace

int hmAlign(MergeData* merger, cv::Size* size, const Progress& progress)
{
    report(progress, 1);
    const cv::Size whole = merger->brackets[0].pixels.size();
    // OpenCV warps with 16-bit coordinates.
    if (std::max(whole.width, whole.height) >= SHRT_MAX)
        return kAlignmentFailed;
    const auto motions = motionsToReference(*merger, progress);
    if (!motions)
        return kAlignmentFailed;

    cv::Rect crop({}, whole);
    for (const cv::Matx33d& motion : *motions)
        crop &= coveredArea(motion, whole);
    if (crop.width < whole.width / 2 || crop.height < whole.height / 2)
        return kAlignmentFailed;

    std::vector<cv::Mat> pictures;
    for (size_t index = 0; index < motions->size(); ++index) {
        pictures.push_back(warped(merger->brackets[index].pixels, (*motions)[index], crop));
        report(progress, int(kMatchedProgress + (100 - kMatchedProgress) * (index + 1) / motions->size()));
    }
    merger->setPictures(pictures);
    *size = crop.size();
    return kMergeOk;
}

} // namespace hdr
