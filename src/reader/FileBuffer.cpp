/*
 * Reads a file through one buffer that is filled from the start of a page, so that short jumps
 * back stay inside it. The read position is not stored but follows from `m_iEnd` and the get
 * pointers, so these must change together. Small reads go through `underflow`, large ones straight
 * to the caller's memory, and seeks through `jumpTo`, which itself reads nothing.
 */
#include "reader/FileBuffer.h"

#include "reader/Channel.h"

#include <algorithm>
#include <exception>

namespace reader {

std::streamsize CFileBuffer::readAt(off_type place, char* target, std::streamsize count) const
{
    const ssize_t got = untilDone([&] { return ::pread(m_iFile, target, size_t(count), place); });
    // The disk fails. LibRaw would take that for the end of a file of another kind.
    if (got < 0)
        std::terminate();
    return got;
}

void CFileBuffer::jumpTo(off_type place)
{
    const off_type start = m_iEnd - (egptr() - eback());
    // The end itself counts as inside, so the bytes before it stay for a jump back.
    if (place >= start && place <= m_iEnd) {
        setg(eback(), eback() + (place - start), egptr());
    } else {
        m_iEnd = place;
        setg(m_buffer.data(), m_buffer.data(), m_buffer.data());
    }
}

CFileBuffer::int_type CFileBuffer::underflow()
{
    // Many jumps lead a little way back.
    constexpr off_type kPage = 1 << 12;
    const off_type skipped = m_iEnd % kPage;
    // At position 5000 this reads from 4096, and the first 904 bytes lie behind the read position.
    const std::streamsize got = readAt(m_iEnd - skipped, m_buffer.data(), m_buffer.size());
    // The read may have overwritten the buffer while `m_iEnd` stays, so the old bytes must not be
    // kept.
    if (got <= skipped) {
        setg(m_buffer.data(), m_buffer.data(), m_buffer.data());
        return traits_type::eof();
    }
    m_iEnd += got - skipped;
    setg(m_buffer.data(), m_buffer.data() + skipped, m_buffer.data() + got);
    return traits_type::to_int_type(*gptr());
}

std::streamsize CFileBuffer::xsgetn(char* target, std::streamsize count)
{
    std::streamsize done = 0;
    while (done < count) {
        // Only when the buffer is used up is `m_iEnd` the read position.
        if (gptr() == egptr() && count - done >= std::ssize(m_buffer)) {
            const std::streamsize got = readAt(m_iEnd, target + done, count - done);
            if (got == 0)
                break;
            done += got;
            jumpTo(m_iEnd + got);
        } else {
            if (gptr() == egptr() && underflow() == traits_type::eof())
                break;
            const std::streamsize here = std::min<std::streamsize>(count - done, egptr() - gptr());
            std::copy_n(gptr(), here, target + done);
            gbump(int(here));
            done += here;
        }
    }
    return done;
}

CFileBuffer::pos_type CFileBuffer::seekoff(off_type offset, std::ios::seekdir from, std::ios::openmode)
{
    const off_type place = offset + (from == std::ios::cur ? position() : from == std::ios::end ? m_iLength : 0);
    // A place beyond the end is accepted; the next read there finds nothing.
    if (place < 0)
        return pos_type(off_type(-1));
    jumpTo(place);
    return place;
}

CFileBuffer::pos_type CFileBuffer::seekpos(pos_type place, std::ios::openmode which)
{
    return seekoff(off_type(place), std::ios::beg, which);
}

} // namespace reader
