#include "nodes/hdr/PreviewTonality.h"

#include "codec/Conversion.h"
#include "pixel/Bands.h"
#include "pixel/HistogramMatch.h"
#include "pixel/Shaping.h"

#include <vector>

namespace ZOR {
namespace {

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
    const std::vector<unsigned> table = transferTable(source, pixel::viewOf(preview));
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
