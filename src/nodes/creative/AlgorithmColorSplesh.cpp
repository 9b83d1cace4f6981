/*
 * Wears away a grey copy of the source under brush strokes so that the colour copy shows through.
 * A run with m_bStrokeEnabled clear has to come first, because it fills both pictures; a run with
 * the flag set only stamps the stored stroke on them. Strokes add up in m_Grey until the next
 * plain run rebuilds it.
 */
#include "nodes/creative/AlgorithmColorSplesh.h"

#include "engine/image/ImageEntity.h"

#include <QPainter>

namespace ZOR {

const SNodeDescription& CAlgorithmColorSplesh::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmColorSplesh",
        .displayName = "ASplesh",
        .objectType = 33,
        .instanceName = "AlgorithmGlobal_ColorSplesh",
        .properties = {sourceRow(), targetRow()},
    };
    return kind;
}

void CAlgorithmColorSplesh::setColorSpleshParam(int softness, int secondValue, int diameter, const QPoint& point,
                                                const QPoint& secondPoint, bool first, bool second, bool third)
{
    m_Stroke = {softness, secondValue, diameter, point, secondPoint, {first, second, third}};
}

EChain CAlgorithmColorSplesh::process(const SJob& job)
{
    if (m_bStrokeEnabled) {
        const QImage result = stroked();
        job.target.setQImage(&result, 0);
        return EChain::Continue;
    }
    preparePictures(job.isBgr8() ? job.source.getQImage(0) : QImage());
    return deliver(job, job.picture);
}

EChain CAlgorithmColorSplesh::onMissingPicture()
{
    preparePictures({});
    return EChain::Continue;
}

// The grey level is the first byte of each pixel, not a weighted mean. The step of 3 needs a
// three-byte format; an empty image leaves both pictures null.
void CAlgorithmColorSplesh::preparePictures(const QImage& colour)
{
    m_Colour = colour;
    m_Grey = QImage(colour.size(), QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < colour.height(); ++y) {
        const uchar* red = colour.constScanLine(y);
        auto* grey = reinterpret_cast<QRgb*>(m_Grey.scanLine(y));
        for (int x = 0; x < colour.width(); ++x, red += 3)
            grey[x] = qRgb(*red, *red, *red);
    }
}

QImage CAlgorithmColorSplesh::brush() const
{
    const int diameter = m_Stroke.diameter;
    QImage stamp(diameter, diameter, QImage::Format_ARGB32_Premultiplied);
    if (stamp.isNull())
        return stamp;
    stamp.fill(Qt::white);

    QColor core(Qt::lightGray);
    core.setAlpha(204);
    const int radius = diameter / 2;
    QRadialGradient gradient(radius, radius, radius);
    gradient.setColorAt(0, core);
    // Softness 100 keeps the core flat up to half the radius. The cap of 199 holds this stop at
    // 0.995, so the white stop at 1 cannot replace it.
    gradient.setColorAt(std::clamp(m_Stroke.softness, 0, 199) / 200.0, core);
    gradient.setColorAt(1, Qt::white);

    QPainter painter(&stamp);
    // Source mode writes the gradient's alpha into the stamp; blending over opaque white would
    // leave it opaque throughout.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(Qt::white, 0));
    painter.setBrush(gradient);
    painter.drawEllipse(QRect(QPoint(2, 2), QPoint(diameter - 4, diameter - 4)));
    painter.end();
    return stamp;
}

QImage CAlgorithmColorSplesh::stroked()
{
    constexpr QPoint kHotSpot(50, 50);
    if (m_Grey.isNull())
        return {};
    QPainter painter(&m_Grey);
    // Multiplies the grey's alpha by the stamp's. The core's 204 of 255 keeps 80 %, so two passes
    // leave 64 %.
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(m_Stroke.point - kHotSpot, brush());
    painter.end();

    // Painting on the copy detaches it, so the colour laid underneath stays out of m_Grey.
    QImage result = m_Grey;
    painter.begin(&result);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
    painter.drawImage(0, 0, m_Colour);
    painter.end();
    return result;
}

} // namespace ZOR
