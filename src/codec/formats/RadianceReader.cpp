#include "codec/Orientation.h"
#include "codec/formats/Readers.h"

#include <QRegularExpression>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <vector>

namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 20;

using Rgbe = cv::Vec4b;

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

/// Takes the coded rows of a file apart.
class CRows
{
public:
    explicit CRows(QByteArrayView bytes) : m_bytes(bytes) {}

    void read(std::vector<Rgbe>& row)
    {
        constexpr size_t kLeastCodedWidth = 8;
        const Rgbe start = nextColor();
        // The largest part of a colour is 128 or more.
        const bool isCoded = start[0] == 2 && start[1] == 2 && start[2] < 128 && row.size() >= kLeastCodedWidth;
        if (!isCoded)
            return readColors(row, start);
        if (size_t(start[2] << 8 | start[3]) != row.size())
            throw std::runtime_error("A row has another length than the picture");
        for (int component = 0; component < Rgbe::channels; ++component)
            readComponent(row, component);
    }

private:
    uint8_t next()
    {
        if (m_position == m_bytes.size())
            throw std::runtime_error("The file ends early");
        return uint8_t(m_bytes[m_position++]);
    }

    Rgbe nextColor()
    {
        Rgbe color;
        for (int component = 0; component < Rgbe::channels; ++component)
            color[component] = next();
        return color;
    }

    /// Uncoded, or in the older coding: a colour that cannot be one counts repetitions, several of them in turn the
    /// digits of a number.
    void readColors(std::vector<Rgbe>& row, Rgbe color)
    {
        int shift = 0;
        for (size_t x = 0;; color = nextColor()) {
            if (x > 0 && color[0] == 1 && color[1] == 1 && color[2] == 1) {
                const size_t count = shift < 32 ? size_t(color[3]) << shift : 0;
                if (count > row.size() - x)
                    throw std::runtime_error("A run leaves its row");
                std::fill_n(row.begin() + x, count, row[x - 1]);
                x += count;
                shift += 8;
            } else {
                row[x++] = color;
                shift = 0;
            }
            if (x == row.size())
                return;
        }
    }

    void readComponent(std::vector<Rgbe>& row, int component)
    {
        constexpr size_t kLongestLiteral = 128;
        for (size_t x = 0; x < row.size();) {
            const size_t code = next();
            const bool isRun = code > kLongestLiteral;
            const size_t end = x + (isRun ? code - kLongestLiteral : code);
            if (code == 0 || end > row.size())
                throw std::runtime_error("A run leaves its row");
            for (uint8_t value = next();; value = isRun ? value : next()) {
                row[x++][component] = value;
                if (x == end)
                    break;
            }
        }
    }

    QByteArrayView m_bytes;
    qsizetype m_position = 0;
};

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

    // Even the worst coding takes no more than two bytes for one.
    const qint64 most = (2 * qint64(sizeof(Rgbe)) * size.width + 4) * size.height;
    const QByteArray bytes = file.read(std::min(most, file.bytesAvailable()));
    CRows coded(bytes);
    const std::array<float, 256> scaleOf = scales();
    pixel::UniqueImage image = pixel::createImageOfType(size, CV_32FC3);
    cv::Mat rows = pixel::viewOf(image.get());
    std::vector<Rgbe> row(size.width);
    for (int y = 0; y < size.height; ++y) {
        coded.read(row);
        std::ranges::transform(row, rows.ptr<cv::Vec3f>(y), [&](const Rgbe& color) {
            return cv::Vec3f(color[2], color[1], color[0]) * scaleOf[color[3]];
        });
    }
    return SPicture(flip == 0 ? std::move(image) : pixel::copyToImage(upright(rows, flip)));
}

} // namespace codec
