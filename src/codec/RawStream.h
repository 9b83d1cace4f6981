#pragma once

#include <QString>
#include <libraw_datastream.h>
#include <libraw_version.h>

#include <fstream>

namespace codec {

/// A camera file as LibRaw reads it. To LibRaw the end of a file is no error, and of a damaged one it may go on asking
/// for what lies beyond forever. So this stream gives up at some point, by the exception that LibRaw's own streams
/// throw.
///
/// Some decoders read from several threads, one after the other. Out of those an exception would end the program, so
/// to them the file seems to have no end.
class CRawStream final : public LibRaw_abstract_datastream
{
public:
    explicit CRawStream(const QString& path);

    int valid() override { return m_file.is_open(); }
    int read(void* target, size_t size, size_t count) override;
    int get_char() override;
    char* gets(char* line, int size) override;
    int scanf_one(const char* format, void* number) override;
    int seek(INT64 offset, int origin) override;
    INT64 tell() override;
    INT64 size() override { return m_size; }
    int eof() override;
    int jpeg_src(void* decoder) override;

    /// How many bytes `read` has handed out, and how many were asked for beyond the end.
    size_t readBytes() const { return m_readBytes; }
    size_t missingBytes() const { return m_missingBytes; }

    /// Whether a decoder's thread was given what the file does not hold.
    bool hasMadeUpBytes() const { return m_bHasMadeUpBytes; }

    /// Call this before each step of LibRaw's work. The decoder of Canon's CR3 begins with a read out of which, too, an
    /// exception would end the program. So a step may go on after its first read too many.
    void beginStep() { m_bGivesUp = false; }

private:
    bool isReadInParallel() const;
    int makeUp(void* target, size_t size, size_t count);
    void miss(size_t bytes);

    std::filebuf m_file;
    const INT64 m_size;
    const int m_iOuterLevel;
    bool m_bServesLibjpeg = false;
    bool m_bGivesUp = false;
    bool m_bLeftByThread = false;
    bool m_bHasMadeUpBytes = false;
    int m_shortReads = 0;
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

} // namespace codec
