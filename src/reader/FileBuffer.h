#pragma once

#include <array>
#include <ios>
#include <streambuf>

namespace reader {

/// An opened file for reading. LibRaw jumps to and fro in a header with nearly every number that it reads, so what has
/// been read is kept: a jump within it costs nothing.
class CFileBuffer final : public std::streambuf
{
public:
    /// The descriptor stays the caller's.
    CFileBuffer(int file, off_type length) : m_iFile(file), m_iLength(length) {}

protected:
    int_type underflow() override;
    std::streamsize xsgetn(char* target, std::streamsize count) override;
    pos_type seekoff(off_type offset, std::ios::seekdir from, std::ios::openmode which) override;
    pos_type seekpos(pos_type place, std::ios::openmode which) override;

private:
    off_type position() const { return m_iEnd - (egptr() - gptr()); }
    std::streamsize readAt(off_type place, char* target, std::streamsize count) const;
    void jumpTo(off_type place);

    const int m_iFile;
    const off_type m_iLength;
    /// Where in the file the buffered bytes end.
    off_type m_iEnd = 0;
    std::array<char, 1 << 14> m_buffer;
};

} // namespace reader
