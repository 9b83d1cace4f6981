/*
 * Per-pixel helpers that the merge steps share: they reduce a colour to one number, map samples
 * through tables, and carry light between the three planes and a vector.
 */
#pragma once

#include "hdr/Radiance.h"

#include <algorithm>
#include <vector>

/// Small steps on the blue, green and red of one pixel.
namespace hdr {

template <typename Sample>
Sample largest(const cv::Vec<Sample, 3>& colour)
{
    return std::max(colour[0], std::max(colour[1], colour[2]));
}

inline float smallest(const cv::Vec3f& light)
{
    return std::min(light[0], std::min(light[1], light[2]));
}

inline cv::Vec3f atLeast(const cv::Vec3f& light, const cv::Vec3f& bound)
{
    return {std::max(light[0], bound[0]), std::max(light[1], bound[1]), std::max(light[2], bound[2])};
}

// `table` needs an entry for every value that `Sample` can take, 256 or 65536, since the index is
// not checked.
template <typename Sample>
cv::Vec3f lookUp(const std::vector<float>& table, const cv::Vec<Sample, 3>& pixel)
{
    return {table[pixel[0]], table[pixel[1]], table[pixel[2]]};
}

inline cv::Vec3f lightAt(const Planes& planes, int y, int x)
{
    return {planes[0](y, x), planes[1](y, x), planes[2](y, x)};
}

// The weights run blue, green, red and sum to 1, so grey keeps its value.
inline float luminanceOf(const cv::Vec3f& light)
{
    return light.dot({0.114F, 0.587F, 0.299F});
}

inline void setLight(Planes& planes, int y, int x, const cv::Vec3f& light)
{
    for (int channel = 0; channel < 3; ++channel)
        planes[channel](y, x) = light[channel];
}

} // namespace hdr
