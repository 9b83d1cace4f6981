#pragma once

#include "engine/console/CmdTarget.h"
#include "engine/node/PipelineNode.h"
#include "pixel/Image.h"

namespace ZOR {

class CImageEntity;

/// What the two importers share: the walk over the list of files, and the report of how it ended. After a failure
/// "last_error_code" is -1 and the entity holds a picture of one pixel.
class CImporterBase : public CPipelineNode, public ICmdTarget
{
public:
    using CPipelineNode::CPipelineNode;

    QVariant onCommand(const QString&, int, const SCommandParam*, bool*, QVariant) override { return {}; }
    void setSourceImagePath(const QString& paths) { m_psSourceImagePath->set(paths); }

    /// The size of the last picture as it was read, before any reduction.
    TProperty<int>* m_piSourceWidth = nullptr;
    TProperty<int>* m_piSourceHeight = nullptr;
    TProperty<QString>* m_psSourceImagePath = nullptr;
    TProperty<int>* m_pScreenWidth = nullptr;
    TProperty<int>* m_pScreenHeight = nullptr;

protected:
    /// The common properties, around those of one kind.
    static std::vector<SPropertyRow> importerRows(std::vector<SPropertyRow> own);
    /// The same picture when it has that size already.
    static pixel::UniqueImage scaled(pixel::UniqueImage image, cv::Size size, int interpolation = pixel::kInterPhoto);

    EChain step() override;
    /// May throw, which counts as a failure.
    virtual bool LoadMultiImage(CImageEntity& entity, const QString& path) = 0;

    void setSourceSize(cv::Size size);
    /// Replaces the entity's first picture by this one, scaled to that picture's size or, without one, to `size`.
    bool scaleIntoEntity(CImageEntity& entity, pixel::UniqueImage image, cv::Size size);
    void reportImport(int percent) const;
    /// Records and logs that these files cannot be loaded.
    void reportFailure(const QString& paths);

private:
    bool loadFiles(CImageEntity& entity);
    bool _setSourceImagePath(IPropertyBase*, const QString& paths);
};

} // namespace ZOR
