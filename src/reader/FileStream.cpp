/*
 * Passes LibRaw's reads and seeks on to a stream buffer, which alone holds the position. Lines and
 * numbers are parsed by a temporary `std::istream` on that same buffer, so a failed parse leaves
 * no error state for the next call. Only `read` and `get_char` count missing bytes.
 */
#include "reader/FileStream.h"

#include <algorithm>
#include <cstring>
#include <istream>

namespace reader {
namespace {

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

CFileStream::CFileStream(std::streambuf& file, INT64 length) : m_file(file), m_length(length)
{
    m_file.pubseekpos(0);
}

int CFileStream::read(void* target, size_t size, size_t count)
{
    const auto length = std::streamsize(size * count);
    // Only whole items count: with 30 bytes left, 10 items of 4 give 7, so 28 bytes are read and
    // 12 missing. A size of 0 must not become the divisor.
    const size_t got = size_t(m_file.sgetn(static_cast<char*>(target), length)) / std::max<size_t>(size, 1);
    m_readBytes += size * got;
    m_missingBytes += size * (count - got);
    return int(got);
}

int CFileStream::get_char()
{
    const int byte = m_file.sbumpc();
    m_missingBytes += byte == EOF;
    return byte;
}

char* CFileStream::gets(char* line, int size)
{
    // Unlike `fgets`, this drops the newline and gives null for a line that does not fit.
    return size > 0 && std::istream(&m_file).getline(line, size) ? line : nullptr;
}

int CFileStream::scanf_one(const char* format, void* number)
{
    // LibRaw knows no third format.
    return std::strcmp(format, "%d") == 0 ? scan<int>(std::istream(&m_file), number)
                                          : scan<float>(std::istream(&m_file), number);
}

int CFileStream::seek(INT64 offset, int origin)
{
    const auto from = origin == SEEK_CUR ? std::ios::cur : origin == SEEK_END ? std::ios::end : std::ios::beg;
    return m_file.pubseekoff(offset, from) < 0;
}

INT64 CFileStream::tell()
{
    return m_bShared ? 0 : INT64(m_file.pubseekoff(0, std::ios::cur));
}

int CFileStream::eof()
{
    return !m_bShared && m_file.sgetc() == EOF;
}

} // namespace reader
