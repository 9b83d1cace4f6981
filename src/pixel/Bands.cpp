#include "pixel/Bands.h"

#include <opencv2/core/utility.hpp>

#include <algorithm>
#include <cstdint>

namespace pixel {

void forEachBand(int rows, const std::function<void(int, int)>& band)
{
    constexpr int kLeastRows = 16;
    constexpr int kMostBands = 64;
    if (rows <= 0)
        return;
    const int bands = std::clamp(rows / kLeastRows, 1, kMostBands);
    const auto start = [&](int index) { return int(int64_t(rows) * index / bands); };
    cv::parallel_for_(cv::Range(0, bands), [&](const cv::Range& range) {
        for (int index = range.start; index < range.end; ++index)
            band(start(index), start(index + 1));
    });
}

} // namespace pixel
