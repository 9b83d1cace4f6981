/*
 * Turns a picture in memory into an encoded file. The suffix picks a row of a table, and what that
 * format can hold decides the colour plan, the depth and the encoder. The encoded bytes are
 * complete before platform::writeFileSafely is called, so a failure up to then does not touch the
 * file. The QImage overload converts to BGR and joins the same path.
 */
#include "codec/PictureWriter.h"

#include "codec/formats/Writers.h"
#include "pixel/Bands.h"
#include "pixel/Image.h"

#include <QImage>

#include <algorithm>
#include <array>

namespace codec {
namespace {

struct SFileType
{
    const char* ending;
    QByteArray (*encode)(const SWriting& writing);
    bool holdsSixteenBits;
    bool holdsProfile;
};

constexpr std::array kFileTypes{
    SFileType{".jpg", encodeJpeg, false, true}, SFileType{".jpeg", encodeJpeg, false, true},
    SFileType{".bmp", encodeBmp, false, false}, SFileType{".png", encodePng, true, true},
    SFileType{".tif", encodeTiff, true, true},  SFileType{"tiff", encodeTiff, true, true},
};

const SFileType* fileTypeOf(const QString& path)
{
    const auto* type = std::ranges::find_if(
        kFileTypes, [&](const SFileType& type) { return path.endsWith(type.ending, Qt::CaseInsensitive); });
    return type == kFileTypes.end() ? nullptr : type;
}

/// JPEG's own scale.
int jpegQualityOf(int setting)
{
    return setting == kHighQuality ? 100 : setting == kLowQuality ? 50 : 75;
}

struct SColorPlan
{
    CColorTransform transform;
    QByteArray profile;
    EColorSpace space = EColorSpace::Srgb;
};

// Without a colour space the given profile passes through. sRGB needs only its own profile, as the
// pixels already are sRGB; only Adobe RGB and ProPhoto need a transform.
SColorPlan planColors(const SWriteOptions& options, bool sixteenBit)
{
    using enum CColorTransform::ELayout;
    if (!options.colorSpace)
        return {{}, options.profile};
    const QByteArray srgb = readProfile(profileName(EColorSpace::Srgb));
    if (options.colorSpace != EColorSpace::AdobeRgb && options.colorSpace != EColorSpace::ProPhoto)
        return {{}, srgb};
    const QByteArray profile = readProfile(profileName(*options.colorSpace));
    const CColorTransform transform(srgb, Bgr8, profile, sixteenBit ? Bgr16 : Bgr8, options.intent);
    // If no transform can be made, the profile is dropped with it, since pixels left in sRGB must
    // not be labelled with another space.
    return transform ? SColorPlan{transform, profile, *options.colorSpace} : SColorPlan{};
}

/// In the colours and the depth of the file.
cv::Mat toWritten(const cv::Mat& picture, const CColorTransform& transform, bool sixteenBit)
{
    // The result shares the caller's pixels here; nothing is copied.
    if (!transform && !sixteenBit)
        return picture;
    cv::Mat written = pixel::createPixels(picture.size(), sixteenBit ? CV_16UC3 : CV_8UC3);
    pixel::forEachRow(picture.rows, [&](int y) {
        const auto* in = picture.ptr<cv::Vec3b>(y);
        if (transform)
            transform.apply(in, written.ptr(y), picture.cols);
        else
            std::transform(in, in + picture.cols, written.ptr<cv::Vec3w>(y),
                           [](const cv::Vec3b& bgr) { return cv::Vec3w(bgr[0] << 8, bgr[1] << 8, bgr[2] << 8); });
    });
    return written;
}

} // namespace

platform::SWriteResult writePicture(const cv::Mat& picture, const QString& path, const SWriteOptions& options)
try {
    const SFileType* type = fileTypeOf(path);
    if (!type)
        return {"Files of this type cannot be written"};
    if (picture.empty() || picture.type() != CV_8UC3)
        return {"Only 8-bit colour pictures can be written"};

    const bool sixteenBit = options.sixteenBit && type->holdsSixteenBits;
    // A BMP cannot say which colours it holds, so its pixels stay unconverted whatever the options
    // ask.
    const SColorPlan colors = type->holdsProfile ? planColors(options, sixteenBit) : SColorPlan{};
    const CCarriedMetadata metadata(options.metadata ? *options.metadata : SMetadata(), picture.size(), colors.space);
    const SWriting writing{toWritten(picture, colors.transform, sixteenBit), colors.profile, metadata,
                           jpegQualityOf(options.quality)};
    return platform::writeFileSafely(path, type->encode(writing));
} catch (const std::exception& error) {
    return {QString::fromLocal8Bit(error.what())};
}

platform::SWriteResult writePicture(const QImage& picture, const QString& path, const SWriteOptions& options)
{
    const QImage bgr = picture.convertToFormat(QImage::Format_BGR888);
    if (bgr.isNull())
        return {"There is no picture to write"};
    // The view borrows the bytes of `bgr`, which must live until the write returns. QImage pads
    // rows to four bytes, so a row of 5 pixels takes 16 bytes, not 15, and the stride has to be
    // passed.
    const cv::Mat view(bgr.height(), bgr.width(), CV_8UC3, const_cast<uchar*>(bgr.constBits()), bgr.bytesPerLine());
    return writePicture(view, path, options);
}

} // namespace codec
