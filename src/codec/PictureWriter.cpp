#include "codec/PictureWriter.h"

#include "codec/Bitmap.h"
#include "codec/Library.h"
#include "codec/metadata/CarriedMetadata.h"
#include "codec/metadata/JpegSegments.h"
#include "pixel/Bands.h"
#include "pixel/Image.h"

#include <FreeImage.h>
#include <QBuffer>
#include <QImage>

#include <algorithm>
#include <array>
#include <cstring>

namespace codec {
namespace {

struct SFileType
{
    const char* ending;
    FREE_IMAGE_FORMAT format;
    bool holdsSixteenBits;
    bool holdsProfile;
};

constexpr std::array kFileTypes{
    SFileType{".jpg", FIF_JPEG, false, true}, SFileType{".jpeg", FIF_JPEG, false, true},
    SFileType{".bmp", FIF_BMP, false, false}, SFileType{".png", FIF_PNG, true, true},
    SFileType{".tif", FIF_TIFF, true, true},  SFileType{"tiff", FIF_TIFF, true, true},
};

const SFileType* fileTypeOf(const QString& path)
{
    const auto* type = std::ranges::find_if(
        kFileTypes, [&](const SFileType& type) { return path.endsWith(type.ending, Qt::CaseInsensitive); });
    return type == kFileTypes.end() ? nullptr : type;
}

int saveFlags(FREE_IMAGE_FORMAT format, int quality, bool sixteenBit)
{
    constexpr std::array kJpegFlags{JPEG_QUALITYSUPERB, JPEG_QUALITYGOOD, JPEG_QUALITYNORMAL};
    if (format == FIF_JPEG && quality >= kHighQuality && quality <= kLowQuality)
        return kJpegFlags[quality];
    return format == FIF_TIFF && sixteenBit ? TIFF_NONE : 0;
}

struct SColorPlan
{
    CColorTransform transform;
    QByteArray profile;
    EColorSpace space = EColorSpace::Srgb;
};

SColorPlan planColors(const SWriteOptions& options, bool sixteenBit)
{
    using enum CColorTransform::ELayout;
    if (!options.colorSpace)
        return {{}, options.profile};
    const QByteArray srgb = readProfile(profileName(EColorSpace::Srgb));
    if (options.colorSpace != EColorSpace::AdobeRgb && options.colorSpace != EColorSpace::ProPhoto)
        return {{}, srgb};
    const QByteArray profile = readProfile(profileName(*options.colorSpace));
    const CColorTransform transform(srgb, Bgr8, profile, sixteenBit ? Rgb16 : Bgr8, options.intent);
    return transform ? SColorPlan{transform, profile, *options.colorSpace} : SColorPlan{};
}

/// The picture as FreeImage lays it out: bottom row first, and red first in 16-bit pixels.
pixel::UniqueImage toScanLines(const cv::Mat& picture, const CColorTransform& transform, bool sixteenBit)
{
    pixel::UniqueImage image = pixel::createImage(picture.size(), sixteenBit ? IPL_DEPTH_16U : IPL_DEPTH_8U, 3);
    cv::Mat lines = pixel::viewOf(image.get());
    pixel::forEachRow(picture.rows, [&](int y) {
        const auto* in = picture.ptr<cv::Vec3b>(y);
        const int line = picture.rows - 1 - y;
        if (transform) {
            transform.apply(in, lines.ptr(line), picture.cols);
        } else if (sixteenBit) {
            std::transform(in, in + picture.cols, lines.ptr<cv::Vec3w>(line),
                           [](const cv::Vec3b& bgr) { return cv::Vec3w(bgr[2] << 8, bgr[1] << 8, bgr[0] << 8); });
        } else {
            std::memcpy(lines.ptr(line), picture.ptr(y), picture.cols * sizeof *in);
        }
        // A BMP file takes the padding with it.
        const size_t used = lines.cols * lines.elemSize();
        std::memset(lines.ptr(line) + used, 0, image->widthStep - used);
    });
    return image;
}

Bitmap bitmapOver(const IplImage& lines)
{
    return Bitmap(FreeImage_ConvertFromRawBitsEx(FALSE, reinterpret_cast<BYTE*>(lines.imageData),
                                                 lines.depth == IPL_DEPTH_16U ? FIT_RGB16 : FIT_BITMAP, lines.width,
                                                 lines.height, lines.widthStep, lines.depth * 3, 0, 0, 0));
}

void addMetadata(FIBITMAP* bitmap, FREE_IMAGE_FORMAT format, const CCarriedMetadata& metadata)
{
    metadata.addResolution(bitmap);
    if (format == FIF_JPEG)
        metadata.addForJpeg(bitmap);
    else if (format == FIF_PNG)
        metadata.addForPng(bitmap);
    else if (format == FIF_TIFF)
        metadata.addForTiff(bitmap);
}

/// A file in memory. FreeImage's own leaves whatever the memory held before where a writer skips some bytes.
class CMemoryFile
{
public:
    CMemoryFile() { m_file.open(QIODevice::ReadWrite); }

