/*
 * Decodes BMP files into pixels of 8-bit blue, green and red. The header comes first, as it gives
 * the size to claim before memory is taken, and the palette or masks that explain the pixels.
 * Files with run lengths are unpacked into colour numbers, which are then looked up in the
 * palette; the others are read and converted one stored row at a time. Both ways place their rows
 * through the same mapping, which turns the picture over unless it is stored from the top.
 */
#include "codec/formats/Bytes.h"
#include "codec/formats/Readers.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <vector>

/// By hand: Qt's reader leaves gaps uninitialised, loses the brightest tones of 16-bit files and takes twice as long.
namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 200;

// The values are the file's own numbers, 0 to 3, and are compared with what the header holds, so
// their order must stay.
enum ECompression { Plain, RunLengths8, RunLengths4, Masks };

struct SHeader
{
    cv::Size size;
    bool isTopDown = false;
    int bits = 0;
    int compression = Plain;
    /// Where the pixels begin.
    qint64 pixels = 0;
    /// Of pictures of up to 8 bits.
    std::vector<cv::Vec3b> palette = {};
    /// Of blue, green and red, in those of 16 and 32 bits.
    std::array<quint32, 3> masks = {};
};

std::vector<cv::Vec3b> readPalette(QIODevice& file, int bits, quint32 colors, int bytesPerColor)
{
    // There is a place for whatever number the bits can form, 16 for 4 bits, whatever count the
    // file gives. The later lookups rely on this and check no index.
    std::vector<cv::Vec3b> palette(size_t(1) << bits);
    // What an 8-bit palette leaves out is a grey.
    for (size_t color = 0; bits == 8 && color < palette.size(); ++color)
        palette[color] = cv::Vec3b::all(uint8_t(color));
    // Zero stands for a full palette. A larger count is cut down, so that the loop stays within
    // the vector.
    if (colors == 0 || colors > palette.size())
        colors = quint32(palette.size());
    for (quint32 color = 0; color < colors; ++color) {
        readExactly(file, palette[color].val, 3);
        file.skip(bytesPerColor - 3);
    }
    return palette;
}

// Rows from the top are refused together with run lengths. Masks are let through with 24 bits,
// too, though `readBmp` copies such pixels without using them.
bool isKnownLayout(const SHeader& header)
{
    constexpr std::array kDepths{1, 4, 8, 16, 24, 32};
    switch (header.compression) {
    case Plain:
        return std::ranges::count(kDepths, header.bits) > 0;
    case RunLengths8:
        return header.bits == 8 && !header.isTopDown;
    case RunLengths4:
        return header.bits == 4 && !header.isTopDown;
    case Masks:
        return header.bits == 16 || header.bits == 24 || header.bits == 32;
    default:
        return false;
    }
}

