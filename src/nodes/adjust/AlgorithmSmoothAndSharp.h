#pragma once

#include "nodes/AlgorithmNode.h"

namespace ZOR {

/// Sharpens (a positive amount) or smooths an 8-bit picture; any other is handed on unchanged.
class CAlgorithmSmoothAndSharp : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;

    static const SNodeDescription& description();

    TProperty<int>* m_pdRadiusValue = nullptr; ///< hundredths of a pixel of the exported picture
    TProperty<int>* m_piAmountValue = nullptr;
    TProperty<int>* m_piThresholdValue = nullptr;

    /// Pixels of the source to one pixel of the exported picture, so that a preview is filtered in proportion.
    double m_dScale = 1;
    /// A picture that was opened 128 pixels wide is an icon. At that size it gets a tenth of the radius.
    cv::Size m_openedSize;

private:
    EChain process(const SJob& job) override;
};

using CAlgorithmSmoothAndSharpFactory = TNodeFactory<CAlgorithmSmoothAndSharp>;

} // namespace ZOR
