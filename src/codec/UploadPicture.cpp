#include "codec/UploadPicture.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/PictureWriter.h"
#include "pixel/Bands.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <vector>

namespace codec {
namespace {

constexpr int kLongestSide = 1600;
constexpr int kPerceptualIntent = 0;

cv::Size uploadSize(cv::Size size)
{
    if (size.width <= kLongestSide && size.height <= kLongestSide)
        return size;
    if (size.width < size.height)
        return {std::max(1, int(float(size.width) / float(size.height) * kLongestSide)), kLongestSide};
    return {kLongestSide, std::max(1, int(float(size.height) / float(size.width) * kLongestSide))};
}

/// What a smaller side's pixel is made of.
struct SMixture
{
    int first = 0;
    std::vector<double> weights = {};

    template <typename PixelAt>
    cv::Vec3b of(PixelAt pixelAt) const
    {
        cv::Vec3d sum = cv::Vec3d::all(0.5);
        for (size_t index = 0; index < weights.size(); ++index)
            sum += weights[index] * cv::Vec3d(pixelAt(first + int(index)));
        return {uint8_t(sum[0]), uint8_t(sum[1]), uint8_t(sum[2])};
    }
};

/// Bilinear: the weight falls evenly to nothing at the centre of the next target pixel.
std::vector<SMixture> mixturesFor(int source, int target)
{
    const double step = double(source) / target;
    std::vector<SMixture> mixtures(target);
    for (int index = 0; index < target; ++index) {
        auto& [first, weights] = mixtures[index];
        const double center = (index + 0.5) * step;
        first = std::max(0, cvRound(center - step));
        for (int at = first; at < std::min(source, cvRound(center + step)); ++at)
            weights.push_back(std::max(0.0, 1 - std::abs(at + 0.5 - center) / step));
        const double sum = std::accumulate(weights.begin(), weights.end(), 0.0);
        for (double& weight : weights)
            weight /= sum;
    }
    return mixtures;
}

cv::Mat reduced(const cv::Mat& source, cv::Size size)
{
    cv::Mat narrow = pixel::createPixels({size.width, source.rows}, CV_8UC3);
    const std::vector<SMixture> columns = mixturesFor(source.cols, size.width);
    pixel::forEachRow(narrow.rows, [&](int y) {
        const auto* in = source.ptr<cv::Vec3b>(y);
        std::transform(columns.begin(), columns.end(), narrow.ptr<cv::Vec3b>(y),
                       [&](const SMixture& column) { return column.of([&](int x) { return in[x]; }); });
    });

    cv::Mat target = pixel::createPixels(size, CV_8UC3);
    const std::vector<SMixture> rows = mixturesFor(source.rows, size.height);
    pixel::forEachRow(target.rows, [&](int y) {
        for (int x = 0; x < target.cols; ++x)
            target.at<cv::Vec3b>(y, x) = rows[y].of([&](int from) { return narrow.at<cv::Vec3b>(from, x); });
    });
    return target;
}

} // namespace

bool prepareForUpload(const QString& path, const QString& srgbProfilePath)
try {
    SPicture source = g_loadFDib(path, false);
    const cv::Size size = uploadSize(source.fullSize);
    if (!source || size.empty())
        return false;
    const QByteArray profile = source.profile;
    const pixel::UniqueImage whole = g_FDib2Ipl(std::move(source), {}, true);
    if (!whole)
        return false;
    cv::Mat picture = reduced(pixel::viewOf(whole.get()), size);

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
