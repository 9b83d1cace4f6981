#pragma once

#include "engine/node/PipelineNode.h"
#include "pixel/Image.h"
#include "platform/SafeFile.h"

namespace ZOR {

/// Writes the source entity's picture to "save_path" in the entity's colour space, or the merge entity's picture
/// when the path ends in ".hdr". After every run "last_error_code" is 0 if the file is in place; otherwise it is
/// -1, "last_error_msg" says why, and an existing file is as it was.
class CAlgorithmSave : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    void setSaveImagePath(const QString& path) { m_psSaveImagePath->set(path); }

    TProperty<QString>* m_psMergeEntityName = nullptr;
    TProperty<QString>* m_psSaveImagePath = nullptr;
    TProperty<int>* m_piQuality = nullptr;

    /// Where the format can hold 16 bits a channel.
    bool m_b16Bit = false;
    /// What the source entity knows of the file that its picture came from.
    bool m_bCopyMetadata = true;

private:
    EChain step() override;
    EChain fail(const QString& message) override;
    platform::SWriteResult writePicture(const CImageEntity& entity, const IplImage& picture) const;
    void report(const platform::SWriteResult& result);
    bool _setSaveImagePath(IPropertyBase*, const QString& path);
};

using CAlgorithmSaveFactory = TNodeFactory<CAlgorithmSave>;

} // namespace ZOR
