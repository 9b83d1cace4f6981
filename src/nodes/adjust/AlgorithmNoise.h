#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Reduces the noise of an 8-bit picture and keeps its edges. Without a strength the target just shares the source.
/// No shipped project uses it.
class CAlgorithmNoise : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    TProperty<int>* m_levelValue = nullptr;

private:
    EChain process(const SJob& job) override;
    EChain onMissingPicture() override;
};

using CAlgorithmNoiseFactory = TNodeFactory<CAlgorithmNoise>;

} // namespace ZOR
