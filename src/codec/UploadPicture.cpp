/*
 * Rewrites a picture file in place, by way of memory: it is loaded, scaled to fit, converted in
 * colour if the two profiles give a transform, and written to the same path. A `std::exception` on
 * the way becomes false.
 */
#include "codec/UploadPicture.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "pixel/Bands.h"

#include <algorithm>

namespace codec {
namespace {

constexpr int kLongestSide = 1600;
constexpr int kPerceptualIntent = 0;

cv::Size uploadSize(cv::Size size)
{
    if (size.width <= kLongestSide && size.height <= kLongestSide)
        return size;
    // The longer side becomes 1600 and the other follows: 4000 by 3000 gives 1600 by 1200. For
    // 10000 by 2 the short side would be cut to 0, hence at least 1.
    if (size.width < size.height)
        return {std::max(1, int(float(size.width) / float(size.height) * kLongestSide)), kLongestSide};
    return {kLongestSide, std::max(1, int(float(size.height) / float(size.width) * kLongestSide))};
}

} // namespace

bool prepareForUpload(const QString& path, const QString& srgbProfilePath)
try {
    SPicture source = g_loadFDib(path, false);
    const cv::Size size = uploadSize(source.fullSize);
    if (!source || size.empty())
        return false;
    // Has to be taken before the next line moves `source` away.
    const QByteArray profile = source.profile;
    const pixel::UniqueImage whole = g_FDib2Ipl(std::move(source), {}, true);
    if (!whole)
        return false;
    cv::Mat picture = pixel::createPixels(size, CV_8UC3);
    pixel::resizePixels(pixel::viewOf(whole.get()), picture);

    using enum CColorTransform::ELayout;
    SWriteOptions options{.quality = kMiddleQuality};
    const QByteArray srgb = readProfile(srgbProfilePath);
    if (const CColorTransform transform{profile, Bgr8, srgb, Bgr8, kPerceptualIntent}) {
        pixel::forEachRow(picture.rows, [&](int y) { transform.apply(picture.ptr(y), picture.ptr(y), picture.cols); });
        options.profile = srgb;
    }
    return bool(writePicture(picture, path, options));
} catch (const std::exception&) {
    return false;
}

} // namespace codec
