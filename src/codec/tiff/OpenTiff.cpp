#include "codec/tiff/OpenTiff.h"

#include "codec/MessageHandler.h"

#include <QBuffer>
#include <QFile>

#include <cstdarg>
#include <mutex>
#include <new>

namespace codec {
namespace {

void onTiffMessage(const char* /*module*/, const char* format, va_list arguments)
{
    reportMessage("TIFF", QString::vasprintf(format, arguments));
}

void listenToTiff()
{
    static std::once_flag once;
    std::call_once(once, [] {
        TIFFSetWarningHandler(onTiffMessage);
        TIFFSetErrorHandler(onTiffMessage);
    });
}

QBuffer& bufferOf(thandle_t file)
{
    return *static_cast<QBuffer*>(file);
}

tmsize_t readBuffer(thandle_t file, void* bytes, tmsize_t count)
{
    return bufferOf(file).read(static_cast<char*>(bytes), count);
}

tmsize_t writeBuffer(thandle_t file, void* bytes, tmsize_t count)
try {
    return bufferOf(file).write(static_cast<const char*>(bytes), count);
} catch (const std::bad_alloc&) {
    return -1;
}

/// What lies between the end and a place behind it is filled with zeros.
toff_t seekBuffer(thandle_t file, toff_t offset, int origin)
try {
    QBuffer& buffer = bufferOf(file);
    const qint64 start = origin == SEEK_CUR ? buffer.pos() : origin == SEEK_END ? buffer.size() : 0;
    return buffer.seek(start + qint64(offset)) ? toff_t(buffer.pos()) : toff_t(-1);
} catch (const std::bad_alloc&) {
    return toff_t(-1);
}

} // namespace

Tiff openTiff(const QString& path, bool headerOnly)
{
    listenToTiff();
    // Not mapped into memory, where a file that shrinks meanwhile would end the program.
    return {TIFFOpen(QFile::encodeName(path).constData(), headerOnly ? "rmh" : "rm"), TIFFClose};
}

Tiff createTiff(QBuffer& file)
{
    listenToTiff();
    return {TIFFClientOpen(
                "", "w", &file, readBuffer, writeBuffer, seekBuffer, [](thandle_t) { return 0; },
                [](thandle_t buffer) { return toff_t(bufferOf(buffer).size()); }, nullptr, nullptr),
            TIFFClose};
}

cv::Size declaredSize(TIFF* file)
{
    return {int(tiffField<uint32_t>(file, TIFFTAG_IMAGEWIDTH)), int(tiffField<uint32_t>(file, TIFFTAG_IMAGELENGTH))};
}

} // namespace codec
