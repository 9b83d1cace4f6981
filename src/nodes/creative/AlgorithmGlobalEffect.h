#pragma once

#include "effects/Catalogue.h"
#include "nodes/creative/ViewportNode.h"

namespace ZOR {

/// Applies the effect whose id is "index_value". With id 0 the target shares the source.
class CAlgorithmGlobalEffect : public CViewportNode
{
public:
    using CViewportNode::CViewportNode;
    static const SNodeDescription& description();

    /// Stored in projects; nothing depends on it.
    TProperty<int>* m_piEffecttype = nullptr;

private:
    EChain compose(const SJob& job) override;

    effects::CEffectRenderer m_Renderer;
};

using CAlgorithmGlobalEffectFactory = TNodeFactory<CAlgorithmGlobalEffect>;

} // namespace ZOR
