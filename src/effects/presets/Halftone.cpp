/*
 * Turns the luminance of a picture into a printing screen and paints with it. A grey copy is
 * blurred, darkened by a cosine pattern of lines or dots, and measured by a histogram that yields
 * a black point and a scale. Every pixel's screened level is then stretched with these two and
 * handed to a callback, which returns either a mix of two inks or the pixel's own colour in soft
 * light. The grey copy is finished before any painting starts, which is what allows working in
 * place.
 */
#include "effects/presets/Halftone.h"

#include "effects/presets/Channels.h"
#include "effects/presets/SoftLight.h"
#include "pixel/Bands.h"
#include "platform/Assert.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>
#include <mutex>
#include <numbers>
#include <numeric>

namespace effects {

namespace {

using pixel::kFixedOne;
using Histogram = std::array<int64_t, 256>;

constexpr int kPeriod = 80;

/// The mean of the screen's cosine over each of `length` pixels.
std::vector<int> screenProfile(int length, float frequency)
{
    std::vector<int> profile(length);
    for (int t = 0; t < length; ++t) {
        const float from = float(t) * frequency;
        const float to = float(t + 1) * frequency;
        // The mean of a cosine over an interval is the difference of the sines divided by the
        // length. Sampling one point instead would give false patterns where a pixel covers much
        // of a period.
        profile[t] = int((std::sin(to) - std::sin(from)) / (to - from) * float(kFixedOne));
    }
    return profile;
}

/// Darkens each pixel by up to a third, and counts the new levels.
Histogram applyScreen(cv::Mat& gray, int period, bool dots)
{
    // Radians per pixel along the longer side: with 80 periods on 800 pixels, one period takes 10
    // pixels.
    const auto frequency = float(period * 2 * std::numbers::pi / std::max(gray.cols, gray.rows));
    const std::vector<int> down = screenProfile(gray.rows, frequency);
    // For lines the factor across is a constant one, so the pattern varies only from row to row.
    const std::vector<int> across = dots ? screenProfile(gray.cols, frequency) : std::vector(gray.cols, kFixedOne);
    Histogram counts{};
    std::mutex mutex;
    pixel::forEachBand(gray.rows, [&](int first, int end) {
        // Each band counts on its own and takes the lock once at its end, so the pixel loop needs
        // no locking.
        Histogram band{};
        for (int y = first; y < end; ++y) {
            uchar* row = gray.ptr(y);
            for (int x = 0; x < gray.cols; ++x) {
                const int screen = (across[x] * down[y]) >> 15;
                // Maps a screen of -32768 to 32768 onto factors of 21846 to 32768, that is two
                // thirds to one. A white pixel of 255 falls to 170 in a trough and stays 255 on a
                // crest.
                const int factor = ((screen * 5461 + 178946048) >> 15) + 21846;
                row[x] = cv::saturate_cast<uchar>((factor * row[x]) >> 15);
                ++band[row[x]];
            }
        }
        const std::scoped_lock lock(mutex);
        std::ranges::transform(counts, band, counts.begin(), std::plus());
    });
    return counts;
}

/// Screens the luminance of `src`, then calls `paint(pixel, level)` with levels of 23 bits for each pixel.
template <typename Paint>
void paintScreened(const cv::Mat& src, cv::Mat& dst, bool dots, bool smooth, Paint paint)
{
    SOLVANE_ASSERT(src.type() == CV_8UC4 && dst.type() == CV_8UC4 && src.size() == dst.size());
    cv::Mat gray(src.size(), CV_8UC1);
    pixel::forEachRow(src.rows, [&](int y) {
        std::transform(src.ptr<SArgb>(y), src.ptr<SArgb>(y) + src.cols, gray.ptr(y),
                       [](const SArgb& pixel) { return uchar(pixel.luminance() >> 15); });
    });
    int low = 0;
    int scale = 0;
    halftone(gray, kPeriod, low, scale, dots, smooth);
    pixel::forEachRow(src.rows, [&](int y) {
        const SArgb* in = src.ptr<SArgb>(y);
        const uchar* level = gray.ptr(y);
        SArgb* out = dst.ptr<SArgb>(y);
        for (int x = 0, width = src.cols; x < width; ++x) {
            // The product fits an int even at the largest scale, 255 * (1 << 23). The callback
            // must return inks from 0 to 255, because the casts below don't saturate.
            const SInk ink = paint(in[x], std::clamp((level[x] - low) * scale, 0, 1 << 23));
            out[x] = {out[x].alpha, uchar(ink.red), uchar(ink.green), uchar(ink.blue)};
        }
    });
}

} // namespace

void halftone(cv::Mat& gray, int period, int& low, int& scale, bool dots, bool smooth)
{
    const int rowsPerLine = gray.rows / period;
    const double sigma = rowsPerLine * 0.25;
    // The width must be odd for the blur. 800 rows give 10 rows per line, a sigma of 2.5 and a
    // width of 7; below 80 rows sigma is 0 and OpenCV derives one from the width of 3.
    const int aperture = 2 * int(sigma + 1) + 1;
    cv::GaussianBlur(gray, gray, {aperture, aperture}, sigma, sigma, cv::BORDER_REPLICATE);
    Histogram below = applyScreen(gray, period, dots);
    // Blurs along the rows only, so horizontal lines keep their contrast. The histogram was taken
    // before this step and doesn't include it.
    if (const int length = gray.cols * 4 / period; smooth && length >= 3)
        cv::blur(gray, gray, {length, 1}, {-1, -1}, cv::BORDER_REPLICATE);

    // From here `below[n]` counts the pixels of level n or less.
    std::partial_sum(below.begin(), below.end(), below.begin());
    const int64_t total = below.back();
    const double tenth = 0.1 * double(total);
    low = 0;
    while (low < 255 && double(below[low]) <= tenth)
        ++low;
    int high = 255;
    while (high > 0 && double(total - below[high]) <= tenth)
        --high;
    // Levels of 50 and 178 give a scale of 65536, and level 114 then lands at 4194304, the middle
    // of the range. The fallback to 255 and the minimum of 1 cover pictures that are nearly all
    // black or flat.
    scale = (1 << 23) / std::max((high > 0 ? high : 255) - low, 1);
}

void halftone_color(const cv::Mat& src, cv::Mat& dst, SInk foreground, SInk background)
{
    paintScreened(src, dst, true, false, [=](const SArgb&, int level) {
        // Runs from 0 to 256 inclusive, so the top level gives the pure foreground.
        const int cover = level >> 15;
        const auto mixed = [cover](int front, int back) { return (cover * front + (256 - cover) * back) >> 8; };
        return SInk{mixed(foreground.red, background.red), mixed(foreground.green, background.green),
                    mixed(foreground.blue, background.blue)};
    });
}

void _scanline(const cv::Mat& src, cv::Mat& dst, bool dots, bool smooth)
{
    const std::array roots = squareRootTable();
    paintScreened(src, dst, dots, smooth, [&](const SArgb& pixel, int level) {
        const int light = 2 * (level >> 8) - kFixedOne;
        const auto lit = [&](int value) {
            // The same soft light as in the gradients, with the value scaled by 128 to match the
            // table. At full light 128 becomes 181, at none it becomes 64, and the result stays
            // within 0 to 255 for every level.
            const int reach = light > 0 ? roots[value] - (value << 7) : (value << 7) - ((value * value) >> 1);
            return value + ((reach * light) >> 22);
        };
        return SInk{lit(pixel.red), lit(pixel.green), lit(pixel.blue)};
    });
}

} // namespace effects
