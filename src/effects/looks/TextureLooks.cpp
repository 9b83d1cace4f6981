/*
 * Builds the chains of stages that blend texture pictures into a photograph and hands them to
 * render. Apart from texture3, which falls back to a default type, a public function first rejects
 * an unknown type or mode; a missing texture then means a plain copy. After that the textures are
 * mapped onto the region and the stages joined. Where a look has automatic levels, they run before
 * its textures, so the blends work on a graded picture. PRWriter(kX) has to come before the
 * PRParam(kX) that uses the same slot, so stages cannot be reordered freely.
 */
#include "effects/looks/TextureLooks.h"

#include "effects/looks/CurveSets.h"
#include "effects/pipeline/ColorStages.h"
#include "effects/pipeline/Merge.h"
#include "effects/pipeline/Samplers.h"
#include "effects/pipeline/Vignetting.h"

namespace effects {

using namespace pr;

namespace {

constexpr SClip kGentleClip{0.01f, 0.01f};
// Turning a tenth of the samples white, but a hundredth black, brightens the picture before the
// texture goes in.
constexpr SClip kBrightClip{0.01f, 0.1f};

// The stretch sends the clipped samples below 0 and above kOne. The limit brings them back, so the
// blends that follow start from channels between 0 and kOne.
Chain levelled(const cv::Mat& src, const _Position* pos, SClip clip, float saturation)
{
    return saturatedLevels(src, pos, clip, saturation) + Chain{ColorLowUpLimit(0, kOne)};
}

// The clip and the saturation shape the levels that run ahead of the stages, so changing either
// also changes what the blends receive.
struct STextureLook
{
    SClip clip;
    float saturation;
    Chain stages;
};

// The caller has already limited the type to 1 to 13 and made sure that the texture is not empty.
STextureLook textureLook(int type, const cv::Mat& tex, const PRROI& roi)
{
    const PRVector4 cover = coverMap(tex.size(), roi);
    // These are lambdas so that a case builds just the samplers it uses.
    const auto opaque = [&] { return BilinearSampler(tex, cover); };
    const auto stretched = [&] { return BilinearSamplerA(tex, stretchMap(tex.size(), roi)); };
    switch (type) {
    // The writer stands inside the source of the first merge, so it keeps the texture's colour,
    // not the picture's. The second merge blends that same sample again without another lookup in
    // the texture.
    case 1:
        return {kBrightClip,
                1.0f,
                {ColorMerge<m_linear_dodge>(percent(34), {opaque(), PRWriter(kX)}),
                 ColorMerge<m_difference>(percent(67), {PRParam(kX)}),
                 ColorVignetting({-32, -100}, 15, roi).fadeTo({21716, 15934, 128})}};
    case 2:
        return {kBrightClip, 1.0f, {ColorMerge<m_exclude>(percent(51), {opaque()})}};
    case 3:
        return {kBrightClip, 1.0f, {ColorMerge<m_color_dodge>(percent(64), {opaque()})}};
    case 4:
        return {kBrightClip, 1.0f, {ColorMerge<m_exclude>(kOne, {opaque()})}};
    case 5:
        return {kBrightClip,
                1.0f,
                {ColorMerge<m_screen>(percent(52), {opaque(), PRWriter(kX)}),
                 ColorMerge<m_color_burn>(percent(53), {PRParam(kX), ColorMat(kHalfSaturationMatrix)})}};
    // Here the writer is a stage of its own and keeps the picture, which is then screened with
    // itself: a channel of 16384 becomes 16384 + 16384 - 8192 = 24576. The texture is laid over
    // that brighter picture.
    case 6:
        return {kGentleClip,
                0.5f,
                {PRWriter(kX), ColorMerge<m_screen>(kOne, {PRParam(kX)}),
                 ColorMerge<m_opacity>(percent(51), {BilinearSamplerA(tex, cover)}),
                 ColorMerge(PRMColor, percent(34), {PRConstColor({14006, 7710, 2698})})}};
    // The second merge overwrites the slot with the grey average of the texture, so the hard mix
    // works with grey and not with the texture's colours.
    case 7:
        return {kGentleClip,
                0.3f,
                {ColorMerge<m_exclude>(percent(87), {opaque(), PRWriter(kX)}),
                 ColorMerge<m_linear_dodge>(percent(65), {PRParam(kX), ColorMat(kAverageMatrix), PRWriter(kX)}),
                 ColorMerge<m_hard_mix>(percent(16), {PRParam(kX)})}};
    // Multiplying the picture by itself darkens the midtones, 16384 to 8192, before the overlay.
    case 8:
        return {
            kBrightClip,
            0.3f,
            {PRWriter(kX), ColorMerge<m_multiply>(kOne, {PRParam(kX)}), ColorMerge<m_overlay>(kOne, {stretched()})}};
    case 9:
        return {kGentleClip,
                0.3f,
                {ColorMerge<m_difference>(percent(80), {stretched()}),
                 ColorMerge<m_pin_light>(kOne, {PRConstColor({15420, 16062, 4240})})}};
    case 10:
        return {kGentleClip, 1.5f, {ColorMerge(PRMLuminosity, kOne, {stretched()})}};
    // Types 11, 12 and 13 share this recipe.
    default:
        return {kGentleClip, 1.5f, {ColorMerge<m_opacity>(kOne, {stretched()})}};
    }
}

/// At most a third of the picture, in its top-right corner.
PRVector4 topRightThirdMap(cv::Size texture, const PRROI& roi)
{
    const double step = std::min(double(texelSpan(texture.width)) * 3 / roi.w, //
                                 double(texelSpan(texture.height)) * 3 / roi.h);
    // The horizontal start is chosen so that roi.w steps end exactly at the texture's right edge.
    // The vertical start of 0 keeps its top at the top of the region.
    return {texelSpan(texture.width) - int64_t(roi.w * step), 0, int64_t(step), int64_t(step)};
}

/// Fitted into two thirds of the picture, a twentieth of its width from the left.
PRVector4 twoThirdsMap(cv::Size texture, const PRROI& roi)
{
    // The larger step draws the texture smaller, so the tighter side takes two thirds of the
    // region and the other side no more than that.
    const int64_t step = std::max(texelSpan(texture.width) * 3 / 2 / roi.w, texelSpan(texture.height) * 3 / 2 / roi.h);
    // The negative start delays the texture's left edge: in a region 600 pixels wide it appears at
    // pixel 30.
    return {-roi.w * step / 20, 0, step, step};
}

// The indices used here must stay below the count that muti_texture checks for the type. The first
// stage in a list is the lowest layer.
Chain layers(int type, std::span<const cv::Mat> p, const PRROI& roi)
{
    const auto stretch = [&](int index) { return stretchMap(p[index].size(), roi); };
    const auto cover = [&](int index) { return coverMap(p[index].size(), roi); };
    switch (type) {
    // Pictures 0 and 1 share the map made from the size of picture 0, so they line up when both
    // have that size.
    case 1:
        return {ColorMerge<m_hard_light>(percent(56), {BilinearSampler(p[2], cover(2))}),
                ColorMerge<m_overlay>(kOne, {BilinearSamplerA(p[1], stretch(0))}),
                ColorMerge<m_soft_light>(kOne, {BilinearSamplerA(p[0], stretch(0))})};
    case 2:
        return {ColorMerge<m_linear_light>(percent(74), {BilinearSampler(p[1], stretch(1))}),
                ColorMerge<m_opacity>(kOne, {BilinearSamplerA(p[0], topRightThirdMap(p[0].size(), roi))})};
    case 3:
        return {ColorMerge<m_opacity>(kOne, {BilinearSampler(p[1], stretch(1))}),
                ColorMerge<m_multiply>(kOne, {BilinearSampler(p[2], cover(2))}),
                ColorMerge<m_opacity>(kOne, {BilinearSampler(p[0], twoThirdsMap(p[0].size(), roi))})};
    // One map, taken from picture 1, places all three layers, which keeps them in register when
    // their sizes agree.
    case 4: {
        const PRVector4 map = centredCoverMap(p[1].size(), roi);
        return {ColorMerge<m_screen>(kOne, {BilinearSampler(p[1], map)}),
                ColorMerge<m_vivid_light>(percent(69), {BilinearSampler(p[2], map)}),
                ColorMerge<m_multiply>(percent(86), {BilinearSampler(p[0], map)})};
    }
    // The five layers share the map of picture 4 and are applied from the last picture to the
    // first.
    default:
        return {ColorMerge<m_opacity>(kOne, {BilinearSamplerA(p[4], stretch(4))}),
                ColorMerge<m_overlay>(kOne, {BilinearSamplerA(p[3], stretch(4))}),
                ColorMerge<m_exclude>(kOne, {BilinearSamplerA(p[2], stretch(4))}),
                ColorMerge<m_screen>(kOne, {BilinearSamplerA(p[1], stretch(4))}),
                ColorMerge<m_color_burn>(kOne, {BilinearSamplerA(p[0], stretch(4))})};
    }
}

struct SNamedMode
{
    std::string_view name;
    Combiner combiner;
};

// texture2 compares these names exactly, so renaming one makes that look draw nothing for callers
// that pass the old name.
constexpr std::array<SNamedMode, 20> entrys{{
    {"opacity", PRMMerge<m_opacity>},
    {"darken", PRMMerge<m_darken>},
    {"lighten", PRMMerge<m_lighten>},
    {"multiply", PRMMerge<m_multiply>},
    {"screen", PRMMerge<m_screen>},
    {"color_dodge", PRMMerge<m_color_dodge>},
    {"color_burn", PRMMerge<m_color_burn>},
    {"linear_dodge", PRMMerge<m_linear_dodge>},
    {"linear_burn", PRMMerge<m_linear_burn>},
    {"overlay", PRMMerge<m_overlay>},
    {"hard_light", PRMMerge<m_hard_light>},
    {"soft_light", PRMMerge<m_soft_light>},
    {"vivid_light", PRMMerge<m_vivid_light>},
    {"linear_light", PRMMerge<m_linear_light>},
    {"pin_light", PRMMerge<m_pin_light>},
    {"hard_mix", PRMMerge<m_hard_mix>},
    {"difference", PRMMerge<m_difference>},
    {"exclude", PRMMerge<m_exclude>},
    {"color", PRMColor},
    {"luminosity", PRMLuminosity},
}};

/// What the looks of texture3 do to the picture before they grade it.
Chain beforeGrading(int type)
{
    // The shares are of 32768: -14745 leaves about 55 percent of the saturation and -11468 about
    // 65 percent. Types outside the list pass through unchanged.
    switch (type) {
    case 2:
        return {SaturationAdj(HSVAdjParam::uniform(-14745))};
    case 4:
        return {ColorMat(kHalfSaturationMatrix)};
    case 7:
        return {SaturationAdj(HSVAdjParam::uniform(-11468))};
    default:
        return {};
    }
}

} // namespace

void texture(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int type, const _Position* pos)
{
    // An unknown type leaves dst as it was, whereas a missing texture still fills it with the
    // picture.
    if (type < 1 || type > 13)
        return;
    if (tex.empty())
        return copyPicture(src, dst);
    const STextureLook look = textureLook(type, tex, regionOf(src, pos));
    // The levels are measured while the arguments are built, before render writes, which matters
    // when dst is src.
    render(src, dst, pos, levelled(src, pos, look.clip, look.saturation) + look.stages);
}

void bw_texture(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int type, const _Position* pos)
{
    if (type != 1 && type != 2)
        return;
    if (tex.empty())
        return copyPicture(src, dst);
    // Types 1 and 2 share one recipe; the type just decides whether anything is drawn.
    const Stage grain = BilinearSampler(tex, stretchMap(tex.size(), regionOf(src, pos)));
    render(src, dst, pos, greyLevels(src, pos, kGentleClip) + Chain{ColorMerge<m_overlay>(kOne, {grain})});
}

void muti_texture(const cv::Mat& src, cv::Mat& dst, std::span<const cv::Mat> textures, int type, const _Position* pos)
{
    // Entry type - 1 is one more than the highest index that layers reads for that type. Both must
    // change together.
    constexpr std::array<size_t, 5> kTexturesRead{3, 2, 3, 3, 5};
    if (type < 1 || type > 5)
        return;
    if (!allLoaded(textures, kTexturesRead[type - 1]))
        return copyPicture(src, dst);
    render(src, dst, pos,
           levelled(src, pos, type == 1 ? SClip{0.1f, 0.01f} : kGentleClip, 1.0f) +
               layers(type, textures, regionOf(src, pos)));
}

void texture2(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int opacity, std::string_view mode, EFit fit,
              const _Position* pos)
{
    // The name is checked before the texture, so an unknown mode leaves dst alone even when the
    // texture is missing.
    const auto entry = std::ranges::find(entrys, mode, &SNamedMode::name);
    if (entry == entrys.end())
        return;
    if (tex.empty())
        return copyPicture(src, dst);
    const PRROI roi = regionOf(src, pos);
    const PRVector4 map = fit == EFit::Stretch ? stretchMap(tex.size(), roi) : centredCoverMap(tex.size(), roi);
    render(src, dst, pos, {ColorMerge(entry->combiner, percent(opacity), {BilinearSampler(tex, map)})});
}

void texture3(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int type, const _Position* pos)
{
    if (tex.empty())
        return copyPicture(src, dst);
    // The fallback to 5 applies to the curves alone. beforeGrading gets the type as passed, which
    // agrees because neither 5 nor an unknown type has a stage there.
    const SGrades& grades = texture3Grades(type >= 1 && type <= 8 ? type : 5);
    const Stage mask = GreenMask(tex, stretchMap(tex.size(), regionOf(src, pos)));
    // The writer has to precede the dark curves: the merge takes the ungraded picture back from
    // the slot, applies the light curves to it and lets the mask decide how much replaces the dark
    // grade.
    render(src, dst, pos,
           beforeGrading(type) + Chain{PRWriter(kX), ColorLookup(grades.dark),
                                       ColorMerge<m_opacity>(kOne, {PRParam(kX), ColorLookup(grades.light), mask})});
}

} // namespace effects
