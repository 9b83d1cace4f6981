/*
 * Fixes at compile time which section each slider row belongs to, what it is called and how its
 * values are scaled. kControls holds one row per EControl, and controlSpec() and sectionOf() are
 * lookups in it, so nothing is built at run time. A new control needs both an enumerator in
 * Controls.h and a row here.
 */
#include "ui/adjust/Controls.h"

namespace {

// Fields left out keep the defaults of SValueScale. Where pageStep is given, it is a tenth of the
// slider's travel: 900 for 0..9000, 30 for -150..150.
constexpr SValueScale kExposure{.showMin = -4, .showMax = 4, .decimal = true};
constexpr SValueScale kLevelPoint{.minimum = 0, .maximum = 127, .showMin = 0};
constexpr SValueScale kTemperature{.minimum = 0, .maximum = 9000, .pageStep = 900, .defaultValue = 4500};
constexpr SValueScale kTint{.minimum = 0, .maximum = 1100, .pageStep = 110, .defaultValue = 550};
// One shown unit is 100 slider steps (1000 for 0..10), so the default of 150 stands for 1.5.
constexpr SValueScale kRadius{
    .minimum = 0, .maximum = 1000, .pageStep = 100, .defaultValue = 150, .showMin = 0, .showMax = 10, .decimal = true};
constexpr SValueScale kMidpoint{.minimum = -150, .maximum = 150, .pageStep = 30, .showMin = 0};

struct SControlRow
{
    ESection section;
    SControlSpec spec;
};

using enum EControl;
using enum ESection;

// The first string of a spec is the stem of object names, not shown text: "temp" gives tempSlider
// and tempLineEdit, so respelling it renames the widgets. Rows that end after the scale have no
// pictures.
constexpr TControlTable<SControlRow> kControls{
    {Brightness, {Basic, {"brightness", "Brightness", kSignedPercent, "light_low.png", "light_high.png"}}},
    {Contrast, {Basic, {"contrast", "Contrast", kSignedPercent, "contrast_low.png", "contrast_high.png"}}},
    {Saturation, {Basic, {"saturation", "Saturation", kSignedPercent, "saturation_low.png", "saturation_high.png"}}},
    {Exposure, {Tone, {"exposure", "Exposure", kExposure, "exposure_low.png", "exposure_high.png"}}},
    {Shadows, {Tone, {"shadows", "Shadows", kSignedPercent, "shadow_low.png", "shadow_high.png"}}},
    {Highlights, {Tone, {"hightlights", "Highlights", kSignedPercent, "highlight_low.png", "highlight_high.png"}}},
    {White, {Tone, {"white", "White", kLevelPoint, "whitepoint_low.png", "whitepoint_high.png"}}},
    {Black, {Tone, {"black", "Black", kLevelPoint, "blackpoint_low.png", "blackpoint_high.png"}}},
    {Temperature, {Color, {"temp", "Temp", kTemperature}}},
    {Tint, {Color, {"tint", "Tint", kTint}}},
    {Red, {Color, {"red", "Red", kSignedPercent}}},
    {Green, {Color, {"green", "Green", kSignedPercent}}},
    {Blue, {Color, {"blue", "Blue", kSignedPercent}}},
    {SmoothAmount, {Sharpness, {"smoothAmount", "Amount", kSignedPercent, "ruihua.png", "mohu.png"}}},
    {Radius, {Sharpness, {"radius", "Radius", kRadius, "fanweimin.png", "fanweimax.png"}}},
    {Threshold, {Sharpness, {"threshold", "Threshold", kPercent}}},
    {RedCyan, {Aberration, {"RC", "R/C", kSignedPercent, "R.png", "C.png"}}},
    {BlueYellow, {Aberration, {"BY", "B/Y", kSignedPercent, "B.png", "Y.png"}}},
    // The trailing blank lets the two amounts be translated differently.
    {LensAmount, {Vignette, {"lensAmount", "Amount ", kSignedPercent, "xiaoguo_low.png", "xiaoguo_high.png"}}},
    {LensMidpoint, {Vignette, {"lensMidpoint", "Midpoint", kMidpoint, "xiaoguo_low.png", "xiaoguo_high.png"}}},
};

} // namespace

// The reference points into a table with static storage, so callers may keep it.
const SControlSpec& controlSpec(EControl control)
{
    return kControls[control].spec;
}

ESection sectionOf(EControl control)
{
    return kControls[control].section;
}
