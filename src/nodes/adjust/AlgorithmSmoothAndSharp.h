#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Sharpens (a positive amount) or smooths an 8-bit picture; any other is handed on unchanged.
class CAlgorithmSmoothAndSharp : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    TProperty<int>* m_pdRadiusValue = nullptr; ///< hundredths of a pixel of the full-size picture
    TProperty<int>* m_piAmountValue = nullptr;
    TProperty<int>* m_piThresholdValue = nullptr;

    /// The size of the full-size picture, so that a reduced preview is filtered in proportion; 0 when unknown.
    int m_iReferenceWidth = 0;
    int m_iReferenceHeight = 0;

private:
    EChain process(const SJob& job) override;
    double radiusFor(cv::Size source) const;
};

using CAlgorithmSmoothAndSharpFactory = TNodeFactory<CAlgorithmSmoothAndSharp>;

} // namespace ZOR
