#include "hdr/tone/BaseCurve.h"

#include <algorithm>
#include <cmath>

namespace hdr {
namespace {

/// The slope at full strength, for a narrow and for a wide scene.
constexpr float kNarrowSlope = 0.55F;
constexpr float kWideSlope = 0.17F;
/// The share of their depth by which shadows rise at full local lighting, for the same two.
constexpr float kNarrowLift = 0.45F;
constexpr float kWideLift = 0.95F;

/// A tone this many stops below the average is black to the eye, and lifting it would show nothing but noise.
constexpr float kDeepStops = 5.5F;

/// Where a night's average is shown without and with full local lighting, and how bright its lamps must come out all
/// the same.
constexpr float kDarkestNight = -3;
constexpr float kBrightestNight = -0.9F;
constexpr float kNightLamps = 3.5F;

/// How far `stops` are below 0, with the corner rounded.
float depthOf(float stops)
{
    return std::log2(1 + std::exp2(-2 * stops)) / 2;
}

float slopeOf(float width, float strength)
{
    const float flattest = kNarrowSlope * std::pow(kWideSlope / kNarrowSlope, width);
    // Slower towards the end, where a little more flattening shows the most.
    return std::pow(flattest, strength * (1.6F - 0.6F * strength));
}

} // namespace

CBaseCurve::CBaseCurve(const SSceneKey& key, float strength, float lighting)
    : m_middle(key.middle), m_exposure(key.night * std::lerp(kDarkestNight, kBrightestNight, lighting * lighting)),
      m_slope(slopeOf(key.width, strength)), m_shadowLift(std::lerp(kNarrowLift, kWideLift, key.width) * lighting)
{
    const float lacking = key.night * std::max(kNightLamps - (*this)(key.lights), 0.0F);
    m_lampSlope = lacking / std::max(key.lights - key.middle, 1.0F);
}

float CBaseCurve::operator()(float base) const
{
    const float fromMiddle = base - m_middle;
    const float stops = m_slope * fromMiddle;
    const float toe = 0.5F * (1 - m_slope) * depthOf(fromMiddle + kDeepStops);
    return m_exposure + stops + m_shadowLift * depthOf(stops) - toe + m_lampSlope * std::max(fromMiddle, 0.0F);
}

} // namespace hdr
