/*
 * Encodes BGR pixels of 8 bits as a JPEG file in memory. The metadata's segments and the comment
 * are joined first; the encoder then writes its header, these segments, the profile and the rows.
 * Its output goes straight into a byte array that doubles whenever it is full and is cut to length
 * at the end.
 */
#include "codec/formats/JpegErrors.h"
#include "codec/formats/Writers.h"
#include "codec/metadata/JpegSegments.h"
#include "platform/Memory.h"

#include <cmath>

namespace codec {
namespace {

/// Collects what the encoder puts out.
class CJpegTarget : private jpeg_destination_mgr
{
public:
    /// `expectedLength` need not be exact.
    explicit CJpegTarget(qsizetype expectedLength) : jpeg_destination_mgr(), m_file(expectedLength, Qt::Uninitialized)
    {
        platform::expectToFill(m_file.data(), m_file.size());
        init_destination = [](j_compress_ptr encoder) { targetOf(encoder).offerFrom(0); };
        empty_output_buffer = grow;
        term_destination = [](j_compress_ptr) {};
    }

    jpeg_destination_mgr* manager() { return this; }

    // To be called once, after the encoder has finished: the array is moved out. Of 100,000 bytes
    // with 30,000 still free, 70,000 remain.
    QByteArray take()
    {
        m_file.truncate(m_file.size() - qsizetype(free_in_buffer));
        return std::move(m_file);
    }

private:
    static CJpegTarget& targetOf(j_compress_ptr encoder) { return *static_cast<CJpegTarget*>(encoder->dest); }

    // The free space always reaches to the end of the array, which take() relies on to find the
    // length.
    void offerFrom(qsizetype used)
    {
        next_output_byte = reinterpret_cast<JOCTET*>(m_file.data() + used);
        free_in_buffer = size_t(m_file.size() - used);
    }

    bool hasGrown()
    try {
        const qsizetype used = m_file.size();
        // The encoder calls for this only when the array is full, so all of it counts as used.
        // Resizing may move the bytes, and the encoder's pointers must then be set anew.
        m_file.resize(2 * used);
        offerFrom(used);
        return true;
    } catch (...) {
        return false;
    }

    static boolean grow(j_compress_ptr encoder)
    {
        // Nothing may be thrown through the encoder.
        if (!targetOf(encoder).hasGrown())
            ERREXIT1(encoder, JERR_OUT_OF_MEMORY, 0);
        return TRUE;
    }

    QByteArray m_file;
};

class CJpegEncoder
{
public:
    CJpegEncoder()
    {
        m_encoder.err = m_errors.manager();
        m_errors.attempt([&] { jpeg_create_compress(&m_encoder); });
    }

    ~CJpegEncoder() { jpeg_destroy_compress(&m_encoder); }

    CJpegEncoder(const CJpegEncoder&) = delete;
    CJpegEncoder& operator=(const CJpegEncoder&) = delete;

    /// `segments` follow the header as they stand.
    QByteArray encode(const SWriting& writing, const QByteArray& segments)
    {
        const cv::Mat& rows = writing.pixels;
        // A guess of one byte for each pixel, plus the extras and 64 KiB. Too low a guess only
        // costs some growing.
        CJpegTarget target(qsizetype(rows.total()) + segments.size() + writing.profile.size() + (1 << 16));
        m_encoder.dest = target.manager();
        m_errors.attempt([&] {
            configure(writing);
            jpeg_start_compress(&m_encoder, TRUE);
            // Markers can be written only between the start and the first row.
            writeSegments(segments);
            if (!writing.profile.isEmpty())
                jpeg_write_icc_profile(&m_encoder, reinterpret_cast<const JOCTET*>(writing.profile.constData()),
                                       unsigned(writing.profile.size()));
            while (m_encoder.next_scanline < m_encoder.image_height) {
                JSAMPROW row = rows.data + rows.step * m_encoder.next_scanline;
                jpeg_write_scanlines(&m_encoder, &row, 1);
            }
            jpeg_finish_compress(&m_encoder);
        });
        return target.take();
    }

private:
    void configure(const SWriting& writing)
    {
        m_encoder.image_width = writing.pixels.cols;
        m_encoder.image_height = writing.pixels.rows;
        m_encoder.input_components = 3;
        m_encoder.in_color_space = JCS_EXT_BGR;
        // Derives the file's colours from the input colour space, which must therefore be set
        // before. It also resets quality and density, so these come after.
        jpeg_set_defaults(&m_encoder);
        jpeg_set_quality(&m_encoder, writing.quality, TRUE);

        const cv::Size density = writing.metadata.dotsPerMeter();
        // Rounded because 300 dots per inch, held as 11811 per metre, come to 299.9994 and would
        // be cut to 299.
        const auto dotsPerInch = [](int dotsPerMeter) { return UINT16(std::lround(dotsPerMeter * kInch)); };
        m_encoder.density_unit = 1;
        m_encoder.X_density = dotsPerInch(density.width);
        m_encoder.Y_density = dotsPerInch(density.height);
    }

    void writeSegments(const QByteArray& segments)
    {
        constexpr int kMarkerAndLength = 4;
        const auto* bytes = reinterpret_cast<const JOCTET*>(segments.constData());
        for (const JOCTET* end = bytes + segments.size(); bytes < end;) {
            // The stored length counts its own two bytes: 00 10 means 14 bytes of contents, and
            // the next segment starts 18 bytes on. The lengths are taken at their word, so
            // `segments` must consist of whole segments.
            const unsigned length = (bytes[2] << 8 | bytes[3]) - 2;
            jpeg_write_marker(&m_encoder, bytes[1], bytes + kMarkerAndLength, length);
            bytes += kMarkerAndLength + length;
        }
    }

    CJpegErrors m_errors;
    jpeg_compress_struct m_encoder = {};
};

} // namespace

QByteArray encodeJpeg(const SWriting& writing)
{
    const QByteArray comment = writing.metadata.jpegComment();
    return CJpegEncoder().encode(writing,
                                 writing.metadata.jpegSegments() +
                                     (comment.isEmpty() ? QByteArray() : jpegSegment(kCommentMarker, comment)));
}

} // namespace codec
