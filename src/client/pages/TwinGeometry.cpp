/*
 * Rescales focus and crop values from the full picture to its small twin. Each axis has its own
 * ratio, and both functions change and return their own copy of the list.
 */
#include "client/pages/TwinGeometry.h"

namespace ZOR {
namespace {

constexpr qsizetype kFirstFocusPoint = 2;
constexpr qsizetype kCropPairs = 3;
/// The creative nodes leave a picture of a single row or column alone.
constexpr double kSmallestTwinSide = 2;

/// Slightly less than the true ratio, so that nothing lands outside the twin.
float ratioOf(int twinSide, int fullSide)
{
    // With a full side of 1000 and a twin side of 500 the ratio is 500 / 1000.5, so 1000 becomes
    // 499.75 and, cut to a whole number, 499.
    return static_cast<float>(twinSide) / (static_cast<float>(fullSide) + 0.5f);
}

} // namespace

QVector<int> focusForTwin(QVector<int> focus, QSize full, QSize twin)
{
    const float across = ratioOf(twin.width(), full.width());
    const float down = ratioOf(twin.height(), full.height());
    const float mean = (across + down) * 0.5f;
    const QVector<float> factors = focus.value(0) == kFocusCircle
                                       ? QVector<float>{across, down, mean, mean}
                                       : QVector<float>{across, down, across, down, mean, mean};
    // The first two values are not scaled. As the sizes are signed, a list shorter than that skips
    // the loop.
    for (qsizetype index = 0; index < std::min(factors.size(), focus.size() - kFirstFocusPoint); ++index) {
        int& value = focus[kFirstFocusPoint + index];
        value = static_cast<int>(static_cast<float>(value) * factors[index]);
    }
    return focus;
}

QVector<double> cropForTwin(QVector<double> crop, QSize full, QSize twin)
{
    for (qsizetype index = 0; index < std::min(2 * kCropPairs, crop.size()); ++index)
        crop[index] *= index % 2 == 0 ? ratioOf(twin.width(), full.width()) : ratioOf(twin.height(), full.height());
    const auto widen = [&](double& start, double& length, int side) {
        if (length <= 0 || length >= kSmallestTwinSide)
            return;
        // In a twin side of 100, a length of 0.5 at 99.5 becomes 2 at 98. A side below 2 is taken
        // whole, which keeps the upper bound of the clamp from falling below 0.
        length = std::min<double>(kSmallestTwinSide, side);
        start = std::clamp<double>(start, 0, side - length);
    };
    if (crop.size() >= 2 * kCropPairs) {
        widen(crop[0], crop[2], twin.width());
        widen(crop[1], crop[3], twin.height());
    }
    return crop;
}

} // namespace ZOR
