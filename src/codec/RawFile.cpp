#include "codec/RawFile.h"

#include "codec/Library.h"
#include "codec/Orientation.h"
#include "codec/metadata/ExifFacts.h"
#include "codec/metadata/MadeUpExif.h"

#include <QDateTime>
#include <QFileInfo>
#include <libraw.h>
#include <opencv2/imgproc.hpp>

#include <cmath>

namespace codec {
namespace {

using Rendering = std::unique_ptr<libraw_processed_image_t, decltype(&LibRaw::dcraw_clear_mem)>;

class CDecoder : public LibRaw
{
public:
    CDecoder() : LibRaw(LIBRAW_OPIONS_NO_MEMERR_CALLBACK) { set_exifparser_handler(onExifTag, this); }

    /// A 0 stands for an unknown exposure or aperture. LibRaw makes a whole second and a whole opening of it, by way of
    /// their logarithms.
    void forgetUnknownExposure()
    {
        if (m_bUnknownTime)
            imgdata.other.shutter = 0;
        if (m_bUnknownAperture)
            imgdata.other.aperture = 0;
    }

    /// For a preview that is stored plane by plane, LibRaw reads the file's length of it once for each plane, into
    /// a buffer that it sized by the pixels.
    void limitPlanarPreview()
    {
        if (write_thumb == &CDecoder::layer_thumb)
            imgdata.thumbnail.tlength = unsigned{imgdata.thumbnail.twidth} * imgdata.thumbnail.theight;
    }

private:
    static void onExifTag(void* decoder, int tag, int, int, unsigned, void* file, INT64)
    {
        enum ETag { ExposureTime = 0x829A, FNumber = 0x829D };
        if (tag != ExposureTime && tag != FNumber)
            return;
        quint32 numerator = 0;
        static_cast<LibRaw_abstract_datastream*>(file)->read(&numerator, sizeof numerator, 1);
        auto& self = *static_cast<CDecoder*>(decoder);
        (tag == ExposureTime ? self.m_bUnknownTime : self.m_bUnknownAperture) = numerator == 0;
    }

    bool m_bUnknownTime = false;
    bool m_bUnknownAperture = false;
};

/// Empty for anything but plain grey or colour.
cv::Mat bgrOf(const Rendering& rendering)
{
    if (!rendering || rendering->type != LIBRAW_IMAGE_BITMAP || (rendering->bits != 8 && rendering->bits != 16))
        return {};
    const int channels = rendering->colors;
    const size_t length = size_t{rendering->width} * rendering->height * channels * rendering->bits / 8;
    if ((channels != 1 && channels != 3) || length == 0 || length > rendering->data_size)
        return {};
    const int type = CV_MAKETYPE(rendering->bits == 8 ? CV_8U : CV_16U, channels);
    cv::Mat bgr;
    cv::cvtColor(cv::Mat(rendering->height, rendering->width, type, rendering->data), bgr,
                 channels == 1 ? cv::COLOR_GRAY2BGR : cv::COLOR_RGB2BGR);
    return bgr;
}

QByteArray jpegOf(const libraw_processed_image_t& preview, const libraw_data_t& file)
{
    // The start of the picture, a marker and a length come before the contents of the first segment.
    constexpr qsizetype kFirstContents = 6;
    QByteArray jpeg(reinterpret_cast<const char*>(preview.data), qsizetype(preview.data_size));
    if (const qsizetype added = jpeg.size() - file.thumbnail.tlength; added > kFirstContents)
        mendMadeUpExif(std::span(jpeg).first(2 + added).subspan(kFirstContents), file.other);
    return jpeg;
}

SExifInfo factsOf(const libraw_data_t& file)
{
    const libraw_imgother_t& shot = file.other;
    const QString maker = decodedText(file.idata.make);
    SExifInfo facts{.camera = maker + ',' + decodedText(file.idata.model), .artist = decodedText(shot.artist)};
    if (shot.iso_speed > 0)
        facts.iso = QString::number(std::lround(shot.iso_speed));
    if (shot.shutter > 0)
        facts.exposureTime = exposureText(fractionOf(shot.shutter));
    if (shot.aperture > 0)
        facts.fNumber = apertureText(shot.aperture);
    if (shot.focal_len > 0)
        facts.focalLength = focalLengthText(shot.focal_len);
    if (shot.timestamp > 0)
        facts.dateTime = QDateTime::fromSecsSinceEpoch(shot.timestamp).toString("yyyy:MM:dd HH:mm:ss");
    return facts;
}

cv::Mat developed(LibRaw& decoder)
{
    if (decoder.unpack() != LIBRAW_SUCCESS || decoder.dcraw_process() != LIBRAW_SUCCESS)
        return {};
    return bgrOf(Rendering(decoder.dcraw_make_mem_image(), LibRaw::dcraw_clear_mem));
}

} // namespace

std::unique_ptr<LibRaw> openRawFile(const QString& path)
{
    // Lossy compression included, no camera comes near this.
    constexpr qint64 kMostSamplesPerByte = 64;

    auto decoder = std::make_unique<CDecoder>();
    decoder->set_dataerror_handler(
        [](void*, const char*, int offset) {
            reportMessage("RAW", offset < 0 ? "Unexpected end of file" : "Corrupt data");
        },
        nullptr);
    if (decoder->open_file(QFile::encodeName(path).constData()) != LIBRAW_SUCCESS)
        return {};
    const libraw_image_sizes_t& sizes = decoder->imgdata.sizes;
    if (qint64(sizes.raw_width) * sizes.raw_height > QFileInfo(path).size() * kMostSamplesPerByte)
        return {};
    decoder->limitPlanarPreview();
    decoder->forgetUnknownExposure();
    return decoder;
}

bool isCameraFile(const QString& path)
{
    return openRawFile(path) != nullptr;
}

std::optional<cv::Size> developedSizeOf(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder || decoder->adjust_sizes_info_only() != LIBRAW_SUCCESS)
        return {};
    return cv::Size(decoder->imgdata.sizes.iwidth, decoder->imgdata.sizes.iheight);
}

SEmbeddedPreview embeddedPreviewOf(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder)
        return {};
    SEmbeddedPreview embedded{.facts = factsOf(decoder->imgdata)};
    if (decoder->unpack_thumb() != LIBRAW_SUCCESS)
        return embedded;
    const Rendering preview(decoder->dcraw_make_mem_thumb(), LibRaw::dcraw_clear_mem);
    if (preview && preview->type == LIBRAW_IMAGE_JPEG)
        embedded.jpeg = jpegOf(*preview, decoder->imgdata);
    else if (const cv::Mat stored = bgrOf(preview); !stored.empty())
        embedded.pixels = upright(stored, decoder->imgdata.sizes.flip);
    return embedded;
}

cv::Mat developPreview(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder)
        return {};
    libraw_output_params_t& options = decoder->imgdata.params;
    options.use_camera_wb = 1;
    // Brightening each file by its own histogram would turn night into day, and make brackets alike.
    options.no_auto_bright = 1;
    // The power and the toe of sRGB. LibRaw's own curve is that of video, whose shadows a screen shows too dark.
    options.gamm[0] = 1 / 2.4;
    options.gamm[1] = 12.92;
    return developed(*decoder);
}

cv::Mat developLinear(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder)
        return {};
    libraw_output_params_t& options = decoder->imgdata.params;
    options.use_camera_wb = 1;
    options.use_auto_wb = 1;
    options.no_auto_bright = 1;
    options.output_bps = 16;
    options.gamm[0] = options.gamm[1] = 1;
    return developed(*decoder);
}

} // namespace codec
