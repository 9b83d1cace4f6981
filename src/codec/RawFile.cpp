#include "codec/RawFile.h"

#include "codec/Library.h"

#include <QFileInfo>
#include <libraw.h>

namespace codec {

std::unique_ptr<LibRaw> openRawFile(const QString& path)
{
    // Lossy compression included, no camera comes near this.
    constexpr qint64 kMostSamplesPerByte = 64;

    auto decoder = std::make_unique<LibRaw>(LIBRAW_OPIONS_NO_MEMERR_CALLBACK);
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
    return decoder;
}

std::optional<cv::Size> developedSizeOf(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder || decoder->adjust_sizes_info_only() != LIBRAW_SUCCESS)
        return {};
    return cv::Size(decoder->imgdata.sizes.iwidth, decoder->imgdata.sizes.iheight);
}

QByteArray embeddedJpegOf(const QString& path)
{
    const std::unique_ptr<LibRaw> decoder = openRawFile(path);
    if (!decoder || decoder->unpack_thumb() != LIBRAW_SUCCESS)
        return {};
    const std::unique_ptr<libraw_processed_image_t, decltype(&LibRaw::dcraw_clear_mem)> preview(
        decoder->dcraw_make_mem_thumb(), LibRaw::dcraw_clear_mem);
    if (!preview || preview->type != LIBRAW_IMAGE_JPEG)
        return {};
    return {reinterpret_cast<const char*>(preview->data), qsizetype(preview->data_size)};
}

} // namespace codec
