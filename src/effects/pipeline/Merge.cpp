/*
 * Blends the output of a second chain over the colours so far, weighted by the opacity and the
 * blend's own alpha; the alpha of the base stays as it was.
 */
#include "effects/pipeline/Merge.h"

namespace effects::pr {

namespace {

PRColor withLumaOf(const PRColor& color, const PRColor& other)
{
    // One lift for all three channels keeps their differences. Nothing is clamped, so a channel
    // may leave 0 to 1.
    const int lift = PRLuma(other) - PRLuma(color);
    return {color.r + lift, color.g + lift, color.b + lift};
}

} // namespace

void PRMColor(Run base, const PRColorA* blend, int opacity)
{
    for (PRColorA& pixel : base) {
        pixel.color = mix(pixel.color, withLumaOf(blend->color, pixel.color), opacityOf(*blend, opacity));
        ++blend;
    }
}

void PRMLuminosity(Run base, const PRColorA* blend, int opacity)
{
    for (PRColorA& pixel : base) {
        pixel.color = mix(pixel.color, withLumaOf(pixel.color, blend->color), opacityOf(*blend, opacity));
        ++blend;
    }
}

Stage ColorMerge(Combiner combiner, int opacity, Chain blend)
{
    return [combiner, opacity, blend = std::move(blend)](Run run, PREP& at) {
        // The buffer starts uninitialised, so `blend` must begin with a source. Sharing `at` lets
        // it read the slots of the outer chain, and also overwrite them.
        RunBuffer buffer;
        evaluate(blend, Run(buffer.data(), run.size()), at);
        combiner(run, buffer.data(), opacity);
    };
}

} // namespace effects::pr
