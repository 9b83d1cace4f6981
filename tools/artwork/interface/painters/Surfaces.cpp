// The kinds without words: backgrounds and the parts of standard controls.

#include "../Canvas.h"

#include <QLinearGradient>

namespace artwork {
namespace {

/// The row's `colors`, evenly spaced from left to right or, with `vertical`, from top to bottom.
QBrush gradientOf(const CCanvas& canvas, const QRectF& box)
{
    QLinearGradient gradient(box.topLeft(), canvas.has("vertical") ? box.bottomLeft() : box.topRight());
    const QStringList names = canvas.word("colors").split(u',');
    // Three colours land at 0, 0.5 and 1. The max keeps a single colour from dividing by zero.
    for (qsizetype i = 0; i < names.size(); ++i)
        gradient.setColorAt(double(i) / double(std::max<qsizetype>(1, names.size() - 1)), colourNamed(names[i]));
    return gradient;
}

QRectF centred(const CCanvas& canvas, double width, double height)
{
    const QRectF box = canvas.rect();
    // Rounding the offset down keeps whole-sized shapes on whole pixels: 16 in 21 starts at 2, not
    // 2.5.
    return {box.left() + std::floor((box.width() - width) / 2), box.top() + std::floor((box.height() - height) / 2),
            width, height};
}

void fill(const CCanvas& canvas)
{
    canvas.painter().fillRect(canvas.rect(), canvas.colour("fill", theme::kPanel));
}

void gradient(const CCanvas& canvas)
{
    const double radius = canvas.number("radius", 0);
    // The painter's default pen would draw an outline around the shape.
    canvas.painter().setPen(Qt::NoPen);
    canvas.painter().setBrush(gradientOf(canvas, canvas.rect()));
    canvas.painter().drawRoundedRect(canvas.rect(), radius, radius);
}

void panel(const CCanvas& canvas)
{
    canvas.drawBox(canvas.rect(), canvas.colour("fill", theme::kPanel), canvas.colour("border", Qt::transparent),
                   canvas.number("radius", 4));
}

/// The background of a frameless window; its outline becomes the window's mask.
void dialog(const CCanvas& canvas)
{
    canvas.drawBox(canvas.rect(), canvas.colour("fill", theme::kPanel), theme::kOutline, canvas.number("radius", 6));
}

void field(const CCanvas& canvas)
{
    // The state shows only in the border: accent when pressed or checked, a theme outline on
    // hover. The inside keeps the row's `fill` throughout.
    const bool active = canvas.state() == EState::Pressed || canvas.state() == EState::Checked;
    const QColor resting = canvas.state() == EState::Hover ? theme::kOutline : theme::kRaised;
    canvas.drawBox(canvas.rect(), canvas.colour("fill", theme::kWell), active ? theme::kAccent : resting,
                   canvas.number("radius", 3));
}

void groove(const CCanvas& canvas)
{
    const double thickness = canvas.number("thickness", 4);
    // The track spans the rectangle lengthwise and is centred across it. `vertical` also turns the
    // gradient, which is measured along the track itself.
    const QRectF track = canvas.has("vertical") ? centred(canvas, thickness, canvas.rect().height())
                                                : centred(canvas, canvas.rect().width(), thickness);
    if (canvas.state() == EState::Disabled)
        canvas.painter().setOpacity(0.4);
    canvas.painter().setPen(Qt::NoPen);
    canvas.painter().setBrush(canvas.has("colors") ? gradientOf(canvas, track)
                                                   : canvas.colour("fill", theme::kOutline));
    canvas.painter().drawRoundedRect(track, thickness / 2, thickness / 2);
}

void handle(const CCanvas& canvas)
{
    const double size = canvas.number("size", std::min(canvas.rect().width(), canvas.rect().height()));
    // The disc is filled with the ink, so hover, pressed and disabled show in its whole face.
    canvas.drawBox(centred(canvas, size, size), canvas.ink(), theme::kLine, size / 2);
}

/// A check box or a radio button; `on` marks it in any state.
void drawIndicator(const CCanvas& canvas, bool round)
{
    // The mark is never larger than the rectangle, and 16 unless the row's `size` says otherwise.
    const double size = std::min({canvas.rect().width(), canvas.rect().height(), canvas.number("size", 16)});
    const QRectF box = centred(canvas, size, size);
    const double radius = round ? size / 2 : size / 5;
    const bool disabled = canvas.state() == EState::Disabled;
    // A picture has a single state, so a disabled box that is also ticked needs `on`; it passes
    // this test and gets the grey face below.
    if (canvas.state() != EState::Checked && !canvas.has("on")) {
        canvas.drawBox(box, theme::kWell, disabled ? theme::kRaised : canvas.ink(theme::kDisabledText), radius);
        return;
    }
    canvas.drawBox(box, disabled ? theme::kDisabledText : theme::kAccent, Qt::transparent, radius);
    // The dot of a radio button is half as large as its ring, 8 in 16, while the tick takes the
    // full size.
    canvas.drawGlyph(round ? "circle" : "check", box.center(), round ? size / 2 : size, theme::kOnAccent);
}

void check(const CCanvas& canvas)
{
    drawIndicator(canvas, false);
}

void radio(const CCanvas& canvas)
{
    drawIndicator(canvas, true);
}

/// An outline of the proportions `ratio` (width over height), as large as the rectangle allows.
void frame(const CCanvas& canvas)
{
    // The ratio must be above zero, as the height is the width divided by it. In a rectangle of
    // 60x40 a ratio of 1 gives 40x40 and a ratio of 3 gives 60x20.
    const double ratio = canvas.number("ratio", canvas.rect().width() / canvas.rect().height());
    const double width = std::round(std::min(canvas.rect().width(), canvas.rect().height() * ratio));
    const QRectF box = centred(canvas, width, std::round(width / ratio));
    const double radius = canvas.number("radius", 2);
    const double pen = canvas.number("thickness", 1);
    canvas.painter().setPen(QPen(canvas.ink(), pen, canvas.has("dashed") ? Qt::DotLine : Qt::SolidLine));
    canvas.painter().setBrush(canvas.colour("fill", Qt::transparent));
    // Half the pen's width of inset keeps the whole line inside the box.
    canvas.painter().drawRoundedRect(box.adjusted(pen / 2, pen / 2, -pen / 2, -pen / 2), radius, radius);
}

/// Step `step` of the twelve of a turning wheel.
void spinner(const CCanvas& canvas)
{
    constexpr int kSpokes = 12;
    const double radius = std::min(canvas.rect().width(), canvas.rect().height()) / 2;
    QPainter& painter = canvas.painter();
    painter.translate(canvas.rect().center());
    // Each step turns the wheel clockwise by 30 degrees, so step 3 puts the brightest spoke at
    // three o'clock.
    painter.rotate(canvas.number("step", 0) * 360 / kSpokes);
    for (int spoke = 0; spoke < kSpokes; ++spoke) {
        QColor colour = canvas.colour("color", theme::kAccent);
        // Opacity falls evenly from 1 at the first spoke to 0.15 at the last, replacing any alpha
        // of the colour itself.
        colour.setAlphaF(1.0F - 0.85F * float(spoke) / (kSpokes - 1));
        painter.setPen(QPen(colour, radius / 6, Qt::SolidLine, Qt::RoundCap));
        // The round cap adds a twelfth of the radius, so a spoke ends at about 0.96 of it and
        // stays inside the rectangle.
        painter.drawLine(QPointF(0, -radius * 0.5), QPointF(0, -radius * 0.88));
        // Later, fainter spokes follow anticlockwise and so trail behind the turning wheel.
        painter.rotate(-360.0 / kSpokes);
    }
}

// Tables find these painters by the quoted names; changing one breaks the rows that use it, and
// render then reports an unknown kind.
const CKind kKinds[]{{"fill", fill},   {"gradient", gradient}, {"panel", panel},    {"dialog", dialog},
                     {"field", field}, {"groove", groove},     {"handle", handle},  {"check", check},
                     {"radio", radio}, {"frame", frame},       {"spinner", spinner}};

} // namespace
} // namespace artwork
