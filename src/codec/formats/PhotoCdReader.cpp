#include "codec/formats/Bytes.h"
#include "codec/formats/Readers.h"

#include <opencv2/core.hpp>

#include <vector>

namespace codec {
namespace {

/// One of the sizes in which a file holds its picture. The larger ones are stored as differences, and not read.
struct SStored
{
    qint64 offset;
    cv::Size size;
};

constexpr int kMostPixelsPerByte = 1;

cv::Vec3b colorOf(int light, int blueness, int redness)
{
    static const cv::Matx33d kToBgr(1.407488, 2.0360448, 0.0000256, //
                                    1.407488, -0.3954176, -0.67392, //
                                    1.407488, 0.0000256, 1.3230336);
    return kToBgr * cv::Vec3d(light, blueness - 156, redness - 137);
}

/// Files that are not marked as landscapes open mirrored. That is kept, so that they look as they always did.
bool isBottomUp(QIODevice& file)
{
    constexpr int kOrientation = 72;
    constexpr int kLandscape = 8;
    seekTo(file, kOrientation);
    return (readLittleEndian<quint8>(file) & 0x3F) != kLandscape;
}

} // namespace

SPicture readPhotoCd(const SReading& reading)
{
    const SStored stored = reading.preview ? SStored{0xB800, {384, 256}} : SStored{0x30000, {768, 512}};
    reading.claim(stored.size, kMostPixelsPerByte);
    const bool isReversed = isBottomUp(reading.file);
    seekTo(reading.file, stored.offset);

    SPicture picture(pixel::createImageOfType(stored.size, CV_8UC3));
    cv::Mat3b rows = picture.pixels();
    // The light of two rows, then the colours that they share, at half the width.
    std::vector<uint8_t> pair(3 * rows.cols);
    const uint8_t* blueness = pair.data() + 2 * rows.cols;
    const uint8_t* redness = blueness + rows.cols / 2;
    for (int y = 0; y < rows.rows; ++y) {
        if (y % 2 == 0)
            readExactly(reading.file, pair.data(), qint64(pair.size()));
        const uint8_t* light = pair.data() + y % 2 * rows.cols;
        cv::Vec3b* row = rows[isReversed ? rows.rows - 1 - y : y];
        for (int x = 0; x < rows.cols; ++x)
            row[x] = colorOf(light[x], blueness[x / 2], redness[x / 2]);
    }
    return picture;
}

} // namespace codec
