#pragma once

#include "engine/node/PipelineNode.h"

namespace ZOR {

/// Tells the engine's host that an entity has new content. What the flag means is up to the host.
/// No shipped project uses it.
class CWidgetNotifier : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    TProperty<QString>* m_psEntityName = nullptr;
    TProperty<int>* m_piUpdateFlag = nullptr;

private:
    EChain step() override;
};

using CWidgetNotifierFactory = TNodeFactory<CWidgetNotifier>;

} // namespace ZOR
