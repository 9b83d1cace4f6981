// Each surface suits the blend mode of its effect: middle grey leaves a picture alone under overlay and hard light,
// black under screen, lighten, dodge and exclusion, and white under darken and multiply.

#include "Pictures.h"
#include "Shapes.h"

namespace textures {

namespace {

/// Square, because they cover pictures of either orientation. The effects page's own are the larger.
constexpr QSize kFine(1600, 1600);
constexpr QSize kPlain(1024, 1024);
constexpr QSize kStretched(1200, 900);

/// A net of fine cracks that comes and goes.
float cracks(const SPlace& p, float frequency)
{
    // The slow noise decides where cracks appear at all; where it gives 0, the costlier cells are
    // not worked out.
    const float present = ramp(-0.15f, 0.35f, p.noise(2.5f, 31));
    // Dividing by the frequency turns the distance back into sheet units, so cracks are equally
    // thin at any frequency.
    return present > 0 ? present * line(p.warped(14, 0.02f).cell(frequency, 32).inside / frequency, 0.0004f, 0.002f)
                       : 0;
}

// Coarse blotches and fine grit that go above and below 0. Callers add this to a level or scale it
// for more contrast.
float plaster(const SPlace& p, int seed)
{
    return 0.14f * p.clouds(3, 5, seed, 0.7f) + 0.07f * p.noise(170, seed);
}

/// Creased facets, each catching the light in its own way.
float creases(const SPlace& p)
{
    float light = 0;
    for (const float frequency : {4.0f, 9.0f}) {
        // Slanting x and squeezing y keeps the facets from looking like upright cells. The
        // frequency is also the seed, so the two nets differ.
        const SCell cell = cellAt((p.x + 0.4f * p.y) * frequency, p.y * frequency * 0.7f, int(frequency));
        // The tone turns the direction of the light for each facet. The finer net counts for less,
        // divided by 3 where the coarse one is divided by 2.
        light += (cell.dx * std::cos(40 * cell.tone) + cell.dy * std::sin(40 * cell.tone)) / std::sqrt(frequency);
    }
    return light;
}

/// Where paint has come off: above 0, with a raised lip just below.
float flaking(const SPlace& p, int seed)
{
    // The clouds must exceed 0.75 at the centre but only 0 at radius 1, so paint comes off at the
    // corners first.
    return p.clouds(5, 6, seed, 0.62f) - 0.75f + 0.75f * p.radius();
}

SColour rust(const SPlace& p, const SColour& metal, int seed)
{
    const float pitting = p.clouds(60, 2, seed);
    // The noise changes fast across and slowly down, which draws the rust out into vertical runs.
    // The last two terms favour the corners.
    const float spread = p.clouds(3, 5, seed, 0.68f) + 0.3f * noise(p.x * 26, p.y * 2, seed) + 0.5f * p.radius() - 0.3f;
    // `spread` sets both the cover and the colour: metal shows below about -0.1, and thicker rust
    // turns from orange to brown.
    return mix(metal, mix(rgb(0xc8752e), rgb(0x6e3216), spread + 0.5f * pitting),
               ramp(-0.1f, 0.25f, spread + 0.15f * pitting));
}

QImage scratchyPencil()
{
    CSheet sheet(kFine, [](const SPlace& p) { return grey(0.07f + 0.05f * p.noise(420, 1) + 0.03f * p.noise(4, 1)); });
    drawScratches(sheet, {5200, kWhite.withAlpha(0.42f), 0.16f, 0.0013f, -0.9f, 0.07f, 0.02f}, 1);
    drawScratches(sheet, {1100, kWhite.withAlpha(0.3f), 0.12f, 0.0011f, 0.75f, 0.12f, 0.02f}, 2);
    drawScratches(sheet, {50, kWhite.withAlpha(0.6f), 0.5f, 0.0016f, -0.9f, 0.3f, 0.04f}, 3);
    return sheet.image();
}

// Takes three seeds in a row from `seed`, so the next picture in the list must skip them to get
// marks of its own.
QImage agedPrint(QSize pixels, int seed)
{
    CSheet sheet(pixels, [seed](const SPlace& p) {
        const float stain = p.clouds(4, 5, seed, 0.65f);
        // Stains change the colour and the cover together. Without a stain the alpha is 0.36 at
        // the centre and 0.81 at radius 1, so the middle of the picture shows through best.
        return mix(rgb(0xb08d58), rgb(0x2e1a0a), 0.55f + 0.6f * stain)
            .withAlpha(0.36f + 0.3f * stain + 0.45f * p.radius() * p.radius());
    });
    drawScratches(sheet, {26, rgb(0xfff4dc, 0.7f), 0.6f, 0.0011f, kPi / 2, 0.03f, 0.004f}, seed);
    drawScratches(sheet, {110, rgb(0xfff4dc), 0.04f, 0.001f, 0, kPi, 0.35f}, seed + 1);
    drawDust(sheet, 700, rgb(0x201004), 0.002f, seed + 2);
    return sheet.image();
}

QImage kraftPaper()
{
    CSheet sheet(kFine, [](const SPlace& p) {
        // About 83 ribs fit the height, as 520 radians hold that many full waves.
        const float ribs = 0.06f * std::sin(p.y * 520);
        return rgb(0xdc8400) + grey(0.22f * creases(p) + 0.24f * p.noise(190, 4) + ribs);
    });
    // Dark fibres go down first and pale ones over them, with different seeds so they don't lie on
    // the same tracks.
    drawScratches(sheet, {2200, rgb(0x6c1c00), 0.035f, 0.002f, 0, kPi, 0.25f}, 4);
    drawScratches(sheet, {1100, rgb(0xffe070), 0.035f, 0.0018f, 0, kPi, 0.25f}, 5);
    return sheet.image();
}

QImage greyGrain()
{
    const auto shader = [](const SPlace& p) {
        const float grain = 0.2f * p.noise(520, 6) + 0.1f * p.noise(230, 7);
        return grey(0.52f + grain - 0.16f * p.radius() * p.radius());
    };
    return CSheet({2100, 1575}, shader).image();
}

QImage scratchedWall(QSize pixels, float ground, const SScratches& scratches, int seed)
{
    // The roughness scales with the ground: a plaster value of 0.1 lifts 0.05 to 0.08 but 0.16 to
    // 0.256. Near-black walls thus stay near black. The dust below takes the next seed, so walls
    // are numbered two apart.
    CSheet sheet(pixels, [=](const SPlace& p) { return grey(ground * (1 + 6 * plaster(p, seed))); });
    drawScratches(sheet, scratches, seed);
    drawDust(sheet, 900, scratches.colour, 0.0018f, seed + 1);
    return sheet.image();
}

QImage concrete()
{
    CSheet sheet(kPlain, [](const SPlace& p) { return grey(0.52f + 1.8f * plaster(p, 14)); });
    drawDust(sheet, 1800, grey(0.08f), 0.004f, 14);
    return sheet.image();
}

QImage ricePaper()
{
    CSheet sheet(kPlain, [](const SPlace& p) { return grey(0.5f + 0.12f * p.clouds(30, 3, 15)); });
    drawScratches(sheet, {2600, kWhite, 0.12f, 0.0015f, 0, kPi, 0.3f}, 15);
    drawScratches(sheet, {300, grey(0.2f), 0.03f, 0.0015f, 0, kPi, 0.3f}, 16);
    return sheet.image();
}

QImage silk()
{
    CSheet sheet(kPlain, kBlack);
    for (int thread = 0; thread < 150; ++thread) {
        // Threads come in three skeins of 50. Within a skein the offset moves through the noise in
        // steps of 0.02, so neighbours run close together. Thread 74 has skein 1 and offset 0.48.
        const float offset = float(thread % 50) / 50;
        const int skein = thread / 50;
        const auto at = [=](float t) {
            // The skeins centre on 0.15, 0.5 and 0.85, and each sinks by 0.2 from left to right.
            return QPointF(t, 0.15f + 0.35f * float(skein) + 0.3f * noise(t * 1.8f, offset * 0.8f, skein) +
                                  0.2f * (t - 0.5f));
        };
        sheet.stroke(curve(at), kWhite.withAlpha(0.22f), 0.001f);
    }
    return sheet.image();
}

QImage graffiti()
{
    CSheet sheet(kPlain, [](const SPlace& p) { return rust(p, kWhite, 18); });
    CDice dice(18);
    for (const unsigned paint : {0xe0207a, 0x18a0e0, 0x202020, 0x50c030, 0x8030d0}) {
        const QPointF start{dice(0, 0.5f), dice(0.1f, 0.9f)};
        // The paint's colour code is the seed, so each tag has its own scrawl, and a new colour
        // also changes the shape.
        const auto tag = [&, seed = int(paint)](float t) {
            return start + QPointF(0.5f * t + 0.09f * noise(t * 11, 0.3f, seed), 0.16f * noise(t * 13, 5.3f, seed));
        };
        // The wide faint stroke goes first and leaves a soft spray around the narrow one on the
        // same curve.
        sheet.stroke(curve(tag, 300), rgb(paint, 0.2f), 0.024f);
        sheet.stroke(curve(tag, 300), rgb(paint, 0.85f), 0.012f);
    }
    return sheet.image();
}

SColour ruinedWall(const SPlace& p)
{
    const float bare = ramp(0, 0.03f, flaking(p, 8));
    // The number of the brick row. It changes at (n - 0.5) / 22, and the shift of 0.0227, half a
    // row, puts the mortar on those same lines.
    const float course = std::floor(p.y * 22 + 0.5f);
    const float mortar = std::max(line(repeated(p.y + 0.0227f, 1 / 22.0f), 0.002f, 0.002f),
                                  line(repeated(p.x + course * 0.05f, 0.1f), 0.002f, 0.002f));
    // Cracks show only in the paint and mortar only where it is gone; the plaster roughens both.
    return grey(mix(0.55f - 0.35f * cracks(p, 5), 0.34f + 0.25f * mortar, bare) + plaster(p, 8));
}

SColour wrinkledPaper(const SPlace& p)
{
    return grey(0.5f + 0.6f * creases(p.warped(9, 0.012f, 1)) + 0.02f * p.noise(300, 9));
}

SColour veilNet(const SPlace& place)
{
    // Warping the place before measuring bends both sets of threads together, so the mesh stays
    // whole.
    const SPlace p = place.warped(2, 0.03f, 1);
    float thread = 0;
    for (const float across : {p.x + 0.6f * p.y, p.x - 0.6f * p.y})
        thread = std::max(thread, line(repeated(across, 0.02f), 0.0006f, 0.0012f));
    return grey(1 - 0.95f * thread);
}

SColour burnedBorder(const SPlace& p)
{
    // The level falls from 0.52 at a depth of 0.16 to 0.04 at 0.02. The clouds shift that depth,
    // so the burn eats in unevenly.
    return grey(0.52f - 0.48f * ramp(0.16f, 0.02f, p.roundedEdge(0.3f) + 0.035f * p.clouds(14, 4, 10)));
}

SColour shell(const SPlace& p)
{
    // The ribs fan out from a point below the bottom edge, so the angle stays within half a turn,
    // which holds 26 ribs.
    const float rib = std::sin(std::atan2(1.1f - p.y, p.x - 0.5f) * 52);
    // Adding the size of the rib bends the rings at each one, as scallops.
    const float ring = noise(length(p.x - 0.5f, 1.1f - p.y) * 42 + 0.35f * std::abs(rib), 0.5f, 11);
    return grey(0.5f + 0.15f * rib + 0.2f * ring);
}

SColour stain(const SPlace& p)
{
    const float damp = p.clouds(2.6f, 5, 12, 0.5f);
    const float inside = ramp(0.12f, 0.13f, damp);
    // The rim is brightest, like dried liquid: `damp` at 0.13 gives 0.95 and at 0.25 about 0.41.
    // Below 0.12 it is black.
    return rgb(0xf0dcb0) * (inside * (0.4f + 0.55f * glow(damp - 0.13f, 0.06f)));
}

SColour mould(const SPlace& p)
{
    // Broad patches decide where mould grows, the fine clouds break it into specks, and the radius
    // thickens it at the corners.
    const float growth = p.clouds(3, 3, 13) + 0.7f * p.clouds(45, 3, 13, 0.7f) + 0.6f * p.radius();
    return grey(0.58f - 0.5f * ramp(0.4f, 0.8f, growth));
}

SColour oldWall(const SPlace& p)
{
    // The stretched noise adds faint runs down the wall.
    return grey(0.52f + plaster(p, 17) + 0.05f * noise(p.x * 40, p.y * 2, 17) - 0.3f * cracks(p, 6));
}

SColour geometry(const SPlace& p)
{
    // The slant of 0.577, the tangent of 30 degrees, and rows 10.4 to every 9 columns make the
    // triangles equilateral: the side is 1/9 and the height 0.866 of that.
    const float across = (p.x + p.y * 0.577f) * 9;
    const float down = p.y * 10.4f;
    // The diagonal cuts each slanted cell into two triangles, and the tone is looked up by cell
    // and half so that each is flat.
    const bool upper = across - std::floor(across) > down - std::floor(down);
    return grey(0.32f + 0.36f * speck(int(across), int(down), upper));
}

SColour crossStitch(const SPlace& p)
{
    constexpr float kPitch = 1 / 64.0f;
    // Both coordinates run from -0.5 to 0.5 within a stitch, so the rest doesn't depend on the
    // pitch.
    const float x = repeated(p.x, kPitch) / kPitch;
    const float y = repeated(p.y, kPitch) / kPitch;
    // The second thread is weaker, so the first seems to lie on top where they cross.
    const float threads = std::max(glow(x - y, 0.24f), 0.75f * glow(x + y, 0.24f));
    // Dimming starts 0.4 from the middle and is nearly complete at the corners, 0.71 away, which
    // parts the stitches.
    return grey(0.08f + 0.92f * threads * ramp(0.75f, 0.4f, length(x, y)));
}

SColour leather(const SPlace& p)
{
    const SCell cell = p.cell(75, 19);
    // Creases are dark where `inside` nears 0. The slope term lights one side of each grain and
    // shades the other, so it looks raised.
    return grey(0.2f + 0.42f * ramp(0, 0.25f, cell.inside) - 0.3f * (cell.dx + cell.dy) + 0.15f * p.noise(5, 19));
}

Shader melonRind(float frequency)
{
    return [frequency](const SPlace& p) {
        // The warp shrinks as the frequency grows, about 0.014 at 22 and 0.007 at 44, so both nets
        // are equally wavy for their size.
        const float net = ramp(0.2f, 0.04f, p.warped(frequency, 0.3f / frequency, 1).cell(frequency, 20).inside);
        return grey(0.3f + 0.65f * net);
    };
}

SColour peelingPaint(const SPlace& p)
{
    const float flake = flaking(p, 21);
    // Light peaks just before the edge at 0 and shadow just after it, which makes the paint look
    // thick.
    const float lip = 0.3f * glow(flake + 0.025f, 0.02f) - 0.3f * glow(flake - 0.02f, 0.03f);
    return grey(mix(0.6f, 0.25f, ramp(0, 0.015f, flake)) + lip - 0.4f * cracks(p, 11));
}

SColour whiteFlakes(const SPlace& p)
{
    // Here the places above the threshold are the white ones, and the ground stays black apart
    // from the cracks.
    return grey(ramp(0.08f, 0.1f, flaking(p, 22)) * (0.7f + 0.15f * p.noise(60, 22)) + 0.4f * cracks(p, 14));
}

SColour antique(const SPlace& p)
{
    // The colour is constant; only its cover grows with the clouds and towards the corners.
    return rgb(0x50648c).withAlpha(0.1f + 0.2f * p.clouds(4, 5, 23, 0.65f) + 0.55f * ramp(0.5f, 1.1f, p.radius()));
}

Shader cloth(float level, float contrast)
{
    return [=](const SPlace& p) {
        // Each noise is stretched along one axis, 320 against 22, so together they cross like the
        // threads of a weave.
        return grey(level + contrast * (noise(p.x * 320, p.y * 22, 24) + noise(p.x * 22, p.y * 320, 25)));
    };
}

} // namespace

Pictures materials()
{
    // The inner function copies its settings, because it is kept in the list and outlives this
    // call.
    const auto wall = [](float ground, SScratches scratches, int seed) {
        return [=] { return scratchedWall(kPlain, ground, scratches, seed); };
    };
    return {
        {"1.jpg Texturize1_1.jpg", scratchyPencil},
        {"2.jpg Texturize1_2.jpg", wall(0.16f, {420, kWhite, 0.3f, 0.002f}, 26)},
        {"3.jpg Texturize1_3.jpg", wall(0.07f, {500, grey(0.6f), 0.25f, 0.002f, 1.2f, 0.25f}, 28)},
        {"4.jpg Texturize1_4.jpg Muti_texture4-2.jpg",
         wall(0.05f, {520, grey(0.85f), 0.7f, 0.001f, kPi / 2, 0.1f, 0.01f}, 30)},
        shaded("5.jpg Texturize1_5.jpg Muti_texture4-1.jpg", kPlain,
               [](auto& p) { return rust(p, grey(0.7f), 32) * 1.2f; }),
        {"6.png Texturize1_6.png",
         [] {
             return agedPrint({1400, 1400}, 33);
         }},
        shaded("Texturize1_7.jpg", kPlain, cloth(0.1f, 0.09f)),
        shaded("8.png Texturize1_8.png", {400, 300},
               [](auto& p) { return mix(rgb(0xffe9a8), rgb(0x4c86b4), p.radius()).withAlpha(0.9f); }),
        shaded("9.png Texturize1_9.png", {800, 600}, antique),
        {"Texturize1_10.png", wall(0.1f, {160, grey(0.8f), 0.06f, 0.0015f, 0, kPi, 0.4f}, 36)},
        {"Texturize1_11.png",
         [] {
             return agedPrint({800, 800}, 38);
         }},
        {"bw1.png", greyGrain},
        shaded("bw2.png", kStretched, ruinedWall),
        shaded("T1.png Texturize2_1.png", kPlain, wrinkledPaper),
        shaded("T4.png Texturize2_2.png", kPlain, veilNet),
        shaded("T8.png Texturize2_4.png", {800, 800}, burnedBorder),
        shaded("T9.png Texturize2_5.png", kPlain, shell),
        shaded("T10.png Texturize2_6.png", {800, 800}, stain),
        {"T12.png Texturize2_8.png", silk},
        shaded("T13.png Texturize2_9.png", kPlain, mould),
        shaded("T14.png Texturize2_10.png Texturize2_33.png Muti_texture5-4.png", kPlain, oldWall),
        shaded("T15.png Texturize2_11.png", kPlain, geometry),
        shaded("T23.png Texturize2_12.png", kPlain, crossStitch),
        shaded("T24.png Texturize2_13.png", kPlain, leather),
        {"T25.png Texturize2_14.png", concrete},
        {"T26.png Texturize2_15.png Texturize2_32.png", ricePaper},
        shaded("T27.png Texturize2_16.png", kPlain, melonRind(22)),
        shaded("T28.png Texturize2_17.png", kPlain, melonRind(44)),
        shaded("T17.png Texturize2_18.png", kPlain, peelingPaint),
        shaded("T18.png Texturize2_19.png", kPlain, whiteFlakes),
        shaded("T19.png Texturize2_20.png", kPlain, [](auto& p) { return rust(p, grey(0.45f), 40); }),
        {"T20.png Texturize2_21.png", graffiti},
        {"T21.png Texturize2_22.png", kraftPaper},
        shaded("Texturize2_34.png", kPlain, cloth(0.5f, 0.25f)),
        shaded("Muti_texture1-3.jpg", kPlain, [](auto& p) { return rgb(0x968468) * (1 + 0.9f * creases(p)); }),
        shaded("Muti_texture2-2.jpg Muti_texture4-3.jpg", kPlain,
               [](auto& p) { return rgb(0x847e74) * (1 + plaster(p, 41)); }),
    };
}

} // namespace textures
