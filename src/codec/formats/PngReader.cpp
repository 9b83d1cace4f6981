#include "codec/formats/Png.h"
#include "codec/formats/Readers.h"

#include <QtEndian>
#include <opencv2/core.hpp>

#include <array>
#include <limits>
#include <stdexcept>
#include <utility>

namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 10'000;

void readBytes(png_structp png, png_bytep bytes, size_t count)
{
    auto& file = *static_cast<QIODevice*>(png_get_io_ptr(png));
    if (file.read(reinterpret_cast<char*>(bytes), qint64(count)) != qint64(count))
        png_error(png, "The file ends too early");
}

/// From the header, which always comes first.
cv::Size declaredSize(QIODevice& file)
{
    constexpr int kWidth = 16;
    const QByteArray start = file.peek(kWidth + 8).leftJustified(kWidth + 8, 0);
    return {qFromBigEndian<qint32>(start.constData() + kWidth), qFromBigEndian<qint32>(start.constData() + kWidth + 4)};
}

/// The profile as it stands, since libpng refuses some that work; empty when there is none. Throws when a chunk is not
/// whole, for which libpng would take as much memory as it claims.
QByteArray checkChunks(QIODevice& file)
{
    QByteArray profile;
    bool isProfileRead = false;
    bool isWhole = false;
    visitPngChunks(file, [&](const QByteArray& type, qint64 length) {
        if (type == "iCCP" && !std::exchange(isProfileRead, true)) {
            // A name that ends with a zero, and the method of compression, of which there is one.
            const QByteArray contents = file.read(length);
            profile = inflated(contents.mid(contents.indexOf('\0') + 2));
        }
        isWhole = type == "IEND";
        return !isWhole;
    });
    if (!isWhole)
        throw std::runtime_error("The file ends too early");
    file.seek(0);
    return profile;
}

void readHeader(png_structp png, png_infop info)
{
    // What texts there are is not wanted here, and could be huge once it is unpacked.
    constexpr png_byte kTexts[] = "tEXt\0zTXt\0iTXt";
    png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_NEVER, kTexts, 3);
    png_read_info(png, info);
}

/// Its samples, unlike all others, are corrected before they are spread over eight bits.
bool isPlainFourBitGrey(png_structp png, png_infop info)
{
    return png_get_color_type(png, info) == PNG_COLOR_TYPE_GRAY && png_get_bit_depth(png, info) == 4 &&
           !png_get_valid(png, info, PNG_INFO_tRNS);
}

/// Asks for grey, BGR or BGRA in 8 or 16 bits.
void chooseLayout(png_structp png, png_infop info)
{
    if (isPlainFourBitGrey(png, info))
        png_set_packing(png);
    else
        png_set_expand(png);
    if (png_get_color_type(png, info) & PNG_COLOR_MASK_ALPHA || png_get_valid(png, info, PNG_INFO_tRNS))
        png_set_gray_to_rgb(png);
    png_set_bgr(png);
    png_set_swap(png);

    // With four channels of 16 bits, a panorama may be more than can be held; nobody keeps the alpha.
    constexpr double kLargest = std::numeric_limits<int>::max();
    if (8.0 * png_get_image_width(png, info) * png_get_image_height(png, info) > kLargest)
        png_set_strip_alpha(png);
}

/// Numbers beyond the palette are greys.
void fillPalette(png_structp png, png_infop info)
{
    png_colorp palette = nullptr;
    int count = 0;
    if (png_get_color_type(png, info) != PNG_COLOR_TYPE_PALETTE || png_get_bit_depth(png, info) != 8)
        return;
    png_get_PLTE(png, info, &palette, &count);
    std::array<png_color, 256> colors;
    for (int number = 0; number < int(colors.size()); ++number) {
        const auto level = png_byte(number);
        colors[number] = number < count ? palette[number] : png_color{level, level, level};
    }
    png_set_PLTE(png, info, colors.data(), int(colors.size()));
}

void correctGamma(png_structp png, png_infop info)
{
    constexpr double kScreenGamma = 2.2;
    double gamma = 0;
    // A damaged colour chunk makes the others invalid, too.
    if (png_get_valid(png, info, PNG_INFO_gAMA) && png_get_gAMA(png, info, &gamma))
        png_set_gamma(png, kScreenGamma, gamma);
}

} // namespace

SPicture readPng(const SReading& reading)
{
    reading.claim(declaredSize(reading.file), kMostPixelsPerByte);
    const QByteArray profile = checkChunks(reading.file);
    CPng file(CPng::ETask::Read);
    const png_structp png = file.png;
    const png_infop info = file.info;
    png_set_read_fn(png, &reading.file, readBytes);
    file.run([&] { readHeader(png, info); });
    const cv::Size size(int(png_get_image_width(png, info)), int(png_get_image_height(png, info)));
    const bool isFourBitGrey = isPlainFourBitGrey(png, info);
    int passes = 0;
    file.run([&] {
        fillPalette(png, info);
        chooseLayout(png, info);
        if (profile.isEmpty())
            correctGamma(png, info);
        passes = png_set_interlace_handling(png);
        png_read_update_info(png, info);
    });

    const int depth = png_get_bit_depth(png, info) == 16 ? CV_16U : CV_8U;
    pixel::UniqueImage image = pixel::createImageOfType(size, CV_MAKETYPE(depth, png_get_channels(png, info)));
    cv::Mat rows = pixel::viewOf(image.get());
    file.run([&] {
        for (int pass = 0; pass < passes; ++pass) {
            for (int y = 0; y < rows.rows; ++y)
                png_read_row(png, rows.ptr(y), nullptr);
        }
        png_read_end(png, info);
    });
    if (isFourBitGrey)
        rows *= 17;
    return SPicture(std::move(image), profile);
}

} // namespace codec
