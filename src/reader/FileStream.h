#pragma once

#include <libraw_datastream.h>
#include <libraw_version.h>

#include <streambuf>

namespace reader {

/// An opened file as LibRaw reads it. It counts what the file lacks, since to LibRaw the end of a file is no error.
class CFileStream final : public LibRaw_abstract_datastream
{
public:
    CFileStream(std::streambuf& file, INT64 length);

    int valid() override { return true; }
    int read(void* target, size_t size, size_t count) override;
    int get_char() override;
    char* gets(char* line, int size) override;
    int scanf_one(const char* format, void* number) override;
    int seek(INT64 offset, int origin) override;
    INT64 tell() override;
    INT64 size() override { return m_length; }
    int eof() override;

    /// How many bytes `read` has handed out, and how many were asked for beyond the end.
    size_t readBytes() const { return m_readBytes; }
    size_t missingBytes() const { return m_missingBytes; }

    /// Threads that share the file read under a lock, but report damage without one. Which of them has read last, and
    /// so whether that was at the end, is chance. So meanwhile the file tells neither.
    void setShared(bool bShared) { m_bShared = bShared; }

private:
    std::streambuf& m_file;
    const INT64 m_length;
    bool m_bShared = false;
    size_t m_readBytes = 0;
    size_t m_missingBytes = 0;

#if !LIBRAW_COMPILE_CHECK_VERSION_NOTLESS(0, 21)
    // For films, which Debian's LibRaw does not open.
    void* make_jas_stream() override
    {
        return nullptr;
    }
#endif
};

} // namespace reader
