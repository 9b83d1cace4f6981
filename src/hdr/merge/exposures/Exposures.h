#pragma once

#include "hdr/merge/exposures/Bracket.h"
#include "pixel/Shaping.h"

namespace hdr {

/// What the samples of one bracket mean. The tables have an entry for every level of its depth.
struct SExposure
{
    /// Above the darkest bracket.
    double stops = 0;
    /// Up to this value a sample may be no more than what the camera makes of darkness.
    float black = 0;
    /// The sRGB response.
    std::vector<float> linear;
    /// What turns that into the scene's light, in the reference's white balance and with its white at about 1. A pixel
    /// takes the gains and the weight of its largest channel, so that a channel which clips before the others cannot
    /// tint it.
    std::vector<cv::Vec3f> gains;
    /// Never 0.
    std::vector<float> weights;
};

/// One for each bracket. Where nothing moved, all of them read the same light, so that a change from one bracket to
/// another leaves no seam.
std::vector<SExposure> measureExposures(const std::vector<SBracket>& brackets);

/// Up to here a camera's shoulder hides nothing.
inline constexpr float kSafeValue = 0.70F;

/// 1 for a sample that is safely below clipping, 0 for a clipped one; white is 1.
inline float headroom(float value)
{
    return pixel::smoothStep(0.98F, kSafeValue, value);
}

/// 1 for a sample that says only that there was at least this much light.
inline float clipping(float value)
{
    return pixel::smoothStep(0.90F, 0.97F, value);
}

} // namespace hdr
