#include "hdr/merge/Shadows.h"

#include "hdr/merge/Cells.h"
#include "hdr/merge/Light.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// In pixels: the surroundings span the blotches that JPEG makes of colour noise.
constexpr int kCellSide = 4;
constexpr double kReachInCells = 1.5;

/// From this level on a pixel's own colour is believed in full.
constexpr int kClearLevel = 32;
constexpr float kNoiseLevel = 6;
/// Cameras cut their channels off unevenly at black, which no averaging undoes: between these levels hue sets in.
constexpr float kColourlessLevel = 4;
constexpr float kColouredLevel = 18;

float doubtAt(int level)
{
    return pixel::smoothStep(kClearLevel, kNoiseLevel, float(level));
}

/// Sums over the doubtful pixels around each cell: blue, green and red light, their levels, and their number.
using Sums = cv::Vec<float, 5>;

cv::Mat_<Sums> darkSurroundings(const Planes& planes, const CPixelNotes& notes)
{
    cv::Mat_<Sums> cells = meanOverCells<Sums>(notes.size(), kCellSide, [&](int y, int x, Sums& sum) {
        if (const int level = notes[y][x].signal; level < kClearLevel) {
            const cv::Vec3f light = lightAt(planes, y, x);
            sum += Sums(light[0], light[1], light[2], float(level), 1) * doubtAt(level);
        }
    });
    cv::GaussianBlur(cells, cells, {}, kReachInCells);
    return cells;
}

cv::Vec3f calmed(const cv::Vec3f& light, int level, const Sums& around)
{
    const cv::Vec3f mean = cv::Vec3f(around[0], around[1], around[2]) / around[4];
    const float meanLuminance = luminanceOf(mean);
    if (meanLuminance <= 0)
        return light;
    const float meanLevel = around[3] / around[4];
    // That unevenness is a level or two, so a strong colour shows through it sooner.
    const float colourLevels = meanLevel * (1 - std::min({mean[0], mean[1], mean[2]}) / largest(mean));
    const float saturation = pixel::smoothStep(kColourlessLevel, kColouredLevel, meanLevel + colourLevels);
    const cv::Vec3f colour = cv::Vec3f::all(1 - saturation) + mean * (saturation / meanLuminance);

    // In stops, a sample of 0 among samples of 2 is an abyss; in truth it is a level or so darker.
    const float oneLevel = meanLuminance / std::max(meanLevel, 1.0F);
    const float luminance = std::hypot(luminanceOf(light), oneLevel * pixel::smoothStep(kNoiseLevel, 0, float(level)));
    return light + (colour * luminance - light) * doubtAt(level);
}

} // namespace

void calmShadows(Planes& planes, const CPixelNotes& notes)
{
    const cv::Mat_<Sums> cells = darkSurroundings(planes, notes);
    pixel::forEachRow(planes[0].rows, [&](int y) {
        const CCellRow around(cells, kCellSide, y);
        for (int x = 0; x < planes[0].cols; ++x) {
            if (const int level = notes[y][x].signal; level < kClearLevel)
                setLight(planes, y, x, calmed(lightAt(planes, y, x), level, around[x]));
        }
    });
}

} // namespace hdr
