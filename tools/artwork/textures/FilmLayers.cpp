/*
 * Lists the layers of the film effects, each as file names and a recipe for the picture. Most
 * recipes are shaders that work out a colour from a place alone, so they need no state. The others
 * draw dust, scratches or ink on a sheet in a fixed order. The helpers return shaders that hold
 * copies of their settings, so they stay valid after the helper has returned.
 */
#include "Pictures.h"
#include "Shapes.h"

namespace textures {

namespace {

// For layers with grain, dust or a ragged edge, whose detail is finer than a gradient.
constexpr QSize kGrainy(1280, 960);
constexpr QSize kSoft(640, 480);

/// A colour that thickens towards the corners.
Shader corners(unsigned colour, float start, float strength)
{
    // Only the alpha changes. With a start of 0.4 and a strength of 0.8, radius 0.775 is halfway
    // up the ramp and gets an alpha of 0.4.
    return [=](const SPlace& p) { return rgb(colour, strength * ramp(start, 1.15f, p.radius())); };
}

/// Light that crept in at one side; `side` is 0 for the left and 1 for the right.
Shader leak(unsigned colour, float side, int seed)
{
    return [=](const SPlace& p) {
        // Dividing by the width makes `side` mean the same on any shape of picture; the noise
        // keeps the edge of the light from being straight.
        const float depth = std::abs(p.x / p.width - side) + 0.08f * noise(p.x * 2, p.y * 1.6f, seed);
        // A second, narrow band lies 0.3 in from the side and fades towards the bottom.
        const float streak = 0.4f * glow(depth - 0.3f, 0.04f) * (1 - p.y);
        // The pale yellow at the side gives way to `colour` by a depth of 1/7, where the share of
        // the mix reaches its limit of 1.
        return mix(rgb(0xfff0b0), rgb(colour), depth * 7).withAlpha(glow(depth, 0.2f) + streak);
    };
}

Shader grain(const SColour& ground, float strength, float falloff, int seed)
{
    return [=](const SPlace& p) {
        // With a ground of 0.54 and a falloff of 0.25, the level at radius 1 is 0.29 before the
        // noise.
        return ground + grey(strength * p.noise(420, seed) - falloff * p.radius() * p.radius());
    };
}

// Uses three seeds in a row, so a call with 75 also takes 76 and 77.
QImage dustAndHairs(QSize pixels, const SColour& ground, const SColour& dust, int seed)
{
    CSheet sheet(pixels, ground);
    drawDust(sheet, 500, dust, 0.002f, seed);
    drawScratches(sheet, {70, dust, 0.05f, 0.0012f, 0, kPi, 0.4f}, seed + 1);
    drawScratches(sheet, {18, dust, 0.9f, 0.001f, kPi / 2, 0.01f, 0.002f}, seed + 2);
    return sheet.image();
}

/// It is placed in a corner and its edges repeat beyond it, so they are clear.
QImage postmark()
{
    const SColour ink = rgb(0x8c1c1c, 0.75f);
    CSheet sheet({900, 600}, kBlack.withAlpha(0));
    // The ring spans 0.72 to 1.38 across, inside a sheet 1.5 times as wide as high. The waves end
    // at 0.68, just short of it.
    sheet.stroke(disc({1.05, 0.45}, 0.33f), ink, 0.018f);
    sheet.stroke(disc({1.05, 0.45}, 0.27f), ink, 0.008f);
    sheet.fill(lettering("AIR", {0.92, 0.43}, 0.15f), ink);
    sheet.fill(lettering("MAIL", {0.87, 0.58}, 0.15f), ink);
    for (int wave = 0; wave < 5; ++wave)
        sheet.stroke(
            curve([=](float t) { return QPointF(0.08 + 0.6 * t, 0.29 + 0.08 * wave + 0.025 * std::sin(12 * t)); }), ink,
            0.012f);
    return sheet.image();
}

SColour wornEdge(const SPlace& p)
{
    // Opaque below 0.022 and clear above 0.03; the clouds push that border in and out to make it
    // ragged.
    return rgb(0xeadfc4, ramp(0.03f, 0.022f, p.edge() + 0.012f * p.clouds(18, 3, 70)));
}

} // namespace

Pictures filmLayers()
{
    const SColour clear = kBlack.withAlpha(0);
    return {
        shaded("vtg.png", {1024, 768}, [](auto& p) { return grey(mix(1, 0.1f, ramp(0.3f, 1.1f, p.radius()))); }),

        shaded("Glimmer_1.png", kSoft, corners(0x140a05, 0.4f, 0.8f)),
        shaded("Glimmer_2.jpg", kGrainy, grain(grey(0.5f), 0.5f, 0, 71)),
        shaded("Glimmer_Gina.jpg", kSoft, [](auto& p) { return mix(rgb(0xfff2e0), rgb(0xb45a8c), p.radius()); }),
        shaded("Glimmer_Slide.png", kSoft,
               [](auto& p) { return mix(rgb(0x20a0d0), rgb(0xffc060), p.y).withAlpha(0.9f); }),
        shaded("Glimmer_Freddie.png", kSoft, leak(0xff7a28, 1, 72)),

        shaded("Kailani_1.png Muti_texture1-1.png", kSoft,
               [](auto& p) { return grey(0.85f - 0.75f * p.radius()).withAlpha(0.9f); }),
        shaded("Kailani_Slide.png", kSoft, leak(0xe04818, 0, 73)),
        shaded("Kailani_Monochrome.png Beattle_Monochrome2.png Beattle_blaky2.png Johnny_Monochrome.png", kGrainy,
               grain(grey(0.54f), 0.2f, 0.25f, 74)),

        {"Beattle.jpg", [] { return dustAndHairs(kGrainy, kBlack, grey(0.7f), 75); }},
        shaded("Beattle_blank.png Muti_texture5-2.png", kSoft, leak(0xff6a3c, 0, 78)),
        shaded("Beattle_Gina.png Beattle_Monochrome1.png", kSoft, leak(0xffffff, 1, 79)),
        shaded("Beattle_Floaty.png Beattle_blaky1.png", kSoft, corners(0xffffff, 0.3f, 1)),

        shaded("Johnny_1.jpg", kSoft, [](auto& p) { return grey(0.62f - 0.5f * p.radius() * p.radius()); }),
        shaded("Johnny_2.jpg", kGrainy, grain(rgb(0x888078), 0.16f, 0, 80)),

        {"Muti_texture1-2.png", [=] { return dustAndHairs(kGrainy, clear, kWhite, 81); }},
        {"Muti_texture2-1.png", postmark},
        shaded("Muti_texture5-1.png", kSoft, corners(0xa08060, 0.4f, 0.8f)),
        shaded("Muti_texture5-3.png", kSoft, [](auto&) { return rgb(0x0c1c48, 0.8f); }),
        shaded("Muti_texture5-5.png", kGrainy, wornEdge),
    };
}

} // namespace textures
