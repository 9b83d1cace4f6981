#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Mixes a second picture over the source by a percentage. Where there is nothing to mix, or the two cannot be
/// mixed, the target gets the source, in 8 bits.
class CAlgorithmImageBlend : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    TProperty<QString>* m_psEnhanceResultEntityName = nullptr;
    TProperty<int>* m_piValue = nullptr;

private:
    EChain process(const SJob& job) override;
    EChain onMissingPicture() override;
};

using CAlgorithmImageBlendFactory = TNodeFactory<CAlgorithmImageBlend>;

} // namespace ZOR
