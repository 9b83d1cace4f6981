/*
 * Builds a BMP file of 24 bits in memory: 54 bytes of headers, then the rows from the bottom up.
 * The pixels are copied as they are, so they must have three bytes each, as the header says. Once
 * the array has its full length, each row has a fixed place of its own, which `forEachRow` can
 * fill in any order.
 */
#include "codec/formats/Writers.h"
#include "pixel/Bands.h"

#include <QDataStream>
#include <QIODevice>

#include <cstring>
#include <limits>
#include <stdexcept>

namespace codec {

QByteArray encodeBmp(const SWriting& writing)
{
    constexpr quint32 kFileHeader = 14;
    constexpr quint32 kPictureHeader = 40;
    constexpr quint16 kPlanes = 1;
    constexpr quint16 kBitsPerPixel = 24;
    constexpr quint32 kPixels = kFileHeader + kPictureHeader;
    const cv::Mat& pixels = writing.pixels;
    const size_t used = pixels.cols * pixels.elemSize();
    // Rows take a multiple of 4 bytes: 5 pixels are 15 bytes and get 16.
    const size_t step = (used + 3) / 4 * 4;
    const size_t length = kPixels + step * pixels.rows;
    if (length > std::numeric_limits<quint32>::max())
        throw std::runtime_error("The picture is too large for a BMP file");

    QByteArray file;
    file.reserve(qsizetype(length));
    QDataStream header(&file, QIODevice::WriteOnly);
    header.setByteOrder(QDataStream::LittleEndian);
    header.writeRawData("BM", 2);
    const cv::Size density = writing.metadata.dotsPerMeter();
    header << quint32(length) << quint32(0) << kPixels;
    header << kPictureHeader << qint32(pixels.cols) << qint32(pixels.rows) << kPlanes << kBitsPerPixel;
    header << quint32(0) << quint32(0) << qint32(density.width) << qint32(density.height) << quint32(0) << quint32(0);

    file.resize(qsizetype(length));
    // Taken after the resizing, which may move the data.
    char* const rows = file.data() + kPixels;
    pixel::forEachRow(pixels.rows, [&](int y) {
        char* const row = rows + step * (pixels.rows - 1 - y);
        std::memcpy(row, pixels.ptr(y), used);
        // `resize` leaves new bytes uninitialised, so the filling has to be set.
        std::memset(row + used, 0, step - used);
    });
    return file;
}

} // namespace codec
