#pragma once

#include "effects/presets/Emboss.h"

namespace pixel {
struct ColorMapDatass;
}

/// The preset colour effects: a colour map, then filters. They treat the picture they are given as the whole one.
namespace effects {

/// A new record changes nothing but for a white balance very near to neutral.
struct EffectParams
{
    float tint = 1.0f;
    float temperature = 6504.0f;
    float lensAmount = 0.0f;
    float lensMidpoint = 0.0f;
    float brightness = 0.0f;
    float contrast = 0.0f;
    float blackPoint = 0.0f;
    float whitePoint = 255.0f;
    float light = 0.0f;
    float dark = 0.0f;
    float saturation = 0.0f;
    bool doSepia = false;
    bool doEmboss = false;
    bool doMemo = false;
    bool doLomo = false;
    bool doVintage = false;
    bool doExclude1 = false;
    bool doExclude2 = false;
    bool doTechnicolor1 = false;
    bool doTechnicolor2 = false;
    bool doTechnicolor3 = false;
    bool doScanLines = false;
    bool doScanDots = false;
    bool doGradientGreenRed = false;
    bool doGradientBlueYellow = false;
    bool doHalftoneYellow = false;
    bool doHalftoneWhite = false;
    EEmboss embossMode = EEmboss::GreyRelief;
};

/// Renders preset 1 to 15, or a new record for any other. The pictures are both 8-bit BGR or both 8-bit ARGB, and
/// `dst` may be `src`.
void ColorEffect(const cv::Mat& src, cv::Mat& dst, int preset);

/// Renders any record, with the same pictures.
void colorEffectalg(const cv::Mat& src, cv::Mat& dst, const EffectParams& params);

/// Adds the record's fixed looks to a map.
void ApplyColorEx(pixel::ColorMapDatass* map, const EffectParams& params);
/// Runs the record's filters on an ARGB picture.
void ApplyEffectEx(cv::Mat& picture, const EffectParams& params);

} // namespace effects
