#include "hdr/tone/ToneMapping.h"

#include "pixel/Bands.h"

#include <cmath>

namespace hdr {
namespace {

template <typename Power>
void colourRowWith(SToneJob& job, int y, const float* luminance, Power power)
{
    // Written so that a ratio or a product that is not a number gives 0.
    const auto sample = [&](float light, float ratio) {
        const float value = light * power(ratio > 0 ? ratio : 0.0F);
        return uchar(value > 0 ? std::min(value + 0.5F, 255.0F) : 0.0F);
    };
    const float* blue = job.planes[0][y];
    const float* green = job.planes[1][y];
    const float* red = job.planes[2][y];
    cv::Vec3b* out = job.out8[y];
    const int width = job.out8.cols;
    for (int x = 0; x < width; ++x)
        out[x] = {sample(luminance[x], blue[x]), sample(luminance[x], green[x]), sample(luminance[x], red[x])};
}

} // namespace

void colourRow(SToneJob& job, int y, const float* luminance)
{
    if (job.power == 0.5F)
        colourRowWith(job, y, luminance, [](float ratio) { return std::sqrt(ratio); });
    else
        colourRowWith(job, y, luminance, [power = job.power](float ratio) { return std::pow(ratio, power); });
}

void TransformFloatFast(SToneJob& job)
{
    pixel::forEachRow(job.out8.rows, [&](int y) { colourRow(job, y, job.work[y]); });
}

void XDll(SToneJob& job, const SToneTables& tables)
{
    const bool linear = !tables.linTab.empty();
    const bool srgb = !tables.srgb8Tab.empty();
    const bool power = !tables.powTab.empty();

    if (linear && srgb && power) {
        Xxx6000Tmo3(job);
    } else if (srgb && power) {
        ClassicTmo(job);
        TransformFloatFast(job);
    } else if (linear && !srgb && !power) {
        TmoGlobal(job);
        TransformFloatFast(job);
    } else if (!linear && !srgb && !power && tables.logTab.empty() && tables.expTab.empty() && !job.work.empty()) {
        TransformFloatFast(job);
    } else {
        return;
    }
    report(job.progress, 100);
}

} // namespace hdr
