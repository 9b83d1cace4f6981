#include "codec/RawStream.h"

#include <QFile>
#include <QFileInfo>

#include <omp.h>

#include <algorithm>
#include <cstring>
#include <istream>
#include <utility>

namespace codec {
namespace {

/// Each costs a system call. Whole files were seen to need none, and those that still open without their last bytes
/// some hundreds.
constexpr int kMostShortReads = 10'000;

template <typename Number>
int scan(std::istream text, void* target)
{
    Number number;
    if (!(text >> number))
        return EOF;
    *static_cast<Number*>(target) = number;
    return 1;
}

} // namespace

CRawStream::CRawStream(const QString& path) : m_size(QFileInfo(path).size()), m_iOuterLevel(omp_get_level())
{
    m_file.open(QFile::encodeName(path).constData(), std::ios::in | std::ios::binary);
}

/// The thread that develops the file takes its share of a parallel decoder's work. So it is not the thread that tells,
/// but how deep it is in parallel regions.
bool CRawStream::isReadInParallel() const
{
    return omp_get_level() > m_iOuterLevel;
}

int CRawStream::read(void* target, size_t size, size_t count)
{
    const auto length = std::streamsize(size * count);
    size_t got = 0;
    try {
        got = size_t(m_file.sgetn(static_cast<char*>(target), length)) / std::max<size_t>(size, 1);
    } catch (const std::exception&) {
        // The disk fails, or has gone.
        m_shortReads = kMostShortReads;
    }
    m_readBytes += size * got;
    if (isReadInParallel())
        return got > 0 ? int(got) : makeUp(target, size, count);
    if (got < count)
        miss(size * (count - got));
    return int(got);
}

int CRawStream::makeUp(void* target, size_t size, size_t count)
{
    // Fuji's decoder asks for nothing once a strip is at its end, and may then use one byte more.
    if (size * count == 0) {
        *static_cast<char*>(target) = 0;
        return 1;
    }
    m_bHasMadeUpBytes = true;
    // Ones end every run of bits.
    std::fill_n(static_cast<char*>(target), size * count, '\xFF');
    return int(count);
}

int CRawStream::get_char()
{
    const int byte = m_file.sbumpc();
    if (byte == EOF)
        miss(1);
    return byte;
}

char* CRawStream::gets(char* line, int size)
{
    return size > 0 && std::istream(&m_file).getline(line, size) ? line : nullptr;
}

int CRawStream::scanf_one(const char* format, void* number)
{
    // LibRaw knows no third format.
    return std::strcmp(format, "%d") == 0 ? scan<int>(std::istream(&m_file), number)
                                          : scan<float>(std::istream(&m_file), number);
}

int CRawStream::seek(INT64 offset, int origin)
{
    m_bServesLibjpeg = false;
    m_bLeftByThread = isReadInParallel();
    const auto from = origin == SEEK_CUR ? std::ios::cur : origin == SEEK_END ? std::ios::end : std::ios::beg;
    return m_file.pubseekoff(offset, from) < 0;
}

// Threads ask these two, without a lock, to report damage.
INT64 CRawStream::tell()
{
    return isReadInParallel() ? 0 : INT64(m_file.pubseekoff(0, std::ios::cur));
}

int CRawStream::eof()
{
    // Which thread has read last, and so whether that was at the end, is chance.
    return isReadInParallel() || m_bLeftByThread ? 0 : m_file.sgetc() == EOF;
}

int CRawStream::jpeg_src(void* decoder)
{
    // Until the next seek it is libjpeg that reads. It ends by itself, and nothing may be thrown through it.
    m_bServesLibjpeg = true;
    return LibRaw_abstract_datastream::jpeg_src(decoder);
}

void CRawStream::miss(size_t bytes)
{
    m_missingBytes += bytes;
    if (++m_shortReads > kMostShortReads && !m_bServesLibjpeg && std::exchange(m_bGivesUp, true))
        throw LIBRAW_EXCEPTION_IO_EOF;
}

} // namespace codec
