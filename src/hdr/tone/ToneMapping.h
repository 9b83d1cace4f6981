#pragma once

#include "hdr/Progress.h"
#include "hdr/Radiance.h"
#include "hdr/tone/ToneTables.h"

/// Compresses radiance into an 8-bit picture. The operators only read the radiance and keep no state, so any number
/// may run at once. Their look depends neither on the picture's size nor on the unit of its luminance.
namespace hdr {

/// Luminance further than this many stops below the brightest counts as black.
inline constexpr double kToneRange = 22;

struct SToneJob
{
    Planes planes;
    cv::Mat1f lum;
    SLuminanceRange extremes;

    /// From 1, the weakest, to 0.
    float strengthF = 1;
    /// The Balancer's local lighting from 1, the least, to 0; for the others the offset of their log curve.
    float d = 0;
    /// The exponent of the colour ratios.
    float power = 0.5F;
    /// The Enhancer's fill light, from 0 to 1.
    float fill = 0;

    /// Tone-mapped luminance from 0 to 255, on its way to the colour transform. The Balancer needs none.
    cv::Mat1f work;
    cv::Mat3b out8;
    Progress progress;
};

/// Runs the operator that the tables present name, or with no table the colour transform alone.
void XDll(SToneJob& job, const SToneTables& tables);

/// The Balancer: compresses an edge-preserving base layer and keeps the detail. Writes `out8`.
void Xxx6000Tmo3(SToneJob& job);

/// The Enhancer: from a log curve towards contrast-limited equalisation by blocks. Writes `work`.
void ClassicTmo(SToneJob& job);

/// The Compressor: one rising curve, from the log curve towards equalisation of the whole picture. Writes `work`.
void TmoGlobal(SToneJob& job);

/// Writes `out8` as `work` times each ratio to the power.
void TransformFloatFast(SToneJob& job);

} // namespace hdr
