#include "codec/RawFile.h"

#include "codec/Library.h"
#include "codec/Orientation.h"
#include "codec/metadata/MadeUpExif.h"

#include <QFileInfo>
#include <libraw.h>
#include <opencv2/imgproc.hpp>

namespace codec {
namespace {

using Rendering = std::unique_ptr<libraw_processed_image_t, decltype(&LibRaw::dcraw_clear_mem)>;

class CDecoder : public LibRaw
{
public:
    CDecoder() : LibRaw(LIBRAW_OPIONS_NO_MEMERR_CALLBACK) {}

    /// For a preview that is stored plane by plane, LibRaw reads the file's length of it once for each plane, into
    /// a buffer that it sized by the pixels.
    void limitPlanarPreview()
    {
        if (write_thumb == &CDecoder::layer_thumb)
            imgdata.thumbnail.tlength = unsigned{imgdata.thumbnail.twidth} * imgdata.thumbnail.theight;
    }
};

/// Empty for anything but plain 8-bit grey or colour.
cv::Mat bgrOf(const Rendering& rendering)
{
    if (!rendering || rendering->type != LIBRAW_IMAGE_BITMAP || rendering->bits != 8)
        return {};
    const int channels = rendering->colors;
    const size_t length = size_t{rendering->width} * rendering->height * channels;
    if ((channels != 1 && channels != 3) || length == 0 || length > rendering->data_size)
        return {};
    cv::Mat bgr;
    cv::cvtColor(cv::Mat(rendering->height, rendering->width, CV_8UC(channels), rendering->data), bgr,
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
    return decoder;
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
    if (!decoder || decoder->unpack_thumb() != LIBRAW_SUCCESS)
        return {};
    const Rendering preview(decoder->dcraw_make_mem_thumb(), LibRaw::dcraw_clear_mem);
    if (preview && preview->type == LIBRAW_IMAGE_JPEG)
        return {.jpeg = jpegOf(*preview, decoder->imgdata)};
    const cv::Mat stored = bgrOf(preview);
    return {.pixels = stored.empty() ? stored : upright(stored, decoder->imgdata.sizes.flip)};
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
    if (decoder->unpack() != LIBRAW_SUCCESS || decoder->dcraw_process() != LIBRAW_SUCCESS)
        return {};
    return bgrOf(Rendering(decoder->dcraw_make_mem_image(), LibRaw::dcraw_clear_mem));
}

} // namespace codec