SHeader readHeader(QIODevice& file)
{
    constexpr int kPixelsOffset = 10;
    constexpr int kInfoOffset = 14;
    constexpr quint32 kOldest = 12;
    constexpr std::array<quint32, 7> kLengths{kOldest, 40, 52, 56, 64, 108, 124};
    SHeader header;
    seekTo(file, kPixelsOffset);
    header.pixels = readLittleEndian<quint32>(file);
    const auto length = readLittleEndian<quint32>(file);
    if (std::ranges::count(kLengths, length) == 0)
        throw std::runtime_error("The header is of no known kind");
    // The oldest header has sizes of 16 bits without a sign, and ends after the depth. Its
    // compression and count of colours therefore keep their defaults.
    const bool isOldest = length == kOldest;
    header.size.width = isOldest ? readLittleEndian<quint16>(file) : readLittleEndian<qint32>(file);
    header.size.height = isOldest ? readLittleEndian<quint16>(file) : readLittleEndian<qint32>(file);
    header.isTopDown = header.size.height < 0;
    if (header.isTopDown)
        header.size.height = int(-qint64(header.size.height));
    if (readLittleEndian<quint16>(file) != 1)
        throw std::runtime_error("The picture has several planes");
    header.bits = readLittleEndian<quint16>(file);
    quint32 colors = 0;
    if (!isOldest) {
        header.compression = readLittleEndian<qint32>(file);
        file.skip(12); // The length of the pixels and the resolution.
        colors = readLittleEndian<quint32>(file);
        file.skip(4); // How many of them matter.
    }

    // Some files claim runs, which only numbers of colours can have.
    if (header.bits > 8 && (header.compression == RunLengths8 || header.compression == RunLengths4))
        header.compression = Plain;
    // These hold unless the file brings its own. With 16 bits, each colour has 5 of them and the
    // highest bit is unused. The file's own masks come as red, green and blue, so they fill the
    // array from its end.
    header.masks = header.bits == 16 ? std::array{0x1FU, 0x3E0U, 0x7C00U} : std::array{0xFFU, 0xFF00U, 0xFF0000U};
    if (header.compression == Masks) {
        // Behind a header of 40 bytes, and at the same place within a longer one.
        for (auto mask = header.masks.rbegin(); mask != header.masks.rend(); ++mask)
            *mask = readLittleEndian<quint32>(file);
    }
    // Must come before the palette is read, because the depth serves there as a shift count and
    // could be any 16-bit number until now.
    if (!isKnownLayout(header))
        throw std::runtime_error("The pixels are stored in no known way");
    if (header.bits <= 8) {
        // Skips what a longer header holds beyond the fields read above. With a length of 40 the
        // palette begins at 54.
        seekTo(file, kInfoOffset + length);
        header.palette = readPalette(file, header.bits, colors, isOldest ? 3 : 4);
    }
    return header;
}

/// One of the colours in a pixel of 16 or 32 bits, widened or narrowed to 8 bits.
class CMaskedPart
{
public:
    // The shift drops the zeros below the mask, or more if over 8 bits would remain. 0x7C00 is
    // shifted by 10 and leaves 31, so a part of 16 becomes 16 * 255 / 31 = 131. 0x3FF is shifted
    // by 2 and leaves 255. The rest thus fits the table of 256 levels if the mask's bits are
    // adjacent; an empty mask gives 0 for any pixel.
    explicit CMaskedPart(quint32 mask)
        : m_shift(mask == 0 ? 0 : std::max(std::countr_zero(mask), int(std::bit_width(mask)) - 8)),
          m_mask(mask >> m_shift)
    {
        for (size_t value = 0; m_mask > 0 && value < m_levels.size(); ++value)
            m_levels[value] = uint8_t(value * 255 / m_mask);
    }

    uint8_t of(quint32 pixel) const { return m_levels[pixel >> m_shift & m_mask]; }

private:
    // Must be declared before `m_mask`, whose initialiser uses it.
    int m_shift;
    quint32 m_mask;
    std::array<uint8_t, 256> m_levels{};
};

