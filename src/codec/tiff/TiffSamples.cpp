#include "codec/tiff/TiffSamples.h"

#include <opencv2/core.hpp>

#include <cmath>
#include <optional>
#include <vector>

namespace codec {
namespace {

bool isPlanar(TIFF* file)
{
    return tiffField<uint16_t>(file, TIFFTAG_PLANARCONFIG) == PLANARCONFIG_SEPARATE;
}

std::optional<int> depthOf(int sampleFormat, int bits)
{
    if (sampleFormat == SAMPLEFORMAT_IEEEFP && (bits == 16 || bits == 32 || bits == 64))
        return bits == 16 ? CV_16F : bits == 32 ? CV_32F : CV_64F;
    if (sampleFormat == SAMPLEFORMAT_UINT && bits >= 1 && bits <= 16)
        return bits <= 8 ? CV_8U : CV_16U;
    return {};
}

/// Whether the file is long enough for blocks of that length, and for that of all together. Memory is taken for a block
/// before its bytes turn out to be too few.
bool canUnpackTo(TIFF* file, cv::Size picture, double length, double blockLength)
{
    // Up to here, finding out costs less than a wrong refusal would.
    constexpr double kAlwaysTried = 1 << 28;
    // A blank picture of up to four channels in 64 bits. What a block holds besides is rarely blank.
    constexpr double kMostForEachByte = 1'500;
    // A few lines on a large page achieve more, but not in deep pixels. Tiles overhang the page.
    constexpr double kMostForEachByteOfDrawing = 20'000;
    constexpr double kMostForEachPixelOfDrawing = 5;
    constexpr double kMostForEachPixel = 32;
    constexpr double kMostSpareForEachByte = 100;
    const auto fileLength = double(TIFFGetSizeProc(file)(TIFFClientdata(file)));
    const double drawing =
        std::min(kMostForEachByteOfDrawing * fileLength, kMostForEachPixelOfDrawing * picture.area());
    return length <= std::max({kAlwaysTried, kMostForEachByte * fileLength, drawing}) &&
           blockLength <=
               std::max(kAlwaysTried + kMostForEachPixel * picture.area(), kMostSpareForEachByte * fileLength);
}

/// Samples that are no whole bytes follow each other without gaps, the highest bit first.
template <typename Sample>
cv::Mat unpacked(const cv::Mat& bytes, int samplesPerRow, int bits)
{
    cv::Mat_<Sample> samples(bytes.rows, samplesPerRow);
    for (int y = 0; y < samples.rows; ++y) {
        const uint8_t* in = bytes.ptr(y);
        Sample* out = samples[y];
        uint32_t held = 0;
        for (int x = 0, heldBits = 0; x < samplesPerRow; ++x) {
            for (; heldBits < bits; heldBits += 8)
                held = held << 8 | *in++;
            heldBits -= bits;
            out[x] = Sample(held >> heldBits & ((1U << bits) - 1));
        }
    }
    return samples;
}

/// As many of the block's channels as fit, from the target's `firstChannel` on.
void copyChannels(cv::Mat block, cv::Mat target, int firstChannel)
{
    if (block.depth() != target.depth())
        block.convertTo(block, target.depth());
    if (block.channels() == target.channels()) {
        block.copyTo(target);
        return;
    }
    std::vector<int> pairs;
    for (int channel = 0; channel < std::min(block.channels(), target.channels()); ++channel)
        pairs.insert(pairs.end(), {channel, firstChannel + channel});
    cv::mixChannels(&block, 1, &target, 1, pairs.data(), pairs.size() / 2);
}

/// Reads blocks of the given size.
class CBlockReader
{
public:
    CBlockReader(TIFF* file, cv::Size size, int depth, int channels)
        : m_pFile(file), m_bits(tiffField<uint16_t>(file, TIFFTAG_BITSPERSAMPLE)), m_depth(depth), m_channels(channels),
          m_size(size), m_rowLength((size_t(size.width) * channels * m_bits + 7) / 8)
    {}

