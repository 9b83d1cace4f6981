/*
 * Turns the ratio planes and the luminance of a merged picture into a Radiance file in memory,
 * then hands it over to be written. Each row is multiplied back to real colours, packed into
 * four-byte pixels that share one exponent, and run-length coded one component at a time. No row
 * depends on another, so each is coded into its own element of a list whose first element is the
 * text header, and the list is joined at the end.
 */
#include "codec/formats/RadianceWriter.h"

#include "pixel/Bands.h"
#include "pixel/Image.h"

#include <QByteArrayList>

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace codec {
namespace {

constexpr size_t kShortestRun = 4;
constexpr size_t kLongestRun = 127;
constexpr size_t kLongestLiteral = 128;

/// Readers take rows of any other width as uncoded pixels.
constexpr int kLeastCodedWidth = 8;
constexpr int kMostCodedWidth = 32767;

using Rgbe = std::array<uint8_t, 4>;

// The largest component sets the exponent, so its own byte lands between 128 and 255. For 1.0,
// `frexp` gives 0.5 and exponent 1, the scale is 128, and the bytes are 128 and 129.
Rgbe toRgbe(float red, float green, float blue)
{
    // This is 255/256 of 2^127, which yields the bytes 255 and 255. The next power of two would
    // need exponent byte 256, which wraps to 0.
    constexpr float kLargestValue = 0x0.FFp127F;
    // NaN fails the comparison and becomes 0 like a negative value; infinity is cut to the largest
    // value.
    const auto held = [&](float value) { return value > 0 ? std::min(value, kLargestValue) : 0.F; };
    const float largest = std::max({held(red), held(green), held(blue)});
    if (largest <= 1e-32)
        return {};
    int exponent = 0;
    std::frexp(largest, &exponent);
    const double scale = std::ldexp(1.0, 8 - exponent);
    return {uint8_t(held(red) * scale), uint8_t(held(green) * scale), uint8_t(held(blue) * scale),
            uint8_t(exponent + 128)};
}

std::vector<Rgbe> rgbeRow(const IplImage* ratios, const IplImage* luminance, int y)
{
    const auto* blue = pixel::planeOf(ratios, 0).ptr<float>(y);
    const auto* green = pixel::planeOf(ratios, 1).ptr<float>(y);
    const auto* red = pixel::planeOf(ratios, 2).ptr<float>(y);
    const auto* light = pixel::viewOf(luminance).ptr<float>(y);
    std::vector<Rgbe> row(ratios->width);
    for (size_t x = 0; x < row.size(); ++x)
        row[x] = toRgbe(red[x] * light[x], green[x] * light[x], blue[x] * light[x]);
    return row;
}

// The exponents of neighbouring pixels are often equal, so coding each component as a sequence of
// its own gives longer runs than whole pixels would.
QByteArray encodeRow(const std::vector<Rgbe>& row)
{
    const int width = int(row.size());
    if (width < kLeastCodedWidth || width > kMostCodedWidth)
        return {reinterpret_cast<const char*>(row.data()), qsizetype(row.size() * sizeof(Rgbe))};

    QByteArray line;
    // Two bytes of 2 mark a coded row, and the width follows with its high byte first: 1000
    // becomes 3 and 232.
    line.append(2, char(2)).append(char(width >> 8)).append(char(width & 0xFF));
    std::vector<uint8_t> bytes(row.size());
    for (size_t component = 0; component < Rgbe().size(); ++component) {
        std::ranges::transform(row, bytes.begin(), [&](const Rgbe& pixel) { return pixel[component]; });
        RGBE_WriteBytes_RLE(line, bytes);
    }
    return line;
}

size_t runAt(std::span<const uint8_t> bytes, size_t start)
{
    size_t length = 1;
    while (length < kLongestRun && start + length < bytes.size() && bytes[start + length] == bytes[start])
        ++length;
    return length;
}

// `rgbeRow` reads the rows as floats at the same x and y in both images without checking, so
// depth, planes and sizes must agree beforehand.
bool isMergedPicture(const IplImage* ratios, const IplImage* luminance)
{
    return ratios && ratios->depth == IPL_DEPTH_32F && ratios->nChannels == 3 && pixel::isPlanar(ratios) && luminance &&
           luminance->depth == IPL_DEPTH_32F && luminance->nChannels == 1 &&
           pixel::sizeOf(luminance) == pixel::sizeOf(ratios);
}

} // namespace

// A count byte up to 128 announces that many literal bytes; a greater one means a run of the count
// less 128. Thus 5 5 1 7 7 7 7 becomes 3 5 5 1, then 132 7.
void RGBE_WriteBytes_RLE(QByteArray& file, std::span<const uint8_t> bytes)
{
    const auto writeRun = [&](size_t start, size_t length) {
        file.append(char(128 + length)).append(char(bytes[start]));
    };
    for (size_t position = 0; position < bytes.size();) {
        size_t longRun = position;
        size_t length = 0;
        // Skips whole short runs. It stops at a long run, whose length stays in `length`, or at
        // the end, where `length` no longer counts.
        while (longRun < bytes.size() && (length = runAt(bytes, longRun)) < kShortestRun)
            longRun += length;

        // A short run pays only when it saves a literal's count byte.
        if (const size_t gap = longRun - position; gap >= 2 && runAt(bytes, position) == gap) {
            writeRun(position, gap);
            position = longRun;
        }
        while (position < longRun) {
            // A gap of 300 bytes becomes literals of 128, 128 and 44.
            const size_t count = std::min(longRun - position, kLongestLiteral);
            file.append(char(count)).append(QByteArrayView(&bytes[position], qsizetype(count)));
            position += count;
        }
        if (longRun < bytes.size()) {
            writeRun(longRun, length);
            position += length;
        }
    }
}

platform::SWriteResult saveHdr(const IplImage* ratios, const QString& path, const IplImage* luminance)
try {
    if (!isMergedPicture(ratios, luminance))
        return {"Only a merged picture can be written as a Radiance file"};

    QByteArrayList parts(1 + ratios->height);
    parts[0] = QString("#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y %1 +X %2\n")
                   .arg(ratios->height)
                   .arg(ratios->width)
                   .toLatin1();
    // Taken once, so that the row callbacks write to separate elements and never touch the list
    // itself.
    QByteArray* lines = parts.data() + 1;
    pixel::forEachRow(ratios->height, [&](int y) { lines[y] = encodeRow(rgbeRow(ratios, luminance, y)); });
    return platform::writeFileSafely(path, parts.join());
} catch (const std::exception& error) {
    return {QString::fromLocal8Bit(error.what())};
}

} // namespace codec
