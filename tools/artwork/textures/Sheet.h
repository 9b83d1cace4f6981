#pragma once

#include "Colour.h"
#include "Noise.h"

#include <QImage>
#include <QPainterPath>

#include <functional>
#include <memory>

class QPainter;

namespace textures {

/// A point of a sheet. Every sheet is one unit high, whatever its pixels.
struct SPlace
{
    float x;
    float y;
    float width;

    /// The distance to the nearest side.
    float edge() const { return std::min({x, y, width - x, 1 - y}); }
    /// The same inside a rectangle with round corners; negative outside it.
    float roundedEdge(float cornerRadius) const;
    /// 0 at the centre and 1 in the corners.
    float radius() const { return length(x / width - 0.5f, y - 0.5f) * 1.4142f; }

    /// With `frequency` features to the unit.
    float noise(float frequency, int seed) const { return textures::noise(x * frequency, y * frequency, seed); }
    float clouds(float frequency, int octaves, int seed, float roughness = 0.55f) const
    {
        return textures::clouds(x * frequency, y * frequency, octaves, seed, roughness);
    }
    SCell cell(float frequency, int seed) const { return cellAt(x * frequency, y * frequency, seed); }
    /// This point, pushed about by up to `distance`.
    SPlace warped(float frequency, float distance, int octaves = 2) const;
};

using Shader = std::function<SColour(const SPlace&)>;

/// A picture that starts as a shader's colours and is then drawn on.
class CSheet
{
public:
    CSheet(QSize pixels, const Shader& shader);
    CSheet(QSize pixels, const SColour& colour);
    CSheet(CSheet&&) noexcept;
    ~CSheet();

    float width() const { return float(m_image->width()) / float(m_image->height()); }
    QImage image() const { return m_image->copy(); }

    void fill(const QPainterPath& shape, const QBrush& brush);
    void fill(const QPainterPath& shape, const SColour& colour);
    void stroke(const QPainterPath& shape, const SColour& colour, float thickness);
    /// A disc that starts to fade at the share `core` of its radius.
    void spot(QPointF centre, float radius, const SColour& colour, float core = 0);
    /// A line with a halo.
    void neon(const QPainterPath& shape, const SColour& colour, float thickness);
    /// From now on, what is drawn adds its light to what is there.
    void addLight();

    /// What is drawn repeats with the sheet's width, so that copies of the sheet join side by side.
    void wrapAround() { m_wraps = true; }

private:
    void draw(const QPainterPath& shape, const QPen& pen, const QBrush& brush);

    std::unique_ptr<QImage> m_image;
    std::unique_ptr<QPainter> m_painter;
    bool m_wraps = false;
};

} // namespace textures
