#pragma once

#include "engine/image/TomParam.h"
#include "hdr/Radiance.h"

namespace ZOR {

/// Uninitialised ratio planes and luminance of that size.
inline SRadiance createRadiance(cv::Size size)
{
    return {pixel::createPlanarImage(size, IPL_DEPTH_32F, 3), {.lumPlane = pixel::createImage(size, IPL_DEPTH_32F, 1)}};
}

/// Whether it has ratio planes and a luminance plane of their size.
inline bool isWhole(const SRadiance& radiance)
{
    return radiance.ratios && pixel::isPlanar(radiance.ratios.get()) && radiance.record.lumPlane &&
           pixel::sizeOf(radiance.ratios.get()) == pixel::sizeOf(radiance.record.lumPlane.get());
}

inline hdr::Planes planesOf(const SRadiance& radiance)
{
    const IplImage* ratios = radiance.ratios.get();
    return {pixel::planeOf(ratios, 0), pixel::planeOf(ratios, 1), pixel::planeOf(ratios, 2)};
}

inline cv::Mat1f luminanceOf(const SRadiance& radiance)
{
    return pixel::viewOf(radiance.record.lumPlane.get());
}

} // namespace ZOR
