// Frames of one picture, which is stretched over the photo.

#include "Pictures.h"
#include "Shapes.h"

#include <QLinearGradient>

#include <array>

namespace textures {

namespace {

/// The effects page's own are the larger.
constexpr QSize kFine(2100, 1500);
constexpr QSize kPlain(1260, 900);
// Sheets are measured in their height, so x runs to 2100 / 1500 = 1260 / 900 = 1.4 and y to 1.
// Both sizes share the coordinates below.
constexpr float kWidth = 1.4f;
// The soft border of a sharp shape: 1.8 pixels on the fine sheet and about one on the plain sheet.
constexpr float kCrisp = 0.0012f;
constexpr SColour kClear = kBlack.withAlpha(0);

/// Leaves the middle of the sheet clear without asking `shader`, which may be slow.
Shader border(float reach, const Shader& shader)
{
    // `reach` has to lie beyond the last place where the shader still draws, or its picture ends
    // in a hard line. The copies of both arguments let the result outlive this call.
    return [=](const SPlace& p) { return p.edge() < reach ? shader(p) : kClear; };
}

/// Streaks that run along the nearest side.
float brushMarks(const SPlace& p, int seed)
{
    const bool isLevel = std::min(p.y, 1 - p.y) < std::min(p.x, p.width - p.x);
    // Features are 1/4 long and 1/110 wide, which makes the streaks. The upright sides use another
    // seed, so they do not repeat the level ones.
    return isLevel ? clouds(p.x * 4, p.y * 110, 3, seed) : clouds(p.y * 4, p.x * 110, 3, seed + 1);
}

/// Calls `draw` at `count` places near the sides.
void scatterAround(CSheet& sheet, int count, float deepest, int seed, const std::function<void(QPointF, CDice&)>& draw)
{
    CDice dice(seed);
    for (int index = 0; index < count; ++index) {
        // Each place keeps to its own share of the way round, so the places are spread evenly
        // without looking regular.
        const float along = (float(index) + dice(0.1f, 0.9f)) / float(count);
        // `draw` throws the same dice, so one throw more or less in it moves every later place
        // too.
        draw(aroundSheet(sheet, along, dice(0.012f, deepest)), dice);
    }
}

QImage dream(QSize pixels, const SColour& first, const SColour& second)
{
    CSheet sheet(pixels, border(0.2f, [&](const SPlace& p) {
                     const SColour tint = mix(first, second, 0.5f + 0.8f * p.noise(1.6f, 1));
                     const float depth = p.roundedEdge(0.2f) + 0.03f * p.clouds(8, 3, 2);
                     // The tint turns white by a depth of 0.09 while the whole fades from 0.025 to
                     // 0.115, so the inner rim is a white haze rather than a coloured one.
                     return mix(tint, kWhite, ramp(0, 0.09f, depth)).withAlpha(ramp(0.115f, 0.025f, depth));
                 }));
    scatterAround(sheet, 60, 0.09f, 3,
                  [&](QPointF at, CDice& dice) { sheet.spot(at, dice(0.008f, 0.03f), kWhite.withAlpha(0.55f), 0.8f); });
    scatterAround(sheet, 44, 0.075f, 4, [&](QPointF at, CDice& dice) {
        // Thrown once and kept, since the glow, the outline and the star are all sized from it.
        const float radius = dice(0.007f, 0.019f);
        const QPainterPath shape = star(at, radius, 5, 0.48f, dice(0, 1));
        sheet.spot(at, 2 * radius, kWhite.withAlpha(0.7f));
        sheet.stroke(shape, rgb(0xffdf7e), radius * 0.25f);
        sheet.fill(shape, rgb(0xffe99c));
    });
    return sheet.image();
}

QImage romantic()
{
    CSheet sheet(kFine, border(0.2f, [](const SPlace& p) {
                     const float depth = p.roundedEdge(0.12f);
                     return mix(rgb(0xb81e50), rgb(0xffb4c8), depth * 13 + 0.25f * p.noise(4, 5))
                         .withAlpha(ramp(0.1f, 0.015f, depth));
                 }));
    sheet.stroke(box({0.035, 0.035, kWidth - 0.07, 0.93}, 0.06f), rgb(0xfff0f4, 0.85f), 0.0025f);
    const auto drawHeart = [&](QPointF at, float radius, CDice& dice) {
        const QPainterPath shape = heart(at, radius, dice(-0.5f, 0.5f));
        const SColour colour = rgb(dice.pick(std::array{0xe8285c, 0xff7fa2, 0xffd4e0}));
        // The gradient runs across the heart from its top left, mixed with white, to its bottom
        // right, slightly darkened.
        QLinearGradient light(at - QPointF(radius, radius), at + QPointF(radius, radius));
        light.setColorAt(0, mix(colour, kWhite, 0.4f).ink());
        light.setColorAt(1, (colour * 0.88f).ink());
        sheet.fill(shape.translated(0.002, 0.003), rgb(0x500820, 0.3f));
        sheet.fill(shape, light);
    };
    scatterAround(sheet, 50, 0.06f, 6, [&](QPointF at, CDice& dice) { drawHeart(at, dice(0.008f, 0.02f), dice); });
    CDice dice(7);
    for (const auto& [at, radius] :
         {std::pair(QPointF(0.07, 0.08), 0.05f), {{0.15, 0.05}, 0.03f}, {{0.05, 0.165}, 0.026f}}) {
        drawHeart(at, radius, dice);
        // The group is turned half round the middle of the sheet: (0.07, 0.08) lands at (1.33,
        // 0.92). The dice go on, so tilts and colours differ from the first group.
        drawHeart(QPointF(kWidth, 1) - at, radius, dice);
    }
    return sheet.image();
}

SColour inkedEdge(const SPlace& p)
{
    // Eight rough octaves fray the border and the brush marks pull it into streaks. The ramp below
    // is only 0.004 wide, so the result reads as ink and not as haze.
    const float depth = p.roundedEdge(0.05f) + 0.009f * p.clouds(9, 5, 8, 0.6f) + 0.011f * brushMarks(p, 9);
    return grey(0.03f).withAlpha(ramp(0.042f, 0.038f, depth));
}

SColour keyline(const SPlace& p)
{
    return mix(grey(0.03f), kWhite, line(p.edge() - 0.04f, 0.001f, kCrisp)).withAlpha(line(p.edge(), 0.05f, kCrisp));
}

QImage viewfinder()
{
    CSheet sheet(kFine, [](const SPlace& p) { return kBlack.withAlpha(0.42f * ramp(0.17f, 0, p.roundedEdge(0.2f))); });
    const auto mark = [&](const QPainterPath& shape) {
        // The wider dark stroke goes underneath, so that the white mark still shows on a bright
        // photo.
        sheet.stroke(shape, kBlack.withAlpha(0.25f), 0.008f);
        sheet.stroke(shape, kWhite, 0.0045f);
    };
    for (const double across : {-1, 1}) {
        for (const double down : {-1, 1}) {
            // Measures from the middle of the sheet, and the two signs mirror it into the four
            // quarters: (0.65, 0.33) becomes (0.05, 0.17) at the top left.
            const auto at = [&](double x, double y) { return QPointF(kWidth / 2 + across * x, 0.5 + down * y); };
            mark(polyline({at(0.65, 0.33), at(0.65, 0.45), at(0.53, 0.45)}));
            mark(polyline({at(0.1, 0.045), at(0.1, 0.07), at(0.075, 0.07)}));
        }
    }
    sheet.fill(disc({0.105, 0.108}, 0.018f), rgb(0xf22c2c));
    sheet.fill(lettering("REC", {0.135, 0.126}, 0.05f), kWhite);
    sheet.fill(lettering("00:12:36", {0.085, 0.915}, 0.042f), kWhite);
    sheet.fill(lettering("HD", {1.255, 0.915}, 0.042f), kWhite);
    // The battery: the outline ends at 1.302, its tip starts at 1.304, and the last of the three
    // bars ends at 1.292, inside the outline.
    mark(box({1.21, 0.088, 0.092, 0.042}, 0.005f));
    sheet.fill(box({1.304, 0.1, 0.009, 0.018}), kWhite);
    for (int bar = 0; bar < 3; ++bar)
        sheet.fill(box({1.219 + 0.026 * bar, 0.096, 0.021, 0.026}), kWhite);
    return sheet.image();
}

QImage player()
{
    CSheet sheet(kPlain, [](const SPlace& p) {
        return grey(0.05f).withAlpha(p.edge() < 0.012f ? 1 : 0.85f * ramp(0.8f, 0.97f, p.y));
    });
    sheet.fill(polyline({{0.05, 0.905}, {0.05, 0.955}, {0.09, 0.93}}), kWhite);
    sheet.stroke(polyline({{0.13, 0.93}, {1.2, 0.93}}), grey(0.55f), 0.007f);
    // The played part ends at 0.52, where the knob is centred, so the two have to move together.
    sheet.stroke(polyline({{0.13, 0.93}, {0.52, 0.93}}), rgb(0x3c9cf0), 0.007f);
    sheet.fill(disc({0.52, 0.93}, 0.013f), kWhite);
    sheet.fill(lettering("01:24", {1.24, 0.943}, 0.036f), kWhite);
    return sheet.image();
}

/// The bulging glass of a picture tube, and around it `casing(distance from the glass)`.
SColour tube(const SPlace& p, const QRectF& screen, const std::function<SColour(float)>& casing)
{
    const float x = (p.x - float(screen.center().x())) / float(screen.width() / 2);
    const float y = (p.y - float(screen.center().y())) / float(screen.height() / 2);
    const auto eighth = [](float value) { return value * value * value * value * value * value * value * value; };
    // Three square roots make the eighth root, so the glass is a rectangle with bulging sides and
    // round corners. The distance is negative inside and 0 on the rim. At a corner of `screen` the
    // root is about 1.09, so that corner already lies in the casing.
    const float outside = (std::sqrt(std::sqrt(std::sqrt(eighth(x) + eighth(y)))) - 1) * float(screen.height() / 2);
    // The sine draws about 119 scan lines. It takes at most 0.06 from 0.07, so the opacity stays
    // above 0, and the last term darkens the glass towards its rim.
    const SColour glass = rgb(0x04100c, 0.07f + 0.06f * std::sin(p.y * 750) + 0.6f * ramp(-0.1f, 0.01f, outside));
    // The glass is also laid under the soft start of the casing, so no clear line shows between
    // them.
    return outside < 0 ? glass : over(casing(outside).withAlpha(ramp(0, kCrisp, outside)), glass);
}

QImage oldTelevision()
{
    CSheet sheet(kFine, [](const SPlace& p) {
        return tube(p, {0.06, 0.06, 1.13, 0.88}, [&](float distance) {
            const SColour wood = mix(rgb(0x4a2612), rgb(0x8c5428), 0.5f + 0.55f * clouds(p.x * 2.5f, p.y * 70, 3, 10));
            // Going outwards from the glass there is a dark rim up to about 0.017, a pale surround
            // up to about 0.028, and then the wood.
            const SColour surround =
                mix(grey(0.06f + 5 * distance), rgb(0xd6cdb4) * (1.05f - 0.25f * p.y), ramp(0.016f, 0.018f, distance));
            return mix(surround, wood * (0.55f + 0.45f * ramp(0, 0.012f, p.edge())), ramp(0.027f, 0.029f, distance));
        });
    });
    sheet.fill(box({1.24, 0.06, 0.125, 0.88}, 0.014f), rgb(0xd0c6aa));
    sheet.stroke(box({1.24, 0.06, 0.125, 0.88}, 0.014f), rgb(0x2c180c), 0.004f);
    for (const auto& [centre, angle] : {std::pair(QPointF(1.3025, 0.16), -0.9f), {{1.3025, 0.31}, 0.5f}}) {
        // A star with an inner radius of 0 is a ring of ticks. The knob, drawn next, covers all
        // but their outer 0.01.
        sheet.stroke(star(centre, 0.053f, 12, 0), rgb(0x40362a), 0.0025f);
        drawBead(sheet, centre, 0.043f, grey(0.2f));
        // Starts 0.034 behind the centre and is 0.068 long, so the pointer lies across the middle
        // of the knob at any angle.
        sheet.stroke(arc(centre - towards(angle, 0.034f), angle, 0.068f, 0), grey(0.82f), 0.011f);
    }
    drawBead(sheet, {1.3025, 0.42}, 0.011f, rgb(0xe83820));
    for (int slot = 0; slot < 16; ++slot)
        sheet.stroke(arc({1.262, 0.49 + 0.027 * slot}, 0, 0.081f, 0), rgb(0x33291e), 0.011f);
    return sheet.image();
}

SColour blackTelevision(const SPlace& p)
{
    return tube(p, {0.04, 0.04, 1.32, 0.92},
                [](float distance) { return grey(0.06f + 0.14f * glow(distance - 0.014f, 0.007f)); });
}

/// A cinema screen between red curtains, above the backs of the seats.
SColour cinema(const SPlace& p)
{
    const auto velvet = [](float folds, float light) {
        // The second sine is not a multiple of the first, which keeps the folds from looking
        // regular.
        return rgb(0xa8141f) * (light * (0.72f + 0.26f * std::sin(folds) + 0.1f * std::sin(2.3f * folds)));
    };
    const auto drape = [](const SColour& cloth, float beyond) {
        // `beyond` is the distance past the border of the cloth, negative on it. The shadow
        // reaches 0.04 past the border.
        return over(cloth.withAlpha(ramp(kCrisp, 0, beyond)), kBlack.withAlpha(0.55f * ramp(0.04f, -0.01f, beyond)));
    };
    const float side = std::min(p.x, p.width - p.x);
    // The curtain narrows from 0.145 at the top to 0.055 at the tie and widens again below it.
    // Both formulas give 0.055 at 0.66, so the hem has no step. With its shadow it reaches 0.185,
    // just within the 0.19 that overlays() gives to border().
    const float hem =
        p.y < 0.66f ? 0.055f + 0.09f * std::cos(p.y / 0.66f * kPi / 2) : 0.055f + 0.05f * std::sqrt(p.y - 0.66f);
    const SColour tie = rgb(0xd9a62e, line(p.y - 0.66f + 0.15f * (side - 0.055f), 0.007f, kCrisp));
    // The folds are counted as a share of the hem, so they gather where the curtain narrows.
    const SColour curtain = drape(over(tie, velvet(side / hem * 26, 1.05f - 0.35f * p.y)), side - hem);

    const float swag = 0.05f + 0.035f * std::abs(std::sin(p.x / p.width * 7 * kPi));
    const SColour valance =
        drape(mix(velvet(p.y / swag * 17, 1), rgb(0xd9a62e), line(p.y - swag, 0.005f, kCrisp)), p.y - swag);

    const float seat = repeated(p.x - 0.05f, 0.1f) / 0.05f;
    // `seat` runs from -1 to 1 across each of the 14 seats. The sixth power keeps the top of a
    // back almost flat at 0.94 and drops it to 0.98 at the gaps.
    const float back = 0.94f + 0.04f * seat * seat * seat * seat * seat * seat;
    const SColour seats =
        (rgb(0x140608) + rgb(0x50141a) * glow(p.y - back, 0.006f)).withAlpha(ramp(back - kCrisp, back, p.y));
    return over(seats, over(valance, curtain));
}

QImage daisies()
{
    CSheet sheet(kPlain, [](const SPlace& p) { return rgb(0x8cc060, ramp(0.06f, 0.02f, p.edge())); });
    scatterAround(sheet, 150, 0.04f, 11,
                  [&](QPointF at, CDice& dice) { drawLeaf(sheet, at, dice(0, 2 * kPi), 0.055f, rgb(0x4c9440)); });
    scatterAround(sheet, 56, 0.055f, 12, [&](QPointF at, CDice& dice) {
        drawFlower(sheet, at, dice(0.025f, 0.048f), 14, kWhite, float(at.x()) * 9);
    });
    return sheet.image();
}

QImage flowerBasket()
{
    CSheet sheet(kPlain, border(0.06f, [](const SPlace& p) {
                     const float x = repeated(p.x, 0.025f) / 0.025f;
                     const float y = repeated(p.y, 0.025f) / 0.025f;
                     // Level and upright canes alternate like the squares of a chessboard, in
                     // cells of 0.025.
                     const bool isLevel = int(p.x / 0.025f + 0.5f) % 2 == int(p.y / 0.025f + 0.5f) % 2;
                     // The cosine rounds the cane across its width, and the second factor darkens
                     // both ends, where it seems to pass under its neighbours.
                     const float cane = std::cos((isLevel ? y : x) * 2.7f) * (1 - 0.9f * (isLevel ? x * x : y * y));
                     return (rgb(0xd0a05c) * (0.35f + 0.7f * cane)).withAlpha(line(p.edge(), 0.0375f, kCrisp));
                 }));
    CDice dice(13);
    for (int index = 0; index < 170; ++index) {
        const float x = dice(0, kWidth);
        // The flowers are piled up to 0.05 deep in the middle and 0.05 + 0.3 * 0.49 = 0.197 at the
        // sides.
        const QPointF at(x, 1 - dice(0.01f, 0.05f + 0.3f * (x - 0.7f) * (x - 0.7f)));
        const SColour colour = rgb(dice.pick(std::array{0xf0608c, 0xffd24a, 0xa888f0, 0xfff4f0}));
        // The 110 leaves come first, so the 60 flowers lie on top of them.
        if (index < 110)
            drawLeaf(sheet, at, dice(-kPi, 0), 0.07f, rgb(0x3f8a3a));
        else
            drawFlower(sheet, at, dice(0.022f, 0.045f), 6, colour, x * 9);
    }
    return sheet.image();
}

QImage pureHeart()
{
    CSheet sheet(kPlain, kClear);
    // Qt applies the last step first: the heart is widened around the origin and only then moved
    // to the middle.
    const QPainterPath window = QTransform().translate(0.7, 0.5).scale(1.3, 1).map(heart({0, -0.01}, 0.5f));
    QPainterPath mat = box({0, 0, kWidth, 1});
    // A second outline inside the first is left open by the path's default odd-even fill, so the
    // photo shows through the heart.
    mat.addPath(window);
    sheet.fill(mat, rgb(0xfff6f8, 0.94f));
    sheet.stroke(window, rgb(0xf6a8c0), 0.012f);
    sheet.stroke(window, kWhite, 0.003f);
    return sheet.image();
}

QImage parrot()
{
    constexpr std::array kPlumage{0x1c64d0, 0x28a848, 0xffc81e, 0xe42820};
    CSheet sheet(kPlain, [](const SPlace& p) { return rgb(0x14683c, line(p.edge(), 0.02f, kCrisp)); });
    for (const auto& [root, start] : {std::pair(QPointF(0, 0), 0.0f), {{kWidth, 1}, kPi}}) {
        // Each layer is 0.085 shorter than the one before and is painted over it, so the tips stay
        // visible as bands of colour.
        for (int layer = 0; layer < 4; ++layer) {
            for (int feather = 0; feather <= 10; ++feather) {
                const float turn = kPi / 2 * float(feather) / 10;
                // Feathers at 45 degrees are cut by 42 percent, the longest from 0.42 to about
                // 0.24, so the fan hugs the two sides and leaves the photo free.
                const float reach = (0.42f - 0.085f * float(layer)) * (1 - 0.42f * std::sin(2 * turn));
                sheet.fill(leaf(root, start + turn, reach, 0.14f), rgb(kPlumage[layer]) * (feather % 2 ? 0.85f : 1));
                sheet.stroke(arc(root, start + turn, reach * 0.93f, 0), kBlack.withAlpha(0.25f), 0.0015f);
            }
        }
    }
    return sheet.image();
}

QImage flowerTotem()
{
    const SColour gold = rgb(0xe2c078);
    CSheet sheet(kPlain, [&](const SPlace& p) {
        return mix(rgb(0x54141c), gold, line(p.edge() - 0.066f, 0.001f, kCrisp))
            .withAlpha(line(p.edge(), 0.072f, kCrisp));
    });
    for (int row = 0; row < 15; ++row) {
        // The first and last rows visit all 21 columns. The others jump by 20, from column 0
        // straight to column 20, so the flowers form a frame.
        for (int column = 0; column < 21; column += row % 14 == 0 ? 1 : 20) {
            const QPointF centre((column + 0.5) / 15, (row + 0.5) / 15);
            const int petals = (row + column) % 2 ? 4 : 8;
            for (int petal = 0; petal < petals; ++petal)
                sheet.fill(leaf(centre, 2 * kPi * float(petal) / float(petals), 0.027f, 0.26f), gold);
        }
    }
    return sheet.image();
}

QImage oldMovie()
{
    CSheet sheet(kPlain, [](const SPlace& p) {
        // Takes the stronger of the frame and the darkening towards the corners, so the two do not
        // add up where they overlap.
        return rgb(0x0c0804,
                   std::max(ramp(0.045f, 0.028f, p.roundedEdge(0.12f)), 0.55f * ramp(0.5f, 1.1f, p.radius())));
    });
    drawScratches(sheet, {26, rgb(0xfff4dc, 0.6f), 1.2f, 0.0014f, kPi / 2, 0.005f, 0.001f}, 14);
    drawScratches(sheet, {40, kBlack, 0.04f, 0.0016f, 0, kPi, 0.4f}, 15);
    drawDust(sheet, 160, kBlack, 0.0035f, 16);
    return sheet.image();
}

QImage childhood()
{
    constexpr std::array kCrayons{0xf05050, 0xffb030, 0x58c060, 0x40a8f0, 0xb078e8};
    CSheet sheet(kPlain,
                 [](const SPlace& p) { return rgb(0xfff8dc, ramp(0.04f + kCrisp, 0.04f, p.roundedEdge(0.07f))); });
    int colour = 0;
    scatterAround(sheet, 70, 0.028f, 17, [&](QPointF at, CDice& dice) {
        ++colour;
        // Shapes alternate by 2 and colours by 5, so both shapes come in all five colours.
        sheet.fill(colour % 2 ? disc(at, 0.008f) : star(at, 0.015f, 5, 0.5f, dice(0, 1)), rgb(kCrayons[colour % 5]));
    });
    const auto string = [](float t) { return QPointF(kWidth * t, 0.02 + 0.06 * std::abs(std::sin(2 * kPi * t))); };
    for (int flag = 0; flag < 18; ++flag) {
        // Both upper corners of a flag are taken from the string itself, so the flags follow it
        // through its two sags.
        const QPointF left = string((float(flag) + 0.1f) / 18);
        const QPointF right = string((float(flag) + 0.9f) / 18);
        sheet.fill(polyline({left, right, (left + right) / 2 + QPointF(0, 0.075)}), rgb(kCrayons[flag % 5]));
    }
    sheet.stroke(curve(string), rgb(0x70584c), 0.003f);
    return sheet.image();
}

/// Black film around the photo, with bands of this depth above and below.
CSheet negative(float bands)
{
    return {kPlain, [=](const SPlace& p) {
                // Scales the opening for the photo to a height of 1, so that roundedEdge() can
                // measure it like a sheet. Bands of 0.065 leave 0.87: y = 0.065 becomes 0 and y =
                // 0.935 becomes 1. Both axes share the scale, which keeps the corners round.
                const SPlace gate{p.x / (1 - 2 * bands) - 0.025f, (p.y - bands) / (1 - 2 * bands),
                                  kWidth / (1 - 2 * bands) - 0.05f};
                return rgb(0x100c0a, ramp(kCrisp, 0, gate.roundedEdge(0.02f)));
            }};
}

QImage cartridgeFilm()
{
    CSheet sheet = negative(0.065f);
    for (const double x : {0.06, 1.3})
        sheet.fill(box({x, 0.015, 0.04, 0.033}, 0.007f), rgb(0xf4efe2));
    sheet.fill(lettering("APS  200     H     17", {0.08, 0.98}, 0.032f), rgb(0xf0a030));
    // The bars stand 0.012 apart, and speck() picks a wide or a narrow one, the same in each
    // build.
    for (int bar = 0; bar < 40; ++bar)
        sheet.fill(box({0.85 + 0.012 * bar, 0.955, speck(bar, 0, 18) > 0.5f ? 0.008 : 0.003, 0.027}), rgb(0xf0a030));
    return sheet.image();
}

QImage filmStrip()
{
    CSheet sheet = negative(0.11f);
    for (int hole = 0; hole < 32; ++hole)
        sheet.fill(box({0.026 + 0.0875 * (hole / 2), hole % 2 ? 0.042 : 0.908, 0.036, 0.05}, 0.008f), rgb(0xf4efe2));
    sheet.fill(lettering("COLOUR  400", {0.2, 0.031}, 0.027f), rgb(0xf0a030));
    sheet.fill(lettering("24", {0.68, 0.99}, 0.027f), rgb(0xf0a030));
    return sheet.image();
}

QImage freedom()
{
    CSheet sheet(kPlain, border(0.2f, [](const SPlace& p) {
                     const float depth = p.roundedEdge(0.15f) + 0.04f * p.clouds(5, 4, 19);
                     return mix(rgb(0x74b8ec), kWhite, depth * 18).withAlpha(ramp(0.085f, 0.03f, depth));
                 }));
    CDice dice(20);
    for (int bird = 0; bird < 9; ++bird) {
        // The flock climbs to the right: from bird to bird x grows by 0.045 and y falls by 0.016,
        // with some scatter.
        const QPointF body{0.92f + 0.045f * float(bird), 0.24f - 0.016f * float(bird) + dice(-0.05f, 0.05f)};
        const float wing = dice(0.018f, 0.036f);
        sheet.stroke(arc(body, -0.45f, wing, -0.2f), rgb(0x1c2c40), 0.004f);
        sheet.stroke(arc(body, kPi + 0.3f, wing, 0.2f), rgb(0x1c2c40), 0.004f);
    }
    return sheet.image();
}

QImage splashes()
{
    CSheet sheet(kPlain, border(0.1f, [](const SPlace& p) {
                     return grey(0.04f).withAlpha(ramp(0.022f, 0.02f, p.edge() + 0.025f * p.clouds(16, 3, 21)));
                 }));
    scatterAround(sheet, 34, 0.04f, 22, [&](QPointF at, CDice& dice) {
        const float size = dice(0.008f, 0.03f);
        sheet.fill(disc(at, size), grey(0.04f));
        for (int drop = 0; drop < 30; ++drop) {
            const float distance = dice(0.8f, 3.2f);
            // A drop shrinks with the square of its distance: at 0.8 its radius is about 0.47 of
            // the blot's, at 3.2 only about 0.03.
            sheet.fill(disc(at + towards(dice(0, 2 * kPi), size * distance), size * 0.3f / (distance * distance)),
                       grey(0.04f));
        }
    });
    return sheet.image();
}

SColour whitewash(const SPlace& p)
{
    return grey(0.98f).withAlpha(ramp(0.07f, 0.04f, p.edge() + 0.04f * brushMarks(p, 23) + 0.015f * p.noise(5, 23)));
}

SColour blackGrain(const SPlace& p)
{
    // The fine noise moves the border by more than the width of the ramp, which breaks it into
    // grains; the coarse noise makes it wander.
    return grey(0.03f).withAlpha(
        ramp(0.058f, 0.046f, p.roundedEdge(0.1f) + 0.05f * p.noise(260, 24) + 0.012f * p.noise(9, 24)));
}

QImage silhouette()
{
    const SColour dark = grey(0.03f);
    CSheet sheet(kPlain,
                 [&](const SPlace& p) { return dark.withAlpha(p.y > 0.96f ? 1 : line(p.edge(), 0.012f, kCrisp)); });
    CDice dice(25);
    for (int blade = 0; blade < 520; ++blade) {
        const float x = dice(0, kWidth);
        // Grass grows up to 0.11 high in the middle and up to 0.11 + 0.36 * 0.49 = 0.286 at the
        // sides, which leaves the photo free.
        const float height = dice(0.04f, 0.11f + 0.36f * (x - 0.7f) * (x - 0.7f));
        const float lean = dice(-0.35f, 0.35f) - kPi / 2;
        // The last argument is relative to the length, so dividing by the height keeps long and
        // short blades equally thin.
        sheet.fill(leaf({x, 1}, lean, height, 0.004f / height), dark);
        // One blade in 26 also carries a flower, 20 in all, on a stem 1.3 times as high as the
        // blade.
        if (blade % 26 == 0) {
            const QPointF head = QPointF(x, 1) + towards(lean, height * 1.3f);
            sheet.stroke(arc({x, 1}, lean, height * 1.3f, 0.04f), dark, 0.0025f);
            sheet.fill(star(head, 0.02f, 14, 0.35f), dark);
        }
    }
    return sheet.image();
}

} // namespace

Pictures overlays()
{
    return {
        {"F7.png", [] { return dream(kFine, rgb(0xffb4d8), rgb(0xb8b0ff)); }},
        {"F8.png", romantic},
        shaded("F15.png", kFine, border(0.09f, inkedEdge)),
        {"F21.png", viewfinder},
        {"F22.png", oldTelevision},
        shaded("F23.png", kFine, border(0.19f, cinema)),
        {"F24.png", daisies},
        {"F25.png", flowerBasket},
        {"F26.png", pureHeart},
        {"F27.png", parrot},
        shaded("F28.png", kPlain, [](auto& p) { return kWhite.withAlpha(line(p.edge(), 0.04f, kCrisp)); }),
        {"F29.png", flowerTotem},
        {"F30.png", oldMovie},
        {"F31.png", childhood},
        shaded("F32.png", kPlain, keyline),
        {"F33.png", [] { return dream(kPlain, rgb(0xa8ecd8), rgb(0xffe0a8)); }},
        shaded("F34.png", kPlain, blackTelevision),
        {"F35.png", cartridgeFilm},
        {"F36.png", freedom},
        {"F37.png", filmStrip},
        {"F38.png", player},
        {"F39.png", splashes},
        shaded("F40.png", kPlain, border(0.13f, whitewash)),
        shaded("F41.png", kPlain, border(0.14f, blackGrain)),
        {"F42.png", silhouette},
    };
}

} // namespace textures
