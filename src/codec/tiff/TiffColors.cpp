/*
 * Turns the stored samples of a TIFF's current directory into an image that can be shown, in RGB
 * channel order. `readTiffColors` asks `colorModelOf` for the colour model and hands over to one
 * reader for it. Apart from `readYCbCr`, the readers get their numbers through `readTiffSamples`
 * and then rework them, mostly in place through a view that shares the image's memory. A null
 * image means refusal and is passed up as it is, so a reader checks for it before touching pixels.
 */
#include "codec/tiff/TiffColors.h"

#include "codec/tiff/TiffSamples.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <opencv2/core.hpp>
#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <array>
#include <span>

namespace codec {
namespace {

int bitsOf(TIFF* file)
{
    return tiffField<uint16_t>(file, TIFFTAG_BITSPERSAMPLE);
}

int channelsOf(TIFF* file)
{
    return tiffField<uint16_t>(file, TIFFTAG_SAMPLESPERPIXEL);
}

bool holdsFloats(TIFF* file)
{
    return kindOfNumbers(file) == SAMPLEFORMAT_IEEEFP;
}

/// Where the tag is missing or names no colours, the number of samples decides.
int colorModelOf(TIFF* file)
{
    constexpr int kLinearRaw = 34892;
    // A model that is listed here but has no case in `readTiffColors`, such as a colour filter
    // array, ends there as null. Without its entry it would be guessed from the number of samples
    // and shown in wrong colours.
    constexpr std::array kModels{
        PHOTOMETRIC_MINISWHITE, PHOTOMETRIC_MINISBLACK, PHOTOMETRIC_RGB,    PHOTOMETRIC_PALETTE, PHOTOMETRIC_SEPARATED,
        PHOTOMETRIC_YCBCR,      PHOTOMETRIC_CIELAB,     PHOTOMETRIC_ICCLAB, PHOTOMETRIC_ITULAB,  PHOTOMETRIC_CFA,
        PHOTOMETRIC_LOGL,       PHOTOMETRIC_LOGLUV,     kLinearRaw};
    const int model = tiffField<uint16_t>(file, TIFFTAG_PHOTOMETRIC, UINT16_MAX);
    // Some files say RGB but hold one sample per pixel, which `readRgb` would refuse. They are
    // read as grey.
    if (uint16_t channels = 0;
        model == PHOTOMETRIC_RGB && TIFFGetField(file, TIFFTAG_SAMPLESPERPIXEL, &channels) && channels == 1)
        return PHOTOMETRIC_MINISBLACK;
    if (std::ranges::count(kModels, model) > 0)
        return model;
    if (channelsOf(file) >= 3)
        return PHOTOMETRIC_RGB;
    // One-bit pictures without a usable tag are taken for black marks on white, so 0 becomes
    // white; a mask keeps 0 as black.
    return bitsOf(file) == 1 && model != PHOTOMETRIC_MASK ? PHOTOMETRIC_MINISWHITE : PHOTOMETRIC_MINISBLACK;
}

// Knows only whole numbers: any depth but 8 bits gets 65535, so floats have to be kept away from
// it.
double whiteOf(const cv::Mat& samples)
{
    return samples.depth() == CV_8U ? 0xFF : 0xFFFF;
}

/// Whole numbers are spread over all of their 8 or 16 bits.
pixel::UniqueImage readLevels(TIFF* file, cv::Size size, int channels)
{
    pixel::UniqueImage image = readTiffSamples(file, size, channels);
    if (image && bitsOf(file) % 8 != 0) {
        cv::Mat samples = pixel::viewOf(image.get());
        // With 4 bits the factor is 255 / 15 = 17, which takes 15 to 255. With 12 bits it is 65535
        // / 4095, about 16.004. Floats never get here, as their 16, 32 or 64 bits are whole bytes.
        samples *= whiteOf(samples) / ((1 << bitsOf(file)) - 1);
    }
    return image;
}

pixel::UniqueImage readInverted(TIFF* file, cv::Size size, int channels)
{
    // Floats have no fixed white to invert from. Whole numbers must be spread first, since
    // flipping all bits equals white minus value only on the full range.
    pixel::UniqueImage image = holdsFloats(file) ? nullptr : readLevels(file, size, channels);
    if (image) {
        const cv::Mat samples = pixel::viewOf(image.get());
        cv::bitwise_not(samples, samples);
    }
    return image;
}

pixel::UniqueImage readRgb(TIFF* file, cv::Size size)
{
    // Alpha is kept only at 8 bits; deeper pictures lose their fourth sample.
    return readLevels(file, size, bitsOf(file) == 8 && channelsOf(file) > 3 ? 4 : 3);
}

pixel::UniqueImage readPalette(TIFF* file, cv::Size size)
{
    std::array<uint16_t*, 3> ramps{};
    // Read without `readLevels`, because these are indices, and spreading them would point at
    // other colours.
    const pixel::UniqueImage samples = holdsFloats(file) ? nullptr : readTiffSamples(file, size, 1);
    if (!samples || !TIFFGetField(file, TIFFTAG_COLORMAP, &ramps[0], &ramps[1], &ramps[2]))
        return {};
    // Some programs write levels of 8 bits in place of 16.
    const size_t count = size_t{1} << bitsOf(file);
    // The samples were accepted as whole numbers of 1 to 16 bits, so the shift for `count` is in
    // range and no index can exceed the ramp.
    const auto isDeep = [&](const uint16_t* ramp) { return std::ranges::max(std::span(ramp, count)) > 0xFF; };
    // One entry above 255 in any ramp makes all three count as 16-bit, so 0xFF00 becomes 255.
    // Deciding for each ramp by itself could shift one colour and not another.
    const int shift = std::ranges::any_of(ramps, isDeep) ? 8 : 0;

    cv::Mat indices;
    pixel::viewOf(samples.get()).convertTo(indices, CV_16U);
    pixel::UniqueImage image = pixel::createImageOfType(size, CV_8UC3);
    cv::Mat_<cv::Vec3b> rgb = pixel::viewOf(image.get());
    pixel::forEachRow(size.height, [&](int y) {
        std::transform(indices.ptr<uint16_t>(y), indices.ptr<uint16_t>(y) + size.width, rgb[y], [&](uint16_t index) {
            return cv::Vec3b(ramps[0][index] >> shift, ramps[1][index] >> shift, ramps[2][index] >> shift);
        });
    });
    return image;
}

pixel::UniqueImage readInks(TIFF* file, cv::Size size)
{
    if (tiffField<uint16_t>(file, TIFFTAG_INKSET) != INKSET_CMYK)
        return {};
    // Inverted, an amount of ink becomes the light it leaves: cyan gives red, magenta green,
    // yellow blue. With three samples there is no black, and this is already the result.
    pixel::UniqueImage light = readInverted(file, size, channelsOf(file) > 3 ? 4 : 3);
    if (!light || light->nChannels != 4)
        return light;
    const cv::Mat samples = pixel::viewOf(light.get());
    pixel::UniqueImage image = pixel::createImageOfType(size, CV_MAKETYPE(samples.depth(), 3));
    const cv::Mat rgb = pixel::viewOf(image.get());
    cv::Mat unblackened;
    cv::cvtColor(samples, rgb, cv::COLOR_RGBA2RGB);
    cv::extractChannel(samples, unblackened, 3);
    cv::cvtColor(unblackened, unblackened, cv::COLOR_GRAY2RGB);
    // Black dims all three colours alike. In 8 bits, a red of 200 under an inverted black of 100
    // becomes 200 * 100 / 255, about 78.
    cv::multiply(rgb, unblackened, rgb, 1 / whiteOf(rgb));
    return image;
}

/// From X, Y and Z, each as a fraction of the file's white, to linear sRGB. That white is D50 unless it names D65.
cv::Matx33d toSrgbFromWhiteOf(TIFF* file)
{
    // Compared with the x chromaticity of the white point, which is about 0.313 for D65 and 0.346
    // for D50.
    constexpr float kBetweenTheWhites = 0.33F;
    const float* white = nullptr;
    if (TIFFGetField(file, TIFFTAG_WHITEPOINT, &white) && white[0] > 0 && white[0] < kBetweenTheWhites)
        return {3.0800, -1.5371, -0.5429, -0.9213, 1.8760, 0.0453, 0.0529, -0.2040, 1.1511};
    return {3.0217, -1.6169, -0.4048, -0.9437, 1.9161, 0.0276, 0.0694, -0.2290, 1.1596};
}

// Works in place; each pixel's three values are all used before the first is overwritten. Full
// lightness without chroma gives 1 for X, Y and Z, and as each row of the matrix adds up to 1,
// also 1 for red, green and blue.
template <typename Sample>
void convertLab(cv::Mat_<cv::Vec<Sample, 3>> samples, const cv::Matx33d& toSrgb)
{
    constexpr double kKnee = 6.0 / 29;
    constexpr double kChromaUnit = sizeof(Sample) == 1 ? 1 : 256;
    const double white = whiteOf(samples);
    // The two chroma samples are signed although the image holds unsigned ones: 0xF6 in 8 bits and
    // 0xF600 in 16 bits both mean -10.
    const auto chroma = [](Sample sample) { return std::make_signed_t<Sample>(sample) / kChromaUnit; };
    // The inverse of the CIE curve: a cube above the knee and a straight line below, both giving
    // about 0.00886 where they meet.
    const auto linear = [](double t) { return t > kKnee ? t * t * t : 3 * kKnee * kKnee * (t - 4.0 / 29); };
    pixel::forEachRow(samples.rows, [&](int y) {
        for (auto& color : std::span(samples[y], samples.cols)) {
            const double lightness = (color[0] * 100 / white + 16) / 116;
            const cv::Vec3d rgb = toSrgb * cv::Vec3d(linear(lightness + chroma(color[1]) / 500), linear(lightness),
                                                     linear(lightness - chroma(color[2]) / 200));
            // Colours outside sRGB can come out negative and are cut to 0 before the curve;
            // `saturate_cast` cuts those above white.
            for (int channel = 0; channel < 3; ++channel)
                color[channel] = cv::saturate_cast<Sample>(white * pixel::linearToSrgb(std::max(rgb[channel], 0.0)));
        }
    });
}

pixel::UniqueImage readLab(TIFF* file, cv::Size size)
{
    // Other bit counts are refused, since spreading as in `readLevels` would spoil the signed
    // chroma.
    pixel::UniqueImage image = holdsFloats(file) || bitsOf(file) % 8 != 0 ? nullptr : readTiffSamples(file, size, 3);
    if (image && image->depth == IPL_DEPTH_8U)
        convertLab<uint8_t>(pixel::viewOf(image.get()), toSrgbFromWhiteOf(file));
    else if (image)
        convertLab<uint16_t>(pixel::viewOf(image.get()), toSrgbFromWhiteOf(file));
    return image;
}

/// libtiff knows the subsampling, the ranges and the two kinds of JPEG compression.
pixel::UniqueImage readYCbCr(TIFF* file, cv::Size size)
{
    // The block size is checked here because libtiff decodes this picture by itself, without the
    // same check in `readTiffSamples`.
    if (bitsOf(file) != 8 || kindOfNumbers(file) != SAMPLEFORMAT_UINT || tiffBlockSize(file, size).empty())
        return {};
    cv::Mat_<cv::Vec4b> rgba(size, cv::Vec4b());
    // Asking for the orientation the file already has keeps libtiff from turning the picture,
    // which `readTiff` does later.
    const int asStored = tiffField<uint16_t>(file, TIFFTAG_ORIENTATION);
    if (!TIFFReadRGBAImageOriented(file, size.width, size.height, rgba.ptr<uint32_t>(), asStored, /*stopOnError=*/1))
        return {};
    pixel::UniqueImage image = pixel::createImageOfType(size, CV_8UC3);
    cv::cvtColor(rgba, pixel::viewOf(image.get()), cv::COLOR_RGBA2RGB);
    return image;
}

pixel::UniqueImage readLogLuv(TIFF* file, cv::Size size)
{
    // Must come before the samples are read: it makes the decoder deliver XYZ as floats and
    // changes the bits and the kind of number that `readTiffSamples` asks for.
    if (!TIFFSetField(file, TIFFTAG_SGILOGDATAFMT, SGILOGDATAFMT_FLOAT))
        return {};
    pixel::UniqueImage image = readTiffSamples(file, size, 3);
    if (image) {
        // From XYZ, with the white of equal energy.
        const cv::Mat samples = pixel::viewOf(image.get());
        // Each row adds up to 1, so equal X, Y and Z give a neutral grey. The result stays linear
        // and is not cut to a range.
        cv::transform(samples, samples, cv::Matx33d(2.690, -1.276, -0.414, -1.022, 1.978, 0.044, 0.061, -0.224, 1.163));
    }
    return image;
}

} // namespace

pixel::UniqueImage readTiffColors(TIFF* file, cv::Size size)
{
    switch (colorModelOf(file)) {
    case PHOTOMETRIC_MINISBLACK:
        return readLevels(file, size, 1);
    case PHOTOMETRIC_MINISWHITE:
        return readInverted(file, size, 1);
    case PHOTOMETRIC_RGB:
        return readRgb(file, size);
    case PHOTOMETRIC_PALETTE:
        return readPalette(file, size);
    case PHOTOMETRIC_SEPARATED:
        return readInks(file, size);
    case PHOTOMETRIC_CIELAB:
        return readLab(file, size);
    case PHOTOMETRIC_YCBCR:
        return readYCbCr(file, size);
    case PHOTOMETRIC_LOGLUV:
        return readLogLuv(file, size);
    default:
        return {};
    }
}

bool keepsItsProfile(TIFF* file)
{
    // Lab has become sRGB and inks have become RGB by then, so a profile for the stored numbers
    // would no longer fit.
    return colorModelOf(file) != PHOTOMETRIC_CIELAB && colorModelOf(file) != PHOTOMETRIC_SEPARATED;
}

} // namespace codec
