#pragma once

#include "effects/Catalogue.h"
#include "nodes/creative/ViewportNode.h"

namespace ZOR {

/// Draws the frame whose id is "index_value"; 0 is none. The source entity must have a thumbnail.
class CAlgorithmGlobalFrame : public CViewportNode
{
public:
    using CViewportNode::CViewportNode;
    static const SNodeDescription& description();

private:
    EChain compose(const SJob& job) override;

    effects::CFrameRenderer m_Renderer;
};

using CAlgorithmGlobalFrameFactory = TNodeFactory<CAlgorithmGlobalFrame>;

} // namespace ZOR
