#pragma once

#include "nodes/AlgorithmNode.h"

#include <QImage>
#include <QPoint>

namespace ZOR {

/// Keeps a colour and a grey copy of its source, and passes the source on. No shipped project uses it: the
/// colour-splash page paints by itself.
class CAlgorithmColorSplesh : public CAlgorithmNode
{
public:
    using CAlgorithmNode::CAlgorithmNode;
    static const SNodeDescription& description();

    struct SStroke
    {
        /// 0 to 200.
        int softness = 0;
        int secondValue = 0;
        int diameter = 0;
        QPoint point;
        QPoint secondPoint;
        std::array<bool, 3> flags{};
    };

    /// Only stores the stroke.
    void setColorSpleshParam(int softness, int secondValue, int diameter, const QPoint& point,
                             const QPoint& secondPoint, bool first, bool second, bool third);

    /// Makes a run stamp the stroke on the pictures of the last plain run, and deliver them composed.
    bool m_bStrokeEnabled = false;

private:
    EChain process(const SJob& job) override;
    EChain onMissingPicture() override;
    void preparePictures(const QImage& colour);
    QImage brush() const;
    QImage stroked();

    SStroke m_Stroke;
    QImage m_Colour;
    QImage m_Grey;
};

using CAlgorithmColorSpleshFactory = TNodeFactory<CAlgorithmColorSplesh>;

} // namespace ZOR
