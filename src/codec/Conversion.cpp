#include "codec/Conversion.h"

#include "codec/ColorTransform.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <FreeImage.h>
#include <opencv2/core.hpp>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <vector>

namespace codec {
namespace {

using ELayout = CColorTransform::ELayout;

/// Calls `convert(scan line, picture row, width)` for every row of a new picture.
template <typename In, typename Out, typename Convert>
pixel::UniqueImage convertRows(FIBITMAP* bitmap, Convert convert)
{
    const cv::Mat lines = scanLinesOf(bitmap, cv::traits::Type<In>::value);
    constexpr int kBits = 8 * sizeof(typename cv::DataType<Out>::channel_type);
    pixel::UniqueImage image = pixel::createImage(lines.size(), kBits, cv::DataType<Out>::channels);
    cv::Mat rows = pixel::viewOf(image.get());
    pixel::forEachRow(rows.rows,
                      [&](int y) { convert(lines.ptr<In>(rows.rows - 1 - y), rows.ptr<Out>(y), rows.cols); });
    return image;
}

template <typename Pixel>
pixel::UniqueImage copyRows(FIBITMAP* bitmap)
{
    return convertRows<Pixel, Pixel>(bitmap, [](const Pixel* in, Pixel* out, int width) {
        std::memcpy(static_cast<void*>(out), static_cast<const void*>(in), width * sizeof(Pixel));
    });
}

/// For bitmaps that hold red first.
template <typename In, typename Out, typename Map>
pixel::UniqueImage mapSamples(FIBITMAP* bitmap, Map map)
{
    return convertRows<In, Out>(bitmap, [&](const In* in, Out* out, int width) {
        for (int x = 0; x < width; ++x)
            out[x] = Out(map(in[x][2]), map(in[x][1]), map(in[x][0]));
    });
}

template <typename Pixel>
pixel::UniqueImage transformRows(FIBITMAP* bitmap, const CColorTransform& transform)
{
    return convertRows<Pixel, Pixel>(bitmap,
                                     [&](const Pixel* in, Pixel* out, int width) { transform.apply(in, out, width); });
}

CColorTransform transformToSrgb(FIBITMAP* bitmap, std::optional<int> intent, ELayout from, ELayout to)
{
    const QByteArray embedded = profileOf(bitmap);
    if (!intent || embedded.isEmpty())
        return {};
    const QByteArray srgb = readProfile(profileName(EColorSpace::Srgb));
    return embedded == srgb ? CColorTransform() : CColorTransform(embedded, from, srgb, to, *intent);
}

pixel::UniqueImage fromRgb16(FIBITMAP* bitmap, std::optional<int> intent)
{
    if (const CColorTransform transform = transformToSrgb(bitmap, intent, ELayout::Rgb16, ELayout::Bgr16))
        return transformRows<cv::Vec3w>(bitmap, transform);
    return mapSamples<cv::Vec3w, cv::Vec3w>(bitmap, std::identity());
}

pixel::UniqueImage through24Bits(FIBITMAP* bitmap, std::optional<int> intent)
{
    const CColorTransform transform = transformToSrgb(bitmap, intent, ELayout::Bgr8, ELayout::Bgr8);
    Bitmap converted;
    if (FreeImage_GetBPP(bitmap) != 24) {
        converted.reset(FreeImage_ConvertTo24Bits(bitmap));
        bitmap = converted.get();
    }
    if (!bitmap)
        return {};
    return transform ? transformRows<cv::Vec3b>(bitmap, transform) : copyRows<cv::Vec3b>(bitmap);
}

pixel::UniqueImage fromRgba16(FIBITMAP* bitmap, std::optional<int> intent, bool eightBit)
{
    const QByteArray profile = profileOf(bitmap);
    if (!intent || profile.isEmpty()) {
        return eightBit ? mapSamples<cv::Vec4w, cv::Vec3b>(bitmap, pixel::narrowed)
                        : mapSamples<cv::Vec4w, cv::Vec3w>(bitmap, std::identity());
    }
    const Bitmap opaque(FreeImage_ConvertToRGB16(bitmap));
    attachProfile(opaque.get(), profile);
    return g_FDib2Ipl(opaque.get(), intent, eightBit);
}

pixel::UniqueImage fromGrey16(FIBITMAP* bitmap)
{
    return convertRows<uint16_t, cv::Vec3b>(bitmap, [](const uint16_t* in, cv::Vec3b* out, int width) {
        std::transform(in, in + width, out, [](uint16_t grey) { return cv::Vec3b::all(pixel::narrowed(grey)); });
    });
}

/// One such sample would otherwise spoil every statistic of the picture.
void replaceNonFinite(cv::Mat samples)
{
    if (cv::checkRange(samples))
        return;
    float largest = 0;
    const auto begin = samples.begin<float>();
    const auto end = samples.end<float>();
    std::for_each(begin, end,
                  [&](float sample) { largest = std::isfinite(sample) ? std::max(largest, sample) : largest; });
    std::transform(begin, end, begin, [&](float sample) {
        return std::isfinite(sample) ? sample : sample > 0 ? largest : 0;
    });
}

std::vector<uint16_t> srgbCurve()
{
    constexpr int kLevels = 65536;
    // Slightly below the standard's, and kept there: files developed before and after are the same.
    constexpr double kToe = 0.00304;
    std::vector<uint16_t> curve(kLevels);
    for (int level = 0; level < kLevels; ++level)
        curve[level] = uint16_t(pixel::linearToSrgb(double(level) / kLevels, kToe) * kLevels);
    return curve;
}

} // namespace

pixel::UniqueImage g_FDib2Ipl(FIBITMAP* bitmap, std::optional<int> intent, bool eightBit)
{
    switch (FreeImage_GetImageType(bitmap)) {
    case FIT_BITMAP:
        return through24Bits(bitmap, intent);
    case FIT_UINT16:
        return fromGrey16(bitmap);
    case FIT_RGB16:
        return eightBit ? through24Bits(bitmap, intent) : fromRgb16(bitmap, intent);
    case FIT_RGBA16:
        return fromRgba16(bitmap, intent, eightBit);
    default:
        return {};
    }
}

bool isFloatColor(FIBITMAP* bitmap)
{
    const FREE_IMAGE_TYPE type = FreeImage_GetImageType(bitmap);
    return type == FIT_RGBF || type == FIT_RGBAF;
}

pixel::UniqueImage toFloatImage(FIBITMAP* bitmap)
{
    if (!isFloatColor(bitmap))
        return {};
    pixel::UniqueImage image = FreeImage_GetImageType(bitmap) == FIT_RGBF
                                   ? mapSamples<cv::Vec3f, cv::Vec3f>(bitmap, std::identity())
                                   : mapSamples<cv::Vec4f, cv::Vec3f>(bitmap, std::identity());
    replaceNonFinite(pixel::viewOf(image.get()).reshape(1));
    return image;
}

pixel::UniqueImage toToneMappedImage(FIBITMAP* bitmap)
{
    constexpr double kGamma = 2.2;
    pixel::UniqueImage image = toFloatImage(bitmap);
    if (!image)
        return {};
    const Bitmap finite(FreeImage_AllocateT(FIT_RGBF, image->width, image->height));
    if (!finite)
        return {};
    const cv::Mat rows = pixel::viewOf(image.get());
    cv::Mat lines = scanLinesOf(finite.get(), CV_32FC3);
    pixel::forEachRow(rows.rows, [&](int y) {
        const auto* in = rows.ptr<cv::Vec3f>(y);
        auto* out = lines.ptr<cv::Vec3f>(rows.rows - 1 - y);
        for (int x = 0; x < rows.cols; ++x)
            out[x] = {std::max(in[x][2], 0.F), std::max(in[x][1], 0.F), std::max(in[x][0], 0.F)};
    });
    image.reset();
    return g_FDib2Ipl(Bitmap(FreeImage_TmoDrago03(finite.get(), kGamma, 0)).get(), {}, true);
}

pixel::UniqueImage toGammaEncodedImage(FIBITMAP* bitmap, const std::function<void(int)>& progress)
{
    if (FreeImage_GetImageType(bitmap) != FIT_RGB16)
        return {};
    const std::vector<uint16_t> curve = srgbCurve();
    progress(50);
    pixel::UniqueImage image = mapSamples<cv::Vec3w, cv::Vec3w>(bitmap, [&](uint16_t sample) { return curve[sample]; });
    progress(70);
    return image;
}

pixel::UniqueImage toEightBits(const IplImage* image)
{
    pixel::UniqueImage result = pixel::createImage(pixel::sizeOf(image), IPL_DEPTH_8U, image->nChannels);
    const cv::Mat source = pixel::viewOf(image);
    cv::Mat target = pixel::viewOf(result.get());
    pixel::forEachRow(source.rows, [&](int y) {
        const auto* in = source.ptr<uint16_t>(y);
        std::transform(in, in + source.cols * source.channels(), target.ptr<uint8_t>(y), pixel::narrowed);
    });
    return result;
}

pixel::UniqueImage toPlainImage(FIBITMAP* bitmap)
{
    if (FreeImage_GetImageType(bitmap) != FIT_BITMAP)
        return g_FDib2Ipl(bitmap, {}, true);
    if (FreeImage_GetBPP(bitmap) == 32)
        return copyRows<cv::Vec4b>(bitmap);
    if (FreeImage_IsTransparent(bitmap))
        return toPlainImage(Bitmap(FreeImage_ConvertTo32Bits(bitmap)).get());
    if (FreeImage_GetBPP(bitmap) == 8 && FreeImage_GetColorType(bitmap) == FIC_MINISBLACK)
        return copyRows<uint8_t>(bitmap);
    return through24Bits(bitmap, {});
}

} // namespace codec
