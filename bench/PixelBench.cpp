/*
 * Times the pixel routines behind the adjustments, without client or engine. Each kernel reads one
 * image and writes another of the same size, and `on` turns it into a benchmark for a given size.
 * The large cases are held to a yardstick and also to the small case of the same kernel, so a cost
 * that grows faster than the picture shows up.
 */
#include "support/Budget.h"

#include "pixel/ColorMap.h"
#include "pixel/Enhance.h"
#include "pixel/Image.h"
#include "pixel/SmoothFilter.h"
#include "support/Pictures.h"

namespace {

using Kernel = void (*)(const IplImage* source, IplImage* target);

pixel::ColorMap toneAndColorMap()
{
    pixel::ColorMap map;
    pixel::ptExposureSP(&map, 20);
    pixel::ptContrastSP(&map, 25);
    pixel::ptLightDarkSP(&map, -30, 40);
    pixel::ptAdjustColorGlobalSP(&map, 0, 30);
    pixel::ptWhiteBalanceSP(&map, 5600, 1.05);
    return map;
}

void toneAndColor(const IplImage* source, IplImage* target)
{
    // Built in each call, so the time covers making the map as well as applying it.
    const pixel::ColorMap map = toneAndColorMap();
    pixel::ptApplyMap(source, nullptr, target, &map);
}

void withLens(const IplImage* source, IplImage* target)
{
    // Adds the lens steps to the same map, so the picture is still gone through with one
    // `ptApplyMap`.
    pixel::ColorMap map = toneAndColorMap();
    pixel::ptLensCorrection(&map, -40, 10);
    pixel::ptAberration(&map, 30, -20);
    pixel::ptApplyMap(source, nullptr, target, &map);
}

void sharpen(const IplImage* source, IplImage* target)
{
    pixel::smoothInto(source, target, 3, 60, 2);
}

void enhance(const IplImage* source, IplImage* target)
{
    // Takes the target first, unlike its neighbours here. The third argument is the unused bytes
    // at the end of a row: 2500 pixels fill 7500 bytes, so a step of 7504 would give 4. One value
    // serves both images because the target is a clone of the source.
    pixel::enhance_ldr_engine(pixel::viewOf(target).data, pixel::viewOf(source).data,
                              source->widthStep - 3 * source->width, source->width, source->height, 50, 3, 0);
}

// Captures its arguments by value, since the result outlives this call. Both images are made
// before the loop and used again in each pass.
auto on(int width, int height, Kernel kernel)
{
    return [=](benchmark::State& state) {
        const pixel::UniqueImage source = pixel::copyToImage(test::photoLike(width, height));
        const pixel::UniqueImage target = pixel::cloneImage(source.get());
        for (auto _ : state)
            kernel(source.get(), target.get());
    };
}

// Allows an eighth more than growth in step with the pixels: 40 ms at 6 MP permits 180 ms at 24
// MP.
constexpr double kGrowth = 4.5; // for four times the pixels

// The small cases have no budget and are there to be compared with. The large ones find them by
// name, so both spellings must stay the same.
const bench::CCase kCases[]{
    {"adjust/tone and colour 6 MP", {}, on(3000, 2000, toneAndColor)},
    {"adjust/tone and colour 24 MP",
     {{5, bench::kPass}, {kGrowth, "adjust/tone and colour 6 MP"}},
     on(6000, 4000, toneAndColor)},
    {"adjust/with lens 6 MP", {}, on(3000, 2000, withLens)},
    {"adjust/with lens 24 MP", {{10, bench::kPass}, {kGrowth, "adjust/with lens 6 MP"}}, on(6000, 4000, withLens)},
    {"adjust/sharpen 6 MP", {}, on(3000, 2000, sharpen)},
    {"adjust/sharpen 24 MP", {{4, bench::kPass}, {kGrowth, "adjust/sharpen 6 MP"}}, on(6000, 4000, sharpen)},
    {"adjust/enhance 5 MP", {}, on(2500, 2000, enhance)},
    {"adjust/enhance 20 MP", {{20, bench::kPass}, {kGrowth, "adjust/enhance 5 MP"}}, on(5000, 4000, enhance)},
};

} // namespace
