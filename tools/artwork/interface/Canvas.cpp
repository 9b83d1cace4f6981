/*
 * Turns a picture's layers into an image. Kinds register a painter function under a name before
 * main starts; render looks up each layer's kind and calls it with a CCanvas, which combines the
 * row's attributes, the picture's state and the theme. Bad attributes, unknown names and captions
 * that do not fit throw CArtworkError, and render adds the table line and the picture's path to
 * the message.
 */
#include "Canvas.h"

#include <QGlyphRun>
#include <QRawFont>
#include <QTextLayout>

namespace artwork {
namespace {

// Outlines are taken once at this pixel size and scaled to each use, so glyphPath must divide by
// the same number.
constexpr int kGlyphEm = 240;

QHash<QString, CKind::Painter>& kinds()
{
    // A function-local static exists from its first use. The CKind objects of other source files
    // register during static initialisation, when a namespace-level hash might not be constructed
    // yet.
    static QHash<QString, CKind::Painter> registered;
    return registered;
}

/// The icon font turns a known name into one ligature; an unknown name stays a row of letters.
QPainterPath outlineOf(const QString& name)
{
    QFont font("Material Icons");
    font.setPixelSize(kGlyphEm);
    font.setHintingPreference(QFont::PreferNoHinting);
    // Without this, another font could supply letters that the icon font lacks.
    font.setStyleStrategy(QFont::NoFontMerging);
    QTextLayout layout(name, font);
    layout.beginLayout();
    layout.createLine();
    layout.endLayout();

    const QList<QGlyphRun> runs = layout.glyphRuns();
    // A single letter would also give one run with one glyph without being an icon name, hence the
    // check on the length.
    if (runs.size() != 1 || runs[0].glyphIndexes().size() != 1 || name.size() < 2)
        throw CArtworkError(QString("unknown glyph '%1'").arg(name));
    // The glyph stands on the baseline at the origin; the shift puts the middle of its 240-pixel
    // square at (0, 0), so that scaling, turning and mirroring happen about the centre.
    return runs[0].rawFont().pathForGlyph(runs[0].glyphIndexes()[0]).translated(-kGlyphEm / 2.0, kGlyphEm / 2.0);
}

} // namespace

QColor colourNamed(const QString& name)
{
    for (const theme::SNamedColour& entry : theme::kNamedColours) {
        if (name == QLatin1String(entry.name))
            return entry.colour;
    }
    if (name == "none")
        return Qt::transparent;
    // QColor also knows names such as "red"; the test for "#" keeps them out, so a misspelt theme
    // colour cannot pass as one of those.
    const QColor colour = name.startsWith(u'#') ? QColor(name) : QColor();
    if (!colour.isValid())
        throw CArtworkError(QString("unknown colour '%1'").arg(name));
    return colour;
}

CCanvas::CCanvas(QPainter& painter, const SLayer& layer, EState state)
    : m_painter(painter), m_layer(layer), m_state(state)
{}

QString CCanvas::word(const QString& name, const QString& fallback) const
{
    return m_layer.attributes.value(name, fallback);
}

double CCanvas::number(const QString& name, double fallback) const
{
    // The fallback serves only an absent attribute. One that is present but unreadable is an
    // error, and one written without a value holds "1" and reads as 1.
    bool isNumber = true;
    const double value = has(name) ? word(name).toDouble(&isNumber) : fallback;
    if (!isNumber)
        throw CArtworkError(QString("'%1' is not a number").arg(word(name)));
    return value;
}

QColor CCanvas::colour(const QString& name, const QColor& fallback) const
{
    return has(name) ? colourNamed(word(name)) : fallback;
}

QFont CCanvas::font(int pixelSize, QFont::Weight weight) const
{
    return theme::font(int(number("px", pixelSize)), QFont::Weight(int(number("weight", weight))));
}

QColor CCanvas::ink(const QColor& resting) const
{
    // Only the Normal state reaches the row's `color`; the other states have fixed theme colours,
    // whatever `resting` is.
    switch (m_state) {
    case EState::Normal:
        break;
    case EState::Hover:
        return theme::kBright;
    case EState::Pressed:
    case EState::Checked:
        return theme::kAccent;
    case EState::Disabled:
        return theme::kDisabledText;
    }
    return colour("color", resting);
}

QColor CCanvas::face() const
{
    // As in ink, the row's attribute, here `fill`, counts only in the Normal state.
    switch (m_state) {
    case EState::Normal:
        break;
    case EState::Hover:
        return theme::kHover;
    case EState::Pressed:
        return theme::kPressed;
    case EState::Checked:
        return theme::kAccentWash;
    case EState::Disabled:
        return theme::kPanel.lighter(112);
    }
    return colour("fill", theme::kRaised);
}

void CCanvas::drawBox(const QRectF& box, const QColor& fill, const QColor& border, double radius) const
{
    // A side is squared by pushing its corners out of the clip.
    const QString corners = word("corners");
    // `corners` names the side that stays round. With "left" and radius 4 the shape grows 5 to the
    // right, so its right-hand curves start 1 pixel beyond the box and are clipped. The border of
    // that side is clipped with them.
    const double reach = radius + 1;
    const QRectF outer = box.adjusted(corners == "right" ? -reach : 0, corners == "bottom" ? -reach : 0,
                                      corners == "left" ? reach : 0, corners == "top" ? reach : 0);
    m_painter.save();
    m_painter.setClipRect(box, Qt::IntersectClip);
    m_painter.setPen(Qt::NoPen);
    m_painter.setBrush(fill);
    m_painter.drawRoundedRect(outer, radius, radius);
    if (border.alpha() > 0) {
        // A one-pixel pen is centred on its path, so half a pixel of inset keeps it wholly inside
        // the box; the smaller radius keeps both curves concentric.
        const double innerRadius = std::max(0.0, radius - 0.5);
        m_painter.setPen(QPen(border, 1, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
        m_painter.setBrush(Qt::NoBrush);
        m_painter.drawRoundedRect(outer.adjusted(0.5, 0.5, -0.5, -0.5), innerRadius, innerRadius);
    }
    m_painter.restore();
}

QPainterPath CCanvas::glyphPath(const QString& name, const QPointF& centre, double size) const
{
    // Laying out a glyph is needed once per name; the cache lasts for the whole run and holds
    // outlines free of any row's size or turn.
    static QHash<QString, QPainterPath> outlines;
    if (!outlines.contains(name))
        outlines.insert(name, outlineOf(name));

    // QTransform applies the last call first: the outline is scaled and mirrored, then turned,
    // then moved. For size 24 the factor is 0.1, which takes -120..120 to -12..12 around `centre`.
    QTransform placement = QTransform::fromTranslate(centre.x(), centre.y());
    placement.rotate(number("rotate", 0));
    placement.scale((has("mirror") ? -size : size) / kGlyphEm, size / kGlyphEm);
    return placement.map(outlines[name]);
}

void CCanvas::drawGlyph(const QString& name, const QPointF& centre, double size, const QColor& colour) const
{
    m_painter.fillPath(glyphPath(name, centre, size), colour);
}

void CCanvas::drawText(const QString& text, const QRectF& box, const QFont& font, const QColor& colour, int flags) const
{
    const QFontMetricsF metrics(font);
    const QRectF needed = metrics.boundingRect(box, flags | Qt::TextDontClip, text);
    // The line box has room for accents and leading, which no caption fills.
    const double inkHeight = needed.height() - (metrics.height() - font.pixelSize());
    // Half a pixel of overrun is tolerated for fractional text metrics.
    if (needed.width() > box.width() + 0.5 || inkHeight > box.height() + 0.5) {
        throw CArtworkError(QString("the caption \"%1\" needs %2x%3 pixels and has %4x%5")
                                .arg(text)
                                .arg(qRound(needed.width()))
                                .arg(qRound(inkHeight))
                                .arg(box.width())
                                .arg(box.height()));
    }
    m_painter.setFont(font);
    m_painter.setPen(colour);
    m_painter.drawText(box, flags | Qt::TextDontClip, text);
}

CKind::CKind(const char* name, Painter painter)
{
    // A second kind of the same name would replace the first.
    kinds().insert(name, painter);
}

QImage render(const SPicture& picture, int scale)
{
    QImage image(picture.size * scale, QImage::Format_ARGB32_Premultiplied);
    // A new QImage has undefined contents, so it must be cleared before anything is blended onto
    // it.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing | QPainter::SmoothPixmapTransform);
    // Kinds work in logical pixels at either scale; the doubled picture is drawn anew at full
    // detail, not enlarged.
    painter.scale(scale, scale);
    try {
        for (const SLayer& layer : picture.layers) {
            if (!kinds().contains(layer.kind))
                throw CArtworkError(QString("unknown kind '%1'").arg(layer.kind));
            // A `still` layer looks the same in all states of its picture.
            const CCanvas canvas(painter, layer, layer.attributes.contains("still") ? EState::Normal : picture.state);
            // Kinds may move, turn or fade the painter without undoing it, because each layer gets
            // its own save and restore.
            painter.save();
            painter.setOpacity(canvas.number("opacity", 1));
            kinds()[layer.kind](canvas);
            painter.restore();
        }
    } catch (const CArtworkError& error) {
        throw CArtworkError(QString("%1: %2: %3").arg(picture.origin, picture.path, error.what()));
    }
    // The painter refers to the image, so it finishes before the image is returned.
    painter.end();
    return image;
}

} // namespace artwork
