#pragma once

#include <QByteArray>
#include <png.h>

#include <array>
#include <csetjmp>
#include <functional>
#include <stdexcept>

class QIODevice;

namespace codec {

/// libpng at work on one file, to be given its functions for reading or writing bytes.
class CPng
{
public:
    enum class ETask { Read, Write };

    explicit CPng(ETask task);
    ~CPng();
    CPng(const CPng&) = delete;
    CPng& operator=(const CPng&) = delete;

    /// Runs calls into libpng and throws when one of them fails. libpng then jumps out of `calls`, which may therefore
    /// create nothing that has a destructor.
    template <typename Calls>
    void run(const Calls& calls)
    {
        if (setjmp(png_jmpbuf(png)) != 0)
            throw std::runtime_error(m_error.data());
        calls();
    }

    png_structp png = nullptr;
    png_infop info = nullptr;

private:
    [[noreturn]] static void onError(png_structp png, const char* text);

    const ETask m_task;
    std::array<char, 200> m_error{};
};

/// Goes from chunk to chunk until `visit`, which finds the file at the chunk's contents, returns false. Stops at a
/// chunk without a proper name, and at one that claims more bytes than the file has left.
void visitPngChunks(QIODevice& file, const std::function<bool(const QByteArray& type, qint64 length)>& visit);

/// What a chunk holds compressed; empty when it is damaged or longer than any profile or text should be.
QByteArray inflated(const QByteArray& packed);

} // namespace codec
