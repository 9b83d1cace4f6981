/*
 * Each reader loads and converts inside one function try block, so a std::exception from either
 * step ends as an empty image pointer.
 */
#include "codec/PictureReader.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"

namespace codec {

pixel::UniqueImage readPlainPicture(const QString& path)
try {
    return toPlainImage(g_loadFDib(path, false));
} catch (const std::exception&) {
    return {};
}

pixel::UniqueImage readRawPreview(const QString& path)
try {
    return g_FDib2Ipl(loadEmbeddedPreview(path), {}, true);
} catch (const std::exception&) {
    return {};
}

} // namespace codec
