/*
 * Maps the numbers of effects and frames to the routines that draw them and to the pictures these
 * need. Both renderers get a loader for the id from `m_pictures` and pass it on or load one
 * picture with it. `CEffectRenderer` sends high ids to `fx` and the others through the texture
 * table, while `CFrameRenderer` chooses between a frame in eight pieces and one whole picture.
 */
#include "effects/Catalogue.h"

#include "effects/Commands.h"
#include "effects/EntryPoints.h"
#include "effects/looks/Recipe.h"

namespace effects {

namespace {

/// An effect that has a texture. With a mode it is nothing but that texture, blended at the opacity.
struct STexturedEffect
{
    int id;
    const char* file;
    const char* mode = nullptr;
    int opacity = 0;
};

// An id may appear once only, as the search stops at the first match. Entries without a mode
// merely supply a texture to `AppplyEffect`.
constexpr STexturedEffect kTexturedEffects[]{
    {8, "N1.png", "color_dodge", 75},
    {9, "N2.png", "lighten", 80},
    {10, "N3.png", "lighten", 60},
    {11, "N4.png", "lighten", 45},
    {12, "N5.png", "lighten", 55},
    {13, "N6.png", "lighten", 30},
    {14, "N7.png", "lighten", 40},
    {15, "N8.png", "lighten", 40},
    {16, "N9.png", "lighten", 50},
    {45, "bw1.png"},
    {46, "bw2.png"},
    {47, "T1.png", "overlay", 100},
    {48, "T4.png", "darken", 50},
    {49, "T6.png", "screen", 100},
    {50, "T8.png", "overlay", 100},
    {51, "T9.png", "overlay", 65},
    {52, "T10.png", "lighten", 50},
    {53, "T11.png", "screen", 65},
    {54, "T12.png", "screen", 100},
    {55, "T13.png", "overlay", 50},
    {56, "T14.png", "overlay", 100},
    {57, "T15.png", "overlay", 80},
    {58, "T23.png", "overlay", 30},
    {59, "T24.png", "overlay", 30},
    {60, "T25.png", "overlay", 30},
    {61, "T26.png", "overlay", 40},
    {62, "T27.png", "overlay", 40},
    {63, "T28.png", "overlay", 20},
    {64, "1.jpg"},
    {65, "2.jpg"},
    {66, "3.jpg"},
    {67, "4.jpg"},
    {68, "5.jpg"},
    {69, "6.png"},
    {70, "8.png"},
    {71, "9.png"},
    {72, "T17.png", "hard_light", 30},
    {73, "T18.png", "screen", 80},
    {74, "T19.png", "overlay", 20},
    {75, "T20.png", "multiply", 40},
    {76, "T21.png", "overlay", 30},
    {84, "vtg.png"},
    {85, "vtg.png"},
    {90, "vtg.png"},
    {93, "vtg.png"},
};

/// Two pairs of ids render each other's look; each keeps its own texture.
int lookOf(int id)
{
    // The sum less the id gives the partner: 29 + 35 - 29 = 35.
    for (const auto& [first, second] : {std::pair(29, 35), std::pair(66, 67)}) {
        if (id == first || id == second)
            return first + second - id;
    }
    return id;
}

} // namespace

bool isEightPieceFrame(int id)
{
    return (id >= 1 && id <= 6) || (id >= 9 && id <= 14) || (id >= 16 && id <= 20);
}

void CEffectRenderer::render(const cv::Mat& src, cv::Mat& dst, int id, const _Position* pos)
{
    const PictureLoader load = m_pictures.loaderFor(id);
    if (id > kLastNumberedEffect)
        return fx(src, dst, id, nullptr, nullptr, load, pos);

    cv::Mat texture;
    // Searched by the id itself and not by `lookOf`, so 66 loads "3.jpg" but is drawn with the
    // look of 67. An id that is not listed goes on with an empty texture.
    const auto effect = std::ranges::find(kTexturedEffects, id, &STexturedEffect::id);
    if (effect != std::end(kTexturedEffects)) {
        texture = load(_EffectType::Texture, effect->file);
        if (effect->mode)
            return AppplyTexture2(src, dst, texture, effect->opacity, effect->mode, pos);
    }
    // When `AppplyEffect` returns false, the source is copied, so that `dst` still gets a picture.
    if (!AppplyEffect(src, dst, texture, EApply::Effect, lookOf(id), pos))
        copyPicture(src, dst);
}

void CFrameRenderer::render(const cv::Mat& src, cv::Mat& dst, int id, const _Position* pos)
{
    constexpr int kFallbackFrame = 5;
    constexpr int kNoScript = -2;
    if (id == 0)
        return copyPicture(src, dst);
    const PictureLoader load = m_pictures.loaderFor(id);
    // An id outside 1 to `kLastFrame` borrows the picture of frame 5: -1 gives "F5".
    // `AppplyEffect` is still told the id that was asked for.
    const std::string name = 'F' + std::to_string(id >= 1 && id <= kLastFrame ? id : kFallbackFrame);
    if (isEightPieceFrame(id))
        fx(src, dst, kNoScript, nullptr, ("3,0.05," + name).c_str(), load, pos);
    else
        AppplyEffect(src, dst, load(_EffectType::Frame, name + ".png"), EApply::Frame, id, pos);
}

} // namespace effects
