#pragma once

#include "pixel/render/Geometry.h"
#include "pixel/render/Run.h"

#include <opencv2/core/mat.hpp>

#include <functional>

namespace pixel::render {

/// What a pass reads: 8-bit or 16-bit BGR, or 8-bit ARGB.
struct SSources
{
    cv::Mat first;
    cv::Mat second;        ///< empty, or like the first and mixed with it
    int firstWeight = 256; ///< of 256
    SAffine red;
    SAffine green;
    SAffine blue;

    bool covers(cv::Size target) const { return target.width <= first.cols && target.height <= first.rows; }
    /// Whether each pixel of a target of this size comes from the same place in the sources.
    bool isPixelForPixel(cv::Size target) const;
};

/// Fills a run from the sources: directly where it can, else by bilinear interpolation with the edges repeated.
using Sampler = std::function<void(SRun&)>;

/// The sampler refers to `sources`.
Sampler makeSampler(const SSources& sources, cv::Size target);

/// Writes a run, whose values are 0 to kFixedMax, into 8-bit BGR or ARGB.
void store(const SRun& run, cv::Mat& target);

} // namespace pixel::render
