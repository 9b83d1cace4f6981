/*
 * Builds each look as a chain of stages and runs it over the picture. A family has a base chain,
 * such as `glimmer`, to which its variants append their own stages. The public functions pick a
 * variant by type, and `develop` copies the picture unchanged if a texture that the variant needs
 * is not loaded. Chains keep intermediate pictures in the slots `kX` and `kY`, so a stage that
 * reads a slot needs an earlier one that writes it.
 */
#include "effects/looks/FilmLooks.h"

#include "effects/looks/CurveSets.h"
#include "effects/pipeline/ColorStages.h"
#include "effects/pipeline/Merge.h"
#include "effects/pipeline/Samplers.h"

namespace effects {

using namespace pr;

namespace {

/// The pictures of one render. Textures are numbered from 1 and stretched over the whole picture.
struct SFilm
{
    cv::Mat src;
    std::array<cv::Mat, 3> textures;
    const _Position* pos;

    const cv::Mat& picture(int number) const { return textures[number - 1]; }
    PRVector4 map(int number) const { return stretchMap(picture(number).size(), regionOf(src, pos)); }
    Stage opaque(int number) const { return BilinearSampler(picture(number), map(number)); }
    Stage withAlpha(int number) const { return BilinearSamplerA(picture(number), map(number)); }
    Stage mask(int number, int percentage) const { return AlphaMask(picture(number), map(number), percentage); }
};

struct SVariant
{
    Chain (*stages)(const SFilm&);
    // The chain may read textures 1 to this number and no higher, since `develop` checks just
    // these before the samplers are built on them.
    size_t texturesRead;
};

void develop(const SFilm& film, cv::Mat& dst, const SVariant& variant)
{
    if (allLoaded(film.textures, variant.texturesRead))
        render(film.src, dst, film.pos, variant.stages(film));
    else
        copyPicture(film.src, dst);
}

Stage curves(int set)
{
    return ColorLookup(curveSet(set));
}

/// The colour that the curves give, at the luminance that the picture had.
Chain colourOfCurves(int set)
{
    // This overwrites `kY` but leaves `kX` alone, on which `beattle_floaty` relies when it reads
    // `kX` afterwards.
    return {PRWriter(kY), curves(set), ColorMat(kChromaMatrix),
            ColorMerge<m_add>(kOne, {PRParam(kY), ColorMat(kGreyMatrix)})};
}

Stage monochrome()
{
    // The weights add up to 1, so a grey pixel keeps its level apart from the constant. Blue alone
    // gets -0.09, so results can fall below 0.
    return ColorMatK(RGB_mix(-0.04f, 1.13f, -0.09f), -1966);
}

Chain warmPrint(const Stage& paper)
{
    return colourOfCurves(21) + Chain{ColorMerge<m_overlay>(percent(50), {paper})};
}

Chain glimmer(const SFilm& film)
{
    // Textures 1 and 2 are both read here, so every glimmer variant must count at least two;
    // `glimmer_kodat` adds just curves and stays at two.
    return {ColorMerge<m_opacity>(kOne, {film.withAlpha(1)}), curves(8),
            ColorMerge<m_overlay>(percent(10), {film.opaque(2)}), curves(9)};
}

Chain glimmer_kodat(const SFilm& film)
{
    return glimmer(film) + Chain{curves(10)};
}

Chain glimmer_freddie(const SFilm& film)
{
    // Screening with 0 changes nothing, so the constant leaves the third channel as it is and
    // lightens the other two.
    return glimmer(film) + Chain{ColorMerge<m_screen>(percent(50), {PRConstColor({26112, 6528, 0})}),
                                 ColorMerge<m_overlay>(kOne, {film.withAlpha(3)}), curves(11)};
}

Chain glimmer_gina(const SFilm& film)
{
    return glimmer(film) + Chain{ColorMerge<m_linear_burn>(percent(25), {film.opaque(3)})};
}

Chain glimmer_slide(const SFilm& film)
{
    return glimmer(film) + Chain{ColorMerge<m_soft_light>(percent(50), {film.withAlpha(3)})};
}

Chain kailani(const SFilm& film)
{
    // The graded picture is overlaid on itself, which darkens its dark parts and lightens its
    // light ones.
    return {curves(12), PRWriter(kX), ColorMerge<m_overlay>(kOne, {PRParam(kX)}),
            ColorMerge<m_soft_light>(kOne, {film.withAlpha(1)}), PRSaturateAdobe(22938)};
}

Chain kailani_blank(const SFilm& film)
{
    return kailani(film) + Chain{curves(16)};
}

Chain kailani_kodak(const SFilm& film)
{
    return kailani(film) + Chain{curves(13), curves(15)};
}

Chain kailani_slide(const SFilm& film)
{
    return kailani(film) + Chain{curves(13), curves(14), ColorMerge<m_linear_dodge>(percent(40), {film.withAlpha(2)})};
}

Chain kailani_floaty(const SFilm& film)
{
    // The luminance added by `colourOfCurves` can carry a channel out of range, so the values are
    // limited before the level table is applied.
    return kailani(film) + colourOfCurves(20) +
           Chain{ColorLowUpLimit(0, kFull), ColorLookupConst(make_table_Level_Adobe({20, 1.3f, 255}))};
}

Chain kailani_monochrome(const SFilm& film)
{
    // The result of `monochrome` can be negative, so it is limited before the curves of
    // `warmPrint`.
    return kailani(film) + Chain{monochrome(), ColorLowUpLimit(0, kOne)} + warmPrint(film.opaque(2));
}

Chain beattle(const SFilm& film)
{
    // The writer stands last, so `kX` holds the picture after the screen. Later stages can change
    // the running picture while `leakOf` still finds this one.
    return {curves(6), ColorMerge<m_screen>(kOne, {film.opaque(1)}), PRWriter(kX)};
}

/// The picture that beattle kept, graded, where the second texture lets it through.
Chain leakOf(const SFilm& film, int set)
{
    return {PRParam(kX), curves(set), film.mask(2, 51)};
}

Chain beattle_blank(const SFilm& film)
{
    return beattle(film) + Chain{ColorMerge<m_lighten>(kOne, {film.withAlpha(2)})};
}

Chain beattle_gina(const SFilm& film)
{
    // Starts again from the source instead of `kX`, so set 7 grades pixels that neither set 6 nor
    // the first texture has changed.
    return beattle(film) +
           Chain{ColorMerge<m_lighten>(kOne, {TransparentSampler(film.src), curves(7), film.mask(2, 100)})};
}

Chain beattle_floaty(const SFilm& film)
{
    return beattle(film) + Chain{PRSaturateAdobe(percent(50))} + colourOfCurves(17) +
           Chain{ColorMerge<m_soft_light>(kOne, leakOf(film, 7))};
}

Chain beattle_monochrome(const SFilm& film)
{
    // The leak is dodged in before the change to grey, so it adds light but no colour of its own.
    return beattle(film) + Chain{ColorMerge<m_color_dodge_adobe>(kOne, leakOf(film, 22)), monochrome()} +
           warmPrint(film.opaque(3));
}

Chain beattle_blaky(const SFilm& film)
{
    // 0.98 + 0.68 - 0.66 is 1, so the weights keep greys level, but full red and green without
    // blue give 1.66 and blue alone -0.66; hence the limits.
    return beattle(film) + Chain{ColorMerge<m_difference>(kOne, leakOf(film, 7)),
                                 ColorMatK(RGB_mix(0.98f, 0.68f, -0.66f), -1638), ColorLowUpLimit(0, kOne),
                                 ColorMerge<m_overlay>(percent(50), {film.opaque(3)})};
}

Chain johnny(const SFilm& film)
{
    // `kX` is the source before any grading. It comes back twice, multiplied at half strength and
    // then as soft light.
    return {PRWriter(kX),
            ColorMerge<m_soft_light>(kOne, {film.opaque(1)}),
            PRBright(),
            ColorMerge<m_multiply>(percent(50), {PRParam(kX)}),
            ColorMerge<m_soft_light>(kOne, {PRParam(kX)}),
            curves(18),
            ColorMerge<m_soft_light>(kOne, {film.opaque(2)}),
            curves(19)};
}

Chain johnny_blank(const SFilm& film)
{
    return johnny(film) + Chain{ColorMerge<m_soft_light>(percent(70), {PRConstColor({32640, 32640, 26112})})};
}

Chain johnny_monochrome(const SFilm& film)
{
    return johnny(film) + Chain{monochrome()} + warmPrint(film.withAlpha(3));
}

Chain johnny_blacky(const SFilm& film)
{
    // `kX` is written anew, now with the finished johnny picture. Its grey version goes over it at
    // 75 percent, which leaves a quarter of the colour.
    return johnny(film) +
           Chain{PRWriter(kX),
                 ColorMerge<m_opacity>(percent(75), {PRParam(kX), ColorMat(RGB_mix(0.81f, 0.07f, 0.12f))}),
                 ColorLowUpLimit(0, kOne)};
}

} // namespace

void glimmer_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, const cv::Mat& t3, cv::Mat& dst, int type,
                    const _Position* pos)
{
    constexpr std::array<SVariant, 4> kVariants{
        {{glimmer_gina, 3}, {glimmer_slide, 3}, {glimmer_freddie, 3}, {glimmer_kodat, 2}}};
    if (type >= 1 && type <= 4)
        develop({src, {t1, t2, t3}, pos}, dst, kVariants[type - 1]);
}

