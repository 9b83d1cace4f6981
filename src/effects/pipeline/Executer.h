#pragma once

#include "effects/pipeline/Types.h"

#include <opencv2/core/mat.hpp>

#include <functional>
#include <span>
#include <vector>

namespace effects::pr {

/// Stages work on runs of at most this many pixels of one row, short enough to stay in the processor's cache.
inline constexpr int kLongestRun = 256;

using Run = std::span<PRColorA>;
using RunBuffer = std::array<PRColorA, kLongestRun>;

enum ESlot { kX, kY, kSlotCount };

/// Where the first pixel of a run lies, and the colours that earlier stages kept for later ones.
struct PREP
{
    /// In the whole picture.
    int x;
    int y;
    /// In the destination.
    int col;
    int row;
    std::array<RunBuffer, kSlotCount> kept;
};

/// Replaces or changes the colours of a run. Several threads call one stage at once, so it keeps no state.
using Stage = std::function<void(Run, PREP&)>;
/// Stages in the order in which they run. The first is a source: it does not read the run.
using Chain = std::vector<Stage>;

Chain operator+(Chain first, const Chain& second);
void evaluate(const Chain& chain, Run run, PREP& at);

/// The stage that replaces every colour by `filter(colour)`.
template <typename Filter>
Stage PRFilter(Filter filter)
{
    return [filter](Run run, PREP&) {
        // A copy of its own tells the compiler that writing pixels cannot change the filter's constants.
        const Filter local = filter;
        for (PRColorA& pixel : run)
            pixel.color = local(pixel.color);
    };
}

/// Keeps the colours so far in a slot.
Stage PRWriter(ESlot slot);
/// Source: what PRWriter kept.
Stage PRParam(ESlot slot);
/// Source: one opaque colour.
Stage PRConstColor(PRColor color);

struct PRExecuter
{
    /// Fills the 8-bit BGR `dst`, which lies at `roi` in the whole picture, on all cores. A run is written when its
    /// last stage has finished, so the chain may sample `dst` itself.
    static void run(const Chain& chain, cv::Mat& dst, const PRROI& roi);
};

} // namespace effects::pr
