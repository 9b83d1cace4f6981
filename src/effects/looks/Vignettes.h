#pragma once

#include "effects/looks/Recipe.h"

namespace effects {

/// Automatic levels that clip the fractions `low` and `high` and leave the saturation `sat`, then the mask multiplied
/// in; with an empty mask, a vignette of its own.
void vignetting(const cv::Mat& src, cv::Mat& dst, const cv::Mat& mask, const _Position* pos, float low = 0.1f,
                float high = 0.2f, float sat = 1.3f);

/// The same levels, then a vignette of this amount and radius (see pr::ColorVignetting).
void vignetting2(const cv::Mat& src, cv::Mat& dst, int amount, int radius, const _Position* pos, float low, float high,
                 float sat);

/// The vignette slider: the corners always darken alike, and `amount`, 1 to 100, moves the edge of the untouched
/// centre inwards.
void darkenCorners(const cv::Mat& src, cv::Mat& dst, int amount, const _Position* pos);

} // namespace effects
