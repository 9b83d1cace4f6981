#pragma once

#include <opencv2/core/mat.hpp>

namespace effects {

enum class EEmboss { GreyRelief, ShadedColour };

/// Lights the luminance of an 8-bit or 16-bit ARGB picture as a relief. `dst` may be `src`. The colour that is shaded
/// is what `dst` held: in place, that of the pixel above and to the left, which shifts the colour off the relief.
void emboss(const cv::Mat& src, cv::Mat& dst, float strength, EEmboss mode);

} // namespace effects
