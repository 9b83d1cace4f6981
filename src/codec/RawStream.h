#pragma once

#include <QString>
#include <libraw_datastream.h>

#include <functional>

namespace codec {

/// A camera file as LibRaw reads it. To LibRaw the end of a file is no error, and of a damaged one it may go on asking
/// for what lies beyond forever. So this stream gives up at some point, by the exception that LibRaw's own streams
/// throw.
class CRawStream final : public LibRaw_file_datastream
{
public:
    explicit CRawStream(const QString& path);

    int read(void* target, size_t size, size_t count) override;
    int get_char() override;
    int seek(INT64 offset, int origin) override;
    INT64 tell() override;
    int eof() override;
    int jpeg_src(void* decoder) override;

    /// How many bytes `read` has handed out, and how many were asked for beyond the end.
    size_t readBytes() const { return m_readBytes; }
    size_t missingBytes() const { return m_missingBytes; }

    /// Runs one of the decoders that read from several threads and out of which an exception would end the program.
    /// Meanwhile the file seems to have no end. Throws afterwards if it had.
    void withoutEnd(const std::function<void()>& decode);

private:
    enum class EBeyondEnd { GivesUp, IsReported, IsFilled };

    void miss(size_t bytes);
    int fill(void* target, size_t length);

    EBeyondEnd m_eBeyondEnd = EBeyondEnd::GivesUp;
    int m_shortReads = 0;
    size_t m_readBytes = 0;
    size_t m_missingBytes = 0;
};

} // namespace codec
