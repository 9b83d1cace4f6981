#include "nodes/hdr/PreviewTonality.h"

#include "codec/Conversion.h"
#include "pixel/Bands.h"
#include "pixel/Fit.h"
#include "pixel/HistogramMatch.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <utility>
#include <vector>

namespace ZOR {
namespace {

/// Cameras fill up a small preview of other proportions than the picture with black bars, which are no shadows. A large
/// one was cropped as the photographer chose, and what is dark there is the scene.
cv::Mat3b withoutBars(const cv::Mat3b& preview, cv::Size picture)
{
    // Compression lets the picture shine into its bars.
    constexpr int kBrightestBar = 24;
    constexpr int kLeastShare = 20;
    constexpr int kLongestFilledUp = 640;
    if (std::max(preview.cols, preview.rows) > kLongestFilledUp)
        return preview;

    // The preview may lie on its side, if it does not say how the camera was held.
    if ((preview.cols < preview.rows) != (picture.width < picture.height))
        std::swap(picture.width, picture.height);
    const cv::Size bars = preview.size() - pixel::fitInside(picture, preview.size());
    if (bars.width * kLeastShare < preview.cols && bars.height * kLeastShare < preview.rows)
        return preview;

    // Cameras round the bars, so they may be up to a quarter wider or narrower. What is dark beyond is a shadow.
    const auto inside = [&](cv::Size bar) { return cv::Rect(cv::Point(bar), preview.size() - bar * 2); };
    const cv::Rect largest = inside(bars * 3 / 8);
    const cv::Rect smallest = inside(bars * 5 / 8);
    cv::Mat1b black;
    cv::inRange(preview, cv::Scalar::all(0), cv::Scalar::all(kBrightestBar), black);
    const cv::Rect shown = cv::boundingRect(black == 0);
    const cv::Rect kept = shown | smallest;
    return (shown & largest) == shown && !kept.empty() ? preview(kept) : preview;
}

std::vector<unsigned> transferTable(const cv::Mat3w& picture, const cv::Mat3b& preview)
{
    std::vector<unsigned> deep(pixel::kDeepBins);
    for (const cv::Vec3w& bgr : picture)
        ++deep[pixel::cal_lum_16(bgr[2], bgr[1], bgr[0])];
    std::vector<unsigned> shown(pixel::kPreviewBins);
    for (const cv::Vec3b& bgr : preview)
        ++shown[(7471 * bgr[0] + 38470 * bgr[1] + 19595 * bgr[2]) >> 14];

    std::vector<unsigned> table(pixel::kDeepBins);
    pixel::hst_mt(shown.data(), deep.data(), table.data());
    return table;
}

} // namespace

pixel::UniqueImage withPreviewTonality(const IplImage* picture, const IplImage* preview)
{
    if (!preview)
        return codec::toEightBits(picture);

    const cv::Mat3w source = pixel::viewOf(picture);
    const std::vector<unsigned> table = transferTable(source, withoutBars(pixel::viewOf(preview), source.size()));
    pixel::UniqueImage result = pixel::createImage(source.size(), IPL_DEPTH_8U, 3);
    cv::Mat3b target = pixel::viewOf(result.get());
    pixel::forEachRow(source.rows, [&](int y) {
        for (int x = 0; x < source.cols; ++x) {
            cv::Vec3w bgr = source(y, x);
            pixel::lt_trans(bgr[2], bgr[1], bgr[0], table.data());
            target(y, x) = {pixel::narrowed(bgr[0]), pixel::narrowed(bgr[1]), pixel::narrowed(bgr[2])};
        }
    });
    return result;
}

} // namespace ZOR
