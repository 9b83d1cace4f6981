#pragma once

#include "nodes/creative/ViewportNode.h"

namespace ZOR {

/// Darkens the corners of the picture and of its thumbnail. "index_value", 0 to 100, says how far inwards.
class CAlgorithmGlobalVignet : public CViewportNode
{
public:
    using CViewportNode::CViewportNode;
    static const SNodeDescription& description();

private:
    EChain compose(const SJob& job) override;
};

using CAlgorithmGlobalVignetFactory = TNodeFactory<CAlgorithmGlobalVignet>;

} // namespace ZOR
