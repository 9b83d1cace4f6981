// The kinds that carry a glyph, a caption or both.

#include "../Canvas.h"

namespace artwork {
namespace {

// The corner radius where a row gives no `radius`.
constexpr double kRadius = 4;

/// Glyph and caption side by side, centred or, with `align=left`, from the left edge of `box`.
void drawInline(const CCanvas& canvas, const QRectF& box, const QColor& ink, double defaultGlyphSize)
{
    const QString text = canvas.word("text");
    const QFont font = canvas.font(theme::kFontSize);
    // Without a glyph the size is 0, which also removes the gap and the drawing below.
    const double glyphSize = canvas.has("glyph") ? canvas.number("size", defaultGlyphSize) : 0;
    const double gap = glyphSize > 0 && !text.isEmpty() ? std::round(glyphSize / 3) : 0;
    // A 16-pixel glyph and a caption 40.3 wide make 16 + 5 + 41 = 62; in a box from 0 to 100 the
    // glyph starts at 19 and the caption at 40.
    const double width = glyphSize + gap + std::ceil(QFontMetricsF(font).horizontalAdvance(text));

    double left = box.center().x() - width / 2;
    // A lone glyph stays exactly centred and ignores `align`. A caption starts on a rounded
    // position and not left of the box, so one that is too long overruns on the right, where
    // drawText rejects it.
    if (!text.isEmpty())
        left = canvas.word("align") == "left" ? box.left() : std::max(box.left(), std::round(left));
    if (glyphSize > 0)
        canvas.drawGlyph(canvas.word("glyph"), {left + glyphSize / 2, box.center().y()}, glyphSize, ink);
    if (!text.isEmpty()) {
        QRectF textBox = box;
        textBox.setLeft(left + glyphSize + gap);
        canvas.drawText(text, textBox, font, ink, Qt::AlignLeft | Qt::AlignVCenter);
    }
}

/// Glyph above caption, centred together.
void drawStacked(const CCanvas& canvas)
{
    const QRectF box = canvas.rect();
    const QFont font = canvas.font(11);
    const QString text = canvas.word("text");
    // Each line of the caption takes the font size plus 3 pixels.
    const double textHeight = text.isEmpty() ? 0 : (font.pixelSize() + 3) * double(text.count(u'\n') + 1);
    // In a box 48 high with one 11-pixel line the caption takes 14, the glyph min(24, 28) = 24 and
    // the gap 3. The group of 41 starts at 4, and the caption at 31. The glyph's room is kept even
    // if the row names none.
    const double glyphSize = canvas.number("size", std::min(24.0, box.height() - textHeight - 6));
    const double gap = text.isEmpty() ? 0 : std::round(glyphSize / 7);
    const double top = std::round(box.center().y() - (glyphSize + gap + textHeight) / 2);
    if (canvas.has("glyph"))
        canvas.drawGlyph(canvas.word("glyph"), {box.center().x(), top + glyphSize / 2}, glyphSize, canvas.ink());
    // The caption rests in a dimmer colour than the glyph, unless the row's `color` sets both.
    canvas.drawText(text, {box.left() + 1, top + glyphSize + gap, box.width() - 2, textHeight}, font,
                    canvas.ink(theme::kDimText.lighter(115)));
}

bool isActive(const CCanvas& canvas)
{
    // Hovered, pressed or checked.
    return canvas.state() != EState::Normal && canvas.state() != EState::Disabled;
}

void drawFace(const CCanvas& canvas)
{
    // The accent border of the checked state takes precedence over the row's `border`.
    const QColor border = canvas.state() == EState::Checked ? theme::kAccent : canvas.colour("border", Qt::transparent);
    canvas.drawBox(canvas.rect(), canvas.face(), border, canvas.number("radius", kRadius));
}

/// With `plate`, a bare control shows a face while it is hovered, pressed or checked.
void drawPlate(const CCanvas& canvas)
{
    if (canvas.has("plate") && isActive(canvas))
        canvas.drawBox(canvas.rect(), canvas.face(), Qt::transparent, canvas.number("radius", kRadius));
}

QRectF padded(const CCanvas& canvas)
{
    // The right side gets at most 2 pixels, so that left-aligned captions keep their room: the
    // default pad of 8 gives 8 on the left and 2 on the right.
    const double pad = canvas.number("pad", canvas.word("align") == "left" ? 8 : 2);
    return canvas.rect().adjusted(pad, 0, -std::min(pad, 2.0), 0);
}

double shortSide(const CCanvas& canvas)
{
    return std::min(canvas.rect().width(), canvas.rect().height());
}

void icon(const CCanvas& canvas)
{
    drawPlate(canvas);
    const double side = shortSide(canvas);
    // A glyph alone fills a control of up to 20 pixels and takes about four fifths of a larger
    // one. Rounding before doubling keeps the size even, so that half of it is whole: 32 gives 13
    // * 2 = 26. The row's `size` overrides this in drawInline.
    const double size = canvas.has("text") ? std::min(16.0, side) : (side <= 20 ? side : std::round(side * 0.4) * 2);
    drawInline(canvas, canvas.has("align") ? padded(canvas) : canvas.rect(), canvas.ink(), size);
}

void button(const CCanvas& canvas)
{
    QColor ink = canvas.ink();
    // A disabled primary button falls through to the plain face. In the other states the caption
    // takes the colour made for the accent face, and the row's `color` has no effect.
    if (canvas.has("primary") && canvas.state() != EState::Disabled) {
        const QColor face = canvas.state() == EState::Normal  ? theme::kAccent
                            : canvas.state() == EState::Hover ? theme::kAccentHover
                                                              : theme::kAccentPressed;
        canvas.drawBox(canvas.rect(), face, Qt::transparent, canvas.number("radius", kRadius));
        ink = theme::kOnAccent;
    } else {
        drawFace(canvas);
    }
    // About 60% of the short side, even and held between 10 and 28: a side of 32 gives 20, while
    // 60 would give 36 and is cut to 28.
    drawInline(canvas, padded(canvas), ink, std::clamp(std::round(shortSide(canvas) * 0.3) * 2, 10.0, 28.0));
}

void tool(const CCanvas& canvas)
{
    // Shows a face only with `plate` and while active, whereas a tile has one in every state.
    drawPlate(canvas);
    drawStacked(canvas);
}

void tile(const CCanvas& canvas)
{
    drawFace(canvas);
    drawStacked(canvas);
}

void tab(const CCanvas& canvas)
{
    const QRectF box = canvas.rect();
    // Pressed looks like checked, with the accent line at the bottom; hover only raises the
    // background. The row's `fill` counts in the Normal and Disabled states.
    const bool current = canvas.state() == EState::Checked || canvas.state() == EState::Pressed;
    canvas.painter().fillRect(box, isActive(canvas) ? theme::kRaised : canvas.colour("fill", Qt::transparent));
    if (current)
        canvas.painter().fillRect(QRectF(box.left(), box.bottom() - 2, box.width(), 2), theme::kAccent);
    if (canvas.has("stacked"))
        drawStacked(canvas);
    else
        drawInline(canvas, padded(canvas), canvas.ink(theme::kDimText), 16);
}

/// The head of a folding section: checked is unfolded. `fixed` leaves the arrow out.
void title(const CCanvas& canvas)
{
    const bool open = canvas.state() == EState::Checked || canvas.state() == EState::Pressed;
    // A transparent pixel above and below keeps titles apart when they are stacked.
    QRectF box = canvas.rect().adjusted(0, 1, 0, -1);
    const QColor face =
        canvas.state() == EState::Hover ? theme::kHover : canvas.colour("fill", theme::kRaised.darker(108));
    canvas.drawBox(box, face, Qt::transparent, canvas.number("radius", kRadius));

    const QColor ink = open ? theme::kBright : canvas.ink();
    // From here the left edge of `box` moves right past each part drawn, so the order of the
    // blocks is the order on screen. Measured from the control's edge, the caption starts at 22
    // after the arrow alone, at 30 after a glyph alone and at 44 after both.
    box.adjust(8, 0, -2, 0);
    if (!canvas.has("fixed")) {
        canvas.drawGlyph(open ? "expand_more" : "chevron_right", {box.left() + 4, box.center().y()}, 16,
                         canvas.ink(theme::kDimText));
        box.adjust(14, 0, 0, 0);
    }
    if (canvas.has("glyph")) {
        canvas.drawGlyph(canvas.word("glyph"), {box.left() + 8, box.center().y()}, 16, canvas.ink(theme::kDimText));
        box.adjust(22, 0, 0, 0);
    }
    canvas.drawText(canvas.word("text"), box, canvas.font(theme::kFontSize), ink, Qt::AlignLeft | Qt::AlignVCenter);
}

void text(const CCanvas& canvas)
{
    const QString align = canvas.word("align");
    // Any other word, or none, centres the text.
    const Qt::Alignment across = align == "left" ? Qt::AlignLeft : align == "right" ? Qt::AlignRight : Qt::AlignHCenter;
    const Qt::Alignment down = canvas.has("top") ? Qt::AlignTop : Qt::AlignVCenter;
    canvas.drawText(canvas.word("text"), canvas.rect(), canvas.font(theme::kFontSize, QFont::Normal), canvas.ink(),
                    int(across | down) | Qt::TextWordWrap);
}

/// A light glyph with a dark rim, which shows on any photograph.
void cursor(const CCanvas& canvas)
{
    // The 2 pixels taken off leave one on each side for the rim.
    const QPainterPath path =
        canvas.glyphPath(canvas.word("glyph"), canvas.rect().center(), canvas.number("size", shortSide(canvas) - 2));
    // The stroke goes first: it straddles the outline by a pixel each way, and the fill then
    // covers its inner half.
    canvas.painter().strokePath(path, QPen(QColor(0, 0, 0, 210), 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    canvas.painter().fillPath(path, canvas.ink(theme::kBright));
}

/// A glyph or a short text on a disc.
void badge(const CCanvas& canvas)
{
    const double side = shortSide(canvas);
    const QColor fill = canvas.state() == EState::Normal ? canvas.colour("fill", theme::kAccent) : canvas.face();
    // Half the short side as radius makes a disc of a square and a pill of a longer rectangle.
    canvas.drawBox(canvas.rect(), fill, canvas.colour("border", Qt::transparent), side / 2);
    // On the accent colour the resting ink changes to the one meant for it. The glyph takes about
    // 72% of the side: 20 gives 7 * 2 = 14.
    drawInline(canvas, canvas.rect(), canvas.ink(fill == theme::kAccent ? theme::kOnAccent : theme::kText),
               std::round(side * 0.36) * 2);
}

// Constructing these objects registers the kinds before main runs; a new painter function can be
// named in tables only once it has an entry here.
const CKind kKinds[]{{"icon", icon},   {"button", button}, {"tool", tool},     {"tile", tile},  {"tab", tab},
                     {"title", title}, {"text", text},     {"cursor", cursor}, {"badge", badge}};

} // namespace
} // namespace artwork
