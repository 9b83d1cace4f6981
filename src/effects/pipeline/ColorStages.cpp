/*
 * Wraps colour arithmetic in stages that a chain can run. The lambdas capture their settings by
 * value, because a stage is used after the function that made it has returned.
 */
#include "effects/pipeline/ColorStages.h"

#include <climits>

namespace effects::pr {

Stage ColorMat(const PRColorMat& matrix)
{
    return ColorMatK(matrix, 0);
}

Stage ColorMatK(const PRColorMat& matrix, int offset)
{
    const PRColor red{matrix[0], matrix[1], matrix[2]};
    const PRColor green{matrix[3], matrix[4], matrix[5]};
    const PRColor blue{matrix[6], matrix[7], matrix[8]};
    // Equal rows give equal channels, so one weighted sum is enough for grey matrices.
    if (red == green && red == blue) {
        return PRFilter([=](const PRColor& color) {
            const int grey = weighted(color, red) + offset;
            return PRColor{grey, grey, grey};
        });
    }
    return PRFilter([=](const PRColor& color) {
        return PRColor{weighted(color, red) + offset, weighted(color, green) + offset, weighted(color, blue) + offset};
    });
}

Stage ColorScale(PRPoint scale)
{
    return PRFilter([scale](const PRColor& color) {
        // The shift of levels comes before the gain: with y = -4096 and x = 2048, a value of 8192
        // becomes 4096 * 2 = 8192. The 64-bit product avoids overflow at high gains.
        return eachChannel(color, [&](int value) { return int((int64_t(value + scale.y) * scale.x) >> 10); });
    });
}

Stage ColorLowLimit(int lower)
{
    // INT_MAX leaves the top open, so highlights above kOne survive.
    return ColorLowUpLimit(lower, INT_MAX);
}

Stage ColorLowUpLimit(int lower, int upper)
{
    return PRFilter([=](const PRColor& color) {
        return eachChannel(color, [&](int value) { return std::min(std::max(value, lower), upper); });
    });
}

Stage SaturationAdj(const HSVAdjParam& param)
{
    return PRFilter([param](const PRColor& color) { return HSV2RGB(SAdjFilter(RGB2HSV(color), param)); });
}

Stage PRBright()
{
    return PRFilter([](const PRColor& color) { return BrightFilter(color); });
}

Stage PRSaturateAdobe(int amount)
{
    return PRFilter([amount](const PRColor& color) { return SaturateAdobeFilter(color, amount); });
}

} // namespace effects::pr
