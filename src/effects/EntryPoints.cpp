/*
 * Turns effect numbers into looks. `AppplyEffect` sends masks and frames straight to their
 * functions and looks up an effect id in `kIdRanges`, where the distance from the first id of the
 * range picks the kind. The adapters above the table give looks with different parameters the one
 * signature that it stores.
 */
#include "effects/EntryPoints.h"

#include "effects/looks/Frames.h"
#include "effects/looks/TextureLooks.h"
#include "effects/looks/ToneLooks.h"
#include "effects/looks/Vignettes.h"
#include "effects/presets/ColorEffect.h"
#include "effects/presets/Sepia.h"

namespace effects {

namespace {

using Look = void (*)(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int kind, const _Position* pos);

template <auto PlainLook>
void plain(const cv::Mat& src, cv::Mat& dst, const cv::Mat&, int kind, const _Position* pos)
{
    PlainLook(src, dst, kind, pos);
}

enum EVignetted { kSepia, kGrey };

// The vignette goes from `src` to `dst` first, and the sepia then works on `dst` in place. Id 17
// arrives as kind 0, id 18 as kind 1.
void vignetted(const cv::Mat& src, cv::Mat& dst, const cv::Mat&, int kind, const _Position* pos)
{
    vignetting2(src, dst, -100, -100, pos, 0.01f, 0.2f, 0.0f);
    if (kind == kSepia)
        classic(dst, dst);
}

void preset(const cv::Mat& src, cv::Mat& dst, const cv::Mat&, int index, const _Position*)
{
    // Ids 27 to 39 arrive as 0 to 12, which fits the 13 entries. The index is not checked, so this
    // list and its range in `kIdRanges` must change together. Id 29 gives index 2 and so preset 3.
    constexpr std::array kPresets{11, 13, 3, 4, 5, 6, 8, 15, 12, 7, 9, 10, 14};
    ColorEffect(src, dst, kPresets[index]);
}

/// Consecutive ids that are consecutive kinds of one look.
struct SIdRange
{
    int firstId;
    int lastId;
    Look look;
    int firstKind;
};

// clang-format off
constexpr SIdRange kIdRanges[]{
    {1, 5, plain<lomo>, 1},
    {6, 7, plain<lomo2>, 1},
    {17, 18, vignetted, kSepia},
    {19, 23, plain<color>, 1},
    {24, 26, plain<lomo2>, 3},
    {27, 39, preset, 0},
    {40, 44, plain<bw_color>, 1},
    {45, 46, bw_texture, 1},
    {64, 69, texture, 1},
    {70, 71, texture, 8},
    {77, 81, plain<color2>, 1},
    {82, 82, plain<lomo2>, 6},
    {83, 83, plain<lomo2>, 17},
    {84, 84, texture3, 2},
    {85, 85, texture3, 5},
    {86, 86, plain<color2>, 9},
    {87, 87, plain<lomo2>, 16},
    {88, 89, plain<lomo2>, 18},
    {90, 90, texture3, 6},
    {91, 91, plain<color2>, 10},
    {92, 92, plain<lomo2>, 20},
    {93, 93, texture3, 7},
};
// clang-format on

bool applyId(const cv::Mat& src, cv::Mat& dst, const cv::Mat& tex, int id, const _Position* pos)
{
    for (const SIdRange& range : kIdRanges) {
        if (id >= range.firstId && id <= range.lastId) {
            // Id 25, in the range that starts at 24 with kind 3, gives 3 + 25 - 24 = 4.
            range.look(src, dst, tex, range.firstKind + id - range.firstId, pos);
            return true;
        }
    }
    // Ids in the gaps of the table, such as 8 to 16 and 47 to 63, end here.
    return false;
}

} // namespace

bool AppplyEffect(const cv::Mat& src, cv::Mat& dst, const cv::Mat& aux, EApply type, int id, const _Position* pos)
{
    if (src.empty() || dst.empty())
        return false;
    switch (type) {
    case EApply::Effect:
        return applyId(src, dst, aux, id, pos);
    case EApply::VignetteMask:
        vignetting(src, dst, aux, pos);
        return true;
    case EApply::Frame:
        frame(src, dst, aux, pos);
        return true;
    }
    return false;
}

void AppplyTexture2(const cv::Mat& src, cv::Mat& dst, const cv::Mat& texture, int opacity, std::string_view mode,
                    const _Position* pos)
{
    texture2(src, dst, texture, opacity, mode, EFit::Cover, pos);
}

} // namespace effects
