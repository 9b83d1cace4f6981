#include "nodes/hdr/PreviewTonality.h"

#include "pixel/Bands.h"
#include "pixel/HistogramMatch.h"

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

template <typename Map>
void convertRows(const cv::Mat3w& source, cv::Mat3b target, Map map)
{
    pixel::forEachRow(source.rows, [&](int y) {
        for (int x = 0; x < source.cols; ++x) {
            const cv::Vec3w mapped = map(source(y, x));
            for (int channel = 0; channel < 3; ++channel)
                target(y, x)[channel] = uchar(float(mapped[channel]) / 65535 * 255);
        }
    });
}

} // namespace

pixel::UniqueImage withPreviewTonality(const IplImage* picture, const IplImage* preview)
{
    const cv::Mat3w source = pixel::viewOf(picture);
    pixel::UniqueImage result = pixel::createImage(source.size(), IPL_DEPTH_8U, 3);
    if (!preview) {
        convertRows(source, pixel::viewOf(result.get()), [](const cv::Vec3w& bgr) { return bgr; });
        return result;
    }
    const std::vector<unsigned> table = transferTable(source, pixel::viewOf(preview));
    convertRows(source, pixel::viewOf(result.get()), [&](cv::Vec3w bgr) {
        pixel::lt_trans(bgr[2], bgr[1], bgr[0], table.data());
        return bgr;
    });
    return result;
}

} // namespace ZOR
