/*
 * Decodes a JPEG file into upright grey or BGR pixels of 8 bits, together with its colour profile.
 * The orientation is looked up first, then a decoder is taken through the header, the claim on the
 * size, the reduction, the pixels, the profile and the finish, in that order. The source remembers
 * when it ran past the end of the file, and finish() weighs this against what the decoder still
 * lacks to tell a cut-off picture from a whole one.
 */
#include "codec/Orientation.h"
#include "codec/formats/JpegErrors.h"
#include "codec/formats/Readers.h"
#include "codec/metadata/JpegMetadata.h"

#include <algorithm>
#include <array>
#include <memory>
#include <vector>

namespace codec {
namespace {

/// Feeds the decoder. It puts an end marker behind the file, without which the decoder would ask for more for ever.
class CJpegSource : private jpeg_source_mgr
{
public:
    // The base is zeroed, so the decoder starts with no bytes at hand and its first need of one
    // leads to fill().
    explicit CJpegSource(QIODevice& file) : jpeg_source_mgr(), m_file(file)
    {
        init_source = [](j_decompress_ptr) {};
        fill_input_buffer = fill;
        skip_input_data = skip;
        resync_to_restart = jpeg_resync_to_restart;
        term_source = [](j_decompress_ptr) {};
    }

    jpeg_source_mgr* manager() { return this; }

    /// Whether the decoder came past the end of the file.
    bool isExhausted() const { return m_isExhausted; }

private:
    // The decoder keeps only the base pointer that manager() gave it, and the cast leads back from
    // there to the whole object.
    static CJpegSource& sourceOf(j_decompress_ptr decoder) { return *static_cast<CJpegSource*>(decoder->src); }

    qint64 readFile()
    try {
        return m_file.read(m_buffer.data(), qint64(m_buffer.size()));
    } catch (...) {
        // Nothing may be thrown through the decoder.
        return 0;
    }

    static boolean fill(j_decompress_ptr decoder)
    {
        CJpegSource& source = sourceOf(decoder);
        qint64 length = source.m_isExhausted ? 0 : source.readFile();
        // A read error, which gives -1, is treated like the end of the file. Once that is reached,
        // the file is not asked again, and each further call offers the same two bytes.
        if (length <= 0) {
            source.m_isExhausted = true;
            source.m_buffer[0] = '\xFF';
            source.m_buffer[1] = char(JPEG_EOI);
            length = 2;
        }
        source.next_input_byte = reinterpret_cast<const JOCTET*>(source.m_buffer.data());
        source.bytes_in_buffer = size_t(length);
        // Input is never suspended, so the loops over the rows need not handle a call that returns
        // for want of bytes.
        return TRUE;
    }

    static void skip(j_decompress_ptr decoder, long count)
    {
        CJpegSource& source = sourceOf(decoder);
        // With 100,000 bytes to skip and 40,000 at hand, one refill leaves 60,000 to skip in the
        // new buffer.
        while (count > long(source.bytes_in_buffer) && !source.m_isExhausted) {
            count -= long(source.bytes_in_buffer);
            fill(decoder);
        }
        // At the end of the file the buffer holds just the end marker, which must stay there for
        // the decoder to find.
        const size_t skipped = source.m_isExhausted ? 0 : size_t(std::max(count, 0L));
        source.next_input_byte += skipped;
        source.bytes_in_buffer -= skipped;
    }

    QIODevice& m_file;
    std::array<char, 1 << 16> m_buffer;
    bool m_isExhausted = false;
};

class CJpegDecoder
{
public:
    explicit CJpegDecoder(QIODevice& file) : m_source(file)
    {
        // The error manager has to be in place before the decoder is created, since creation
        // reports through it. Creation also clears the other fields, so the source and the
        // progress monitor are set after it.
        m_decoder.err = m_errors.manager();
        m_errors.attempt([&] { jpeg_create_decompress(&m_decoder); });
        // What the coefficients of the largest picture take.
        m_decoder.mem->max_memory_to_use = 4'000'000'000;
        m_decoder.src = m_source.manager();
        m_progress.progress_monitor = limitScans;
        m_decoder.progress = &m_progress;
    }

