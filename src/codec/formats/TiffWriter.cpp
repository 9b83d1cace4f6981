/*
 * Encodes a picture as a TIFF file in memory through libtiff. The tags are set first, because they
 * determine how the scanlines are laid out and compressed; then come the rows from top to bottom,
 * and at last the directory. A failure on the way throws, so no partial file is returned.
 */
#include "codec/formats/Writers.h"
#include "codec/tiff/OpenTiff.h"
#include "pixel/Image.h"

#include <QBuffer>
#include <opencv2/imgproc.hpp>

#include <cmath>
#include <stdexcept>

namespace codec {
namespace {

void setTags(TIFF* file, const SWriting& writing)
{
    const cv::Mat& pixels = writing.pixels;
    const bool isDeep = pixels.depth() == CV_16U;
    // Densities arrive in dots per metre; rounding turns the usual 2835 into 72 rather than
    // 72.009.
    const auto dotsPerInch = [](int dotsPerMeter) { return double(std::lround(dotsPerMeter * kInch)); };
    const cv::Size density = writing.metadata.dotsPerMeter();
    const QByteArray& xmp = writing.metadata.xmp();

    TIFFSetField(file, TIFFTAG_SUBFILETYPE, 0);
    TIFFSetField(file, TIFFTAG_IMAGEWIDTH, pixels.cols);
    TIFFSetField(file, TIFFTAG_IMAGELENGTH, pixels.rows);
    TIFFSetField(file, TIFFTAG_SAMPLESPERPIXEL, 3);
    TIFFSetField(file, TIFFTAG_BITSPERSAMPLE, isDeep ? 16 : 8);
    TIFFSetField(file, TIFFTAG_SAMPLEFORMAT, SAMPLEFORMAT_UINT);
    TIFFSetField(file, TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_RGB);
    TIFFSetField(file, TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG);
    TIFFSetField(file, TIFFTAG_ORIENTATION, ORIENTATION_TOPLEFT);
    TIFFSetField(file, TIFFTAG_FILLORDER, FILLORDER_MSB2LSB);
    TIFFSetField(file, TIFFTAG_COMPRESSION, isDeep ? COMPRESSION_NONE : COMPRESSION_LZW);
    // The predictor belongs to the LZW codec, so libtiff knows this tag only once the compression
    // is set.
    if (!isDeep)
        TIFFSetField(file, TIFFTAG_PREDICTOR, PREDICTOR_HORIZONTAL);
    // The default depends on the bytes in a scanline, so width, samples and bits must be set
    // before.
    TIFFSetField(file, TIFFTAG_ROWSPERSTRIP, TIFFDefaultStripSize(file, 0));
    TIFFSetField(file, TIFFTAG_RESOLUTIONUNIT, RESUNIT_INCH);
    TIFFSetField(file, TIFFTAG_XRESOLUTION, dotsPerInch(density.width));
    TIFFSetField(file, TIFFTAG_YRESOLUTION, dotsPerInch(density.height));
    if (!writing.profile.isEmpty())
        TIFFSetField(file, TIFFTAG_ICCPROFILE, uint32_t(writing.profile.size()), writing.profile.constData());
    if (!xmp.isEmpty())
        TIFFSetField(file, TIFFTAG_XMLPACKET, uint32_t(xmp.size()), xmp.constData());
}

bool writePixels(TIFF* file, const cv::Mat& pixels)
{
    cv::Mat row;
    for (int y = 0; y < pixels.rows; ++y) {
        // TIFF wants red first. The conversion keeps the depth, and `row` is allocated once and
        // then reused.
        cv::cvtColor(pixels.row(y), row, cv::COLOR_BGR2RGB);
        if (TIFFWriteScanline(file, row.data, uint32_t(y)) != 1)
            return false;
    }
    return true;
}

} // namespace

QByteArray encodeTiff(const SWriting& writing)
{
    QBuffer buffer;
    buffer.open(QIODevice::ReadWrite);
    {
        // The inner scope closes the TIFF handle before the buffer is read, and the buffer
        // outlives the handle that writes to it.
        const Tiff file = createTiff(buffer);
        if (!file)
            throw std::bad_alloc();
        setTags(file.get(), writing);
        if (!writePixels(file.get(), writing.pixels) || !TIFFWriteDirectory(file.get()))
            throw std::runtime_error("The picture cannot be encoded as a TIFF file");
    }
    return buffer.data();
}

} // namespace codec
