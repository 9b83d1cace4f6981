#include "codec/Library.h"

#include <FreeImage.h>
#include <tiffio.h>

#include <algorithm>
#include <array>
#include <mutex>
#include <string_view>

namespace codec {
namespace {

// Every other reader is code that a mislabelled file could reach, and several have published memory faults.
constexpr std::array kFormatsInUse{FIF_BMP, FIF_JPEG, FIF_PCD, FIF_PNG, FIF_TIFF, FIF_GIF, FIF_HDR, FIF_EXR, FIF_RAW};

std::recursive_mutex g_mutex;
MessageHandler g_handler;

void onFreeImageMessage(FREE_IMAGE_FORMAT format, const char* text)
{
    const char* name = format == FIF_UNKNOWN ? nullptr : FreeImage_GetFormatFromFIF(format);
    reportMessage(QString::fromLatin1(name), QString::fromLocal8Bit(text));
}

void onTiffMessage(const char* module, const char* format, va_list arguments)
{
    // FreeImage asks for every EXIF tag that it knows, and libtiff complains of a hundred for each file.
    if (module && std::string_view(module) == "TIFFFieldWithTag")
        return;
    reportMessage("TIFF", QString::vasprintf(format, arguments));
}

void configure()
{
    // Never undone, so that the choice of readers outlives every `stopLibrary`.
    startLibrary();
    for (int index = 0; index < FreeImage_GetFIFCount(); ++index) {
        const auto format = FREE_IMAGE_FORMAT(index);
        FreeImage_SetPluginEnabled(format, std::ranges::count(kFormatsInUse, format) > 0);
    }
    FreeImage_SetOutputMessage(onFreeImageMessage);
    TIFFSetWarningHandler(onTiffMessage);
    TIFFSetErrorHandler(onTiffMessage);
}

} // namespace

void startLibrary()
{
    const std::scoped_lock lock(g_mutex);
    FreeImage_Initialise(FALSE);
}

void stopLibrary()
{
    const std::scoped_lock lock(g_mutex);
    FreeImage_DeInitialise();
}

void setMessageHandler(MessageHandler handler)
{
    const std::scoped_lock lock(g_mutex);
    g_handler = std::move(handler);
}

void prepareLibrary()
{
    static std::once_flag once;
    std::call_once(once, configure);
}

void reportMessage(const QString& formatName, const QString& text)
{
    const std::scoped_lock lock(g_mutex);
    if (g_handler)
        g_handler(formatName, text);
}

} // namespace codec
