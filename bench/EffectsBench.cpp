/*
 * Times the effects on 24 MP pictures: the page's effects ranked by speed, and the tilt-shift with
 * and without the building of its pyramid. The ranked cases render all the page's effects and
 * report one of them through `bench::reportSeconds`, while the tilt-shift cases let the time of
 * the loop count. Allocating the target is part of the time in both ways.
 */
#include "bench/support/Budget.h"
#include "effects/Catalogue.h"
#include "effects/tiltshift/ShiftBlur.h"
#include "pixel/Image.h"
#include "support/Pictures.h"
#include "ui/pages/effects/EffectCatalogue.h"

#include <algorithm>
#include <chrono>

namespace {

/// Without the first, which is none.
constexpr std::span kPageEffects = catalogue::kEffects.ids.subspan(1);
constexpr float kStrongestBlur = 0.0096f;

/// Times `render(source, target)` on 24 MP. As in a node, every render gets a new target, in large pages.
template <typename Render>
void timeRenders(benchmark::State& state, const cv::Mat& source, Render render)
{
    for (auto _ : state) {
        cv::Mat target = pixel::createPixels(source.size(), source.type());
        render(source, target);
    }
}

cv::Mat photo()
{
    return test::photoLike(6000, 4000);
}

/// Reports the effect of the page at this rank by time, from 0 for the quickest.
void timePageEffects(benchmark::State& state, size_t rank)
{
    const cv::Mat source = photo();
    effects::CEffectRenderer renderer;
    // Starts at infinity so that the first measured time always replaces it.
    std::vector<double> seconds(kPageEffects.size(), HUGE_VAL);
    for (auto _ : state) {
        for (size_t index = 0; index < kPageEffects.size(); ++index) {
            // The page has shown the effect before it is applied, so its texture is loaded.
            cv::Mat preview(2, 2, CV_8UC3);
            // Runs before the clock starts. Without it the first full render would also pay for
            // loading the texture.
            renderer.render(source(cv::Rect(0, 0, 2, 2)), preview, kPageEffects[index]);

            const auto start = std::chrono::steady_clock::now();
            cv::Mat target = pixel::createPixels(source.size(), source.type());
            renderer.render(source, target, kPageEffects[index]);
            const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
            seconds[index] = std::min(seconds[index], taken.count());
        }
    }
    std::ranges::sort(seconds);
    bench::reportSeconds(state, seconds[rank]);
}

// The two cases differ in shape as well: the one that builds the pyramid blurs along a line, the
// other around a point. The gap between their times is thus not the cost of the pyramid alone.
void tiltShift(const effects::ShiftData& pyramid, cv::Mat& target, bool isLine)
{
    if (isLine)
        effects::shift_line(pyramid, target, 0, 1800, 6000, 2200, kStrongestBlur, 300, 900, nullptr);
    else
        effects::shift_round(pyramid, target, 3000, 2000, 500, 1200, kStrongestBlur, nullptr);
}

// With nine effects, 9 / 2 gives rank 4, the fifth quickest.
const bench::CCase kMedian("effects/median of the page 24 MP", {{10, bench::kPass}},
                           [](benchmark::State& state) { timePageEffects(state, kPageEffects.size() / 2); });

const bench::CCase kSlowest("effects/slowest of the page 24 MP", {{25, bench::kPass}},
                            [](benchmark::State& state) { timePageEffects(state, kPageEffects.size() - 1); });

const bench::CCase kWithPyramid("effects/tilt-shift with its pyramid 24 MP", {{25, bench::kPass}},
                                [](benchmark::State& state) {
                                    timeRenders(state, photo(), [](const cv::Mat& source, cv::Mat& target) {
                                        // The pyramid is a temporary that lives until the end of
                                        // this statement, so building and freeing it are both
                                        // timed.
                                        tiltShift(*effects::shift_start(source), target, true);
                                    });
                                });

const bench::CCase
    kFromPyramid("effects/tilt-shift from a pyramid 24 MP", {{10, bench::kPass}}, [](benchmark::State& state) {
        const cv::Mat source = photo();
        const auto pyramid = effects::shift_start(source);
        // The pyramid already holds what the blur needs, so the source that `timeRenders` passes
        // is ignored.
        timeRenders(state, source, [&](const cv::Mat&, cv::Mat& target) { tiltShift(*pyramid, target, false); });
    });

} // namespace
