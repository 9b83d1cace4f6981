/*
 * Reads image files into the target entity, either as reduced previews or in full. `step()` resets
 * the counters of the run and leaves the rest to the importer base, while `LoadMultiImage()` takes
 * one path from decoding to storing. On the way a picture travels with two sizes: the one reported
 * as the source's, and the one whose proportions determine the target size. Full reads may also be
 * shrunk to the screen limit and supply the entity's EXIF data, which previews skip.
 */
#include "nodes/io/ImageImporter.h"

#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "codec/RawFile.h"
#include "engine/image/ImageEntity.h"
#include "pixel/Fit.h"
#include "platform/PathList.h"

#include <opencv2/imgproc.hpp>

namespace ZOR {
namespace {

/// The progress of work whose end cannot be foreseen.
constexpr int kBusy = -1;

cv::Size screenFit(cv::Size size, int limit)
{
    // A limit of 0 or less means no limit, and a picture within it is not enlarged.
    if (limit <= 0 || (size.width <= limit && size.height <= limit))
        return size;
    const auto shorterSide = [&](int shorter, int longer) {
        // The added half and the truncation make the shorter side come out low: 6000 x 4000 with a
        // limit of 1500 gives 1500 x 999, and a square of 2000 with a limit of 1000 gives 999 x
        // 1000.
        return int(float(limit) * (float(shorter) / (float(longer) + 0.5F)));
    };
    return size.width > size.height ? cv::Size(limit, shorterSide(size.height, size.width))
                                    : cv::Size(shorterSide(size.width, size.height), limit);
}

} // namespace

const SNodeDescription& CImageImporter::description()
{
    using Self = CImageImporter;
    // The initial -1 for width and height stands for no target box; `targetBox()` treats it as
    // empty.
    static const SNodeDescription kind{
        .typeName = "ImageImporter",
        .displayName = "Image Importer",
        .objectType = 15,
        .icon = "images/pginstance.svg",
        .instanceName = "ImageImporter",
        .properties = importerRows({
            row(&Self::m_pbAdjustTargetSize, "adjust_target_size", "Adjust Target Size",
                "auto adjust target image size"),
            row(&Self::m_pbAlignment, "alignment", "Alignment", "auto alignment when import multiple images"),
            row(&Self::m_piTargetWidth, "target_width", "Target Width",
                "image target width, only valid when auto adjust target image size", -1),
            row(&Self::m_piTargetHeight, "target_height", "Target Height",
                "image target height, only valid when auto adjust target image size", -1),
            row(&Self::m_pbReadPreview, "read_preview", "Read Preview", "read only preview"),
            row(&Self::m_pb32F, "read_32f", "Read 32F", "read with 32 float format"),
            row(&Self::m_piColorspace, "colorspace", "colorspace", "colorspace value"),
            row(&Self::m_piIntent, "intent", "intent", "colortrans intent value"),
            row(&Self::m_pSkip, "skip", "skip", "read skip value"),
        })};
    return kind;
}

CImageImporter::SPicture::SPicture(pixel::UniqueImage whole) : image(std::move(whole))
{
    // For a failed read the picture stays null, which `LoadMultiImage()` checks before it uses
    // either size.
    if (image)
        sourceSize = sizeToFit = pixel::sizeOf(image.get());
}

EChain CImageImporter::step()
{
    log().logMessage(
        QString("Importing image with param:\n\t target=%1 \n\t source_path=%2 \n\t adjust_targetsize=%3 \n"
                "\t target_width=%4,target_height=%5")
            .arg(m_psTargetEntityName->get(), m_psSourceImagePath->get(), QString::number(m_pbAdjustTargetSize->get()),
                 QString::number(m_piTargetWidth->get()), QString::number(m_piTargetHeight->get())));
    m_iFileCount = int(platform::splitPaths(m_psSourceImagePath->get()).size());
    m_iPercentDone = 0;
    // Has to be zero before the base class starts reading, since `createExifInfo()` uses it to
    // choose whose metadata is kept.
    m_iFilesRead = 0;
    return CImporterBase::step();
}

bool CImageImporter::LoadMultiImage(CImageEntity& entity, const QString& path)
{
    const bool thumbnail = m_pbReadPreview->get();
    SPicture picture = thumbnail ? readThumbnail(path) : readInFull(path);
    // Returns before the entity or the source size has been touched.
    if (!picture.image)
        return false;
    // Recorded before the screen fit, so it is the size of the photograph and not that of the
    // shrunken copy.
    setSourceSize(picture.sourceSize);
    if (!thumbnail) {
        if (!m_bKeepFullSize)
            fitToScreen(picture);
        createExifInfo(entity, path);
    }
    return store(entity, std::move(picture));
}

CImageImporter::SPicture CImageImporter::readThumbnail(const QString& path) const
{
    // Twice the box leaves the last step to a filter that is better than the decoder's.
    const cv::Size box = targetBox();
    // Doubled as a floating-point number and saturated, so a huge box cannot overflow. A box of
    // 300 x 200 asks for 600, no box for 0.
    const int side = cv::saturate_cast<int>(2.0 * std::max(box.width, box.height));
    codec::SPicture preview = codec::loadReducedPreview(path, side);
    // Copied out before the preview is moved into the conversion.
    const cv::Size fullSize = preview.fullSize;
    SPicture picture(convert(std::move(preview), true));
    // Replaces the reduced picture's own size, which the constructor filled in, so that the target
    // size follows the full proportions and not the decoder's rounded ones.
    picture.sourceSize = picture.sizeToFit = fullSize;
    // These two kinds embed previews that are far smaller than the photograph. Here and below, only a suffix written
    // just so counts; any other spelling has always gone the common way, and goes on looking the same.
    if (path.endsWith("SRF") || path.endsWith("dng"))
        picture.sourceSize = codec::developedSizeOf(path).value_or(fullSize);
    return picture;
}

CImageImporter::SPicture CImageImporter::readInFull(const QString& path)
{
    const bool raw = codec::isRawFile(path);
    // RAW files are developed here unless their embedded preview is wanted, which takes the common
    // road below.
    if (raw && !m_bRawFromPreview)
        return path.endsWith("SRF") ? decodeSrf(path) : develop(path);
    reportImport(kBusy);
    return SPicture(convert(codec::g_loadFDib(path, raw), false));
}

pixel::UniqueImage CImageImporter::convert(codec::SPicture file, bool eightBit) const
{
    // Float colour is tone-mapped when eight bits are required and otherwise stays float.
    if (codec::isFloatColor(file))
        return eightBit ? codec::toToneMappedImage(std::move(file)) : codec::toFloatImage(std::move(file));
    // Noted before the move empties `file`. It separates a file that could not be read, which is
    // not logged here, from one that was read but not converted; both yield null.
    const bool isRead = bool(file);
    pixel::UniqueImage image = codec::g_FDib2Ipl(std::move(file), m_piIntent->get(), eightBit);
    if (isRead && !image)
        log().logMessage("Can not convert to 24 bits, need ToneMapping!", ELogMessageLevel::Error);
    return image;
}

void CImageImporter::createExifInfo(CImageEntity& entity, const QString& path)
{
    const auto metadata = std::make_shared<const codec::SMetadata>(codec::loadMetadata(path));
    // The facts are updated for each file that is read in full, unlike the metadata below.
    m_ExifInfo.update(metadata->facts);
    entity.setExifInfo(&m_ExifInfo);
    // Of several exposures, the second speaks for all.
    if (m_iFilesRead++ < 2)
        entity.setMetadata(metadata);
}

// The one limit applies to both sides. `sizeToFit` follows the shrunken picture, while
// `sourceSize` keeps the original.
void CImageImporter::fitToScreen(SPicture& picture) const
{
    const cv::Size size = screenFit(pixel::sizeOf(picture.image.get()), m_pScreenWidth->get());
    picture.image = scaled(std::move(picture.image), size);
    picture.sizeToFit = pixel::sizeOf(picture.image.get());
}

cv::Size CImageImporter::targetBox() const
{
    const cv::Size box(m_piTargetWidth->get(), m_piTargetHeight->get());
    // Empty when adjusting is off or when either side is not positive.
    return m_pbAdjustTargetSize->get() && !box.empty() ? box : cv::Size();
}

bool CImageImporter::store(CImageEntity& entity, SPicture picture)
{
    // Without adjusting, the entity's present size rules and the picture is scaled into it.
    if (!m_pbAdjustTargetSize->get())
        return scaleIntoEntity(entity, std::move(picture.image), {entity.getWidth(), entity.getHeight()});
    if (const cv::Size box = targetBox(); !box.empty()) {
        // Rounding down keeps the result within the box: 6000 x 4000 in a box of 1000 x 1000 gives
        // 1000 x 666. With adjusting on but no box, the picture is added at the size it has.
        const cv::Size size = pixel::fitInside(picture.sizeToFit, box, pixel::ERounding::Down);
        picture.image = scaled(std::move(picture.image), size, cv::INTER_AREA);
    }
    return entity.addImage(std::move(picture.image));
}

} // namespace ZOR
