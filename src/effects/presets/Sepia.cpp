/*
 * Tones pixels sepia through one shared matrix, either in a BGR picture or in raw interleaved
 * memory with any pixel stride.
 */
#include "effects/presets/Sepia.h"

#include "effects/looks/Recipe.h"
#include "pixel/Bands.h"

#include <algorithm>

namespace effects {

namespace {

void tone(uchar& red, uchar& green, uchar& blue)
{
    // Captures the old channels by value, since the assignments below overwrite them one by one.
    const auto mixed = [r = float(red), g = float(green), b = float(blue)](float ofRed, float ofGreen, float ofBlue) {
        // The weights of red and green add up to more than one, hence the limit: white becomes
        // 255, 255, 238.
        return uchar(std::min(int(ofRed * r + ofGreen * g + ofBlue * b), 255));
    };
    red = mixed(0.393f, 0.769f, 0.189f);
    green = mixed(0.349f, 0.686f, 0.168f);
    blue = mixed(0.272f, 0.534f, 0.131f);
}

} // namespace

void classic(const cv::Mat& src, cv::Mat& dst)
{
    copyPicture(src, dst);
    pixel::forEachRow(dst.rows, [&](int y) {
        for (cv::Vec3b& pixel : std::span(dst.ptr<cv::Vec3b>(y), dst.cols))
            tone(pixel[2], pixel[1], pixel[0]);
    });
}

void iphone_sepia_engine(uchar* pixels, int rowGap, int width, int height, int stride, int offset)
{
    // A width of zero or less runs no rows.
    pixel::forEachRow(width > 0 ? height : 0, [=](int y) {
        // The row pitch is computed in ptrdiff_t, so large pictures don't overflow an int.
        uchar* pixel = pixels + ptrdiff_t(y) * (ptrdiff_t(width) * stride + rowGap) + offset;
        for (int x = 0; x < width; ++x)
            tone(pixel[x * stride], pixel[x * stride + 1], pixel[x * stride + 2]);
    });
}

} // namespace effects
