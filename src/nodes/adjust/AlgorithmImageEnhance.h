#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// The one-click enhancement of an 8-bit picture. One that is too small for it is handed on unchanged.
class CAlgorithmImageEnhance : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    TProperty<int>* m_levelValue = nullptr;

private:
    EChain process(const SJob& job) override;
    EChain onMissingPicture() override;
};

using CAlgorithmImageEnhanceFactory = TNodeFactory<CAlgorithmImageEnhance>;

} // namespace ZOR
