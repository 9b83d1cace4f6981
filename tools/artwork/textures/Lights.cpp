// These cover pictures of either orientation from the centre, so what matters lies near the middle band or column.

#include "Pictures.h"
#include "Shapes.h"

#include <array>

namespace textures {

namespace {

// For pictures with thin bright trails or hard-edged spots. Those made by a shader alone have no
// such edges and use `kSoft`.
constexpr QSize kCrisp(1400, 1400);
constexpr QSize kPlain(900, 900);
constexpr QSize kSoft(600, 600);

// The haze is laid down before `addLight()`, and callers draw their shapes only on the sheet this
// returns.
CSheet night(
    QSize pixels, const Shader& haze = [](const SPlace&) { return kBlack; })
{
    CSheet sheet(pixels, haze);
    sheet.addLight();
    return sheet;
}

Shader sunAt(float x, float y, float size, const SColour& colour)
{
    return [=](const SPlace& p) {
        const float distance = length(p.x - x, p.y - y);
        // The angle runs from -20 to 20, a span of 40 that matches the last argument, so the rays
        // join up where the angle jumps on the left.
        const float rays = 1 + 0.25f * noise(std::atan2(p.y - y, p.x - x) / kPi * 20, 0.4f, 50, 40);
        // The rays change only the coloured glow. The white core stays round, and sums above 1 are
        // cut off when the colour becomes bytes.
        return colour * (1.1f * rays * glow(distance, size)) + grey(glow(distance, size * 0.35f));
    };
}

QImage glowsticks()
{
    CSheet sheet = night(kCrisp);
    int index = 0;
    for (const unsigned colour : {0xff2bd0, 0x20e8ff, 0x7dff30, 0xffa020}) {
        const auto phase = float(index++);
        const auto trail = [=](float t) {
            // Each stick swings a little faster than the last, 0.9 turns for the first and 1.41
            // for the fourth, so the trails cross and don't run in parallel.
            const float swing = 0.1f * std::sin(2 * kPi * (0.9f + 0.17f * phase) * t + 0.9f * phase);
            // The trail runs from -0.1 to 1.1 across, which keeps both ends out of sight.
            return QPointF(1.2f * t - 0.1f, 0.76f - 0.2f * t * t - 0.025f * phase + swing * (0.55f + 0.7f * t));
        };
        sheet.neon(curve(trail, 90), rgb(colour), 0.0075f);
    }
    drawDust(sheet, 160, rgb(0xc8f4ff), 0.003f, 51);
    return sheet.image();
}

QImage sunlightSpots()
{
    CSheet sheet = night(kCrisp, sunAt(0.2f, 0.16f, 0.42f, rgb(0xffc860)));
    CDice dice(52);
    for (int spot = 0; spot < 95; ++spot) {
        const QPointF centre{dice(0, 1), dice(0, 1)};
        const float size = dice(0.35f, 1);
        const SColour colour = rgb(dice.pick(std::array{0xffe08a, 0xffc255, 0xfff6d8}), dice(0.6f, 1));
        // Squaring the size makes small spots more common: 0.35 gives about 0.014 and 1 gives
        // 0.068.
        sheet.spot(centre, 0.062f * size * size + 0.006f, colour, dice(0.65f, 0.93f));
    }
    return sheet.image();
}

QImage solarFlare()
{
    CSheet sheet = night(kPlain, sunAt(0.78f, 0.26f, 0.33f, rgb(0xff9a3c)));
    CDice dice(53);
    for (int ghost = 1; ghost <= 7; ++ghost) {
        // The ghosts step away from the sun on a straight line; the fourth is at (0.44, 0.54),
        // near the middle.
        const QPointF centre = QPointF(0.78, 0.26) + QPointF(-0.085, 0.07) * ghost;
        const SColour colour = rgb(dice.pick(std::array{0xffb060, 0x80e0b0, 0xff7090, 0x90a0ff}), 0.6f);
        sheet.fill(star(centre, dice(0.015f, 0.07f), 3, 1, 0.3f), colour);
    }
    return sheet.image();
}

QImage hearts()
{
    CSheet sheet = night(kPlain);
    CDice dice(54);
    for (int index = 0; index < 70; ++index) {
        const QPointF centre{dice(0, 1), dice(0, 1)};
        const float radius = dice(0.012f, 0.055f);
        const SColour colour = rgb(dice.pick(std::array{0xff6a9c, 0xffb0c8, 0xff4060}), dice(0.6f, 1));
        // The glow goes under the heart and is wider, so it shows as a halo.
        sheet.spot(centre, 2 * radius, colour.withAlpha(0.4f));
        sheet.fill(heart(centre, radius, dice(-0.5f, 0.5f)), colour);
    }
    return sheet.image();
}

QImage fireworks()
{
    CSheet sheet = night(kPlain);
    CDice dice(55);
    // The first entry is spelled out because the list takes its type from it; the bare braces
    // after it are converted to that type.
    for (const auto& [centre, colour] : {std::pair(QPointF(0.22, 0.33), 0xffc850),
                                         {{0.55, 0.22}, 0xff5a8c},
                                         {{0.8, 0.42}, 0x60d0ff},
                                         {{0.45, 0.62}, 0xb080ff}}) {
        sheet.spot(centre, 0.2f, rgb(colour, 0.5f));
        for (int spark = 0; spark < 130; ++spark) {
            const float angle = dice(0, 2 * kPi);
            // The square root spreads the tips evenly over the area, where a plain roll would
            // crowd them at the centre. The reach runs from 0.04 to 0.18.
            const float reach = 0.18f * std::sqrt(dice(0.05f, 1));
            const auto trail = [&, from = centre](float t) {
                // A trail starts at 35% of its reach, leaving the burst open in the middle, and
                // sinks by 0.025 towards its end.
                return from + towards(angle, reach * mix(0.35f, 1, t)) + QPointF(0, 0.025 * t * t);
            };
            sheet.stroke(curve(trail, 6), rgb(colour), 0.0018f);
            sheet.fill(disc(trail(1), 0.0024f), kWhite);
        }
    }
    return sheet.image();
}

QImage highlights()
{
    CSheet sheet = night(kPlain, sunAt(0.5f, 0.05f, 0.45f, rgb(0xc8d8f0)));
    CDice dice(56);
    for (int index = 0; index < 55; ++index) {
        const QPointF centre{dice(0, 1), dice(0, 1)};
        const float radius = dice(0.012f, 0.06f);
        sheet.spot(centre, 0.6f * radius, kWhite);
        sheet.fill(star(centre, radius, 4, 0.1f), kWhite);
    }
    return sheet.image();
}

SColour beams(const SPlace& p)
{
    // The rays start outside the top left corner, so the angle never jumps within the picture and
    // needs no period.
    const float beam = ramp(-0.3f, 0.8f, clouds(std::atan2(p.y + 0.2f, p.x + 0.1f) * 9, 0.4f, 3, 57));
    return rgb(0xffe0a8) * (0.75f * beam * glow(length(p.x, p.y), 1.1f));
}

SColour sunRing(const SPlace& p)
{
    const float distance = length(p.x - 0.62f, p.y - 0.36f);
    // Red peaks farthest out and blue nearest the sun, 0.02 apart, so the overlaps give the
    // colours between.
    const SColour rainbow{glow(distance - 0.33f, 0.022f), glow(distance - 0.31f, 0.022f),
                          glow(distance - 0.29f, 0.022f)};
    return sunAt(0.62f, 0.36f, 0.2f, rgb(0xffd890))(p) + rainbow * 1.3f;
}

SColour aurora(const SPlace& p)
{
    SColour light = kBlack;
    for (int curtain = 0; curtain < 3; ++curtain) {
        // The height above the curtain's lower edge; it is negative below, as y grows downwards.
        const float height = 0.3f + 0.13f * float(curtain) + 0.16f * noise(p.x * 2.2f, 0.5f, 58 + curtain) - p.y;
        const float folds = 0.75f + 0.45f * clouds(p.x * 24 + p.y * 5, p.y, 3, 61 + curtain);
        // The light fades slowly upwards and stops sharply below the edge.
        const float strength = glow(height, height > 0 ? 0.17f : 0.025f) * folds;
        light = light + mix(rgb(0x30ff98), rgb(0xa050ff), height * 5) * (0.8f * strength);
    }
    return light;
}

SColour explosion(const SPlace& p)
{
    const float distance = length(p.x - 0.5f, p.y - 0.5f);
    const float streak =
        ramp(-0.1f, 0.9f, clouds(std::atan2(p.y - 0.5f, p.x - 0.5f) / kPi * 24, distance * 2, 3, 64, 0.7f, 48));
    // Nothing shines within 0.08 of the centre, and the streaks reach full strength at 0.5.
    return mix(rgb(0xffe090), rgb(0xff5a14), distance * 2) * (streak * ramp(0.08f, 0.5f, distance));
}

SColour smoke(const SPlace& p)
{
    const float swirl = p.warped(2.5f, 0.28f, 3).clouds(2, 3, 65);
    // Thin wisps follow the places where `swirl` crosses 0, over a broader haze. The top keeps
    // about 9% of the strength.
    return grey((0.55f * glow(swirl, 0.12f) + 0.4f * ramp(-0.3f, 0.7f, swirl)) * ramp(-0.2f, 0.9f, p.y));
}

} // namespace

// Shaders are wrapped with a size here, while the drawn pictures choose their own sheet.
Pictures lights()
{
    return {
        shaded("N1.png Texturize2_23.png", kSoft, beams),  {"N2.png Texturize2_24.png", solarFlare},
        {"N3.png Texturize2_25.png", glowsticks},          {"N4.png Texturize2_26.png", hearts},
        {"N5.png Texturize2_27.png", fireworks},           shaded("N6.png Texturize2_28.png", kSoft, sunRing),
        {"N7.png Texturize2_29.png", highlights},          {"N8.png Texturize2_30.png", sunlightSpots},
        shaded("N9.png Texturize2_31.png", kSoft, aurora), shaded("T6.png Texturize2_3.png", kSoft, explosion),
        shaded("T11.png Texturize2_7.png", kSoft, smoke),
    };
}

} // namespace textures
