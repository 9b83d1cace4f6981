/*
 * Turns decoded pictures into the three-channel images that the engine works on, with separate
 * routes for whole numbers, floats and linear camera data. Most routes first check the type, then
 * reuse the picture's own memory if it already has three channels, or else fill a new image row by
 * row. Colour conversion and the repair of float samples come last and work in place. Moving the
 * picture gives its memory away, so whatever is still needed from it has to be read before.
 */
#include "codec/Conversion.h"

#include "codec/ColorTransform.h"
#include "codec/DragoCurve.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <cmath>
#include <vector>

namespace codec {
namespace {

using ELayout = CColorTransform::ELayout;

/// Calls `convert(row, new row, width)` for every row.
template <typename In, typename Out, typename Convert>
pixel::UniqueImage convertRows(const SPicture& picture, Convert convert)
{
    // Nothing checks `In` against the picture, so the caller has to choose it by depth and channel
    // count.
    const cv::Mat source = picture.pixels();
    // The bits of a sample serve as the IPL depth, which holds for unsigned and float samples but
    // not for signed ones. Vec3b gives a depth of 8 and 3 channels.
    pixel::UniqueImage image = pixel::createImage(source.size(), 8 * sizeof(typename cv::DataType<Out>::channel_type),
                                                  cv::DataType<Out>::channels);
    cv::Mat rows = pixel::viewOf(image.get());
    pixel::forEachRow(rows.rows, [&](int y) { convert(source.ptr<In>(y), rows.ptr<Out>(y), rows.cols); });
    return image;
}

template <typename In, typename Out, typename Map>
pixel::UniqueImage mapPixels(const SPicture& picture, Map map)
{
    return convertRows<In, Out>(picture,
                                [&](const In* in, Out* out, int width) { std::transform(in, in + width, out, map); });
}

/// Without alpha.
pixel::UniqueImage toThreeChannels(SPicture picture)
{
    const cv::Mat source = picture.pixels();
    // No pixel is copied here: the image itself changes hands, at whatever depth it has.
    if (source.channels() == 3)
        return std::move(picture.image);
    pixel::UniqueImage image = pixel::createImage(source.size(), picture.image->depth, 3);
    cv::Mat rows = pixel::viewOf(image.get());
    const int code = source.channels() == 1 ? cv::COLOR_GRAY2BGR : cv::COLOR_BGRA2BGR;
    pixel::forEachRow(rows.rows, [&](int y) { cv::cvtColor(source.row(y), rows.row(y), code); });
    return image;
}

/// In place.
void convertToSrgb(IplImage* image, const QByteArray& profile, std::optional<int> intent)
{
    if (!intent || profile.isEmpty())
        return;
    // If the sRGB file cannot be read, this is empty, no transform comes about and the colours
    // stay as they are.
    const QByteArray srgb = readProfile(profileName(EColorSpace::Srgb));
    const ELayout layout = image->depth == IPL_DEPTH_16U ? ELayout::Bgr16 : ELayout::Bgr8;
    // A picture that already carries exactly this profile is left alone, which saves a pass and
    // its rounding. The layout is the same on both sides, so each row can be its own target.
    const CColorTransform transform =
        profile == srgb ? CColorTransform() : CColorTransform(profile, layout, srgb, layout, *intent);
    cv::Mat rows = pixel::viewOf(image);
    if (transform)
        pixel::forEachRow(rows.rows, [&](int y) { transform.apply(rows.ptr(y), rows.ptr(y), rows.cols); });
}

pixel::UniqueImage toEightBitColor(const SPicture& picture, bool withProfile)
{
    // Grey becomes three equal channels.
    if (picture.pixels().channels() == 1)
        return mapPixels<uint16_t, cv::Vec3b>(picture,
                                              [](uint16_t grey) { return cv::Vec3b::all(pixel::narrowed(grey)); });
    if (picture.pixels().channels() == 3)
        return mapPixels<cv::Vec3w, cv::Vec3b>(
            picture, [](const cv::Vec3w& bgr) { return cv::Vec3b(bgr[0] >> 8, bgr[1] >> 8, bgr[2] >> 8); });
    // Alpha is dropped either way. The high byte alone is kept when an intent and a profile are
    // present, so 4863 becomes 18; otherwise the samples go through narrowed().
    if (withProfile)
        return mapPixels<cv::Vec4w, cv::Vec3b>(
            picture, [](const cv::Vec4w& bgr) { return cv::Vec3b(bgr[0] >> 8, bgr[1] >> 8, bgr[2] >> 8); });
    return mapPixels<cv::Vec4w, cv::Vec3b>(picture, [](const cv::Vec4w& bgr) {
        return cv::Vec3b(pixel::narrowed(bgr[0]), pixel::narrowed(bgr[1]), pixel::narrowed(bgr[2]));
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
    // NaN and minus infinity fail the comparison with 0 and become 0. Of 0.5, 3, plus infinity and
    // NaN, the last two become 3 and 0. Without a positive finite sample, plus infinity becomes 0
    // as well.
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
    // Dividing by 65536 keeps the input below 1: level 32768 stands for 0.5, and 65535 for just
    // under 1. An input of 1 would give 65536, which does not fit in 16 bits.
    for (int level = 0; level < kLevels; ++level)
        curve[level] = uint16_t(pixel::linearToSrgb(double(level) / kLevels, kToe) * kLevels);
    return curve;
}

} // namespace

pixel::UniqueImage g_FDib2Ipl(SPicture picture, std::optional<int> intent, bool eightBit)
{
    if (!picture || picture.image->depth == IPL_DEPTH_32F)
        return {};
    // Taken out first, because the picture may be moved away before the profile is used.
    const QByteArray profile = std::move(picture.profile);
    const bool isDeep = picture.image->depth == IPL_DEPTH_16U;
    const bool isGrey = picture.image->nChannels == 1;
    // Deep grey leaves here as 8-bit colour, whatever `eightBit` says, and its profile is not
    // applied.
    if (isDeep && isGrey)
        return toEightBitColor(picture, false);
    // An 8-bit picture takes the second route even when `eightBit` is set, since it has nothing to
    // narrow.
    pixel::UniqueImage image = isDeep && eightBit ? toEightBitColor(picture, intent && !profile.isEmpty())
                                                  : toThreeChannels(std::move(picture));
    convertToSrgb(image.get(), profile, intent);
    return image;
}

bool isFloatColor(const SPicture& picture)
{
    return picture && picture.image->depth == IPL_DEPTH_32F && picture.image->nChannels >= 3;
}

pixel::UniqueImage toFloatImage(SPicture picture)
{
    if (!isFloatColor(picture))
        return {};
    pixel::UniqueImage image = toThreeChannels(std::move(picture));
    // The repair goes through single-channel floats. The reshaped matrix shares the image's
    // memory, so the changes land in the image.
    replaceNonFinite(pixel::viewOf(image.get()).reshape(1));
    return image;
}

pixel::UniqueImage toToneMappedImage(SPicture picture)
{
    // The image has to stay alive during the tone mapping, which reads it through a view.
    const pixel::UniqueImage image = toFloatImage(std::move(picture));
    return image ? dragoToneMapped(pixel::viewOf(image.get())) : nullptr;
}

pixel::UniqueImage toGammaEncodedImage(SPicture picture, const std::function<void(int)>& progress)
{
    if (!picture || picture.image->depth != IPL_DEPTH_16U || picture.image->nChannels != 3)
        return {};
    // The table has an entry for each 16-bit value, so the lookup below needs no range check.
    const std::vector<uint16_t> curve = srgbCurve();
    progress(50);
    cv::Mat rows = picture.pixels();
    pixel::forEachRow(rows.rows, [&](int y) {
        auto* row = rows.ptr<uint16_t>(y);
        // All three channels share one curve, so their order does not matter, and each sample can
        // be overwritten at once.
        std::transform(row, row + 3 * rows.cols, row, [&](uint16_t sample) { return curve[sample]; });
    });
    progress(70);
    return std::move(picture.image);
}

pixel::UniqueImage toEightBits(const IplImage* image)
{
    // The channel count is kept, and the source stays with the caller. It must not be null and
    // must hold 16-bit samples, as neither is checked.
    pixel::UniqueImage result = pixel::createImage(pixel::sizeOf(image), IPL_DEPTH_8U, image->nChannels);
    const cv::Mat source = pixel::viewOf(image);
    cv::Mat target = pixel::viewOf(result.get());
    pixel::forEachRow(source.rows, [&](int y) {
        const auto* in = source.ptr<uint16_t>(y);
        std::transform(in, in + source.cols * source.channels(), target.ptr<uint8_t>(y), pixel::narrowed);
    });
    return result;
}

pixel::UniqueImage toPlainImage(SPicture picture)
{
    // Decided before the picture is moved. An 8-bit picture passes untouched; a 16-bit one comes
    // out as three 8-bit channels, and a float one or none gives null.
    const bool isPlain = picture && picture.image->depth == IPL_DEPTH_8U;
    return isPlain ? std::move(picture.image) : g_FDib2Ipl(std::move(picture), {}, true);
}

} // namespace codec
