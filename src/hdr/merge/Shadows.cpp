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

constexpr float kNoiseLevel = 6;
/// Cameras cut their channels off unevenly at black, by about this many levels, which no averaging undoes.
constexpr float kUnevenLevels = 1.5F;
/// Below this level hue fades.
constexpr float kColouredLevel = 9;

float doubtAt(int level)
{
    return pixel::smoothStep(kClearSignal, kNoiseLevel, float(level));
}

/// Sums over the doubtful pixels around each cell: blue, green and red light, their levels, and their number.
using Sums = cv::Vec<float, 5>;

cv::Mat_<Sums> darkSurroundings(const Planes& planes, const CPixelNotes& notes)
{
    cv::Mat_<Sums> cells = meanOverCells<Sums>(notes.size(), kCellSide, [&](int y, int x, Sums& sum) {
        if (const int level = notes[y][x].signal; level < kClearSignal) {
            const cv::Vec3f light = lightAt(planes, y, x);
            sum += Sums(light[0], light[1], light[2], float(level), 1) * doubtAt(level);
        }
    });
    cv::GaussianBlur(cells, cells, {}, kReachInCells);
    return cells;
}

/// Things and their light differ mostly from warm to cool, so a trace of green or magenta is taken to be the camera's.
cv::Vec3f withoutTint(const cv::Vec3f& light, float trace)
{
    const float tint = light[1] - (light[0] + light[2]) / 2;
    const float removed = std::clamp(tint, -trace, trace) * pixel::smoothStep(3 * trace, 2 * trace, std::abs(tint));
    return atLeast(light + cv::Vec3f(0.5F, -0.5F, 0.5F) * removed, {});
}

cv::Vec3f calmed(const cv::Vec3f& light, int level, const Sums& around)
{
    const cv::Vec3f seen = cv::Vec3f(around[0], around[1], around[2]) / around[4];
    if (largest(seen) <= 0)
        return light;
    const float meanLevel = around[3] / around[4];
    const float oneLevel = largest(seen) / std::max(meanLevel, 1.0F);
    const cv::Vec3f mean = withoutTint(seen, kUnevenLevels * oneLevel);
    const float meanLuminance = luminanceOf(mean);
    // A strong colour shows through the unevenness sooner.
    const float colourLevels = meanLevel * (1 - smallest(mean) / largest(mean));
    const float saturation = pixel::smoothStep(0, kColouredLevel, meanLevel + colourLevels);
    const cv::Vec3f colour = cv::Vec3f::all(1 - saturation) + mean * (saturation / meanLuminance);

    // In stops, a sample of 0 among samples of 2 is an abyss; in truth it is a level or so darker.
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
            if (const int level = notes[y][x].signal; level < kClearSignal)
                setLight(planes, y, x, calmed(lightAt(planes, y, x), level, around[x]));
        }
    });
}

} // namespace hdr
