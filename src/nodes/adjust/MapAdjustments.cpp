/*
 * Describes the slider adjustments of the colour map in one table and serves them through a single
 * class. The template in the header fixes the kind; from it, one method finds the node description
 * and the other finds the function that writes the slider values into the scene's map. A new kind
 * needs an enumerator, a table row and the aliases in the header, but no further logic here.
 */
#include "nodes/adjust/MapAdjustments.h"

#include "engine/scene/ObjectManager.h"
#include "pixel/ColorMap.h"
#include "pixel/WhiteBalance.h"

#include <algorithm>
#include <map>

namespace ZOR {
namespace {

using namespace pixel;

// One slider of an adjustment. A null key marks a slider that the kind does not have.
struct SValue
{
    const char* key = nullptr;
    const char* displayName = nullptr;
    const char* description = nullptr;
    // The value handed to the property row as its last argument; it stays 0 unless the table names
    // another.
    int neutral = 0;
};

struct SAdjustment
{
    EAdjustment kind;
    const char* typeName;
    const char* displayName;
    unsigned int objectType;
    const char* instanceName;
    SValue first;
    SValue second; ///< without a key in the kinds with one value
    // Takes the raw slider values, so any limiting is up to the entry. Kinds with one value ignore
    // the second argument.
    void (*write)(ColorMap* map, int first, int second);
};

int percent(int value)
{
    return std::clamp(value, -100, 100);
}

/// The curve can be steepened five times as far as it can be flattened.
int contrastStrength(int value)
{
    // Negative values scale to -33 and positive ones to 167, and the fraction is cut toward zero:
    // -50 gives -16.5 and so -16, while 50 gives 83.5 and so 83.
    return static_cast<int>(static_cast<float>(percent(value)) / 100 * (value < 0 ? 33.0F : 167.0F));
}

// clang-format off
constexpr SAdjustment kAdjustments[]{
    {EAdjustment::Aberration, "AlgorithmAberration", "Aberration", 19, "Algorithm_Aberration",
     {"aberration_red_value", "redvalue", "read value"}, {"aberration_blue_value", "bluevalue", "blue value"},
     ptAberration},

    {EAdjustment::Color, "AlgorithmColor", "AColor", 23, "AlgorithmColor",
     {"temp_value", "Temp", "temp value", kTempSliderNeutral}, {"tint_value", "Tint", "tint value", kTintSliderNeutral},
     [](ColorMap* map, int temp, int tint) { ptWhiteBalanceSP(map, sliderToKelvin(temp), sliderToTint(tint)); }},

    {EAdjustment::Exposure, "AlgorithmExposure", "AExposure", 33, "AlgorithmGlobal_Exposure",
     {"exposure_value", "Exposure", "exposure value"}, {},
     [](ColorMap* map, int value, int) { ptExposureSP(map, percent(value)); }},

    {EAdjustment::Brightness, "AlgorithmGlobalBrightness", "AGBrightness", 18, "AlgorithmGlobal_Brightness",
     {"brightness_value", "Brightness", "brightness value"}, {},
     [](ColorMap* map, int value, int) { ptBrightnessSP(map, percent(value)); }},

    {EAdjustment::Contrast, "AlgorithmGlobalContrast", "AGContrast", 30, "AlgorithmGlobal_Contrast",
     {"contrast_value", "Contrast", "contrast value"}, {},
     [](ColorMap* map, int value, int) { ptContrastSP(map, contrastStrength(value)); }},

    {EAdjustment::Saturation, "AlgorithmGlobalSaturation", "AGSaturation", 31, "AlgorithmGlobal_Saturation",
     {"saturation_value", "Saturation", "saturation value"}, {},
     [](ColorMap* map, int value, int) { ptAdjustColorGlobalSP(map, 0, percent(value)); }},

    {EAdjustment::LensCorrection, "AlgorithmLensCorrection", "AGLensCorrection", 38, "Algorithm_LensCorrection",
     {"amount_value", "LensCorrection", "amount value"}, {"midpoint_value", "LensCorrection", "midpoint value"},
     [](ColorMap* map, int amount, int midpoint) {
         // The midpoint has a wider range than the amount, so it has its own limits and does not
         // go through percent().
         ptLensCorrection(map, percent(amount), std::clamp(midpoint, -150, 150));
     }},

    {EAdjustment::LightDark, "AlgorithmLightDark", "ALightDark", 34, "AlgorithmGlobal_LightDark",
     {"light_value", "Light", "light value"}, {"dark_value", "Dark", "dark value"},
     [](ColorMap* map, int light, int dark) { ptLightDarkSP(map, percent(light), percent(dark)); }},

    {EAdjustment::WhiteBlackPoint, "AlgorithmWhiteBlackPoint", "AWhiteBlackPoint", 35,
     "AlgorithmGlobal_WhiteBlackPoint",
     {"white_value", "White", "white value"}, {"black_value", "Black", "black value"},
     [](ColorMap* map, int white, int black) {
         // The white slider counts down from 255, so 20 puts the white point at 235. The limit of
         // 127 on both sliders keeps white at 128 or above and black at 127 or below, so the two
         // points can never meet.
         ptWhiteBlackPoint(map, 255 - std::clamp(white, 0, 127), std::clamp(black, 0, 127));
     }},
};
// clang-format on

} // namespace

// The descriptions of all kinds are built together on the first call and then kept. The returned
// references stay valid because the map is static and not changed afterwards. A kind without a
// table row makes at() throw.
const SNodeDescription& CMapAdjustment::descriptionOf(EAdjustment kind)
{
    static const std::map<EAdjustment, SNodeDescription> kDescriptions = [] {
        // Taking the member as a pointer lets both sliders share the code that turns a table entry
        // into a property row.
        const auto valueRow = [](TProperty<int>* CMapAdjustment::*member, const SValue& value) {
            return row(member, value.key, value.displayName, value.description, value.neutral);
        };
        std::map<EAdjustment, SNodeDescription> descriptions;
        for (const SAdjustment& adjustment : kAdjustments) {
            SNodeDescription& description = descriptions[adjustment.kind] = {
                .typeName = adjustment.typeName,
                .displayName = adjustment.displayName,
                .objectType = adjustment.objectType,
                .instanceName = adjustment.instanceName,
                .properties = {sourceRow(), targetRow(), valueRow(&CMapAdjustment::m_piFirstValue, adjustment.first)},
            };
            // Only kinds with a second key get the second row; for the others the second property
            // pointer stays null, which adjust() relies on.
            if (adjustment.second.key)
                description.properties.push_back(valueRow(&CMapAdjustment::m_piSecondValue, adjustment.second));
        }
        return descriptions;
    }();
    return kDescriptions.at(kind);
}

// The kind must have a row in the table, since the result of the search is used without a check.
EChain CMapAdjustment::adjust(EAdjustment kind)
{
    // The zero only fills the argument for kinds with one slider, whose functions do not read it.
    const int second = m_piSecondValue ? m_piSecondValue->get() : 0;
    std::ranges::find(kAdjustments, kind, &SAdjustment::kind)
        ->write(&m_pObjectMgr->colorMap(), m_piFirstValue->get(), second);
    return EChain::Continue;
}

} // namespace ZOR
