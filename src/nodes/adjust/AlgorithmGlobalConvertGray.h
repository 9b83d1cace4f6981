#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Turns a colour picture grey and keeps its three channels; any other is handed on unchanged.
/// No shipped project uses it.
class CAlgorithmGlobalConvertGray : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

private:
    EChain process(const SJob& job) override;
    EChain onMissingPicture() override { return EChain::Continue; }
};

using CAlgorithmGlobalConvertGrayFactory = TNodeFactory<CAlgorithmGlobalConvertGray>;

} // namespace ZOR
