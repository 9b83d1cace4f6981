/*
 * Lays a five-stop diagonal gradient over a picture in soft light, all in integer arithmetic. For
 * each pixel the position along the diagonal selects two neighbouring stops and their mix, while a
 * matrix fades the pixel's colour towards its luminance. The mixed stop then brightens or darkens
 * the faded value. The two named gradients differ only in their table of stops.
 */
#include "effects/presets/ColorGradient.h"

#include "effects/presets/Channels.h"
#include "effects/presets/SoftLight.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

namespace effects {

namespace {

using pixel::kFixedOne;

constexpr GradientStops colors_gr{
    {{0, 8000, 25000}, {0, 32768, 0}, {32768, 32768, 0}, {32768, 8000, 0}, {32768, 0, 0}}};
constexpr GradientStops colors_by{
    {{0, 0, 32768}, {8000, 7000, 24576}, {16000, 14000, 16384}, {24000, 21000, 8192}, {32000, 28000, 0}}};

/// Seven tenths of the luminance and three tenths of the channel itself.
constexpr auto kFading = [] {
    constexpr std::array mwb{0.299, 0.587, 0.114};
    std::array<std::array<int, 3>, 3> matrix{};
    for (int row = 0; row < 3; ++row) {
        // Each row of weights adds up to one before the cast, and the cast rounds down. The faded
        // value therefore never exceeds the brightest channel, which keeps the index into `roots`
        // within 255.
        for (int column = 0; column < 3; ++column)
            matrix[row][column] = int((0.7 * mwb[column] + (row == column ? 0.3 : 0.0)) * kFixedOne);
    }
    return matrix;
}();

} // namespace

void color_gradient(const cv::Mat& src, cv::Mat& dst, const GradientStops& stops)
{
    SOLVANE_ASSERT(src.type() == CV_8UC4 && dst.type() == CV_8UC4 && src.size() == dst.size());
    const std::array roots = squareRootTable();
    pixel::forEachRow(src.rows, [&](int y) {
        const SArgb* in = src.ptr<SArgb>(y);
        SArgb* out = dst.ptr<SArgb>(y);
        // Rows and columns each add less than 1 << 30, so the position stays below 1 << 31. Its
        // top two bits give a segment from 0 to 3, and `segment + 1` stays inside the five stops.
        // The centre of the picture falls on stop 2.
        const unsigned step = (1u << 30) / src.cols;
        unsigned position = y * ((1u << 30) / src.rows);
        for (int x = 0, width = src.cols; x < width; ++x, position += step) {
            const unsigned segment = position >> 29;
            const int along = int(position >> 15) & 16383;
            const auto lit = [&, pixel = in[x]](int channel) {
                const int stop =
                    (stops[segment][channel] * (16384 - along) + stops[segment + 1][channel] * along) >> 14;
                const int light = 2 * stop - kFixedOne;
                const auto& row = kFading[channel];
                const int base = (pixel.red * row[0] + pixel.green * row[1] + pixel.blue * row[2]) >> 8;
                // Above the middle the pixel moves towards its square root, below it towards its
                // square. A base of 16384 gives 181 under a stop of 32768, and 64 under a stop of
                // 0.
                const int reach = light > 0 ? roots[base >> 7] - base : base - ((base * base) >> 15);
                return cv::saturate_cast<uchar>((((reach * light) >> 15) + base) >> 7);
            };
            out[x] = {out[x].alpha, lit(0), lit(1), lit(2)};
        }
    });
}

void colorGradient_gr(const cv::Mat& src, cv::Mat& dst)
{
    color_gradient(src, dst, colors_gr);
}

void colorGradient_by(const cv::Mat& src, cv::Mat& dst)
{
    color_gradient(src, dst, colors_by);
}

} // namespace effects
