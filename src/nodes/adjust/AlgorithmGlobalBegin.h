#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Opens the colour-map bracket: the scene's map starts afresh, and the adjustment nodes that follow write their
/// settings into it for CAlgorithmGlobalEnd to render.
class CAlgorithmGlobalBegin : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

private:
    EChain process(const SJob& job) override;
};

using CAlgorithmGlobalBeginFactory = TNodeFactory<CAlgorithmGlobalBegin>;

} // namespace ZOR
