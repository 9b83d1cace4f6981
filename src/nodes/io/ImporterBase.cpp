/*
 * Walks the files named by the source path property and records how it went. The step clears the
 * images of the target entity, then gives the paths in turn to LoadMultiImage of the derived class
 * and stops at the first that fails; an exception counts as a failure too. Derived classes can
 * store what they read through scaleIntoEntity, and report progress and errors through the methods
 * here.
 */
#include "nodes/io/ImporterBase.h"

#include "engine/image/ImageEntity.h"
#include "nodes/io/StoredPath.h"
#include "platform/PathList.h"

namespace ZOR {

std::vector<SPropertyRow> CImporterBase::importerRows(std::vector<SPropertyRow> own)
{
    using Self = CImporterBase;
    std::vector<SPropertyRow> rows{
        row(&Self::m_piSourceWidth, "source_width", "Source Width", "image souce width", -1).readOnly(),
        row(&Self::m_piSourceHeight, "source_height", "Source Height", "image source height", -1).readOnly(),
        row<&Self::_setSourceImagePath>(&Self::m_psSourceImagePath, "source_path", "Source Path", "source image path"),
        targetRow(),
    };
    std::ranges::move(own, std::back_inserter(rows));
    rows.push_back(row(&Self::m_pScreenWidth, "screen_Width", "screenWidth", "screen width value"));
    rows.push_back(row(&Self::m_pScreenHeight, "screen_Height", "screen height", "screen height value"));
    // The loop comes after the other rows are in, so it also sets the rows of the derived class,
    // whatever they had before.
    for (SPropertyRow& property : rows)
        property.change = EOnChange::Run;
    return rows;
}

pixel::UniqueImage CImporterBase::scaled(pixel::UniqueImage image, cv::Size size, int interpolation)
{
    // A 4000 by 2 picture reduced to a hundredth would be 40 by 0; it becomes 40 by 1.
    size = {std::max(size.width, 1), std::max(size.height, 1)};
    if (size == pixel::sizeOf(image.get()))
        return image;
    return pixel::resizedImage(image.get(), size, interpolation);
}

EChain CImporterBase::step()
{
    const QString paths = m_psSourceImagePath->get();
    CImageEntity* entity = targetEntity();
    if (entity && !loadFiles(*entity)) {
        reportFailure(paths);
        entity->createImage(1, 1, IPL_DEPTH_8U, 3, 0);
    } else {
        m_piLastError->set(0);
        m_psLastError->set(QString("Load image %1 successfully!").arg(paths));
    }
    return EChain::Continue;
}

bool CImporterBase::loadFiles(CImageEntity& entity)
try {
    if (entity.getImageCount() > 0)
        entity.clearImages();
    return std::ranges::all_of(platform::splitPaths(m_psSourceImagePath->get()),
                               [&](const QString& path) { return LoadMultiImage(entity, path); });
} catch (const std::exception&) {
    return false;
}

void CImporterBase::setSourceSize(cv::Size size)
{
    m_piSourceWidth->initAndSignal(size.width);
    m_piSourceHeight->initAndSignal(size.height);
}

bool CImporterBase::scaleIntoEntity(CImageEntity& entity, pixel::UniqueImage image, cv::Size size)
{
    // A picture already there decides the size: 4000 by 3000 over one of 800 by 600 is stored as
    // 800 by 600, whatever the caller asked for. A different depth is logged but does not stop the
    // store.
    if (const pixel::SharedImage target = entity.picture()) {
        size = pixel::sizeOf(target.get());
        if (target->depth != image->depth) {
            log().logMessage(QString("load image:%1, different format with target image entity:%2")
                                 .arg(m_psSourceImagePath->get(), m_psTargetEntityName->get()));
        }
    }
    return entity.storeImage(scaled(std::move(image), size));
}

void CImporterBase::reportImport(int percent) const
{
    reportProgress(kImportChannel, percent);
}

void CImporterBase::reportFailure(const QString& paths)
{
    m_piLastError->set(-1);
    fail(QString("Can not load image:%1").arg(paths));
}

bool CImporterBase::_setSourceImagePath(IPropertyBase*, const QString& paths)
{
    // Stored first, since step takes its paths from this property.
    m_psSourceImagePath->init(relativeToCurrentFolder(paths));
    work(true);
    return true;
}

} // namespace ZOR
