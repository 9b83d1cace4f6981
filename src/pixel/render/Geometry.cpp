#include "pixel/render/Geometry.h"

#include "pixel/FixedPoint.h"
#include "pixel/Transform.h"

#include <algorithm>

namespace pixel::render {

SGeometry::SGeometry(cv::Size source, const PTransform* transform)
{
    const PTransform t = transform ? *transform : PTransform{.x1 = source.width, .y1 = source.height};
    const auto lessOrigin = [](std::int32_t translation, std::int64_t origin) {
        return static_cast<std::int32_t>(translation - origin * kFixedOne);
    };
    mapping = {t.a, t.b, lessOrigin(t.tx, t.x0), t.c, t.d, lessOrigin(t.ty, t.y0)};
    centreX = (t.x1 - std::int64_t{2} * t.x0) * (kFixedOne / 2);
    centreY = (t.y1 - std::int64_t{2} * t.y0) * (kFixedOne / 2);
    longerSide = std::max(t.x1, t.y1);
}

SAffine SGeometry::magnified(int aberration) const
{
    const std::int64_t k = std::int64_t{aberration} * kFixedOne / 50000;
    const auto grown = [k](std::int64_t value, std::int64_t about = 0) { return value + ((value - about) * k >> 15); };
    return {grown(mapping.a), grown(mapping.b), grown(mapping.tx, centreX),
            grown(mapping.c), grown(mapping.d), grown(mapping.ty, centreY)};
}

} // namespace pixel::render
