/*
 * Darkens the edges of a picture in two ways. The first two functions build a chain of levels and
 * a mask or computed vignette for render. The slider works on the 8-bit pixels directly: it
 * tabulates the gain by distance once, then looks it up for each pixel, row by row.
 */
#include "effects/looks/Vignettes.h"

#include "effects/pipeline/ColorStages.h"
#include "effects/pipeline/Merge.h"
#include "effects/pipeline/Samplers.h"
#include "effects/pipeline/Vignetting.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

namespace effects {

using namespace pr;

namespace {

// The squares are formed in float and int64_t, so large offsets do not overflow int. The root is
// truncated to whole pixels.
int wholeDistance(int dx, int dy)
{
    return int(std::sqrt(double(float(dx) * float(dx) + float(int64_t(dy) * dy))));
}

/// A gain of 1 inside a radius that falls along half a sine wave outside it.
class CCornerFalloff
{
public:
    CCornerFalloff(const PRROI& roi, int amount)
    {
        const int64_t longerSide = std::max(roi.w, roi.h);
        const int64_t least = (longerSide * 6902) >> 15;
        // Amount 100 puts the edge at about 21 percent of the longer side; smaller amounts move it
        // towards the corner. For 1000 x 750 and amount 50 it is 210 + 50 * (625 - 210) / 100 =
        // 417, and the ramp is 116 + 145 = 261 pixels wide.
        m_inner = int(least + (100 - amount) * (wholeDistance(roi.w >> 1, roi.h >> 1) - least) / 100);
        const int width = int(((int64_t(m_inner) * 9175) >> 15) + ((longerSide * 4784) >> 15));
        // The first entry serves the whole centre and the last one everything beyond the ramp.
        // They also keep the table usable when the width is 0 and the loop does not run.
        m_ramp.push_back(kOne);
        for (int step = 0; step < width; ++step)
            m_ramp.push_back(int((std::sin(step * 3.14159265 / width - 1.5707963) * kDrop + kDrop) * -0.5 + kOne));
        m_ramp.push_back(kOne - kDrop);
    }

    // The + 1 skips the entry of the centre, so a distance of m_inner reads step 0.
    int gainAt(int distance) const { return m_ramp[std::clamp(distance - m_inner + 1, 0, int(m_ramp.size()) - 1)]; }

private:
    static constexpr int kDrop = 4522;

    int m_inner;
    std::vector<int> m_ramp;
};

} // namespace

void vignetting(const cv::Mat& src, cv::Mat& dst, const cv::Mat& mask, const _Position* pos, float low, float high,
                float sat)
{
    if (mask.empty())
        return vignetting2(src, dst, -100, 0, pos, low, high, sat);
    // Rounds the interpolated mask down to multiples of 128, the spacing of 8-bit levels: 300
    // becomes 256.
    const auto wholeLevels = [](const PRColor& color) { return eachChannel(color, [](int v) { return v >> 7 << 7; }); };
    const Chain factors{BilinearSampler(mask, stretchMap(mask.size(), regionOf(src, pos))), PRFilter(wholeLevels)};
    render(src, dst, pos,
           saturatedLevels(src, pos, {low, high}, sat) +
               Chain{ColorLowLimit(0), ColorMerge<m_multiply>(kOne, factors)});
}

void vignetting2(const cv::Mat& src, cv::Mat& dst, int amount, int radius, const _Position* pos, float low, float high,
                 float sat)
{
    render(src, dst, pos,
           saturatedLevels(src, pos, {low, high}, sat) +
               Chain{ColorLowLimit(0), ColorVignetting({amount, radius}, 12, regionOf(src, pos)).fadeTo({0, 0, 0})});
}

void darkenCorners(const cv::Mat& src, cv::Mat& dst, int amount, const _Position* pos)
{
    SOLVANE_ASSERT(src.type() == CV_8UC3 && dst.type() == CV_8UC3 && src.size() == dst.size());
    const PRROI roi = regionOf(src, pos);
    const CCornerFalloff falloff(roi, std::clamp(amount, 1, 100));
    // Offsets are measured from the centre of the region, which need not be the centre of src.
    const int left = roi.x - (roi.w >> 1);
    const int top = roi.y - (roi.h >> 1);
    pixel::forEachRow(src.rows, [&](int y) {
        const uchar* in = src.ptr(y);
        uchar* out = dst.ptr(y);
        for (int dx = left, end = left + src.cols; dx < end; ++dx) {
            const int gain = falloff.gainAt(wholeDistance(dx, top + y));
            // Darkening also subtracts up to 28 levels: at the lowest gain, 28246, a value of 200
            // becomes 172 - 28 = 144. A value of 20 would fall to -11, so the limit at 0 stops it
            // wrapping round in uchar.
            const int lowering = ((gain - kOne) * 200) >> 15;
            for (int channel = 0; channel < 3; ++channel)
                *out++ = uchar(std::max(lowering + ((gain * *in++) >> 15), 0));
        }
    });
}

} // namespace effects
