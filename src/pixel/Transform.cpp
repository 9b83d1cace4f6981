/*
 * Creates, frees and edits the mapping that tells where in the source a tile pixel is read. As it
 * leads from tile to source, edits apply inversely: a shift subtracts from the translation and a
 * scale divides the coefficients. Scaling and rotating leave tx and ty alone, while a shift goes
 * through the current a to d, so the order of calls matters.
 */
#include "pixel/Transform.h"

#include "pixel/FixedPoint.h"

#include <cmath>

namespace pixel {

PTransform* ptNewTransform(int x0, int y0, int x1, int y1)
{
    return new PTransform{.x0 = x0, .y0 = y0, .x1 = x1, .y1 = y1};
}

void ptDeleteTransform(PTransform* transform)
{
    delete transform;
}

void ptTransformShift(PTransform* transform, float dx, float dy)
{
    const auto shifted = [=](std::int32_t translation, std::int32_t alongX, std::int32_t alongY) {
        const float step = static_cast<float>(alongX) * dx + static_cast<float>(alongY) * dy;
        // Subtracting in 64 bits and then narrowing lets the translation wrap instead of
        // overflowing.
        return static_cast<std::int32_t>(translation - static_cast<std::int64_t>(step));
    };
    transform->tx = shifted(transform->tx, transform->a, transform->b);
    transform->ty = shifted(transform->ty, transform->c, transform->d);
}

PTransform* ptNewTransforms(int x0, int y0, int x1, int y1)
{
    return ptNewTransform(x0, y0, x1, y1);
}

void ptDeleteTransforms(PTransform* transform)
{
    ptDeleteTransform(transform);
}

void ptTransformShifts(PTransform* transform, float dx, float dy)
{
    ptTransformShift(transform, dx, dy);
}

void ptTransformScales(PTransform* transform, float sx, float sy)
{
    // With sx = 2, a drops from 32768 to 16384, so one tile pixel advances half a source pixel.
    transform->a = truncated(static_cast<float>(transform->a) / sx);
    transform->c = truncated(static_cast<float>(transform->c) / sx);
    transform->b = truncated(static_cast<float>(transform->b) / sy);
    transform->d = truncated(static_cast<float>(transform->d) / sy);
}

void ptTransformRotates(PTransform* transform, float radians)
{
    const double cosine = std::cos(radians);
    const double sine = std::sin(radians);
    // The new b still needs the old a, and the new d the old c, hence the copy.
    const PTransform old = *transform;
    transform->a = truncated(old.a * cosine - old.b * sine);
    transform->b = truncated(old.b * cosine + old.a * sine);
    transform->c = truncated(old.c * cosine - old.d * sine);
    transform->d = truncated(old.d * cosine + old.c * sine);
}

} // namespace pixel
