#pragma once

#include "Table.h"
#include "ui/common/Theme.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>

namespace artwork {

/// What a kind draws with: the painter, its rectangle in logical pixels, the state and the row's attributes.
class CCanvas
{
public:
    CCanvas(QPainter& painter, const SLayer& layer, EState state);

    [[nodiscard]] QPainter& painter() const { return m_painter; }
    [[nodiscard]] QRectF rect() const { return m_layer.rect; }
    [[nodiscard]] EState state() const { return m_state; }

    [[nodiscard]] bool has(const QString& name) const { return m_layer.attributes.contains(name); }
    [[nodiscard]] QString word(const QString& name, const QString& fallback = {}) const;
    [[nodiscard]] double number(const QString& name, double fallback) const;
    /// A theme colour's name, "#rrggbb", "#aarrggbb" or "none".
    [[nodiscard]] QColor colour(const QString& name, const QColor& fallback) const;
    /// The row's `px` and `weight`, or the kind's own.
    [[nodiscard]] QFont font(int pixelSize, QFont::Weight weight = QFont::Medium) const;

    /// The colour of glyphs and captions in this state; the row's `color` replaces the resting one.
    [[nodiscard]] QColor ink(const QColor& resting = theme::kText) const;
    /// The colour of a button's face in this state.
    [[nodiscard]] QColor face() const;

    /// A rounded box with a one-pixel border inside `box`; the row's `corners` may square one side.
    void drawBox(const QRectF& box, const QColor& fill, const QColor& border, double radius) const;
    /// The outline of a named icon, `size` pixels high, turned and mirrored as the row says.
    [[nodiscard]] QPainterPath glyphPath(const QString& name, const QPointF& centre, double size) const;
    void drawGlyph(const QString& name, const QPointF& centre, double size, const QColor& colour) const;
    /// Fails the build when the text does not fit `box`. `flags` are Qt's alignment and wrapping flags.
    void drawText(const QString& text, const QRectF& box, const QFont& font, const QColor& colour,
                  int flags = Qt::AlignCenter) const;

private:
    QPainter& m_painter;
    const SLayer& m_layer;
    EState m_state;
};

[[nodiscard]] QColor colourNamed(const QString& name);

/// A file-scope object of this class adds a kind that tables can name.
class CKind
{
public:
    using Painter = void (*)(const CCanvas&);
    CKind(const char* name, Painter painter);
};

/// Draws all layers of a picture at `scale` device pixels to the logical pixel.
[[nodiscard]] QImage render(const SPicture& picture, int scale);

} // namespace artwork
