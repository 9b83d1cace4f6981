#include "codec/RawStream.h"

#include <QFile>

#include <algorithm>

namespace codec {
namespace {

/// Each costs a system call. Whole files were seen to need none, and those that still open without their last bytes
/// some hundreds.
constexpr int kMostShortReads = 10'000;

} // namespace

CRawStream::CRawStream(const QString& path) : LibRaw_file_datastream(QFile::encodeName(path).constData()) {}

int CRawStream::read(void* target, size_t size, size_t count)
{
    size_t got = 0;
    try {
        got = size_t(LibRaw_file_datastream::read(target, size, count));
    } catch (const std::exception&) {
        // The disk fails, or has gone.
        m_shortReads = kMostShortReads;
    }
    m_readBytes += size * got;
    if (m_eBeyondEnd == EBeyondEnd::IsFilled)
        return got > 0 ? int(got) : fill(target, size * count);
    if (got < count)
        miss(size * (count - got));
    return int(got);
}

int CRawStream::fill(void* target, size_t length)
{
    // Fuji's decoder asks for nothing once a strip is at its end, and may then use one byte more.
    if (length == 0) {
        *static_cast<char*>(target) = 0;
        return 1;
    }
    m_missingBytes += length;
    // Ones end every run of bits.
    std::fill_n(static_cast<char*>(target), length, '\xFF');
    return int(length);
}

int CRawStream::get_char()
{
    const int byte = f->sbumpc();
    if (byte == EOF)
        miss(1);
    return byte;
}

int CRawStream::seek(INT64 offset, int origin)
{
    if (m_eBeyondEnd == EBeyondEnd::IsReported)
        m_eBeyondEnd = EBeyondEnd::GivesUp;
    return LibRaw_file_datastream::seek(offset, origin);
}

// Threads ask these two, without a lock, to report damage.
INT64 CRawStream::tell()
{
    return m_eBeyondEnd == EBeyondEnd::IsFilled ? 0 : LibRaw_file_datastream::tell();
}

int CRawStream::eof()
{
    return m_eBeyondEnd == EBeyondEnd::IsFilled ? 0 : LibRaw_file_datastream::eof();
}

int CRawStream::jpeg_src(void* decoder)
{
    // Until the next seek it is libjpeg that reads. It ends by itself, and nothing may be thrown through it.
    m_eBeyondEnd = EBeyondEnd::IsReported;
    return LibRaw_file_datastream::jpeg_src(decoder);
}

void CRawStream::withoutEnd(const std::function<void()>& decode)
{
    const size_t missing = m_missingBytes;
    m_eBeyondEnd = EBeyondEnd::IsFilled;
    decode();
    m_eBeyondEnd = EBeyondEnd::GivesUp;
    if (m_missingBytes > missing)
        throw LIBRAW_EXCEPTION_IO_EOF;
}

void CRawStream::miss(size_t bytes)
{
    m_missingBytes += bytes;
    if (++m_shortReads > kMostShortReads && m_eBeyondEnd == EBeyondEnd::GivesUp)
        throw LIBRAW_EXCEPTION_IO_EOF;
}

} // namespace codec
