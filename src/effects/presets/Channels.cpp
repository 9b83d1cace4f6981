/*
 * Reorders 8-bit pixels between ARGB and BGR by handing one small lambda per mode to a shared loop
 * over the rows.
 */
#include "effects/presets/Channels.h"

#include "pixel/Bands.h"

#include <algorithm>

namespace effects {

namespace {

template <typename In, typename Out, typename Convert>
void convertPixels(const cv::Mat& src, cv::Mat& dst, Convert convert)
{
    // Both pictures must already be allocated. A wrong type or size returns without any report,
    // and `dst` keeps its old pixels.
    if (src.type() != cv::traits::Type<In>::value || dst.type() != cv::traits::Type<Out>::value ||
        src.size() != dst.size())
        return;
    pixel::forEachRow(
        src.rows, [&](int y) { std::transform(src.ptr<In>(y), src.ptr<In>(y) + src.cols, dst.ptr<Out>(y), convert); });
}

} // namespace

void convertImageChannels(const cv::Mat& src, cv::Mat& dst, EConversion mode)
{
    using cv::Vec3b;
    using cv::Vec4b;
    switch (mode) {
    case EConversion::ArgbToBgr:
        return convertPixels<Vec4b, Vec3b>(src, dst, [](const Vec4b& in) { return Vec3b(in[3], in[2], in[1]); });
    case EConversion::BgrToArgb:
        return convertPixels<Vec3b, Vec4b>(src, dst, [](const Vec3b& in) { return Vec4b(255, in[2], in[1], in[0]); });
    // Unlike ArgbToBgr this keeps the order: bytes 1, 2, 3, 4 become 1, 2, 3 and not 4, 3, 2.
    case EConversion::DropFourth:
        return convertPixels<Vec4b, Vec3b>(src, dst, [](const Vec4b& in) { return Vec3b(in[0], in[1], in[2]); });
    }
}

} // namespace effects
