#include "ui/adjust/Controls.h"

namespace {

constexpr SValueScale kExposure{.showMin = -4, .showMax = 4, .decimal = true};
constexpr SValueScale kLevelPoint{.minimum = 0, .maximum = 127, .showMin = 0};
constexpr SValueScale kTemperature{.minimum = 0, .maximum = 9000, .pageStep = 900, .defaultValue = 4500};
constexpr SValueScale kTint{.minimum = 0, .maximum = 1100, .pageStep = 110, .defaultValue = 550};
constexpr SValueScale kRadius{
    .minimum = 0, .maximum = 1000, .pageStep = 100, .defaultValue = 150, .showMin = 0, .showMax = 10, .decimal = true};
constexpr SValueScale kMidpoint{.minimum = -150, .maximum = 150, .pageStep = 30, .showMin = 0};

struct SControlRow
{
    ESection section;
    SControlSpec spec;
};

using enum ESection;

/// In the order of EControl.
constexpr std::array<SControlRow, kControlCount> kControls{{
    {Basic, {"brightness", "Brightness", kSignedPercent, "light_low.png", "light_high.png"}},
    {Basic, {"contrast", "Contrast", kSignedPercent, "contrast_low.png", "contrast_high.png"}},
    {Basic, {"saturation", "Saturation", kSignedPercent, "saturation_low.png", "saturation_high.png"}},
    {Tone, {"exposure", "Exposure", kExposure, "exposure_low.png", "exposure_high.png"}},
    {Tone, {"shadows", "Shadows", kSignedPercent, "shadow_low.png", "shadow_high.png"}},
    {Tone, {"hightlights", "Highlights", kSignedPercent, "highlight_low.png", "highlight_high.png"}},
    {Tone, {"white", "White", kLevelPoint, "whitepoint_low.png", "whitepoint_high.png"}},
    {Tone, {"black", "Black", kLevelPoint, "blackpoint_low.png", "blackpoint_high.png"}},
    {Color, {"temp", "Temp", kTemperature}},
    {Color, {"tint", "Tint", kTint}},
    {Color, {"red", "Red", kSignedPercent}},
    {Color, {"green", "Green", kSignedPercent}},
    {Color, {"blue", "Blue", kSignedPercent}},
    {Sharpness, {"smoothAmount", "Amount", kSignedPercent, "ruihua.png", "mohu.png"}},
    {Sharpness, {"radius", "Radius", kRadius, "fanweimin.png", "fanweimax.png"}},
    {Sharpness, {"threshold", "Threshold", kPercent}},
    {Aberration, {"RC", "R/C", kSignedPercent, "R.png", "C.png"}},
    {Aberration, {"BY", "B/Y", kSignedPercent, "B.png", "Y.png"}},
    // The trailing blank lets the two amounts be translated differently.
    {Vignette, {"lensAmount", "Amount ", kSignedPercent, "xiaoguo_low.png", "xiaoguo_high.png"}},
    {Vignette, {"lensMidpoint", "Midpoint", kMidpoint, "xiaoguo_low.png", "xiaoguo_high.png"}},
}};

} // namespace

const SControlSpec& controlSpec(EControl control)
{
    return kControls[static_cast<int>(control)].spec;
}

ESection sectionOf(EControl control)
{
    return kControls[static_cast<int>(control)].section;
}
