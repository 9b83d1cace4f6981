#include "codec/formats/GifFile.h"
#include "codec/formats/Readers.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

/// By hand: Qt's reader lays the frame onto a screen and takes its colours from where it is transparent.
namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 4'000;

constexpr int kLongestCode = 12;

/// Codes of changing length, the lowest bits first.
class CCodes
{
public:
    explicit CCodes(const QByteArray& bytes) : m_bytes(bytes) {}

    /// Nothing when there are no more.
    std::optional<unsigned> next(int length)
    {
        for (; m_bitCount < length; m_bitCount += 8) {
            if (m_position == m_bytes.size())
                return {};
            m_bits |= unsigned(uint8_t(m_bytes[m_position++])) << m_bitCount;
        }
        const unsigned code = m_bits & ((1U << length) - 1);
        m_bits >>= length;
        m_bitCount -= length;
        return code;
    }

private:
    const QByteArray& m_bytes;
    qsizetype m_position = 0;
    unsigned m_bits = 0;
    int m_bitCount = 0;
};

struct SUnpacked
{
    /// Of the pixels' colours, row by row as stored; 0 where the codes end early or make no sense.
    cv::Mat1b numbers;
    /// Whether the codes say that they end, right after the last pixel.
    bool isWhole = false;
};

SUnpacked unpacked(const SGifFrame& frame)
{
    cv::Mat1b numbers(frame.size, 0);
    if (frame.codeLength >= kLongestCode)
        return {numbers};

    /// Each code stands for something that was unpacked before.
    struct SString
    {
        size_t start = 0;
        size_t length = 0;
    };
    const unsigned clear = 1U << frame.codeLength;
    const unsigned end = clear + 1;
    std::array<SString, 1 << kLongestCode> strings;
    SString last;
    unsigned known = end + 1;
    int length = frame.codeLength + 1;

    uint8_t* const pixels = numbers.ptr();
    CCodes codes(frame.codes);
    size_t position = 0;
    while (position < numbers.total()) {
        const std::optional<unsigned> code = codes.next(length);
        if (!code || code == end)
            break;
        if (code == clear) {
            last = {};
            known = end + 1;
            length = frame.codeLength + 1;
            continue;
        }
        // A new string is the last one and the first pixel of this one, which follows it.
        if (last.length > 0 && known < strings.size())
            strings[known++] = {last.start, last.length + 1};
        if (code >= known)
            break;
        if (known == 1U << length && length < kLongestCode)
            ++length;

        const SString source = strings[*code];
        last = {position, code < clear ? 1 : std::min(source.length, numbers.total() - position)};
        if (code < clear)
            pixels[position] = uint8_t(*code);
        // One by one, since a string may run into itself.
        for (size_t index = 0; code > end && index < last.length; ++index)
            pixels[position + index] = pixels[source.start + index];
        position += last.length;
    }
    return {numbers, position == numbers.total() && codes.next(length) >= clear};
}

std::vector<int> rowOrder(const SGifFrame& frame)
{
    std::vector<int> rows;
    const auto add = [&](int first, int step) {
        for (int y = first; y < frame.size.height; y += step)
            rows.push_back(y);
    };
    if (!frame.isInterlaced) {
        add(0, 1);
    } else {
        add(0, 8);
        add(4, 8);
        add(2, 4);
        add(1, 2);
    }
    return rows;
}

/// A palette has 2, 16 or 256 places, and numbers beyond begin again. Those that it leaves empty are black or, of 256,
/// greys.
std::array<cv::Vec3b, 256> colorsOf(const QByteArray& palette)
{
    const int places = palette.isEmpty() || palette.size() > 3 * 16 ? 256 : palette.size() > 3 * 2 ? 16 : 2;
    std::array<cv::Vec3b, 256> colors;
    for (int number = 0; number < 256; ++number) {
        const int at = 3 * (number % places);
        colors[number] = at < palette.size() ? cv::Vec3b(palette[at + 2], palette[at + 1], palette[at])
                                             : cv::Vec3b::all(uint8_t(places == 256 ? number : 0));
    }
    return colors;
}

pixel::UniqueImage imageOf(const SGifFrame& frame)
{
    const cv::Mat1b numbers = unpacked(frame).numbers;
    const std::array<cv::Vec3b, 256> colors = colorsOf(frame.palette);
    const std::vector<int> order = rowOrder(frame);
    pixel::UniqueImage image = pixel::createImageOfType(frame.size, CV_8UC3);
    cv::Mat3b rows = pixel::viewOf(image.get());
    for (int y = 0; y < rows.rows; ++y)
        std::transform(numbers[y], numbers[y] + rows.cols, rows[order[y]],
                       [&](uint8_t number) { return colors[number]; });
    return image;
}

} // namespace

SPicture readGif(const SReading& reading)
{
    pixel::UniqueImage image;
    SGifFrame last;
    const bool hasPlainEnd = visitGif(reading.file, {.frame = [&](const SGifFrame& frame) {
                                          last = frame;
                                          if (image)
                                              return;
                                          reading.claim(frame.size, kMostPixelsPerByte);
                                          image = imageOf(frame);
                                      }});
    if (!hasPlainEnd) {
        reading.claim(last.size, kMostPixelsPerByte);
        if (!unpacked(last).isWhole)
            throw std::runtime_error("The file ends early");
    }
    return SPicture(std::move(image));
}

} // namespace codec
