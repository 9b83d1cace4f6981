/*
 * Writes an entity's picture to the configured path and leaves the outcome in the node's error
 * properties. The suffix of the path decides which entity is read and which writer is used.
 * Results of writing pass through `report()`, which either clears the error code and message
 * together or hands over to `fail()`. Setting the path through its property starts a run by
 * itself.
 */
#include "nodes/io/AlgorithmSave.h"

#include "codec/PictureWriter.h"
#include "codec/formats/RadianceWriter.h"
#include "engine/image/ImageEntity.h"
#include "nodes/io/StoredPath.h"

namespace ZOR {

const SNodeDescription& CAlgorithmSave::description()
{
    using Self = CAlgorithmSave;
    // The path's row has no `onChange`, because its setter `_setSaveImagePath()` already runs the
    // node.
    static const SNodeDescription kind{
        .typeName = "AlgorithmSaveImage",
        .displayName = "AGSave",
        .objectType = 41,
        .instanceName = "Algorithm_Save",
        .properties = {
            sourceRow().onChange(EOnChange::Run),
            row(&Self::m_psMergeEntityName, "merge_name", "Merge Name", "merge image entity name")
                .entity(EEntityRole::Input, "Merge image entity")
                .notPreset()
                .onChange(EOnChange::Run),
            row<&Self::_setSaveImagePath>(&Self::m_psSaveImagePath, "save_path", "Save Path", "save image path"),
            row(&Self::m_piQuality, "quality_type", "Quality Type", "Save quality type")
                .choices({{"HIGH", CAny(codec::kHighQuality)},
                          {"MIDDLE", CAny(codec::kMiddleQuality)},
                          {"LOW", CAny(codec::kLowQuality)}})
                .onChange(EOnChange::Run),
        }};
    return kind;
}

EChain CAlgorithmSave::step()
{
    const QString path = m_psSaveImagePath->get();
    // Case does not matter, so "a.HDR" is also written as radiance.
    const bool isRadiance = path.endsWith(".hdr", Qt::CaseInsensitive);
    const bool isMerged = isRadiance || path.endsWith(".exr", Qt::CaseInsensitive);
    const QString name = (isMerged ? m_psMergeEntityName : m_psSourceEntityName)->get();
    const CImageEntity* entity = findEntity(name);
    if (!entity) {
        // Builds a failed result by hand, so that a missing entity sets the code and message just
        // as a failed write does.
        report({QString("There is no image entity \"%1\"").arg(name)});
        return EChain::Continue;
    }

    const auto [picture, record] = entity->radiance();
    if (!picture)
        return failWithoutSource("Can not execute save algorithm with none image source:%1");
    report(isRadiance ? codec::saveHdr(picture.get(), path, record.lumPlane.get()) : writePicture(*entity, *picture));
    // Saving from the merge entity stops the chain whether or not the write succeeded.
    return isMerged ? EChain::Stop : EChain::Continue;
}

platform::SWriteResult CAlgorithmSave::writePicture(const CImageEntity& entity, const IplImage& picture) const
{
    // A planar picture is passed on as an empty matrix, so that its planes are not taken for
    // interleaved pixels.
    return codec::writePicture(pixel::isPlanar(&picture) ? cv::Mat() : pixel::viewOf(&picture),
                               m_psSaveImagePath->get(),
                               {.quality = m_piQuality->get(),
                                .sixteenBit = m_b16Bit,
                                .colorSpace = codec::EColorSpace(entity.getColorSpace()),
                                .intent = entity.getIntent(),
                                .metadata = m_bCopyMetadata ? entity.metadata() : nullptr});
}

void CAlgorithmSave::report(const platform::SWriteResult& result)
{
    if (!result) {
        fail(QString("Can not save image:%1 (%2)").arg(m_psSaveImagePath->get(), result.error));
        return;
    }
    // Both are reset, or the message of an earlier failure would stand beside a successful save.
    m_piLastError->set(0);
    m_psLastError->set({});
}

EChain CAlgorithmSave::fail(const QString& message)
{
    // Sets the code that belongs to the message, which the base class deals with.
    m_piLastError->set(-1);
    return CPipelineNode::fail(message);
}

bool CAlgorithmSave::_setSaveImagePath(IPropertyBase*, const QString& path)
{
    // The stored path may differ from the given one, as it is made relative to the current folder.
    // It has to be stored before the run, which reads it from the property.
    m_psSaveImagePath->init(relativeToCurrentFolder(path));
    work(true);
    return true;
}

} // namespace ZOR
