#include "hdr/tone/Film.h"

#include "pixel/Shaping.h"

namespace hdr {
namespace {

constexpr float kMiddleGrey = 0.15F;
constexpr float kContrast = 1.3F;

constexpr float kHighestBlack = -3.7F;
constexpr float kRoomBelowDarkest = 0.7F;
constexpr float kLowestWhite = 2.5F;
constexpr float kHighestWhite = 3.5F;

/// Lights beyond the highest white are bent down to it from here on, so that a lamp stands out from its own glow.
constexpr float kShoulderStart = 1;
/// No room is made for anything brighter, or the sun would dull the whole sky.
constexpr float kBrightestLight = 7;

/// Rises from 0 towards 1.
float lightOf(float stops)
{
    return 1 / (1 + (1 / kMiddleGrey - 1) * std::exp2(-kContrast * stops));
}

} // namespace

CFilm::CFilm(float darkest, float brightest)
    : m_shoulder(1 / (kHighestWhite - kShoulderStart) -
                 1 / (std::clamp(brightest, kHighestWhite, kBrightestLight) - kShoulderStart)),
      m_black(lightOf(std::min(darkest - kRoomBelowDarkest, kHighestBlack))),
      m_white(lightOf(std::clamp(brightest, kLowestWhite, kHighestWhite)))
{}

float CFilm::displayed(float stops) const
{
    const float over = std::max(stops - kShoulderStart, 0.0F);
    const float light = lightOf(stops - over + over / (1 + m_shoulder * over));
    return float(pixel::linearToSrgb(std::clamp((light - m_black) / (m_white - m_black), 0.0F, 1.0F)));
}

} // namespace hdr
