#include "codec/tiff/OpenTiff.h"

#include "codec/Library.h"

#include <QFile>

#include <cstdarg>
#include <mutex>

namespace codec {
namespace {

void onTiffMessage(const char* /*module*/, const char* format, va_list arguments)
{
    reportMessage("TIFF", QString::vasprintf(format, arguments));
}

} // namespace

Tiff openTiff(const QString& path, bool headerOnly)
{
    static std::once_flag once;
    std::call_once(once, [] {
        TIFFSetWarningHandler(onTiffMessage);
        TIFFSetErrorHandler(onTiffMessage);
    });
    // Not mapped into memory, where a file that shrinks meanwhile would end the program.
    return {TIFFOpen(QFile::encodeName(path).constData(), headerOnly ? "rmh" : "rm"), TIFFClose};
}

cv::Size declaredSize(TIFF* file)
{
    return {int(tiffField<uint32_t>(file, TIFFTAG_IMAGEWIDTH)), int(tiffField<uint32_t>(file, TIFFTAG_IMAGELENGTH))};
}

} // namespace codec
