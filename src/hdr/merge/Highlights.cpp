#include "hdr/merge/Highlights.h"

#include "hdr/merge/Cells.h"
#include "hdr/merge/Light.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

constexpr int kOctaves = 6;
/// A lamp nearby says little about a sliver of wall.
constexpr float kLargestRaise = 32;
/// What `spread` leaves of a sky a few hundredths of the picture away. Further off it says nothing about a sunlit rock.
constexpr float kFaintShare = 0.002F;

/// For each cell, the light of the known pixels that are clipped in at least so many brackets, and their share.
cv::Mat4f highlightsOf(const Planes& planes, const CPixelNotes& notes, int clippings, int cellSide)
{
    return meanOverCells<cv::Vec4f>(notes.size(), cellSide, [&](int y, int x, cv::Vec4f& sum) {
        if (notes[y][x].clippings >= clippings && notes[y][x].unknown == 0) {
            const cv::Vec3f light = lightAt(planes, y, x);
            sum += cv::Vec4f(light[0], light[1], light[2], 1);
        }
    });
}

/// Spreads weighted colours into their surroundings, the nearest counting most.
cv::Mat4f spread(const cv::Mat4f& seeds, int octaves)
{
    if (octaves == 0)
        return seeds;
    cv::Mat4f coarse;
    cv::pyrDown(seeds, coarse);
    cv::pyrUp(spread(coarse, octaves - 1), coarse, seeds.size());
    cv::scaleAdd(coarse, 0.2, seeds, coarse);
    return coarse;
}

/// Raises the strongest channels. The others were not clipped, and tell whether this is the same highlight at all.
cv::Vec3f patched(cv::Vec3f light, const cv::Vec4f& around, float amount)
{
    const float top = largest(light);
    if (around[3] <= 0 || top <= 0)
        return light;
    amount *= pixel::smoothStep(kFaintShare / 5, kFaintShare, around[3]);
    cv::Vec3f highlight = cv::Vec3f(around[0], around[1], around[2]) / around[3];
    highlight *= std::min(kLargestRaise * top / largest(highlight), 1.0F);
    cv::Vec3f raise = atLeast(highlight, light) - light;
    for (int channel = 0; channel < 3; ++channel) {
        const float clipped = pixel::smoothStep(0.4F, 0.8F, light[channel] / top);
        if (raise[channel] > 0)
            amount *= std::max(clipped, pixel::smoothStep(0.3F, 0.7F, light[channel] / highlight[channel]));
        raise[channel] *= clipped;
    }
    return light + raise * amount;
}

} // namespace

void patchHighlights(Planes& planes, const CPixelNotes& notes, int brackets)
{
    const int cellSide = 2 * cellSideFor(notes.size());
    for (int clippings = 1; clippings < brackets; ++clippings) {
        const cv::Mat4f cells = spread(highlightsOf(planes, notes, clippings, cellSide), kOctaves);
        pixel::forEachRow(planes[0].rows, [&](int y) {
            const CCellRow around(cells, cellSide, y);
            for (int x = 0; x < planes[0].cols; ++x) {
                if (const SPixelNote note = notes[y][x]; note.unknown > 0 && note.clippings == clippings)
                    setLight(planes, y, x, patched(lightAt(planes, y, x), around[x], float(note.unknown) / 255));
            }
        });
    }
}

} // namespace hdr