    ~CJpegDecoder() { jpeg_destroy_decompress(&m_decoder); }

    // The decoder points into its sibling members, and a copy would point into the original.
    CJpegDecoder(const CJpegDecoder&) = delete;
    CJpegDecoder& operator=(const CJpegDecoder&) = delete;

    /// As the picture is stored.
    cv::Size readHeader()
    {
        m_errors.attempt([&] {
            // Markers are dropped unless they are asked for before the header is read, and
            // profile() would then find nothing.
            jpeg_save_markers(&m_decoder, kProfileMarker, 0xFFFF);
            jpeg_read_header(&m_decoder, TRUE);
        });
        return {int(m_decoder.image_width), int(m_decoder.image_height)};
    }

    /// Decodes no more than is needed for a longer side of `leastSide`.
    void reduce(int leastSide)
    {
        const int longerSide = int(std::max(m_decoder.image_width, m_decoder.image_height));
        m_decoder.scale_num = 1;
        // With 4000 pixels and a `leastSide` of 900, 2 and 4 leave 2000 and 1000, but 8 leaves
        // 500, so a quarter is decoded. With 0 the picture keeps its full size.
        for (const int part : {2, 4, 8}) {
            if (leastSide > 0 && longerSide / part >= leastSide)
                m_decoder.scale_denom = part;
        }
    }

    pixel::UniqueImage readPixels()
    {
        if (m_decoder.jpeg_color_space == JCS_UNKNOWN)
            throw std::runtime_error("The colours of the JPEG file are unknown");
        const bool isCmyk = m_decoder.num_components == 4;
        const bool isGrey = m_decoder.num_components == 1;
        // Has to be chosen before decompression starts. The decoder cannot turn four inks into
        // BGR, so readCmykRows() does that.
        m_decoder.out_color_space = isCmyk ? JCS_CMYK : isGrey ? JCS_GRAYSCALE : JCS_EXT_BGR;
        m_errors.attempt([&] { jpeg_start_decompress(&m_decoder); });

        // The output size is known only once decompression has started, and includes the
        // reduction.
        const cv::Size size(int(m_decoder.output_width), int(m_decoder.output_height));
        pixel::UniqueImage image = pixel::createImageOfType(size, isGrey ? CV_8UC1 : CV_8UC3);
        const cv::Mat rows = pixel::viewOf(image.get());
        if (isCmyk)
            readCmykRows(rows);
        else
            m_errors.attempt([&] {
                while (m_decoder.output_scanline < m_decoder.output_height) {
                    JSAMPROW row = rows.data + rows.step * m_decoder.output_scanline;
                    jpeg_read_scanlines(&m_decoder, &row, 1);
                }
            });
        return image;
    }

    /// Empty when there is none, or when a part of it is missing.
    QByteArray profile()
    {
        JOCTET* bytes = nullptr;
        unsigned length = 0;
        m_errors.attempt([&] { jpeg_read_icc_profile(&m_decoder, &bytes, &length); });
        // The library allocates the profile with malloc and leaves it to the caller, while the
        // returned array holds a copy.
        const std::unique_ptr<JOCTET, decltype(&std::free)> owner(bytes, std::free);
        return {reinterpret_cast<const char*>(bytes), qsizetype(length)};
    }

    /// Throws when the file ends before its pixels do. One that lacks only its end marker is whole.
    void finish()
    {
        // Must be worked out before jpeg_finish_decompress(), which releases the tables that both
        // checks look at.
        const bool isPartial = m_decoder.arith_code || lacksComponent() || lacksCoefficient();
        m_errors.attempt([&] { jpeg_finish_decompress(&m_decoder); });
        if (m_source.isExhausted() && (isPartial || m_errors.hasMetBadData()))
            throw std::runtime_error("The JPEG file ends before its pixels do");
    }

private:
    /// A small file can hold thousands of scans, each of which costs a pass over the whole picture.
    static void limitScans(j_common_ptr codec)
    {
        constexpr int kNeverTooMany = 20;
        constexpr qint64 kMostPixelsOfAll = 2'000'000'000;
        const auto* decoder = reinterpret_cast<j_decompress_ptr>(codec);
        const qint64 scans = decoder->input_scan_number;
        // A picture of 6000 x 4000 may have 83 scans, which make 1,992,000,000 pixels; the 84th is
        // refused. Up to 20 scans pass at any size. The product is taken in 64 bits, as it would
        // overflow 32.
        if (scans > kNeverTooMany && scans * decoder->image_width * decoder->image_height > kMostPixelsOfAll)
            ERREXIT(codec, JERR_EOI_EXPECTED);
    }

