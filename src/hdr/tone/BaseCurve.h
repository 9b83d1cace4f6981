#pragma once

#include "hdr/tone/SceneKey.h"

namespace hdr {

/// How the Balancer compresses its base layer: one rising curve for the whole picture.
class CBaseCurve
{
public:
    /// Both settings run from 0 to 1.
    CBaseCurve(const SSceneKey& key, float strength, float lighting);

    /// From stops below the scene's brightest value to stops from middle grey.
    float operator()(float base) const;

    /// In the upper middle tones.
    float slope() const { return m_slope; }

private:
    float m_middle;
    float m_exposure;
    float m_slope;
    float m_shadowLift;
    float m_lampSlope = 0;
};

} // namespace hdr
