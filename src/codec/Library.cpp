#include "codec/Library.h"

#include <FreeImage.h>
#include <tiffio.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <optional>
#include <string>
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

TIFFExtendProc g_nextExtender = nullptr;
std::atomic<TIFFVGetMethod> g_getField = nullptr;

bool isSafeWithFreeImage(TIFF* file, uint32_t tag)
{
    switch (tag) {
    // It takes the block's length for a count of longs where libtiff counts bytes, and reads far beyond its end.
    case TIFFTAG_RICHTIFFIPTC:
    // It copies the profile after its look at the EXIF directory has freed it.
    case TIFFTAG_ICCPROFILE:
    // It decodes a subdirectory's picture or the second page for a thumbnail, whatever size they claim.
    case TIFFTAG_SUBIFD:
    // It decodes that thumbnail too, with any EXIF data, and trusts the size of an uncompressed one.
    case TIFFTAG_PHOTOSHOP:
        return false;
    case TIFFTAG_IMAGEWIDTH:
        return TIFFCurrentDirectory(file) != 1;
    default:
        return true;
    }
}

/// FreeImage is asked for a TIFF's metadata alone, but gives none when it does not know the layout of the pixels, and
/// crashes on a palette with extra channels. So every picture is 8-bit grey to it.
std::optional<uint16_t> layoutForFreeImage(uint32_t tag)
{
    switch (tag) {
    case TIFFTAG_BITSPERSAMPLE:
        return 8;
    case TIFFTAG_SAMPLESPERPIXEL:
        return 1;
    case TIFFTAG_PHOTOMETRIC:
        return PHOTOMETRIC_MINISBLACK;
    default:
        return {};
    }
}

/// FreeImage copies as many letters as the format allows, however short the text is.
char* paddedForFreeImage(const char* text, size_t length)
{
    thread_local std::string padded;
    padded = text;
    padded.resize(std::max(padded.size(), length));
    return padded.data();
}

int getHarmlessField(TIFF* file, uint32_t tag, va_list arguments)
{
    // Only FreeImage opens files without a name.
    if (*TIFFFileName(file) != '\0')
        return g_getField.load()(file, tag, arguments);
    if (const std::optional<uint16_t> value = layoutForFreeImage(tag)) {
        *va_arg(arguments, uint16_t*) = *value;
        return 1;
    }
    if (!isSafeWithFreeImage(file, tag))
        return 0;
    va_list target;
    va_copy(target, arguments);
    const int found = g_getField.load()(file, tag, arguments);
    const TIFFField* field = TIFFFindField(file, tag, TIFF_ANY);
    if (found && TIFFFieldDataType(field) == TIFF_ASCII && TIFFFieldReadCount(field) > 0) {
        char** const text = va_arg(target, char**);
        *text = paddedForFreeImage(*text, TIFFFieldReadCount(field));
    }
    va_end(target);
    return found;
}

void withholdTags(TIFF* file)
{
    if (g_nextExtender)
        g_nextExtender(file);
    TIFFTagMethods* methods = TIFFAccessTagMethods(file);
    g_getField = methods->vgetfield;
    methods->vgetfield = getHarmlessField;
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
    g_nextExtender = TIFFSetTagExtender(withholdTags);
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
