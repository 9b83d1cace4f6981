#include "codec/RawFile.h"

#include "codec/MessageHandler.h"
#include "codec/Orientation.h"
#include "codec/RawStream.h"
#include "codec/metadata/ExifFacts.h"
#include "codec/metadata/MadeUpExif.h"

#include <QDateTime>
#include <QFileInfo>
#include <libraw.h>
#include <opencv2/imgproc.hpp>

#include <cmath>

namespace codec {
namespace {

/// Keeps LibRaw 0.20 from printing that memory has run out. Later releases print nothing, and have no name for this.
constexpr unsigned kQuiet = 1;

class CDecoder : public LibRaw
{
public:
    explicit CDecoder(const QString& path) : LibRaw(kQuiet), m_stream(path)
    {
        set_exifparser_handler(onExifTag, this);
        // The offset's type is not the same in every release.
        set_dataerror_handler(
            [](void*, const char*, auto offset) {
                reportMessage("RAW", offset < 0 ? "Unexpected end of file" : "Corrupt data");
            },
            nullptr);
        // This is asked between all steps, and so after the decoding. An answer other than 0 ends the work.
        set_progress_handler(
            [](void* decoder, LibRaw_progress, int, int) {
                CRawStream& stream = static_cast<CDecoder*>(decoder)->m_stream;
                stream.beginStep();
                return int(stream.hasMadeUpBytes());
            },
            this);
    }

    bool readHeader() { return open_datastream(&m_stream) == LIBRAW_SUCCESS; }

    /// How many bytes of the preview the file lacks; nothing when it has no preview.
    std::optional<size_t> readPreview()
    {
        const size_t read = m_stream.readBytes();
        const size_t missing = m_stream.missingBytes();
        if (unpack_thumb() != LIBRAW_SUCCESS)
            return {};
        // Strips beyond the end are not even asked for.
        if (hasPlainPreview())
            return std::max<size_t>(m_stream.readBytes() - read, imgdata.thumbnail.tlength) -
                   (m_stream.readBytes() - read);
        return m_stream.missingBytes() - missing;
    }

    void mendExposure()
    {
        // A 0 stands for an unknown exposure or aperture. LibRaw makes a whole second and a whole opening of it, by way
        // of their logarithms.
        if (m_bUnknownTime)
            imgdata.other.shutter = 0;
        // Then it was told the stops.
        else if (!m_bStatesTime)
            imgdata.other.shutter = usualExposure(imgdata.other.shutter);
        if (m_bUnknownAperture)
            imgdata.other.aperture = 0;
    }

    /// For a preview that is stored plane by plane, LibRaw 0.20 reads the file's length of it once for each plane, into
    /// a buffer that it sized by the pixels.
    void limitPlanarPreview()
    {
#if !LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
        if (write_thumb == &CDecoder::layer_thumb)
            imgdata.thumbnail.tlength = unsigned{imgdata.thumbnail.twidth} * imgdata.thumbnail.theight;
#endif
    }

private:
    bool hasPlainPreview() const
    {
#if LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
        return libraw_internal_data.unpacker_data.thumb_format == LIBRAW_INTERNAL_THUMBNAIL_PPM;
#else
        return write_thumb == &CDecoder::ppm_thumb;
#endif
    }

    static void onExifTag(void* decoder, int tag, int, int, unsigned, void* file, INT64)
    {
        enum ETag { ExposureTime = 0x829A, FNumber = 0x829D };
        auto& self = *static_cast<CDecoder*>(decoder);
        // Above these bits stands the directory.
        self.m_bStatesTime = self.m_bStatesTime || (tag & 0xFFFF) == ExposureTime;
        if (tag != ExposureTime && tag != FNumber)
            return;
        quint32 numerator = 0;
        static_cast<LibRaw_abstract_datastream*>(file)->read(&numerator, sizeof numerator, 1);
        (tag == ExposureTime ? self.m_bUnknownTime : self.m_bUnknownAperture) = numerator == 0;
    }

