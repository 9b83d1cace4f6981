/*
 * Loads a picture for a quick look, by one of two routes. A RAW file gives its embedded preview
 * and is developed only when that is missing or a mere thumbnail; other files are tone-mapped if
 * they hold float colour and converted directly if not. LoadMultiImage then records the size and
 * leaves the storing to the base class.
 */
#include "nodes/io/PreviewImporter.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/PictureReader.h"
#include "codec/RawFile.h"

namespace ZOR {
namespace {

pixel::UniqueImage readOrdinary(const QString& path)
{
    codec::SPicture picture = codec::g_loadFDib(path, false);
    return codec::isFloatColor(picture) ? codec::toToneMappedImage(std::move(picture))
                                        : codec::g_FDib2Ipl(std::move(picture), {}, true);
}

} // namespace

const SNodeDescription& CPreviewImporter::description()
{
    static const SNodeDescription kind{.typeName = "PreviewImporter",
                                       .displayName = "Preview Importer",
                                       .objectType = 15,
                                       .icon = "images/pginstance.svg",
                                       .instanceName = "PreviewImporter",
                                       .properties = importerRows({})};
    return kind;
}

bool CPreviewImporter::LoadMultiImage(CImageEntity& entity, const QString& path)
{
    pixel::UniqueImage image = codec::isRawFile(path) ? readRaw(path) : readOrdinary(path);
    if (!image)
        return false;
    // Taken before the image is moved away. For a RAW file shown by its preview, this is the size
    // of the preview.
    const cv::Size size = pixel::sizeOf(image.get());
    setSourceSize(size);
    return scaleIntoEntity(entity, std::move(image), size);
}

pixel::UniqueImage CPreviewImporter::readRaw(const QString& path) const
{
    pixel::UniqueImage preview = codec::readRawPreview(path);
    if (preview && !codec::isThumbnail(pixel::sizeOf(preview.get())))
        return preview;
    const pixel::UniqueImage developed =
        codec::toGammaEncodedImage(codec::g_loadFDib(path, false), [this](int percent) { reportImport(percent); });
    // If developing fails, a thumbnail is still better than nothing; without one the result is
    // null and the load fails.
    return developed ? codec::toEightBits(developed.get()) : std::move(preview);
}

} // namespace ZOR
