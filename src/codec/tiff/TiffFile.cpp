#include "codec/tiff/TiffFile.h"

#include "codec/Orientation.h"
#include "codec/RawFile.h"
#include "codec/formats/Readers.h"
#include "codec/tiff/OpenTiff.h"
#include "codec/tiff/TiffColors.h"
#include "pixel/Bands.h"

#include <opencv2/imgproc.hpp>

namespace codec {
namespace {

/// More than even a blank picture achieves.
constexpr int kMostPixelsPerByte = 10'000;

void swapRedAndBlue(cv::Mat pixels)
{
    if (pixels.channels() == 1)
        return;
    const int code = pixels.channels() == 4 ? cv::COLOR_RGBA2BGRA : cv::COLOR_RGB2BGR;
    pixel::forEachRow(pixels.rows, [&](int y) {
        cv::Mat row = pixels.row(y);
        cv::cvtColor(row, row, code);
    });
}

} // namespace

SPicture readTiff(const SReading& reading)
{
    const Tiff owner = openTiff(reading.path);
    TIFF* file = owner.get();
    if (!file)
        return {};
    const cv::Size size = declaredSize(file);
    const int flip = flipOf(tiffField<uint16_t>(file, TIFFTAG_ORIENTATION));
    reading.claim(flip & Transpose ? cv::Size(size.height, size.width) : size, kMostPixelsPerByte);
    pixel::UniqueImage image = readTiffColors(file, size);
    if (!image)
        return {};
    const cv::Mat stored = pixel::viewOf(image.get());
    swapRedAndBlue(stored);
    if (const cv::Mat turned = upright(stored, flip); turned.data != stored.data)
        image = pixel::copyToImage(turned);

    SPicture picture(std::move(image));
    uint32_t length = 0;
    const char* profile = nullptr;
    if (keepsItsProfile(file) && TIFFGetField(file, TIFFTAG_ICCPROFILE, &length, &profile))
        picture.profile = QByteArray(profile, length);
    return picture;
}

bool isFinishedTiff(const QString& path, CRawFile& cameraFile)
try {
    if (!path.endsWith(".tif", Qt::CaseInsensitive) && !path.endsWith(".tiff", Qt::CaseInsensitive))
        return false;
    const Tiff file = openTiff(path, /*headerOnly=*/true);
    if (!file)
        return false;
    // Even a directory that libtiff gives up on tells its size, and LibRaw would make nonsense of such a picture.
    TIFFReadDirectory(file.get());
    // The models of sensor data have high numbers.
    if (tiffField<uint16_t>(file.get(), TIFFTAG_PHOTOMETRIC) > PHOTOMETRIC_ITULAB)
        return false;
    const cv::Size2d first = declaredSize(file.get());
    return 2 * first.area() > cv::Size2d(cameraFile.developedSize().value_or(cv::Size())).area();
} catch (const SReaderLost& lost) {
    // Such a picture needs no reader of camera files, unless it is what a camera's own file begins with.
    if (lost.wasReading)
        throw;
    return true;
}

} // namespace codec
