/*
 * Offers independent helpers that turn a picture, measure its brightness range and reshape
 * 256-entry tables in place. They share no state and can be called in any order.
 */
#include "pixel/EffectUtilities.h"

#include "pixel/FixedPoint.h"

#include <opencv2/core.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

namespace pixel {

UniqueImage ptRotateClones(const IplImage* source, int quarterTurns, int mirror)
{
    if (source->depth != IPL_DEPTH_8U || source->nChannels != 3)
        return {};

    // The second modulo brings negative turns into 0 to 3: -1 becomes 3, a single counterclockwise
    // turn.
    const int turns = (quarterTurns % 4 + 4) % 4;
    const cv::Size size = turns % 2 == 0 ? sizeOf(source) : cv::Size(source->height, source->width);
    UniqueImage result = createImage(size, IPL_DEPTH_8U, 3);
    cv::Mat turned = viewOf(result.get());
    constexpr std::array kRotations{cv::ROTATE_90_CLOCKWISE, cv::ROTATE_180, cv::ROTATE_90_COUNTERCLOCKWISE};
    if (turns == 0)
        viewOf(source).copyTo(turned);
    else
        cv::rotate(viewOf(source), turned, kRotations[turns - 1]);
    // The flip comes after the turn, so it mirrors left and right as seen in the result, not in
    // the source.
    if (mirror != 0)
        cv::flip(turned, turned, 1);
    return result;
}

void ptGetBrightRangess(const IplImage* picture, int* min, int* mean, int* max)
{
    const cv::Mat pixels = viewOf(picture);
    int least = 255;
    int greatest = 0;
    std::int64_t sum = 0;
    std::int64_t count = 0;
    // Blocks do not overlap, and an odd last row or column is left out.
    for (int y = 0; y + 1 < pixels.rows; y += 2) {
        const auto* upper = pixels.ptr<cv::Vec3b>(y);
        const auto* lower = pixels.ptr<cv::Vec3b>(y + 1);
        for (int x = 0; x + 1 < pixels.cols; x += 2) {
            for (int c = 0; c < 3; ++c) {
                const int average = (upper[x][c] + upper[x + 1][c] + lower[x][c] + lower[x + 1][c]) >> 2;
                least = std::min(least, average);
                greatest = std::max(greatest, average);
                sum += average;
                ++count;
            }
        }
    }
    *min = count > 0 ? least : 0;
    *mean = count > 0 ? static_cast<int>(sum / count) : 0;
    *max = greatest;
}

void cal_curvess(unsigned char* table, const int* histogram, int strength)
{
    std::array<double, 256> below{};
    for (int level = 1; level < 256; ++level)
        below[level] = below[level - 1] + histogram[level - 1];
    if (below[255] <= 0)
        return;

    // A strength of 100 gives a power of 0.5. If a quarter of the counted pixels lie below level
    // 100, entry 100 holding 100 gets 255 * 0.5 - 100, truncated to 27, and becomes 127.
    const double power = strength * 0.01 / (1 + strength * 0.01);
    for (int i = 0; i < 256; ++i) {
        const int level = table[i];
        const double shift = std::trunc(255 * std::pow(below[level] / below[255], power) - i);
        table[i] = static_cast<unsigned char>(std::clamp(truncated(shift + level), 0, 255));
    }
}

void channel_deviedss(unsigned char* table, int amount, int centre)
{
    for (int i = 0; i < 256; ++i) {
        // The product wraps at 32 bits, and the sum at 8.
        const std::uint32_t c = table[i];
        const auto b = static_cast<std::uint32_t>(centre);
        // The factors c and 255 - c make the product zero at both ends, so entries of 0 and 255
        // stay put. Unsigned arithmetic keeps the wrapping well defined.
        const std::uint32_t product =
            static_cast<std::uint32_t>(amount) * c * (255 - b + c) * (255 + b - c) * (255 - c);
        table[i] = static_cast<unsigned char>(table[i] + (static_cast<std::int32_t>(product) >> 7) / (1 << 23));
    }
}

} // namespace pixel
