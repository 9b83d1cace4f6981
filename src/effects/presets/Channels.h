#pragma once

#include "pixel/FixedPoint.h"

#include <opencv2/core/mat.hpp>

/// The preset colour effects and their filters work on pictures whose samples are alpha, red, green, blue.
namespace effects {

template <typename Sample>
struct TArgb
{
    Sample alpha;
    Sample red;
    Sample green;
    Sample blue;

    /// With 15 more bits than a sample.
    unsigned luminance() const
    {
        return unsigned(pixel::kRedWeight * red) + unsigned(pixel::kGreenWeight * green) +
               unsigned(pixel::kBlueWeight * blue);
    }
};

using SArgb = TArgb<uchar>;

enum class EConversion { ArgbToBgr, BgrToArgb, DropFourth };

/// Fills an 8-bit `dst` of the size of `src`. It is left alone when either has other channels than `mode` needs.
void convertImageChannels(const cv::Mat& src, cv::Mat& dst, EConversion mode);

} // namespace effects
