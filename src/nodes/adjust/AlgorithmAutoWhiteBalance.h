#pragma once

#include "engine/node/PipelineNode.h"

namespace ZOR {

/// Estimates the light that its source picture was taken in. It changes nothing.
class CAlgorithmAutoWhiteBalance : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;

    static const SNodeDescription& description();

    /// The last estimate, in the units of the temperature and tint sliders; it may lie beyond their ends.
    int m_iTempValue = 0;
    int m_iTintValue = 0;

private:
    EChain step() override;
};

using CAlgorithmAutoWhiteBalanceFactory = TNodeFactory<CAlgorithmAutoWhiteBalance>;

} // namespace ZOR