/// The numbers of the pixels' colours, row by row as stored; 0 where the file says nothing.
cv::Mat1b readRunLengths(QIODevice& file, const SHeader& header)
{
    // What the second byte means after a count of 0. From 3 on, it is the number of pixels that
    // follow one by one.
    enum EEscape { EndOfRow, EndOfPicture, Move };
    const bool isNarrow = header.compression == RunLengths4;
    // With 4 bits a byte holds two numbers, the upper half first: 0x3A gives 3 at even places and
    // 10 at odd ones.
    const auto numberIn = [&](int byte, int index) {
        return !isNarrow ? byte : index % 2 == 0 ? byte >> 4 : byte & 0xF;
    };
    CByteStream bytes(file);
    cv::Mat1b numbers(header.size, 0);
    int x = 0;
    int y = 0;
    // Pixels beyond the end of a row are dropped and do not run on into the next one. The row
    // itself is within the picture, since the loop checks `y` before it reads more.
    const auto put = [&](int number) {
        if (x < numbers.cols)
            numbers(y, x++) = uint8_t(number);
    };
    // Ends with the last row even if no end of the picture is marked. If the bytes run out sooner,
    // `next()` throws.
    while (y < numbers.rows) {
        const int count = bytes.next();
        const int value = bytes.next();
        if (count > 0) {
            for (int index = 0; index < count; ++index)
                put(numberIn(value, index));
        } else if (value == EndOfRow) {
            x = 0;
            ++y;
        } else if (value == EndOfPicture) {
            break;
        } else if (value == Move) {
            // Moves go right and down. The column is held at the row's end, while a row that is
            // too far down ends the loop.
            x = std::min(x + bytes.next(), numbers.cols);
            y += bytes.next();
        } else {
            int byte = 0;
            for (int index = 0; index < value; ++index) {
                if (!isNarrow || index % 2 == 0)
                    byte = bytes.next();
                put(numberIn(byte, index));
            }
            // Filled up to an even number of bytes.
            if ((isNarrow ? (value + 1) / 2 : value) % 2 == 1)
                bytes.next();
        }
    }
    return numbers;
}

} // namespace

SPicture readBmp(const SReading& reading)
{
    QIODevice& file = reading.file;
    const SHeader header = readHeader(file);
    // The size is still just what the file says, so this stands before the allocation.
    reading.claim(header.size, kMostPixelsPerByte);
    seekTo(file, header.pixels);

    SPicture picture(pixel::createImageOfType(header.size, CV_8UC3));
    cv::Mat3b rows = picture.pixels();
    // Of 100 rows, the first one stored goes to row 99 unless the picture is stored from the top.
    const auto row = [&](int y) { return rows[header.isTopDown ? y : rows.rows - 1 - y]; };
    const auto colorOf = [&](int number) { return header.palette[number]; };
    if (header.compression == RunLengths8 || header.compression == RunLengths4) {
        const cv::Mat1b numbers = readRunLengths(file, header);
        for (int y = 0; y < rows.rows; ++y)
            std::transform(numbers[y], numbers[y] + rows.cols, row(y), colorOf);
        return picture;
    }

    const CMaskedPart blue(header.masks[0]);
    const CMaskedPart green(header.masks[1]);
    const CMaskedPart red(header.masks[2]);
    const auto colorIn = [&](quint32 pixel) { return cv::Vec3b(blue.of(pixel), green.of(pixel), red.of(pixel)); };
    // Rows are filled up to whole words of 32 bits. Five pixels of 24 bits are 120 bits, so they
    // take 4 words, or 16 bytes. At 32 bits there is one word to a pixel, which lets the whole
    // line be converted below.
    std::vector<quint32> line((qint64(rows.cols) * header.bits + 31) / 32);
    const auto* bytes = reinterpret_cast<const uint8_t*>(line.data());
    const auto* pairs = reinterpret_cast<const quint16*>(line.data());
    for (int y = 0; y < rows.rows; ++y) {
        readExactly(file, line.data(), 4 * qint64(line.size()));
        switch (header.bits) {
        case 24:
            // Already blue, green and red in the file. The length leaves out the filling at the
            // end, which would run past the row.
            std::memcpy(row(y)->val, bytes, 3 * rows.cols);
            break;
        case 32:
            std::transform(line.begin(), line.end(), row(y), colorIn);
            break;
        case 16:
            std::transform(pairs, pairs + rows.cols, row(y), colorIn);
            break;
        default:
            for (int x = 0; x < rows.cols; ++x) {
                const qint64 bit = qint64(x) * header.bits;
                // The leftmost pixel is in the highest bits. With 1 bit, pixel 10 is in byte 1 and
                // is shifted down by 8 - 1 - 2 = 5.
                row(y)[x] = colorOf(bytes[bit / 8] >> (8 - header.bits - bit % 8) & ((1 << header.bits) - 1));
            }
        }
    }
    return picture;
}

} // namespace codec
