#pragma once

#include "engine/node/PipelineNode.h"
#include "nodes/creative/SpliceParam.h"

#include <QList>

namespace ZOR {

/// Paints a collage into the target entity. The source entity must exist, but is not read.
class CAlgorithmGlobalSplice : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    /// The canvas, then the cells. Runs nothing.
    void setParamList(QList<spliceParam> elements) { m_Elements = std::move(elements); }

private:
    EChain step() override;

    QList<spliceParam> m_Elements;
};

using CAlgorithmGlobalSpliceFactory = TNodeFactory<CAlgorithmGlobalSplice>;

} // namespace ZOR
