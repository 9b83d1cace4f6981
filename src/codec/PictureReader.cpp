#include "codec/PictureReader.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"

namespace codec {

pixel::UniqueImage readPlainPicture(const QString& path)
try {
    return toPlainImage(g_loadFDib(path, false).get());
} catch (const std::exception&) {
    return {};
}

pixel::UniqueImage readRawPreview(const QString& path)
try {
    return isRawFile(path) ? g_FDib2Ipl(g_loadFDib(path, true).get(), {}, true) : nullptr;
} catch (const std::exception&) {
    return {};
}

} // namespace codec
