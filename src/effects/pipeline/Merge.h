#pragma once

#include "effects/pipeline/BlendModes.h"
#include "effects/pipeline/Executer.h"

namespace effects::pr {

/// Blends a run over the base at `opacity` times the run's own alpha.
using Combiner = void (*)(Run base, const PRColorA* blend, int opacity);

constexpr int opacityOf(const PRColorA& blend, int opacity)
{
    return int((int64_t(opacity) * blend.a) >> 15);
}

/// The combiner of a mode that treats each channel alike.
template <Wide (*Mode)(Wide, Wide)>
void PRMMerge(Run base, const PRColorA* blend, int opacity)
{
    for (PRColorA& pixel : base) {
        const PRColor b = pixel.color;
        const PRColor s = blend->color;
        const int weight = opacityOf(*blend++, opacity);
        pixel.color = {mix(b.r, Mode(b.r, s.r), weight), mix(b.g, Mode(b.g, s.g), weight),
                       mix(b.b, Mode(b.b, s.b), weight)};
    }
}

/// The blend's colour at the base's luminance.
void PRMColor(Run base, const PRColorA* blend, int opacity);
/// The base's colour at the blend's luminance.
void PRMLuminosity(Run base, const PRColorA* blend, int opacity);

/// Evaluates `blend` for the same pixels and combines it with the colours so far.
Stage ColorMerge(Combiner combiner, int opacity, Chain blend);

template <Wide (*Mode)(Wide, Wide)>
Stage ColorMerge(int opacity, Chain blend)
{
    return ColorMerge(PRMMerge<Mode>, opacity, std::move(blend));
}

} // namespace effects::pr
