// A moulding is one strip that repeats along every side. Its corners are mitred from that strip, as a framer would.

#include "Pictures.h"
#include "Shapes.h"

#include <QPainter>

#include <array>

namespace textures {

namespace {

/// The strip is this many times as long as it is wide. A side holds a whole number of strips, the nearest one. With
/// this length no side of a photo in a usual proportion needs about a half more, which would be rounded up at one size
/// of the photo and down at another. An even length lets a pattern repeat on every second unit.
constexpr int kLength = 6;
// A unit is the width of the strip, so a strip is 960 by 160 pixels and a corner 160 by 160.
constexpr int kPixels = 160;
// The soft border of a shape, in units: 0.012 * 160 is just under two pixels.
constexpr float kSoft = 0.012f;

/// A point of the strip. `across` runs from 0 at the outside to 1 at the photo.
struct SStrip
{
    float along;
    float across;
    /// 1 on the sides whose outward slopes face the light, -1 on the others.
    float facing;

    /// With this many features to the unit, along and across.
    float clouds(int lengthwise, float crosswise, int octaves, int seed) const
    {
        // `lengthwise` is an int so that the period is a whole number of lattice steps and the two
        // ends of the strip meet: 3 features to the unit give a period of 18. With `crosswise` 0
        // the result depends on `along` alone, which the wavy borders below use.
        return textures::clouds(along * float(lengthwise), across * crosswise, octaves, seed, 0.55f,
                                lengthwise * kLength);
    }

    float band(float centre, float halfWidth) const { return line(across - centre, halfWidth, kSoft); }
    /// The distance to the nearest of a row of points.
    float dots(float pitch, float centre) const { return length(repeated(along - pitch / 2, pitch), across - centre); }

    /// The light on a round ridge between two places, or in a hollow when `height` is negative; 0 elsewhere.
    float ridge(float from, float to, float height) const
    {
        // -1 at `from`, 0 midway and 1 at `to`: on a ridge from 0 to 0.24, `across` 0.06 gives
        // -0.5.
        const float place = (2 * across - from - to) / (to - from);
        if (std::abs(place) >= 1)
            return 0;
        // The first term lights one slope and darkens the other; a hollow or the opposite side of
        // the frame swaps them. The second is bright in the middle and dark at both borders either
        // way. With height 0.4 and place -0.5 the sum is 0.2775 for `facing` 1 and -0.1225 for -1.
        return -height * facing * place + std::abs(height) * (0.25f - 0.9f * place * place * place * place);
    }

