#pragma once

#include "engine/image/TomParam.h"
#include "engine/node/PipelineNode.h"

#include <optional>

namespace ZOR {

/// Reported on the alignment channel, in place of a percentage, when a bracket could not be aligned.
inline constexpr int kAlignmentIncomplete = -1;

/// Merges the brackets of its source, or converts a float picture, into the radiance that tone mapping reads.
/// A target that already holds a picture is left alone. Afterwards the source keeps only 1 x 1 stand-ins.
class CAlgorithmMerge : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    /// The record of this node's last merge.
    void getTomParam(tomParam* record) const { *record = m_TomParam; }

    bool m_bAlign = false;
    /// Merges despite `m_bDone`, and even a single picture that is not going to be tone-mapped.
    bool m_bForce = false;
    bool m_bAntiGhost = false;
    /// The result exists already.
    bool m_bDone = false;

private:
    EChain step() override;
    bool isToneMappingAsked() const;
    /// Frees the brackets as soon as they have been aligned.
    std::optional<SRadiance> mergeBrackets(CImageEntity& source, std::vector<pixel::SharedImage> pictures) const;

    tomParam m_TomParam;
};

using CAlgorithmMergeFactory = TNodeFactory<CAlgorithmMerge>;

} // namespace ZOR
