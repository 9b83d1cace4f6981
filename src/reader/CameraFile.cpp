/*
 * Answers one question at a time about a camera file by running LibRaw as far as that question
 * needs. `answer` obtains a decoder that has read the header, turns away files that fail there,
 * and hands the rest to one of the `tell` functions. Each of these fills an `SAnswer` and passes
 * it to the teller with a pointer to the bytes, if there are any. The bytes belong to the function
 * or its decoder, so they last only until the teller returns.
 */
#include "reader/CameraFile.h"

#include "reader/Decoder.h"

#include <algorithm>
#include <span>

namespace reader {
namespace {

using Rendering = std::unique_ptr<libraw_processed_image_t, decltype(&CDecoder::dcraw_clear_mem)>;

// Call this after the decoding, since the decoder's error handler sets both flags while the file
// is read.
void addComplaints(const CDecoder& decoder, SAnswer& answer)
{
    answer.endMet = decoder.hasMetEnd();
    answer.damageMet = decoder.hasMetDamage();
}

void tellSize(CDecoder& decoder, const Teller& tell)
{
    SAnswer answer;
    // A fresh `SAnswer` counts as answered, so only the failure has to be set.
    if (!decoder.adjustSizes())
        answer.outcome = EOutcome::Failed;
    answer.width = decoder.imgdata.sizes.iwidth;
    answer.height = decoder.imgdata.sizes.iheight;
    tell(answer, nullptr);
}

void tellPreview(CDecoder& decoder, const Teller& tell)
{
    // The shot's data come from the header, so they are told even when the preview fails.
    SAnswer answer{.outcome = EOutcome::Failed, .shot = decoder.shot()};
    // Empty when the preview could not be unpacked. Then none is made, so `*missing` further down
    // is reached only with a value.
    const std::optional<size_t> missing = decoder.readPreview();
    const Rendering preview(missing ? decoder.makePreview() : nullptr, CDecoder::dcraw_clear_mem);
    if (!preview)
        return tell(answer, nullptr);
    answer.outcome = EOutcome::Answered;
    answer.width = preview->width;
    answer.height = preview->height;
    answer.channels = preview->colors;
    answer.bits = preview->bits;
    answer.flip = decoder.imgdata.sizes.flip;
    answer.bytes = preview->data_size;
    answer.isJpeg = preview->type == LIBRAW_IMAGE_JPEG;
    answer.storedBytes = decoder.imgdata.thumbnail.tlength;
    answer.missingBytes = *missing;
    tell(answer, preview->data);
}

void tellDevelopment(CDecoder& decoder, EQuestion about, const Teller& tell)
{
    libraw_output_params_t& options = decoder.imgdata.params;
    options.use_camera_wb = 1;
    // Brightening each file by its own histogram would turn night into day, and make brackets alike.
    options.no_auto_bright = 1;
    if (about == EQuestion::LinearPicture) {
        options.use_auto_wb = 1;
        options.output_bps = 16;
        options.gamm[0] = options.gamm[1] = 1;
    } else {
        // The power and the toe of sRGB. LibRaw's own curve is that of video, whose shadows a screen shows too dark.
        options.gamm[0] = 1 / 2.4;
        options.gamm[1] = 12.92;
        options.half_size = about == EQuestion::HalfPicture;
    }

    SAnswer answer{.outcome = EOutcome::Failed};
    std::unique_ptr<char[]> pixels;
    if (decoder.decodeSensor() && decoder.develop()) {
        decoder.get_mem_image_format(&answer.width, &answer.height, &answer.channels, &answer.bits);
        // Rows are packed without padding: 6000 pixels of 3 channels at 16 bits take 36000 bytes.
        // The cast comes first so that the whole product is computed as `size_t`.
        const size_t row = size_t(answer.width) * answer.channels * answer.bits / 8;
        pixels = std::make_unique_for_overwrite<char[]>(row * answer.height);
        // `bytes` is set only once the copy has succeeded, as the buffer starts out uninitialized.
        if (decoder.copy_mem_image(pixels.get(), int(row), /*bgr=*/1) == LIBRAW_SUCCESS) {
            answer.outcome = EOutcome::Answered;
            answer.bytes = row * answer.height;
        }
    }
    addComplaints(decoder, answer);
    tell(answer, pixels.get());
}

/// LibRaw's numbers.
int methodFor(EDemosaic demosaic, int colors)
{
    enum EMethod { Vng = 1, Ahd = 3, ModifiedAhd = 12 };
    // More than three colours get VNG whatever was asked for: `ModifiedAhd` with 4 colours gives
    // 1, with 3 colours 12.
    if (colors > 3 || demosaic == EDemosaic::Vng)
        return Vng;
    return demosaic == EDemosaic::ModifiedAhd ? ModifiedAhd : Ahd;
}

void tellSensor(CDecoder& decoder, EDemosaic demosaic, const Teller& tell)
{
    const libraw_data_t& data = decoder.imgdata;
    SAnswer answer{.outcome = EOutcome::Failed};
    if (decoder.decodeSensor()) {
        // An interim answer, before the slow demosaicing. The teller is thus called twice for a
        // sensor that decodes, and once for one that does not.
        tell({.outcome = EOutcome::Decoded}, nullptr);
        libraw_output_params_t& options = decoder.imgdata.params;
        options.use_camera_wb = 1;
        // The camera's own colours, since the colour space is chosen only later.
        options.output_color = 0;
        options.user_qual = methodFor(demosaic, data.idata.colors);
        if (decoder.develop() && data.image)
            answer.outcome = EOutcome::Answered;
    }
    addComplaints(decoder, answer);
    if (answer.outcome == EOutcome::Answered) {
        answer.width = data.sizes.width;
        answer.height = data.sizes.height;
        answer.channels = 4;
        answer.bits = 16;
        answer.flip = data.sizes.flip;
        // Four 16-bit values make 8 bytes a pixel, so 6000 x 4000 pixels take 192,000,000 bytes.
        answer.bytes = sizeof *data.image * answer.width * answer.height;
        answer.colors = data.idata.colors;
        // Three rows of four, one row for each of red, green and blue and one column for each
        // camera colour.
        std::ranges::copy(std::span(&data.color.rgb_cam[0][0], 12), &answer.toLinearSrgb[0][0]);
    }
    tell(answer, data.image);
}

} // namespace

// The stream is held by reference and must outlive this object.
CCameraFile::CCameraFile(std::streambuf& file, int64_t length) : m_file(file), m_length(length) {}
// Defined here because `CDecoder` is incomplete in the header, and `unique_ptr` needs the whole
// type to delete it.
CCameraFile::~CCameraFile() = default;

std::unique_ptr<CDecoder> CCameraFile::open(SAnswer& answer)
{
    // Lossy compression included, no camera comes near this.
    constexpr int64_t kMostSamplesPerByte = 64;

    // Taking the kept decoder leaves the member null, so it serves one question, and the next
    // starts afresh from the header.
    std::unique_ptr<CDecoder> decoder = std::move(m_pOpened);
    if (!decoder) {
        decoder = std::make_unique<CDecoder>(m_file, m_length);
        if (!decoder->readHeader()) {
            answer.outcome = EOutcome::NoCameraFile;
            return {};
        }
    }
    const libraw_image_sizes_t& sizes = decoder->imgdata.sizes;
    // A sensor of 6000 x 4000 has 24,000,000 samples and needs a file of at least 375,000 bytes. A
    // shorter one still yields its decoder, so the caller has to go by the outcome. The cast keeps
    // the product from overflowing an `int`.
    if (int64_t(sizes.raw_width) * sizes.raw_height > m_length * kMostSamplesPerByte)
        answer.outcome = EOutcome::TooShort;
    return decoder;
}

void CCameraFile::answer(const SQuestion& question, const Teller& tell)
{
    SAnswer answer;
    std::unique_ptr<CDecoder> decoder = open(answer);
    // Asking for the kind uses nothing beyond the header, so the decoder is kept and the next
    // question need not read the header again. For a file that is no camera file this stores null.
    if (question.about == EQuestion::Kind)
        m_pOpened = std::move(decoder);
    if (question.about == EQuestion::Kind || answer.outcome != EOutcome::Answered)
        return tell(answer, nullptr);

    switch (question.about) {
    case EQuestion::Size:
        return tellSize(*decoder, tell);
    case EQuestion::Preview:
        return tellPreview(*decoder, tell);
    case EQuestion::Sensor:
        return tellSensor(*decoder, question.demosaic, tell);
    // The pictures in full size, half size and linear form differ only in the options that are set
    // from `about`.
    default:
        return tellDevelopment(*decoder, question.about, tell);
    }
}

} // namespace reader
