#pragma once

#include "engine/node/PipelineNode.h"

#include <QPolygonF>

namespace ZOR {

/// The tone curve of the colour-map bracket.
class CAlgorithmCurve : public CPipelineNode
{
public:
    using CPipelineNode::CPipelineNode;

    static const SNodeDescription& description();

    QVector<QPoint> getCurveValue() const { return m_CurveValue; }

    /// The control points in the editor's box, by ascending x and with y downwards, and then the size of that box.
    /// A list that describes no curve has no effect.
    QVector<QPoint> m_CurveValue{{0, 1}, {1, 0}, {1, 1}};

private:
    EChain step() override;
};

using CAlgorithmCurveFactory = TNodeFactory<CAlgorithmCurve>;

/// Fills a tone table of 1024 entries with the spline through points in the unit square.
void ptDrawCurve(const QPolygonF& points, unsigned int* table);

} // namespace ZOR
