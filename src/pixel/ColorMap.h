#pragma once

#include "pixel/ToneCurves.h"

#include <array>

struct IplImage;

namespace pixel {

struct PTransform;
struct Progress_info;

/// A chain of global adjustments, collected by the builders below so that ptApplyMap renders them all in one pass.
/// It is a plain value that starts as the identity. Any number of passes may read one map at once.
struct ColorMap
{
    // Bits of `flags`.
    static constexpr int kTone = 1;
    static constexpr int kHueSectors = 2;
    static constexpr int kBlend = 4;
    // Bit of `pflags`.
    static constexpr int kWhiteBalance = 8;

    static constexpr int kUnitMultiplier = 8192;
    static constexpr int kUnitSaturation = 256;

    int flags = 0;                   ///< which colour stages were touched
    int pflags = 0;                  ///< which of the stages before them were touched
    ToneTable lut = identityTones(); ///< the master table, applied to luminance
    std::array<int, 3> wb_mul{kUnitMultiplier, kUnitMultiplier, kUnitMultiplier}; ///< red, green, blue
    int lens_amount = 0;   ///< -100 to 100; positive brightens the corners
    int lens_midpoint = 0; ///< the falloff's radius is the longer side times 2^(midpoint / 100)
    int saturation = kUnitSaturation;
    int blend = 0;          ///< per cent of the first source
    int hue = 0;            ///< tenths of a degree
    int aberration_red = 0; ///< the plane is read at 1 + value / 50000 times the distance from the centre
    int aberration_blue = 0;

    friend bool operator==(const ColorMap&, const ColorMap&) = default;
};

/// An identity map, to be freed with ptDeleteColorMap, which also takes null.
[[nodiscard]] ColorMap* ptNewColorMap();
void ptDeleteColorMap(ColorMap* map);

// Each of these acts after the curves that are already in the master table, and does nothing when it is neutral.
void ptExposureSP(ColorMap* map, int amount);
void ptBrightnessSP(ColorMap* map, int amount);
void ptContrastSP(ColorMap* map, int amount);
void ptLightDarkSP(ColorMap* map, int light, int dark);
void ptWhiteBlackPoint(ColorMap* map, int white, int black);
/// Composes a table of kToneLevels entries.
void ptApplyCurveSP(ColorMap* map, const unsigned int* table);

// Each of these replaces its earlier setting. The first three do nothing when they are neutral.
void ptAdjustColorGlobalSP(ColorMap* map, int hueDegrees, int saturation);
void ptWhiteBalanceSP(ColorMap* map, double kelvin, double tint);
void ptBlend(ColorMap* map, int percent);
void ptLensCorrection(ColorMap* map, int amount, int midpoint);
void ptAberration(ColorMap* map, int red, int blue);

/// Multiplies the white-balance multipliers by the gains that cancel this light and keep the luminance of white.
void compensateLight(ColorMap& map, double kelvin, double tint);

/// Renders an 8-bit or 16-bit BGR `source` through the map into the 8-bit BGR `target`, which may be the source.
///
/// `second`, when given, must have the source's type and size, and is what the map's blend mixes the source with.
/// `transform`, when given, keeps the lens and aberration stages centred on the whole picture.
/// False when the pictures were refused, and nothing was written, or when the pass was stopped.
bool ptApplyMap(const IplImage* source, const IplImage* second, IplImage* target, const ColorMap* map,
                const PTransform* transform = nullptr, Progress_info* progress = nullptr);

} // namespace pixel
