#include "codec/tiff/OpenTiff.h"

#include "codec/Library.h"

#include <QFile>

namespace codec {

Tiff openTiff(const QString& path, bool headerOnly)
{
    prepareLibrary();
    // Not mapped into memory, where a file that shrinks meanwhile would end the program.
    return {TIFFOpen(QFile::encodeName(path).constData(), headerOnly ? "rmh" : "rm"), TIFFClose};
}

cv::Size declaredSize(TIFF* file)
{
    return {int(tiffField<uint32_t>(file, TIFFTAG_IMAGEWIDTH)), int(tiffField<uint32_t>(file, TIFFTAG_IMAGELENGTH))};
}

} // namespace codec
