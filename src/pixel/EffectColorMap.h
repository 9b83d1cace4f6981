#pragma once

#include "pixel/ColorMap.h"
#include "pixel/ColorMat.h"

#include <array>
#include <concepts>
#include <cstddef>
#include <optional>

namespace pixel {

/// The colour map of the effect library: the engine's map with four more stages, for ARGB pictures.
/// It too is a plain value that starts as the identity.
struct ColorMapDatass : ColorMap
{
    // Further bits of `pflags`.
    static constexpr int kMatrix = 0x80;
    static constexpr int kTechnicolor = 0x100;

    static constexpr int kUnitMatrix = 1024;
    static constexpr int kSectors = 12;
    using Sectors = std::array<int, kSectors>; ///< one value for every 30 degrees of hue, from red

    static constexpr Sectors allSectors(int value)
    {
        Sectors sectors{};
        sectors.fill(value);
        return sectors;
    }

    std::optional<std::array<ToneTable, 3>> curves; ///< blue, green, red; they take the place of technicolor
    ColorMat mat{{{kUnitMatrix, 0, 0, 0}, {0, kUnitMatrix, 0, 0}, {0, 0, kUnitMatrix, 0}, {0, 0, 0, kUnitMatrix}}};
    int fade = 0;                         ///< 256 is all; rendering ignores it
    std::array<int, 6> techni{};          ///< red, green and blue out from red in, then from green in; 15-bit
    Sectors sector_hue = allSectors(100); ///< tenths of a degree
    Sectors sector_sat = allSectors(kUnitSaturation);
    Sectors sector_light{};              ///< 15-bit share of the pixel's chroma
    std::array<std::byte, 3104> stats{}; ///< the caller's statistics record; rendering ignores it
};

/// An identity map, to be freed with ptDeleteColorMaps.
[[nodiscard]] ColorMapDatass* ptNewColorMaps();
/// The same, with a copy of a statistics record the size of `stats`.
[[nodiscard]] ColorMapDatass* ptNewColorMapWithHistographys(const void* statistics);
void ptDeleteColorMaps(ColorMapDatass* map);
/// The light that a statistics record estimates.
void ptGetTemps(const void* statistics, double* kelvin, double* tint);

// The builders that the two maps have in common.
inline constexpr auto& ptBrightnessSPs = ptBrightnessSP;
inline constexpr auto& ptContrastSPs = ptContrastSP;
inline constexpr auto& ptExposureSPs = ptExposureSP;
inline constexpr auto& ptWhiteBlackPoints = ptWhiteBlackPoint;
inline constexpr auto& ptAdjustColorGlobalSsP = ptAdjustColorGlobalSP;
inline constexpr auto& ptLensCorrections = ptLensCorrection;
inline constexpr auto& ptAberrations = ptAberration;
inline constexpr auto& ptBlends = ptBlend;

/// As ptLightDarkSP, but with the amounts held back in whole numbers.
void ptLightDarkSPs(ColorMapDatass* map, int light, int dark);
/// Takes `black` to black, `mid` to middle grey and `white` to white; each is 0 to 255, or -1 when absent.
void ptLevelSPss(ColorMapDatass* map, int black, int mid, int white);
/// The two or three control points of those levels.
void init_levelss(int& count, double* x, double* y, int black, int mid, int white);
void ptGammaSPss(ColorMapDatass* map, double gamma);
/// Composes a curve of kToneLevels entries into the master table.
void ptApplyCurveSPs(ColorMapDatass* map, const int* curve);
/// Composes it into the table of one channel (0 blue, 1 green, else red) and returns that table.
int* ptApplyCurves(ColorMapDatass* map, const int* curve, int channel);
/// Fills `out` with kToneLevels samples of the spline through points in the unit square, by ascending x.
void ptDrawCurves(int count, const double* x, const double* y, int* out);

// Unlike the engine's white balance, these multiply what is already there.
void ptWhiteBalanceSPs(ColorMapDatass* map, double kelvin, double tint);
void ptRealExposures(ColorMapDatass* map, int hundredthsOfAStop);

/// Sets hue, saturation and lightness, each -100 to 100, for each of the twelve sectors.
void ptAdjustColosr(ColorMapDatass* map, const int* hue, const int* saturation, const int* light);

// Each of these acts after the matrices that are already in the map.
/// Saturation, -100 to 100, as a matrix. A hue is not applied, but switches the matrix on.
void ptAdjustColorGlobalss(ColorMapDatass* map, int hue, int saturation);
/// Level 0 is grey, 100 unchanged and 200 double chroma. Does not switch the matrix on.
void saturatematss(ColorMapDatass* map, unsigned int level);
/// A 3 x 3 matrix, row by row.
void ptColorMats(ColorMapDatass* map, const float* matrix);

/// Two-strip colour: every channel is a screen of some red and some green.
void ptTechnicolors(ColorMapDatass* map, float redToRed, float redToGreen, float redToBlue, float greenToRed,
                    float greenToGreen, float greenToBlue);
void ptFades(ColorMapDatass* map, int percent);

// Adjustments that a preset may name, but that have no stage.
inline void ptFillLights(ColorMapDatass*, std::same_as<int> auto...) {}
inline void ptFillLightSPs(ColorMapDatass*, std::same_as<int> auto...) {}
inline void ptColorDevidess(ColorMapDatass*, std::same_as<int> auto...) {}

/// As ptApplyMap, for 8-bit pictures whose bytes are alpha, red, green, blue. Alpha is written as 255, and the
/// target must not be one of the sources. 1 when done, 0 when refused or stopped.
int ptApplyMaps(const IplImage* source, const IplImage* second, IplImage* target, const ColorMapDatass* map,
                const PTransform* transform = nullptr, Progress_info* progress = nullptr);

} // namespace pixel