    bool save(FIBITMAP* bitmap, FREE_IMAGE_FORMAT format, int flags)
    {
        FreeImageIO io{read, write, seek, [](fi_handle file) { return long(fileOf(file).pos()); }};
        return FreeImage_SaveToHandle(format, bitmap, &io, &m_file, flags);
    }

    const QByteArray& bytes() const { return m_file.data(); }

private:
    static QBuffer& fileOf(fi_handle file) { return *static_cast<QBuffer*>(file); }

    static unsigned read(void* bytes, unsigned size, unsigned count, fi_handle file)
    {
        return size == 0 ? 0 : unsigned(fileOf(file).read(static_cast<char*>(bytes), qint64(size) * count) / size);
    }

    static unsigned write(void* bytes, unsigned size, unsigned count, fi_handle file)
    {
        return size == 0 ? 0 : unsigned(fileOf(file).write(static_cast<char*>(bytes), qint64(size) * count) / size);
    }

    static int seek(fi_handle file, long offset, int origin)
    {
        QBuffer& buffer = fileOf(file);
        const qint64 start = origin == SEEK_CUR ? buffer.pos() : origin == SEEK_END ? buffer.size() : 0;
        return buffer.seek(start + offset) ? 0 : -1;
    }

    QBuffer m_file;
};

/// Through memory, because FreeImage overlooks errors when it writes a file itself.
platform::SWriteResult encodeAndWrite(FIBITMAP* bitmap, FREE_IMAGE_FORMAT format, int flags,
                                      const QByteArray& jpegSegments, const QString& path)
{
    CMemoryFile file;
    if (!file.save(bitmap, format, flags) || file.bytes().isEmpty())
        return {"The picture cannot be encoded in this format"};
    if (format == FIF_JPEG && !jpegSegments.isEmpty())
        return platform::writeFileSafely(path, withSegments(file.bytes(), jpegSegments));
    return platform::writeFileSafely(path, file.bytes());
}

} // namespace

platform::SWriteResult writePicture(const cv::Mat& picture, const QString& path, const SWriteOptions& options)
try {
    const SFileType* type = fileTypeOf(path);
    if (!type)
        return {"Files of this type cannot be written"};
    if (picture.empty() || picture.type() != CV_8UC3)
        return {"Only 8-bit colour pictures can be written"};

    prepareLibrary();
    const bool sixteenBit = options.sixteenBit && type->holdsSixteenBits;
    const SColorPlan colors = type->holdsProfile ? planColors(options, sixteenBit) : SColorPlan{};
    const pixel::UniqueImage lines = toScanLines(picture, colors.transform, sixteenBit);
    const Bitmap bitmap = bitmapOver(*lines);
    if (!bitmap)
        throw std::bad_alloc();
    attachProfile(bitmap.get(), colors.profile);
    const CCarriedMetadata metadata(options.metadata ? *options.metadata : SMetadata(), picture.size(), colors.space);
    addMetadata(bitmap.get(), type->format, metadata);
    return encodeAndWrite(bitmap.get(), type->format, saveFlags(type->format, options.quality, sixteenBit),
                          metadata.jpegSegments(), path);
} catch (const std::exception& error) {
    return {QString::fromLocal8Bit(error.what())};
}

platform::SWriteResult writePicture(const QImage& picture, const QString& path, const SWriteOptions& options)
{
    const QImage bgr = picture.convertToFormat(QImage::Format_BGR888);
    if (bgr.isNull())
        return {"There is no picture to write"};
    const cv::Mat view(bgr.height(), bgr.width(), CV_8UC3, const_cast<uchar*>(bgr.constBits()), bgr.bytesPerLine());
    return writePicture(view, path, options);
}

} // namespace codec