    /// Decodes the block that shows `area` into that area of `picture`, from its channel `plane` on. False when it
    /// cannot be decoded.
    bool read(const cv::Rect& area, int plane, cv::Mat& picture)
    {
        cv::Mat target = picture(area);
        const bool isWhole = m_bits == 8 * CV_ELEM_SIZE(m_depth);
        if (isWhole && !TIFFIsTiled(m_pFile) && target.type() == CV_MAKETYPE(m_depth, m_channels) &&
            target.isContinuous())
            return decode(area, plane, target.data);

        m_bytes.create(m_size.height, int(m_rowLength), CV_8U);
        if (!decode(area, plane, m_bytes.data))
            return false;
        if (isWhole) {
            copyChannels({area.size(), CV_MAKETYPE(m_depth, m_channels), m_bytes.data, m_bytes.step}, target, plane);
        } else {
            const auto unpack = m_depth == CV_8U ? unpacked<uint8_t> : unpacked<uint16_t>;
            const cv::Mat samples = unpack(m_bytes.rowRange(0, area.height), area.width * m_channels, m_bits);
            copyChannels(samples.reshape(m_channels), target, plane);
        }
        return true;
    }

private:
    /// `bytes` has room for the whole tile, or for the strip as far as the picture goes.
    bool decode(const cv::Rect& area, int plane, uint8_t* bytes)
    {
        const bool tiled = TIFFIsTiled(m_pFile);
        const auto length = tmsize_t(m_rowLength * area.height);
        const auto room = tiled ? tmsize_t(m_rowLength * m_size.height) : length;
        const uint32_t block =
            tiled ? TIFFComputeTile(m_pFile, area.x, area.y, 0, plane) : TIFFComputeStrip(m_pFile, area.y, plane);
        const int compression = tiffField<uint16_t>(m_pFile, TIFFTAG_COMPRESSION);
        // For a block that the file does not list, libtiff would hand out the start of the file.
        if (compression == COMPRESSION_NONE && TIFFGetStrileOffset(m_pFile, block) == 0)
            return false;
        // Some decoders skip what is damaged.
        if (compression != COMPRESSION_NONE)
            std::fill_n(bytes, room, uint8_t(0));
        if (tiled)
            return TIFFReadEncodedTile(m_pFile, block, bytes, room) >= length;
        if (compression != COMPRESSION_CCITTFAX3)
            return TIFFReadEncodedStrip(m_pFile, block, bytes, length) >= length;
        // A fax often has fewer lines than its page, and those that arrived are none the worse.
        return TIFFReadEncodedStrip(m_pFile, block, bytes, length) >= length ||
               TIFFReadEncodedStrip(m_pFile, block, bytes, tmsize_t(m_rowLength)) > 0;
    }

    TIFF* m_pFile;
    int m_bits;
    int m_depth;
    int m_channels;
    cv::Size m_size;
    size_t m_rowLength;
    cv::Mat m_bytes;
};

} // namespace

int kindOfNumbers(TIFF* file)
{
    const int named = tiffField<uint16_t>(file, TIFFTAG_SAMPLEFORMAT);
    const int leastBits = named == SAMPLEFORMAT_INT ? 8 : 16;
    const bool isPossible = tiffField<uint16_t>(file, TIFFTAG_BITSPERSAMPLE) >= leastBits;
    return isPossible && named != SAMPLEFORMAT_VOID ? named : SAMPLEFORMAT_UINT;
}

cv::Size tiffBlockSize(TIFF* file, cv::Size picture)
{
    const bool tiled = TIFFIsTiled(file);
    const uint64_t width = tiled ? tiffField<uint32_t>(file, TIFFTAG_TILEWIDTH) : picture.width;
    const uint64_t height = tiled ? tiffField<uint32_t>(file, TIFFTAG_TILELENGTH)
                                  : std::min<uint32_t>(tiffField<uint32_t>(file, TIFFTAG_ROWSPERSTRIP), picture.height);
    const int stored = tiffField<uint16_t>(file, TIFFTAG_SAMPLESPERPIXEL);
    const int channels = isPlanar(file) ? 1 : stored;
    const int bits = tiffField<uint16_t>(file, TIFFTAG_BITSPERSAMPLE);
    // A tile may overhang the picture and a pixel may have spare samples, but not without bounds.
    constexpr double kSpareSamples = 1 << 26;
    constexpr double kMostSamplesPerPixel = 16;
    constexpr double kSpareSamplesInAll = 1 << 30;
    const double samples = double(width) * double(height) * channels;
    const double usual = kMostSamplesPerPixel * picture.area();
    if (samples == 0 || channels > CV_CN_MAX || double(width) * channels * bits > std::numeric_limits<int>::max() ||
        samples > std::min(kSpareSamples + usual, double(std::numeric_limits<int>::max())))
        return {};
    const double blocks = std::ceil(picture.width / double(width)) * std::ceil(picture.height / double(height));
    if (blocks * samples > kSpareSamplesInAll + usual)
        return {};
    const double blockLength = samples * bits / 8;
    const double length = blocks * blockLength * stored / channels;
    return canUnpackTo(file, picture, length, blockLength) ? cv::Size(int(width), int(height)) : cv::Size();
}

pixel::UniqueImage readTiffSamples(TIFF* file, cv::Size size, int channels)
{
    const int stored = tiffField<uint16_t>(file, TIFFTAG_SAMPLESPERPIXEL);
    const bool planar = isPlanar(file);
    const cv::Size blockSize = tiffBlockSize(file, size);
    const std::optional<int> depth = depthOf(kindOfNumbers(file), tiffField<uint16_t>(file, TIFFTAG_BITSPERSAMPLE));
    if (!depth || stored < channels || blockSize.empty())
        return {};
    CBlockReader blocks(file, blockSize, *depth, planar ? 1 : stored);

    const int type = CV_MAKETYPE(depth == CV_8U || depth == CV_16U ? *depth : CV_32F, channels);
    pixel::UniqueImage image = pixel::createImageOfType(size, type);
    cv::Mat samples = pixel::viewOf(image.get());
    for (int plane = 0; plane < (planar ? channels : 1); ++plane) {
        for (int y = 0; y < size.height; y += blockSize.height) {
            for (int x = 0; x < size.width; x += blockSize.width) {
                if (!blocks.read(cv::Rect({x, y}, blockSize) & cv::Rect({}, size), plane, samples))
                    return {};
            }
        }
    }
    return image;
}

} // namespace codec
