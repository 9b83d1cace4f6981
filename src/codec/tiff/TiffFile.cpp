#include "codec/tiff/TiffFile.h"

#include "codec/Orientation.h"
#include "codec/RawFile.h"
#include "codec/tiff/OpenTiff.h"
#include "codec/tiff/TiffColors.h"

namespace codec {
Bitmap readTiff(const QString& path, const std::function<bool(cv::Size)>& isPlausible)
{
    const Tiff owner = openTiff(path);
    TIFF* file = owner.get();
    if (!file)
        return {};
    const cv::Size size = declaredSize(file);
    const cv::Mat colors = isPlausible(size) ? readTiffColors(file, size) : cv::Mat();
    if (colors.empty())
        return {};

    Bitmap bitmap = bitmapOf(upright(colors, flipOf(tiffField<uint16_t>(file, TIFFTAG_ORIENTATION))), EOrder::Rgb);
    uint32_t length = 0;
    const char* profile = nullptr;
    if (bitmap && keepsItsProfile(file) && TIFFGetField(file, TIFFTAG_ICCPROFILE, &length, &profile))
        attachProfile(bitmap.get(), QByteArray(profile, length));
    return bitmap;
}

bool isFinishedTiff(const QString& path)
{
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
    return 2 * first.area() > cv::Size2d(developedSizeOf(path).value_or(cv::Size())).area();
}

} // namespace codec
