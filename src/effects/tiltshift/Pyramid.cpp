#include "effects/tiltshift/Pyramid.h"

#include "effects/pipeline/Gamma.h"
#include "pixel/Bands.h"
#include "pixel/Image.h"
#include "pixel/Vectorised.h"
#include "platform/Assert.h"

#include <cstring>

namespace effects {

namespace {

constexpr int kLeastSideToReduce = 6;
constexpr int kTaps = 5;

std::array<ShiftData::Weights, 256> splineKernel()
{
    std::array<ShiftData::Weights, 256> kernel;
    for (int i = 0; i <= 128; ++i) {
        const int a = 256 + i;
        const int b = 512 - i;
        const int d = 256 - i;
        const uint32_t before = uint16_t((256 * a * a - a * a * a / 6 - 131072 * i + 5592405) >> 8);
        const uint32_t after = (d * d * d / 2 - 256 * d * d + 11184810) >> 8;
        const uint32_t beyond = uint16_t((256 * b * b - b * b * b / 6 + 131072 * i + 5592405) >> 8);
        const uint32_t at = 65536 - before - after - beyond;
        if (i > 0)
            kernel[256 - i] = {beyond, after, at, before};
        kernel[i] = {before, at, after, beyond};
    }
    return kernel;
}

ushort smoothed(unsigned left2, unsigned left1, unsigned centre, unsigned right1, unsigned right2)
{
    return ushort(((3 * centre) >> 3) + ((left1 + right1) >> 2) + ((left2 + right2) >> 4));
}

/// Smooths `count` samples, each from those at the same place in the five rows.
SOLVANE_VECTORISED void smoothRows(std::array<const ushort*, kTaps> rows, int count, ushort* __restrict out)
{
    for (int i = 0; i < count; ++i)
        out[i] = smoothed(rows[0][i], rows[1][i], rows[2][i], rows[3][i], rows[4][i]);
}

/// Smoothing every pixel in wide vectors and dropping half of them is quicker than picking first. `scratch` is as
/// long as `in`.
void down_line(const cv::Vec3w* in, int width, cv::Vec3w* scratch, cv::Vec3w* out)
{
    const auto smooth = [&](int x, int count) {
        const auto near = [&](int offset) { return in[mirrored(x + offset, width)].val; };
        smoothRows({near(-2), near(-1), near(0), near(1), near(2)}, 3 * count, scratch[x].val);
    };
    smooth(2, width - 4);
    for (const int x : {0, width - 2, width - 1})
        smooth(x, 1);
    for (int x = 0; x < width; x += 2)
        std::memcpy(out++->val, scratch[x].val, sizeof scratch->val);
}

/// Half the size, rounded up.
cv::Mat pdown(const cv::Mat& level)
{
    cv::Mat half = pixel::createPixels({(level.cols + 1) / 2, (level.rows + 1) / 2}, CV_16UC3);
    pixel::forEachBand(half.rows, [&](int first, int end) {
        std::vector<cv::Vec3w> scratch(level.cols);
        cv::Mat ring(kTaps, half.cols, CV_16UC3);
        const auto narrowed = [&](int y) { return ring.ptr<ushort>((y + kTaps) % kTaps); };
        for (int y = first, next = 2 * first - 2; y < end; ++y) {
            for (; next <= 2 * y + 2; ++next)
                down_line(level.ptr<cv::Vec3w>(mirrored(next, level.rows)), level.cols, scratch.data(),
                          ring.ptr<cv::Vec3w>((next + kTaps) % kTaps));
            smoothRows(
                {narrowed(2 * y - 2), narrowed(2 * y - 1), narrowed(2 * y), narrowed(2 * y + 1), narrowed(2 * y + 2)},
                3 * half.cols, half.ptr<ushort>(y));
        }
    });
    return half;
}

SOLVANE_VECTORISED void weighRows(std::array<const ushort*, 4> rows, ShiftData::Weights w, int count,
                                  ushort* __restrict out)
{
    for (int i = 0; i < count; ++i)
        out[i] = ushort((w[0] * rows[0][i] + w[1] * rows[1][i] + w[2] * rows[2][i] + w[3] * rows[3][i]) >> 16);
}

/// A level that was halved `halvings` times, back at the full `height`.
cv::Mat pupv(const cv::Mat& level, int halvings, int height, const ShiftData& pyramid)
{
    cv::Mat tall = pixel::createPixels({level.cols, height}, CV_16UC3);
    pixel::forEachRow(height, [&](int y) {
        const auto near = [&](int offset) { return level.ptr<ushort>(mirrored((y >> halvings) + offset, level.rows)); };
        weighRows({near(-1), near(0), near(1), near(2)}, pyramid.kernel[(y << (8 - halvings)) & 255], 3 * level.cols,
                  tall.ptr<ushort>(y));
    });
    return tall;
}

} // namespace

std::unique_ptr<ShiftData> shift_start(const cv::Mat& src)
{
    SOLVANE_ASSERT(src.type() == CV_8UC3);
    auto pyramid = std::make_unique<ShiftData>();
    pyramid->kernel = splineKernel();
    pyramid->height = float(src.rows);
    cv::Mat reduced = pr::ColorGamma(src, pr::PRGamma().decord_table());
    pyramid->levels.push_back(reduced);
    while (std::min(reduced.cols, reduced.rows) >= kLeastSideToReduce &&
           pyramid->levels.size() < ShiftData::kMostLevels) {
        reduced = pdown(reduced);
        pyramid->levels.push_back(pupv(reduced, int(pyramid->levels.size()), src.rows, *pyramid));
    }
    return pyramid;
}

} // namespace effects
