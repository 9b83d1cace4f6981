/*
 * Holds a picture in memory and paints on it in units of its height. The shader constructor first
 * lets the colour constructor set up image and painter, then overwrites each pixel directly. Later
 * fills and strokes all pass through one private function, which applies the wrapping; the blend
 * mode stays in the painter between calls.
 */
#include "Sheet.h"

#include "Shapes.h"

#include <QPainter>

namespace textures {

// Inside a corner's square the distance is taken from the arc's centre: with radius 0.1, the point
// (0.02, 0.02) gives 0.1 - 0.113 = -0.013, so it is outside.
float SPlace::roundedEdge(float cornerRadius) const
{
    const float across = cornerRadius - std::min(x, width - x);
    const float down = cornerRadius - std::min(y, 1 - y);
    return across > 0 && down > 0 ? cornerRadius - length(across, down) : edge();
}

SPlace SPlace::warped(float frequency, float distance, int octaves) const
{
    return {x + distance * clouds(frequency, octaves, 7001), y + distance * clouds(frequency, octaves, 7002), width};
}

CSheet::CSheet(QSize pixels, const Shader& shader) : CSheet(pixels, kBlack)
{
    const float step = 1.0f / float(pixels.height());
    const float units = width();
    for (int y = 0; y < pixels.height(); ++y) {
        auto* row = reinterpret_cast<QRgb*>(m_image->scanLine(y));
        // Samples lie at pixel centres, and the image's format wants colours already multiplied by
        // alpha.
        for (int x = 0; x < pixels.width(); ++x)
            row[x] = qPremultiply(shader({(float(x) + 0.5f) * step, (float(y) + 0.5f) * step, units}).bytes());
    }
}

CSheet::CSheet(QSize pixels, const SColour& colour)
    : m_image(std::make_unique<QImage>(pixels, QImage::Format_ARGB32_Premultiplied))
{
    m_image->fill(colour.ink());
    m_painter = std::make_unique<QPainter>(m_image.get());
    m_painter->setRenderHint(QPainter::Antialiasing);
    m_painter->scale(pixels.height(), pixels.height());
}

// The painter keeps pointing at the image, which stays where it is on the heap. The sheet moved
// from has neither and must not be used.
CSheet::CSheet(CSheet&&) noexcept = default;
CSheet::~CSheet() = default;

void CSheet::fill(const QPainterPath& shape, const QBrush& brush)
{
    draw(shape, Qt::NoPen, brush);
}

void CSheet::fill(const QPainterPath& shape, const SColour& colour)
{
    fill(shape, QBrush(colour.ink()));
}

void CSheet::stroke(const QPainterPath& shape, const SColour& colour, float thickness)
{
    draw(shape, QPen(colour.ink(), thickness, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin), Qt::NoBrush);
}

void CSheet::spot(QPointF centre, float radius, const SColour& colour, float core)
{
    QRadialGradient gradient(centre, radius);
    for (int step = 0; step <= 8; ++step) {
        const float share = float(step) / 8;
        // Nine stops let the fade follow the ramp; inside `core` the first stop's colour holds.
        gradient.setColorAt(mix(core, 1, share), colour.withAlpha(colour.a * ramp(1, 0, share)).ink());
    }
    fill(disc(centre, radius), gradient);
}

void CSheet::neon(const QPainterPath& shape, const SColour& colour, float thickness)
{
    // Widest and faintest first, so that the layers add up towards the line: alpha is 0.018 at 12
    // times the thickness and about 0.21 at the last.
    for (float halo = 12; halo > 1; halo *= 0.85f)
        stroke(shape, colour.withAlpha(0.22f / halo), thickness * halo);
    stroke(shape, colour, thickness);
    stroke(shape, kWhite.withAlpha(0.7f), thickness * 0.4f);
}

void CSheet::addLight()
{
    // Screen blending never exceeds full brightness: 0.5 on 0.5 gives 0.75. No method switches
    // back, so ordinary drawing comes before.
    m_painter->setCompositionMode(QPainter::CompositionMode_Screen);
}

void CSheet::draw(const QPainterPath& shape, const QPen& pen, const QBrush& brush)
{
    m_painter->setPen(pen);
    m_painter->setBrush(brush);
    // The copies one width to either side bring back what overhangs: a shape at width + 0.02 also
    // appears at 0.02.
    for (int copy = m_wraps ? -1 : 0; copy <= (m_wraps ? 1 : 0); ++copy) {
        m_painter->translate(float(copy) * width(), 0);
        m_painter->drawPath(shape);
        m_painter->translate(float(-copy) * width(), 0);
    }
}

} // namespace textures
