#pragma once

#include "effects/looks/Recipe.h"

/// Looks made of levels, curves and saturation alone.
namespace effects {

/// Automatic levels, a vignette and curves: 1 to 5. Any other type has the curves of 5 without its faded colours.
void lomo(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos);
/// Curves alone: 1 to 20, and 17 for any other preset.
void lomo2(const cv::Mat& src, cv::Mat& dst, int preset, const _Position* pos);

/// Black and white, with levels that clip more or less: 1 (with a vignette) to 5, and gentle ones for any other type.
void bw_color(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos);
/// Toned monochrome: 1 or 2. Any other type draws nothing.
void baw(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos);

/// One family of hues kept and the others faded: 1 to 5, and 5 for any other type.
void color(const cv::Mat& src, cv::Mat& dst, int type, const _Position* pos);
/// Curves with changes of saturation, greys and sepia: 1 to 13, and 10 for any other preset.
void color2(const cv::Mat& src, cv::Mat& dst, int preset, const _Position* pos);

} // namespace effects