    CRawStream m_stream;
    bool m_bStatesTime = false;
    bool m_bUnknownTime = false;
    bool m_bUnknownAperture = false;
};

using Rendering = std::unique_ptr<libraw_processed_image_t, decltype(&LibRaw::dcraw_clear_mem)>;

/// Empty for anything but plain colour.
cv::Mat bgrOf(const libraw_processed_image_t& preview)
{
    const size_t length = size_t{preview.width} * preview.height * 3;
    if (preview.type != LIBRAW_IMAGE_BITMAP || preview.bits != 8 || preview.colors != 3 || length == 0 ||
        length > preview.data_size)
        return {};
    cv::Mat bgr;
    cv::cvtColor(cv::Mat(preview.height, preview.width, CV_8UC3, const_cast<uchar*>(preview.data)), bgr,
                 cv::COLOR_RGB2BGR);
    return bgr;
}

QByteArray jpegOf(const libraw_processed_image_t& preview, const libraw_data_t& file, size_t missing)
{
    // The start of the picture, a marker and a length come before the contents of the first segment.
    constexpr qsizetype kFirstContents = 6;
    QByteArray jpeg(reinterpret_cast<const char*>(preview.data), qsizetype(preview.data_size));
    if (const qsizetype added = jpeg.size() - file.thumbnail.tlength; added > kFirstContents)
        mendMadeUpExif(std::span(jpeg).first(2 + added).subspan(kFirstContents), file.other);
    return jpeg.chopped(std::min(qsizetype(missing), jpeg.size()));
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

/// Null when it is no camera file, or far too short for its sensor.
std::unique_ptr<CDecoder> open(const QString& path)
{
    // Lossy compression included, no camera comes near this.
    constexpr qint64 kMostSamplesPerByte = 64;

    auto decoder = std::make_unique<CDecoder>(path);
    if (!decoder->readHeader())
        return {};
    const libraw_image_sizes_t& sizes = decoder->imgdata.sizes;
    if (qint64(sizes.raw_width) * sizes.raw_height > QFileInfo(path).size() * kMostSamplesPerByte)
        return {};
    decoder->limitPlanarPreview();
    decoder->mendExposure();
    return decoder;
}

/// Null when the file cannot be developed.
pixel::UniqueImage developed(LibRaw& decoder)
{
    if (decoder.unpack() != LIBRAW_SUCCESS || decoder.dcraw_process() != LIBRAW_SUCCESS)
        return {};
    int width = 0;
    int height = 0;
    int channels = 0;
    int bits = 0;
    decoder.get_mem_image_format(&width, &height, &channels, &bits);
    if (channels != 1 && channels != 3)
        return {};
    const int depth = bits == 8 ? CV_8U : CV_16U;
    pixel::UniqueImage image = pixel::createImageOfType({width, height}, CV_MAKETYPE(depth, channels));
    const cv::Mat pixels = pixel::viewOf(image.get());
    if (decoder.copy_mem_image(pixels.data, int(pixels.step), /*bgr=*/1) != LIBRAW_SUCCESS)
        return {};
    if (channels == 3)
        return image;
    pixel::UniqueImage colored = pixel::createImageOfType(pixels.size(), CV_MAKETYPE(depth, 3));
    cv::cvtColor(pixels, pixel::viewOf(colored.get()), cv::COLOR_GRAY2BGR);
    return colored;
}

} // namespace

std::unique_ptr<LibRaw> openRawFile(const QString& path)
{
    return open(path);
}

bool isCameraFile(const QString& path)
{
    return CDecoder(path).readHeader();
}

std::optional<cv::Size> developedSizeOf(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = open(path);
    if (!decoder || decoder->adjust_sizes_info_only() != LIBRAW_SUCCESS)
        return {};
    return cv::Size(decoder->imgdata.sizes.iwidth, decoder->imgdata.sizes.iheight);
}

SEmbeddedPreview embeddedPreviewOf(const QString& path)
{
    const std::unique_ptr<CDecoder> decoder = open(path);
    if (!decoder)
        return {};
    SEmbeddedPreview embedded{.facts = factsOf(decoder->imgdata)};
    const std::optional<size_t> missing = decoder->readPreview();
    if (!missing)
        return embedded;
    const Rendering preview(decoder->dcraw_make_mem_thumb(), LibRaw::dcraw_clear_mem);
    if (preview && preview->type == LIBRAW_IMAGE_JPEG)
        embedded.jpeg = jpegOf(*preview, decoder->imgdata, *missing);
    else if (const cv::Mat stored = preview && missing == 0 ? bgrOf(*preview) : cv::Mat(); !stored.empty())
        embedded.pixels = upright(stored, decoder->imgdata.sizes.flip);
    return embedded;
}

bool isThumbnail(cv::Size embedded)
{
    constexpr int kLongestSide = 320;
    return std::max(embedded.width, embedded.height) <= kLongestSide;
}

pixel::UniqueImage developPreview(const QString& path, bool halfSize)
{
    const std::unique_ptr<LibRaw> decoder = open(path);
    if (!decoder)
        return {};
    libraw_output_params_t& options = decoder->imgdata.params;
    options.use_camera_wb = 1;
    // Brightening each file by its own histogram would turn night into day, and make brackets alike.
    options.no_auto_bright = 1;
    // The power and the toe of sRGB. LibRaw's own curve is that of video, whose shadows a screen shows too dark.
    options.gamm[0] = 1 / 2.4;
    options.gamm[1] = 12.92;
    options.half_size = halfSize;
    return developed(*decoder);
}

pixel::UniqueImage developLinear(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = open(path);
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