    void readCmykRows(const cv::Mat& rows)
    {
        std::vector<cv::Vec4b> line(rows.cols);
        m_errors.attempt([&] {
            while (m_decoder.output_scanline < m_decoder.output_height) {
                auto* bgr = reinterpret_cast<cv::Vec3b*>(rows.data + rows.step * m_decoder.output_scanline);
                JSAMPROW row = line.data()->val;
                jpeg_read_scanlines(&m_decoder, &row, 1);
                // Adobe's programs store the inks inverted, and all others do as they do.
                std::transform(line.begin(), line.end(), bgr, [](const cv::Vec4b& inks) {
                    // 255 stands for no ink. A cyan of 200 and a black of 153 give a red of 200 *
                    // 153 / 255 = 120. Red comes last, as the pixels are BGR.
                    return cv::Vec3b(inks[2] * inks[3] / 255, inks[1] * inks[3] / 255, inks[0] * inks[3] / 255);
                });
            }
        });
    }

    bool lacksComponent() const
    {
        // The decoder notes a component's table when the first scan with that component starts, so
        // a null means that no such scan came.
        return std::any_of(m_decoder.comp_info, m_decoder.comp_info + m_decoder.num_components,
                           [](const jpeg_component_info& component) { return !component.quant_table; });
    }

    /// A progressive file refines its coefficients until each has all its bits.
    bool lacksCoefficient() const
    {
        const auto isIncomplete = [](const auto& bits) {
            return std::any_of(std::begin(bits), std::end(bits), [](int missing) { return missing != 0; });
        };
        // There are no such bits for a file that is not progressive. In the others, -1 marks a
        // coefficient not seen yet, and a positive number the bits still to come.
        return m_decoder.coef_bits &&
               std::any_of(m_decoder.coef_bits, m_decoder.coef_bits + m_decoder.num_components, isIncomplete);
    }

    CJpegErrors m_errors;
    CJpegSource m_source;
    jpeg_progress_mgr m_progress = {};
    jpeg_decompress_struct m_decoder = {};
};

/// May work in the memory of `stored`.
pixel::UniqueImage turned(pixel::UniqueImage stored, int flip)
{
    const cv::Mat image = upright(pixel::viewOf(stored.get()), flip);
    // Transposing swaps the sides, so the result needs an image of its own.
    return flip & Transpose ? pixel::copyToImage(image) : std::move(stored);
}

} // namespace

SPicture readJpeg(const SReading& reading)
{
    constexpr int kMostPixelsPerByte = 1'000;
    const int flip = flipOf(jpegMetadata(segmentsOf(reading.file)).orientation);
    // The search for metadata has moved the file, and the decoder reads from wherever it stands.
    reading.file.seek(0);

    CJpegDecoder decoder(reading.file);
    cv::Size size = decoder.readHeader();
    // From here on the size is that of the upright picture, before any reduction; it is both
    // claimed and returned as the full size.
    if (flip & Transpose)
        std::swap(size.width, size.height);
    reading.claim(size, kMostPixelsPerByte);
    decoder.reduce(reading.leastSide);
    SPicture picture(decoder.readPixels());
    // Must come before finish(), which discards the saved markers.
    picture.profile = decoder.profile();
    decoder.finish();
    picture.image = turned(std::move(picture.image), flip);
    picture.fullSize = size;
    return picture;
}

} // namespace codec
