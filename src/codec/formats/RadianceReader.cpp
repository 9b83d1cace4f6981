#include "codec/Orientation.h"
#include "codec/formats/Bytes.h"
#include "codec/formats/Readers.h"

#include <QRegularExpression>

#include <algorithm>
#include <array>
#include <cmath>

namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 20;

using Rgbe = std::array<uint8_t, 4>;

struct SLayout
{
    cv::Size stored;
    /// The `EFlip` steps that turn the stored rows upright.
    int flip;
};

SLayout layoutFrom(const QByteArray& sizeLine)
{
    const QRegularExpressionMatch line =
        QRegularExpression(R"(^([-+]([XY]))\s*(\d+)\s*([-+](?!\2)[XY])\s*(\d+))").match(QString::fromLatin1(sizeLine));
    // Y points up, and the first axis is the one along which the stored rows follow each other.
    const auto runsBackwards = [&](int axis) { return line.captured(axis) == "-X" || line.captured(axis) == "+Y"; };
    return {{line.captured(5).toInt(), line.captured(3).toInt()},
            (runsBackwards(1) ? MirrorRows : 0) | (runsBackwards(4) ? MirrorColumns : 0) |
                (line.captured(2) == "X" ? Transpose : 0)};
}

SLayout readHeader(QIODevice& file)
{
    constexpr qint64 kLongestHeader = 1 << 20;
    bool isRgbe = false;
    for (QByteArray line = file.readLine(kLongestHeader); line != "\n"; line = file.readLine(kLongestHeader)) {
        isRgbe = isRgbe || line == "FORMAT=32-bit_rle_rgbe\n";
        if (line.isEmpty() || file.pos() > kLongestHeader)
            throw std::runtime_error("The header has no end");
    }
    if (!isRgbe)
        throw std::runtime_error("The colours are not red, green and blue");
    return layoutFrom(file.readLine(kLongestHeader));
}

/// The older coding, or none: a colour that cannot be one counts repetitions, several of them in turn the digits of a
/// number.
void readColors(CByteStream& bytes, Rgbe color, cv::Mat1b& row)
{
    int shift = 0;
    for (int x = 0;;) {
        const bool isCount = x > 0 && color[0] == 1 && color[1] == 1 && color[2] == 1;
        const int64_t count = !isCount ? 1 : shift < 32 ? int64_t(color[3]) << shift : 0;
        if (count > row.cols - x)
            throw std::runtime_error("A run leaves its row");
        for (int component = 0; component < row.rows; ++component)
            std::fill_n(&row(component, x), count, isCount ? row(component, x - 1) : color[component]);
        shift = isCount ? shift + 8 : 0;
        x += int(count);
        if (x == row.cols)
            return;
        bytes.read(color.data(), color.size());
    }
}

void readComponent(CByteStream& bytes, uint8_t* values, int width)
{
    constexpr int kLongestLiteral = 128;
    for (int x = 0; x < width;) {
        const int code = bytes.next();
        const int count = code > kLongestLiteral ? code - kLongestLiteral : code;
        if (count == 0 || count > width - x)
            throw std::runtime_error("A run leaves its row");
        if (code > kLongestLiteral)
            std::fill_n(values + x, count, bytes.next());
        else
            bytes.read(values + x, count);
        x += count;
    }
}

/// `row` has a row for each component.
void readRow(CByteStream& bytes, cv::Mat1b& row)
{
    constexpr int kLeastCodedWidth = 8;
    Rgbe start;
    bytes.read(start.data(), start.size());
    // The largest part of a colour is 128 or more.
    if (start[0] != 2 || start[1] != 2 || start[2] >= 128 || row.cols < kLeastCodedWidth)
        return readColors(bytes, start, row);
    if ((start[2] << 8 | start[3]) != row.cols)
        throw std::runtime_error("A row has another length than the picture");
    for (int component = 0; component < row.rows; ++component)
        readComponent(bytes, row[component], row.cols);
}

/// What a part of a colour is multiplied with, by the colour's exponent.
std::array<float, 256> scales()
{
    std::array<float, 256> scales{};
    for (int exponent = 1; exponent < int(scales.size()); ++exponent)
        scales[exponent] = std::ldexp(1.F, exponent - 136);
    return scales;
}

} // namespace

SPicture readRadiance(const SReading& reading)
{
    QIODevice& file = reading.file;
    const auto [size, flip] = readHeader(file);
    reading.claim(flip & Transpose ? cv::Size(size.height, size.width) : size, kMostPixelsPerByte);

    CByteStream bytes(file);
    const std::array<float, 256> scaleOf = scales();
    pixel::UniqueImage image = pixel::createImageOfType(size, CV_32FC3);
    cv::Mat3f rows = pixel::viewOf(image.get());
    cv::Mat1b row(int(Rgbe().size()), size.width);
    for (int y = 0; y < size.height; ++y) {
        readRow(bytes, row);
        for (int x = 0; x < size.width; ++x)
            rows(y, x) = cv::Vec3f(row(2, x), row(1, x), row(0, x)) * scaleOf[row(3, x)];
    }
    return SPicture(flip == 0 ? std::move(image) : pixel::copyToImage(upright(rows, flip)));
}

} // namespace codec