    /// `colour` up to `edge`, and beyond it the shadow that it casts on the photo.
    SColour upTo(float edge, const SColour& colour) const
    {
        // Where the outward slope faces the light, the inner one turns away from it, so the shadow
        // is deeper there. It starts a little before `edge`, to leave no gap under the soft
        // border, and has faded out by `across` 1, where the picture ends.
        const float shadow = (facing > 0 ? 0.5f : 0.3f) * ramp(std::min(edge + 0.16f, 1.0f), edge - 0.04f, across);
        return over(colour.withAlpha(ramp(edge + kSoft, edge, across)), kBlack.withAlpha(shadow));
    }
};

struct SMoulding
{
    // Goes into the file names and is not an index: 7, 8 and 15 are absent here because overlays()
    // makes those frames.
    int id;
    // Must give the same colour at `along` 0 and `kLength`, or a seam shows between strips. A
    // pattern therefore needs a whole number of repeats in 6 units.
    SColour (*shade)(const SStrip&);
    /// Drawn on the strip, and on each corner as it lies at the top left.
    void (*decorate)(CSheet&) = nullptr;
    void (*ornament)(CSheet&) = nullptr;
};

constexpr QPointF kCornerCentre(0.46, 0.46);
constexpr SColour kGold = rgb(0xd9a62e);
constexpr SColour kSilver = rgb(0xc9d2e4);

// Light above 0 mixes in a warm white, and below 0 it scales the colour down: 0.5 gives a mix of
// 0.65, -0.5 a factor of 0.55.
SColour metal(const SColour& colour, float light)
{
    return light > 0 ? mix(colour, rgb(0xfffbe6), light * 1.3f) : colour * (1 + 0.9f * light);
}

SColour moonlight(const SStrip& s)
{
    const SColour sky = mix(rgb(0x101c48), rgb(0x3558a4), s.across * 0.7f + 0.45f * s.clouds(1, 1.5f, 3, 1));
    const SColour rim = metal(kSilver, s.ridge(0, 0.1f, 0.4f) + s.ridge(0.76f, 0.88f, 0.4f));
    // The sky covers 0.105 to 0.755, just the gap between the two silver ridges.
    return s.upTo(0.88f, mix(rim, sky, s.band(0.43f, 0.325f)));
}

void stars(CSheet& sheet)
{
    constexpr int kStars = 16;
    CDice dice(1);
    for (int index = 0; index < kStars; ++index) {
        // Each star keeps to the middle of its own slot of 6 / 16 = 0.375 units, so no two centres
        // come closer than 0.15. The braces fix the order of the two throws, which parentheses
        // would leave to the compiler.
        const QPointF centre{(float(index) + dice(0.2f, 0.8f)) * kLength / kStars, dice(0.24f, 0.62f)};
        const float radius = index % 3 == 0 ? 0.14f : dice(0.05f, 0.08f);
        sheet.spot(centre, radius * 1.2f, rgb(0xdfe8ff, 0.45f));
        sheet.fill(star(centre, radius, 4, 0.28f), rgb(0xfffbe8));
    }
}

void moon(CSheet& sheet)
{
    sheet.fill(box({0.1, 0.1, 0.72, 0.72}), rgb(0x1a2c66));
    sheet.stroke(box({0.08, 0.08, 0.74, 0.74}), kSilver, 0.05f);
    sheet.spot(kCornerCentre, 0.34f, rgb(0xdfe8ff, 0.3f));
    sheet.fill(crescent(kCornerCentre, 0.26f, 0.6f), rgb(0xfff3c4));
}

SColour goldenrod(const SStrip& s)
{
    const float flutes = 0.1f * std::sin(2 * kPi * 8 * s.along) * s.band(0.41f, 0.13f);
    const float light = s.ridge(0, 0.24f, 0.5f) + s.ridge(0.24f, 0.58f, -0.35f) + s.ridge(0.78f, 0.88f, 0.5f) + flutes;
    // The dark groove from 0.59 to 0.77 is the bed for beads(), whose centres lie at 0.68 with a
    // radius of 0.092.
    return s.upTo(0.88f, metal(kGold, light + 0.07f * s.clouds(2, 3, 3, 2) - 0.6f * s.band(0.68f, 0.09f)));
}

void beads(CSheet& sheet)
{
    // The first bead is centred at 0.1 and the last at 5.9, each half a pitch from its end, so the
    // row runs on evenly into the next strip.
    for (int index = 0; index < 5 * kLength; ++index)
        drawBead(sheet, {0.1 + 0.2 * index, 0.68}, 0.092f, kGold);
}

void rosette(CSheet& sheet)
{
    drawFlower(sheet, kCornerCentre, 0.42f, 8, kGold, 0);
}

SColour nileRiver(const SStrip& s)
{
    const float wave = s.across + 0.055f * std::sin(2 * kPi * s.along);
    const SColour water = mix(rgb(0x0b5f86), rgb(0x36bdb8), s.across + 0.3f * s.clouds(1, 4, 2, 3));
    // Ripples lie 0.17 apart, at 0.27, 0.44 and 0.61, and sway by 0.055. The next ones, at 0.10
    // and 0.78, reach no farther than the borders of the river at 0.155 and 0.725.
    const SColour river = mix(water, rgb(0xe2faf2), 0.8f * line(repeated(wave - 0.44f, 0.17f), 0.008f, 0.02f));
    const SColour sand =
        rgb(0xdcbd7e) * (1 + s.ridge(0, 0.15f, 0.2f) + s.ridge(0.73f, 0.88f, 0.2f) + 0.07f * s.clouds(9, 9, 2, 3));
    return s.upTo(0.88f, mix(sand, river, s.band(0.44f, 0.285f)));
}

void lotus(CSheet& sheet)
{
    drawFlower(sheet, kCornerCentre, 0.4f, 10, rgb(0xf7e6ee), 0.3f);
}

SColour cleopatra(const SStrip& s)
{
    // Positive on the outer side of a zigzag that touches 0.2 at each multiple of 0.5 along the
    // strip and 0.68 halfway between them.
    const float zigzag = 0.2f + std::abs(repeated(s.along, 0.5f)) * 1.92f - s.across;
    // The colour changes halfway between two multiples of 0.5, where the zigzag leaves the inner
    // triangles no width. Twelve triangles fit in a strip, an even number, so the halves at its
    // two ends are both red.
    const SColour inner = int(s.along * 2 + 0.5f) % 2 ? rgb(0x1fa8a0) : rgb(0xb8341e);
    const SColour stone = (zigzag > 0 ? rgb(0x172c86) : inner) * (1 + 0.2f * s.clouds(6, 6, 2, 4));
    const SColour gold = metal(kGold, s.ridge(0, 0.2f, 0.45f) + s.ridge(0.68f, 0.88f, 0.45f));
    // Taking the zigzag line out of the stone lets the gold beneath show through as a wire.
    return s.upTo(0.88f, mix(gold, stone, s.band(0.44f, 0.235f) * (1 - line(zigzag, 0.035f, 0.025f))));
}

void sunDisc(CSheet& sheet)
{
    sheet.fill(box({0.17, 0.17, 0.71, 0.71}), kGold * 0.85f);
    sheet.fill(star({0.52, 0.52}, 0.34f, 12, 0.62f), rgb(0x172c86));
    drawBead(sheet, {0.52, 0.52}, 0.19f, kGold);
    drawBead(sheet, {0.52, 0.52}, 0.14f, rgb(0xb8341e));
}

float woodGrain(const SStrip& s, int seed)
{
    // Slow noise bends five rings across the strip. Its period is halved along with `along`, which
    // is exact only while `kLength` is even.
    const float rings =
        std::sin(2 * kPi * (s.across * 5 + 1.1f * clouds(s.along / 2, s.across * 1.5f, 2, seed, 0.4f, kLength / 2)));
    return 0.5f + 0.2f * rings + 0.42f * s.clouds(1, 18, 2, seed) + 0.2f * s.clouds(1, 1, 1, seed + 1);
}

// Also shades the picture of wholeWoodenFrame(), so a change here shows in both.
SColour wooden(const SStrip& s)
{
    const float light = 1 + s.ridge(0, 0.66f, 0.24f) + s.ridge(0.66f, 0.88f, -0.3f);
    return s.upTo(0.88f, mix(rgb(0x5a3016), rgb(0xb07840), woodGrain(s, 5)) * light);
}

SColour whiteWooden(const SStrip& s)
{
    const SColour paint = mix(rgb(0xb9ad9a), rgb(0xf8f6f0), 0.25f + 1.1f * woodGrain(s, 12));
    return s.upTo(0.88f, paint * (1 + s.ridge(0, 0.7f, 0.07f) + s.ridge(0.7f, 0.88f, -0.14f)));
}

SColour memory(const SStrip& s)
{
    const SColour paper = mix(rgb(0xf3e9d0), rgb(0xcfb484), 0.25f + 0.5f * s.clouds(1, 1, 4, 6));
    // Both waves depend on `along` alone, so the paper's border stays one unbroken line.
    const float deckle = 0.24f + 0.028f * std::sin(2 * kPi * 3 * s.along) + 0.03f * s.clouds(5, 0, 1, 7);
    const SColour album = rgb(0x4a382a) * (1 + 0.1f * s.clouds(8, 8, 2, 8) - 0.45f * glow(s.across - deckle, 0.07f));
    return mix(album, paper, ramp(deckle, deckle + kSoft, s.across)).withAlpha(ramp(0.97f, 0.93f, s.across));
}

void photoCorner(CSheet& sheet)
{
    sheet.fill(polyline({{0.12, 0.12}, {0.99, 0.12}, {0.99, 0.24}, {0.24, 0.99}, {0.12, 0.99}}), rgb(0x1d1712));
    sheet.stroke(polyline({{0.88, 0.24}, {0.24, 0.88}}), kGold.withAlpha(0.8f), 0.025f);
}

SColour hedge(const SStrip& s)
{
    return s.upTo(0.62f + 0.05f * s.clouds(3, 0, 1, 9), rgb(0x14351c) * (1 + 0.4f * s.clouds(3, 3, 2, 9)));
}

void garden(CSheet& sheet)
{
    CDice dice(9);
    for (int index = 0; index < 165; ++index) {
        // Stems start no deeper than 0.6 and leaves are 0.38 long, so they end by 0.98, within the
        // strip.
        const QPointF stem{dice(0, kLength), dice(0, 0.6f)};
        const SColour green = rgb(dice.pick(std::array{0x3f8a3a, 0x2c6e36, 0x6aa843}));
        drawLeaf(sheet, stem, dice(0, 2 * kPi), 0.38f, green);
    }
    // Eight flowers 0.75 apart fill the 6 units, with half a step left at each end. Large ones
    // near the photo alternate with small ones farther out.
    for (int index = 0; index < 8; ++index) {
        const QPointF centre{0.375 + index * 0.75, index % 2 ? 0.32 : 0.56};
        const SColour petal = rgb(std::array{0xf58fb4, 0xfff6ea, 0xb99af0}[index % 3]);
        drawFlower(sheet, centre, index % 2 ? 0.2f : 0.26f, 5, petal, dice(0, 1));
    }
}

void blossom(CSheet& sheet)
{
    drawFlower(sheet, {0.5, 0.5}, 0.44f, 6, rgb(0xee6f9c), 0.2f);
}

SColour vanilla(const SStrip& s)
{
    // Negative on the lace: the smaller of the two distances joins a straight band up to 0.64 with
    // discs of radius 0.26 that bulge to 0.88, one every half unit.
    const float scallop = std::min(s.across - 0.64f, s.dots(0.5f, 0.62f) - 0.26f);
    const float eyelets = ramp(0.055f, 0.04f, s.dots(0.5f, 0.7f));
    const SColour cream = rgb(0xfbf0d2) * (1 + s.ridge(0, 0.42f, 0.06f) - 0.1f * glow(scallop + 0.05f, 0.02f));
    const SColour lace = mix(cream, rgb(0xcda562),
                             std::max({eyelets, s.band(0.43f, 0.008f), ramp(0.045f, 0.03f, s.dots(0.25f, 0.22f))}));
    return over(lace.withAlpha(ramp(kSoft, 0, scallop)), kBlack.withAlpha(0.3f * ramp(0.1f, -0.02f, scallop)));
}

SColour paleBlue(const SStrip& s)
{
    const SColour mat = rgb(0xb4d6ec) * (1 + s.ridge(0, 0.12f, 0.1f) + 0.02f * s.clouds(10, 10, 2, 11));
    // This slope falls towards the photo, so it is darker, 0.90, where the outward slopes are lit
    // and 1.0 on the opposite sides.
    const SColour bevel = grey(0.95f - 0.05f * s.facing);
    return s.upTo(0.9f, mix(mix(mat, kWhite, s.band(0.52f, 0.012f)), bevel, s.band(0.85f, 0.07f)));
}

SColour blueStamp(const SStrip& s)
{
    // Positive on the stamp. The discs bite half circles of radius 0.14 out of its border at 0.26,
    // like perforations.
    const float paper = std::min(s.across - 0.26f, s.dots(0.5f, 0.26f) - 0.14f);
    const SColour envelope = rgb(0x2562b0) * (1 - 0.35f * glow(paper, 0.07f));
    const SColour margin = mix(rgb(0xfaf8f0), rgb(0x2562b0), s.band(0.79f, 0.018f));
    return mix(envelope, margin, ramp(0, kSoft, paper)).withAlpha(ramp(0.96f, 0.95f, s.across));
}

SColour blueJeans(const SStrip& s)
{
    const float twill = 0.13f * std::sin(2 * kPi * 10 * (s.along + s.across));
    const float wear = 0.4f + 0.3f * s.clouds(2, 2, 3, 14) + 0.25f * s.clouds(2, 26, 1, 15) + twill;
    const SColour denim =
        mix(rgb(0x16305c), rgb(0x5f8cc0), wear) * (1 + s.ridge(0, 0.5f, 0.15f) + s.ridge(0.5f, 0.88f, 0.25f));
    // The product cuts the two rows of thread into stitches 0.16 long, one every 0.25.
    const float stitches =
        std::max(s.band(0.56f, 0.012f), s.band(0.72f, 0.012f)) * line(repeated(s.along, 0.25f), 0.08f, 0.02f);
    return s.upTo(0.88f, mix(denim, rgb(0xeaa13c), stitches));
}

void rivet(CSheet& sheet)
{
    sheet.spot({0.38, 0.39}, 0.25f, kBlack.withAlpha(0.5f), 0.6f);
    drawBead(sheet, {0.36, 0.36}, 0.19f, rgb(0xb96f3c));
    sheet.stroke(disc({0.36, 0.36}, 0.1f), rgb(0x5c2f14), 0.025f);
    drawBead(sheet, {0.36, 0.36}, 0.065f, rgb(0xd89058));
}

SColour blackboard(const SStrip& s)
{
    return grey(0.055f + 0.025f * s.clouds(2, 2, 3, 16))
        .withAlpha(ramp(0.93f, 0.915f, s.across + 0.04f * s.clouds(2, 0, 2, 17)));
}

void drawGrin(CSheet& sheet, QPointF centre, float radius)
{
    const SColour chalk = grey(0.94f);
    // The black disc comes first and blots out whatever lies beneath, such as the loops of
    // doodles(). The features are placed in multiples of `radius`, so the face can be drawn at any
    // size.
    sheet.fill(disc(centre, radius), grey(0.055f));
    sheet.stroke(disc(centre, radius), chalk, 0.04f);
    sheet.stroke(arc(centre + QPointF(-0.55, 0.25) * radius, 0, 1.1f * radius, 0.3f), chalk, 0.04f);
    sheet.fill(disc(centre + QPointF(-0.36, -0.25) * radius, 0.14f * radius), chalk);
    sheet.stroke(arc(centre + QPointF(0.18, -0.22) * radius, 0, 0.4f * radius, -0.25f), chalk, 0.035f);
}

void doodles(CSheet& sheet)
{
    // Twelve turns over 6 units make two loops to the unit. At t = 0 and t = 1 the pen is at the
    // same height and angle, so the line joins up with the next strip.
    const auto loops = [](float t) {
        return QPointF(kLength * t, 0.45) + towards(2 * kPi * 12 * t, 0.15f + 0.04f * std::sin(6 * kPi * t));
    };
    sheet.stroke(curve(loops, 480), grey(0.9f), 0.035f);
    drawGrin(sheet, {kLength / 2, 0.45}, 0.3f);
}

void grin(CSheet& sheet)
{
    sheet.fill(box({0.1, 0.1, 0.75, 0.75}), grey(0.055f));
    drawGrin(sheet, {0.5, 0.5}, 0.34f);
}

SColour moonShadow(const SStrip& s)
{
    const SColour dusk = mix(rgb(0x08060f), rgb(0x2c2452), s.across + 0.5f * s.clouds(1, 1, 3, 18));
    return dusk.withAlpha(ramp(1, 0.5f, s.across));
}

void moonPhases(CSheet& sheet)
{
    // The list of phases below has six entries, one for each unit of the strip.
    static_assert(kLength == 6);
    for (int phase = 0; phase < kLength; ++phase) {
        const QPointF centre(0.5 + phase, 0.33);
        sheet.spot(centre, 0.32f, rgb(0x9f96e0, 0.3f));
        sheet.fill(disc(centre, 0.17f), rgb(0x2a2548));
        sheet.fill(crescent(centre, 0.17f, std::array{0.35f, 0.7f, 1.3f, -1.3f, -0.7f, -0.35f}[phase]), rgb(0xe9e6f8));
    }
}

void fullMoon(CSheet& sheet)
{
    sheet.spot({0.42, 0.42}, 0.42f, rgb(0x12102a), 0.75f);
    sheet.spot({0.38, 0.38}, 0.38f, rgb(0x9f96e0, 0.5f));
    sheet.fill(disc({0.38, 0.38}, 0.21f), rgb(0xf4f1ff));
}

SColour darkGrey(const SStrip& s)
{
    const float light = 1 + s.ridge(0, 0.1f, 0.5f) + s.ridge(0.1f, 0.72f, 0.08f) + 0.08f * s.clouds(1, 24, 2, 19);
    const SColour lip = grey(0.42f - 0.12f * s.facing);
    return s.upTo(0.88f, mix(rgb(0x3d4045) * light, lip, s.band(0.82f, 0.07f)));
}

SColour seabed(const SStrip& s)
{
    // Noise shifts the place before the lookup, which bends the straight borders of the cells. The
    // shifts and the cells repeat after the same 18 steps, so the net closes at the ends.
    const SCell ripple = cellAt(s.along * 3 + 0.3f * s.clouds(3, 3, 1, 20), s.across * 3 + 0.3f * s.clouds(3, 3, 1, 21),
                                20, 3 * kLength);
    const SColour water =
        mix(rgb(0x05305c), rgb(0x1aa6bc), s.across * 1.1f) + rgb(0x3c5c58) * (0.7f * glow(ripple.inside, 0.12f));
    // The second wave takes two units, so it closes only because the strip's length is even.
    const float shore = 0.8f + 0.06f * std::sin(2 * kPi * s.along) + 0.04f * std::sin(kPi * s.along);
    return s.upTo(shore, mix(water, rgb(0xdff8f8), glow(s.across - shore, 0.045f)));
}

void seaLife(CSheet& sheet)
{
    CDice dice(22);
    for (int index = 0; index < 18; ++index) {
        const QPointF centre{dice(0, kLength), dice(0.15f, 0.58f)};
        const float radius = dice(0.035f, 0.09f);
        sheet.fill(disc(centre, radius), kWhite.withAlpha(0.18f));
        sheet.stroke(disc(centre, radius), kWhite.withAlpha(0.7f), 0.016f);
    }
    for (const auto& [tail, colour] :
         {std::pair(QPointF(0.8, 0.42), 0xffa030), {{2.7, 0.32}, 0xffdc50}, {{4.7, 0.45}, 0xff7858}}) {
        sheet.fill(polyline({tail + QPointF(0.08, 0), tail + QPointF(-0.12, -0.13), tail + QPointF(-0.12, 0.13)}),
                   rgb(colour) * 0.85f);
        sheet.fill(leaf(tail, 0, 0.46f, 0.36f), rgb(colour));
        sheet.fill(disc(tail + QPointF(0.35, -0.025), 0.022f), kBlack);
    }
}

void starfish(CSheet& sheet)
{
    const QPainterPath body = star({0.45, 0.46}, 0.33f, 5, 0.36f, 0.3f);
    sheet.stroke(body, rgb(0xd9542c), 0.09f);
    sheet.fill(body, rgb(0xf58450));
    sheet.stroke(star({0.45, 0.46}, 0.26f, 5, 0, 0.3f), rgb(0xffd2a8), 0.025f);
}

SColour film(const SStrip& s)
{
    // The distance to a rectangle of 0.07 by 0.13 half sizes, 0 inside it. Cutting at about 0.05
    // from it makes a hole with round corners, one every half unit.
    const float outside = length(std::max(std::abs(repeated(s.along - 0.25f, 0.5f)) - 0.07f, 0.0f),
                                 std::max(std::abs(s.across - 0.42f) - 0.13f, 0.0f));
    return mix(rgb(0x0f0c0a), rgb(0xf4efe2), ramp(0.06f, 0.048f, outside)).withAlpha(ramp(0.97f, 0.94f, s.across));
}

void bareFilm(CSheet& sheet)
{
    // The two boxes form an L that paints over the holes of both sides, cut apart by the mitre,
    // before a single whole one is put in the corner.
    sheet.fill(box({0, 0, 1, 0.7}), rgb(0x0f0c0a));
    sheet.fill(box({0, 0, 0.7, 1}), rgb(0x0f0c0a));
    sheet.fill(box({0.24, 0.24, 0.37, 0.37}, 0.055f), rgb(0xf4efe2));
}

// The size has to match the rows: with fewer rows than 17, the rest would be filled in with a null
// `shade`, which strip() calls without a check.
constexpr std::array<SMoulding, 17> kMouldings{{
    {1, moonlight, stars, moon},
    {2, goldenrod, beads, rosette},
    {3, nileRiver, nullptr, lotus},
    {4, cleopatra, nullptr, sunDisc},
    {5, wooden},
    {6, memory, nullptr, photoCorner},
    {9, hedge, garden, blossom},
    {10, vanilla},
    {11, paleBlue},
    {12, whiteWooden},
    {13, blueStamp},
    {14, blueJeans, nullptr, rivet},
    {16, blackboard, doodles, grin},
    {17, moonShadow, moonPhases, fullMoon},
    {18, darkGrey},
    {19, seabed, seaLife, starfish},
    {20, film, nullptr, bareFilm},
}};

/// The strip with its outside at the top.
QImage strip(const SMoulding& moulding, float facing)
{
    CSheet sheet({kLength * kPixels, kPixels}, [&](const SPlace& p) { return moulding.shade({p.x, p.y, facing}); });
    // Has to come before `decorate`, whose leaves and stars can cross the ends of the strip.
    sheet.wrapAround();
    if (moulding.decorate)
        moulding.decorate(sheet);
    return sheet.image();
}

QImage transposed(const QImage& picture)
{
    // Swaps x and y, so the top row becomes the left column and the outside stays outside. A
    // quarter turn would reverse one of the two directions.
    return picture.transformed(QTransform(0, 1, 1, 0, 0, 0));
}

QImage horizontalEdge(const SMoulding& moulding, bool atBottom)
{
    // The bottom is shaded as facing away from the light and then flipped, not turned, so the
    // pattern still runs from left to right.
    return strip(moulding, atBottom ? -1 : 1).mirrored(false, atBottom);
}

QImage verticalEdge(const SMoulding& moulding, bool atRight)
{
    return transposed(horizontalEdge(moulding, atRight));
}

/// Each half of a corner continues the edge beside it, which starts and ends with a whole strip.
QImage corner(const SMoulding& moulding, bool atRight, bool atBottom)
{
    constexpr int kLastSquare = (kLength - 1) * kPixels;
    // A left corner takes the strip's last square, because the edge to its right begins with the
    // first one; a right corner takes the first. The side does the same from top to bottom.
    QImage piece = horizontalEdge(moulding, atBottom).copy(atRight ? 0 : kLastSquare, 0, kPixels, kPixels);
    const QImage side = verticalEdge(moulding, atRight).copy(0, atBottom ? 0 : kLastSquare, kPixels, kPixels);
    for (int y = 0; y < kPixels; ++y) {
        for (int x = 0; x < kPixels; ++x) {
            // Compares the distances to the two outer sides. In the top-left corner the pixel (10,
            // 50) is nearer the left, so it comes from the vertical edge; the diagonal stays with
            // the horizontal one.
            if ((atRight ? kPixels - 1 - x : x) < (atBottom ? kPixels - 1 - y : y))
                piece.setPixel(x, y, side.pixel(x, y));
        }
    }
    if (moulding.ornament) {
        CSheet sheet(piece.size(), kBlack.withAlpha(0));
        moulding.ornament(sheet);
        // The ornament has a clear sheet of its own so that it can be mirrored without the mitred
        // strip. The temporary painter ends with this statement, before the image is returned.
        QPainter(&piece).drawImage(0, 0, sheet.image().mirrored(atRight, atBottom));
    }
    return piece;
}

/// Clockwise from the top-left corner.
QImage piece(const SMoulding& moulding, int index)
{
    // 0, 2, 4 and 6 are the corners top left, top right, bottom right and bottom left; 1, 3, 5 and
    // 7 are the top, right, bottom and left edges.
    if (index % 2 == 0)
        return corner(moulding, index == 2 || index == 4, index >= 4);
    return index % 4 == 1 ? horizontalEdge(moulding, index == 5) : verticalEdge(moulding, index == 3);
}

/// The wooden frame as one picture, which stands in for any frame that does not exist.
SColour wholeWoodenFrame(const SPlace& p)
{
    constexpr float kWidth = 0.055f;
    const float edge = p.edge();
    if (edge >= kWidth)
        return kBlack.withAlpha(0);
    const bool isLevel = edge == p.y || edge == 1 - p.y;
    // Dividing by the frame's width gives units of the strip: 0.11 along the picture is `along` 2.
    // That runs far past `kLength`, which the repeating noise allows.
    return wooden({(isLevel ? p.x : p.y) / kWidth, edge / kWidth, edge == p.x || edge == p.y ? 1.0f : -1.0f});
}

} // namespace

Pictures mouldings()
{
    Pictures pictures{shaded("F5.png", {1600, 1200}, wholeWoodenFrame)};
    for (const SMoulding& moulding : kMouldings) {
        for (int index = 0; index < 8; ++index)
            pictures.push_back(
                {QString("F%1_%2.png").arg(moulding.id).arg(index), [=] { return piece(moulding, index); }});
    }
    return pictures;
}

} // namespace textures
