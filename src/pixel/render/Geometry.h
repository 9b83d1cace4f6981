#pragma once

#include <opencv2/core/types.hpp>

#include <cstdint>

namespace pixel {
struct PTransform;
}

namespace pixel::render {

/// Takes a target pixel to a position in the source, in 1/32768 pixel.
struct SAffine
{
    std::int64_t a = 32768;
    std::int64_t b = 0;
    std::int64_t tx = 0;
    std::int64_t c = 0;
    std::int64_t d = 32768;
    std::int64_t ty = 0;

    std::int64_t sourceX(int x, int y) const { return a * x + b * y + tx; }
    std::int64_t sourceY(int x, int y) const { return c * x + d * y + ty; }

    friend bool operator==(const SAffine&, const SAffine&) = default;
};

/// How a pass reads its source, and where the whole picture lies as seen from that source.
struct SGeometry
{
    /// Without a transform the source is the whole picture.
    SGeometry(cv::Size source, const PTransform* transform);

    /// The mapping, magnified about the centre by 1 + aberration / 50000.
    SAffine magnified(int aberration) const;

    SAffine mapping;
    std::int64_t centreX = 0; ///< 1/32768 pixel
    std::int64_t centreY = 0;
    int longerSide = 0;
};

} // namespace pixel::render
