#include "codec/tiff/OpenTiff.h"

#include "codec/MessageHandler.h"
#include "codec/tiff/RationedFile.h"

#include <QBuffer>

#include <algorithm>
#include <cstdarg>
#include <mutex>
#include <new>

namespace codec {
namespace {

void onTiffMessage(const char* /*module*/, const char* format, va_list arguments)
{
    reportMessage("TIFF", QString::vasprintf(format, arguments));
}

void setUpTiff()
{
    static std::once_flag once;
    std::call_once(once, [] {
        TIFFSetWarningHandler(onTiffMessage);
        TIFFSetErrorHandler(onTiffMessage);
        // The libraries behind these two trust the file, which could end or overwrite the program. No camera uses them.
        // Set up with nothing, they are reported as not implemented when a picture is to be decoded.
        TIFFRegisterCODEC(COMPRESSION_LERC, "LERC", [](TIFF*, int) { return 1; });
        TIFFRegisterCODEC(COMPRESSION_JBIG, "JBIG", [](TIFF*, int) { return 1; });
    });
}

QIODevice& deviceOf(thandle_t file)
{
    return *static_cast<QIODevice*>(file);
}

/// A failure counts as no bytes: libtiff 4.5 would add its -1 to a length, and write before its buffer.
tmsize_t readDevice(thandle_t file, void* bytes, tmsize_t count)
{
    return std::max<tmsize_t>(deviceOf(file).read(static_cast<char*>(bytes), count), 0);
}

tmsize_t writeDevice(thandle_t file, void* bytes, tmsize_t count)
try {
    return deviceOf(file).write(static_cast<const char*>(bytes), count);
} catch (const std::bad_alloc&) {
    return -1;
}

/// In memory, what lies between the end and a place behind it is filled with zeros.
toff_t seekDevice(thandle_t file, toff_t offset, int origin)
try {
    QIODevice& device = deviceOf(file);
    const qint64 start = origin == SEEK_CUR ? device.pos() : origin == SEEK_END ? device.size() : 0;
    return device.seek(start + qint64(offset)) ? toff_t(device.pos()) : toff_t(-1);
} catch (const std::bad_alloc&) {
    return toff_t(-1);
}

toff_t sizeOfDevice(thandle_t file)
{
    return toff_t(deviceOf(file).size());
}

/// Not mapped into memory, where a file that shrinks meanwhile would end the program.
Tiff openDevice(QIODevice& device, const QByteArray& name, const char* mode, TIFFCloseProc close)
{
    setUpTiff();
    return {TIFFClientOpen(name.constData(), mode, &device, readDevice, writeDevice, seekDevice, close, sizeOfDevice,
                           nullptr, nullptr),
            TIFFClose};
}

} // namespace

Tiff openTiff(const QString& path, bool headerOnly)
{
    auto file = std::make_unique<CRationedFile>(path);
    if (!file->isOpen())
        return {nullptr, TIFFClose};
    const auto close = [](thandle_t device) {
        delete &deviceOf(device);
        return 0;
    };
    Tiff tiff = openDevice(*file, QFile::encodeName(path), headerOnly ? "rmh" : "rm", close);
    if (tiff)
        file.release();
    return tiff;
}

Tiff createTiff(QBuffer& file)
{
    return openDevice(file, "", "w", [](thandle_t) { return 0; });
}

cv::Size declaredSize(TIFF* file)
{
    return {int(tiffField<uint32_t>(file, TIFFTAG_IMAGEWIDTH)), int(tiffField<uint32_t>(file, TIFFTAG_IMAGELENGTH))};
}

} // namespace codec