void kailani_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, cv::Mat& dst, int type,
                    const _Position* pos)
{
    constexpr std::array<SVariant, 5> kVariants{
        {{kailani_blank, 1}, {kailani_kodak, 1}, {kailani_slide, 2}, {kailani_monochrome, 2}, {kailani_floaty, 1}}};
    // Index 0 is blank, the default. The third texture can stay empty because no variant here
    // counts more than two.
    develop({src, {t1, t2, {}}, pos}, dst, kVariants[type >= 1 && type <= 5 ? type - 1 : 0]);
}

void beattle_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, const cv::Mat& t3, cv::Mat& dst, int type,
                    const _Position* pos)
{
    constexpr std::array<SVariant, 5> kVariants{
        {{beattle_blaky, 3}, {beattle_blank, 2}, {beattle_gina, 2}, {beattle_floaty, 2}, {beattle_monochrome, 3}}};
    develop({src, {t1, t2, t3}, pos}, dst, kVariants[type >= 1 && type <= 5 ? type - 1 : 1]);
}

void johnny_filter(const cv::Mat& src, const cv::Mat& t1, const cv::Mat& t2, const cv::Mat& t3, cv::Mat& dst, int type,
                   const _Position* pos)
{
    constexpr std::array<SVariant, 3> kVariants{{{johnny_blacky, 2}, {johnny_blank, 2}, {johnny_monochrome, 3}}};
    if (type >= 1 && type <= 3)
        develop({src, {t1, t2, t3}, pos}, dst, kVariants[type - 1]);
}

} // namespace effects
