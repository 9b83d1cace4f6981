#pragma once

#include "engine/node/PipelineNode.h"

namespace ZOR {

/// Turns an 8-bit picture counter-clockwise by 0, 90, 180 or 270 degrees. Any other angle leaves the target alone.
class CRotate : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    TProperty<int>* m_piValue = nullptr;

private:
    EChain step() override;
};

using CRotateFactory = TNodeFactory<CRotate>;

} // namespace ZOR
