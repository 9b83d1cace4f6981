#pragma once

#include "engine/node/PipelineNode.h"
#include "pixel/Image.h"

#include <QVector4D>

namespace ZOR {

/// Cuts a rectangle out of the source picture and stretches it over the target picture, whose size stays.
/// It serves crops and the visible part of a zoomed view. The target stops sharing another entity.
class CROIMaker : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;
    static const SNodeDescription& description();

    /// Left, top, width and height in source pixels. A width or height of 0 or less is that of the source.
    TProperty<QVector4D>* m_pvROI = nullptr;
    /// False passes the whole picture on at its own size.
    bool m_bUseROI = true;

private:
    EChain step() override;
    void scaleRegion(const pixel::SharedImage& source, CImageEntity& target) const;
};

using CROIMakerFactory = TNodeFactory<CROIMaker>;

} // namespace ZOR
