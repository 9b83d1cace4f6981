#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Scales the source to the width and height properties of the target entity, or fits it inside them.
/// A merged picture takes its luminance plane along.
class CAlgorithmResize : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    TProperty<bool>* m_pbKeepAspectRatio = nullptr;

private:
    EChain process(const SJob& job) override;
    EChain onMissingPicture() override;
    EChain resizeRadiance(const SJob& job, cv::Size size);
};

using CAlgorithmResizeFactory = TNodeFactory<CAlgorithmResize>;

} // namespace ZOR
