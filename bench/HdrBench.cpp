/*
 * Times the HDR stages apart from each other, then measures the peak memory of all of them
 * together. The stage cases work on three 6 MP brackets of one synthetic scene. The tone mapping
 * cases merge these once before the loop and map the same radiance in each pass, whereas the
 * memory case runs the nodes themselves on brackets of 24 MP.
 */
#include "bench/support/Budget.h"

#include "engine/image/ImageEntity.h"
#include "hdr/merge/Merge.h"
#include "hdr/tone/ToneMapping.h"
#include "nodes/hdr/AlgorithmMerge.h"
#include "support/Brackets.h"
#include "support/nodes/NodeScene.h"

#include <opencv2/imgproc.hpp>

namespace {

const cv::Size kSize(3000, 2000);

// Exposures of -2, 0 and +2. The middle one is still and the outer two are shaken in opposite
// directions, which gives the alignment something to find on both sides.
std::vector<cv::Mat> handHeldBrackets()
{
    const cv::Mat3f scene = test::wideScene(kSize.width, kSize.height);
    return {test::photograph(test::shaken(scene, 1, {30, -20}), -2), test::photograph(scene, 0),
            test::photograph(test::shaken(scene, -0.5, {-25, 10}), 2)};
}

// The steps depend on each other: the curve is set before the merge, the merge fills the planes
// and `range`, and the factor is calculated from both. The planes are allocated here, before the
// merger writes to them.
hdr::SToneJob merged(const std::vector<cv::Mat>& brackets)
{
    const hdr::Merger merger = hdr::hmCreateMerger(brackets);
    hdr::hmSetCurve(merger.get(), hdr::kSrgbResponse);
    hdr::SToneJob job;
    job.planes = {cv::Mat1f(kSize), cv::Mat1f(kSize), cv::Mat1f(kSize)};
    job.lum.create(kSize);
    float range = 0;
    hdr::hmMergeN(merger.get(), job.planes, &range, {});
    job.extremes = hdr::hmCalculateFactor(range, job.planes, job.lum).extremes;
    return job;
}

void toneMap(benchmark::State& state, const hdr::SToneTables& tables)
{
    const hdr::SToneJob radiance = merged(handHeldBrackets());
    for (auto _ : state) {
        // Copying a `cv::Mat` shares its pixels, so this costs little and leaves the merge out of
        // the time. `merged` does not set `out8`, so each pass allocates its own output.
        hdr::SToneJob job = radiance;
        job.strengthF = 0.5F;
        // Without a log table the offset is worked out from the picture, and that work is timed.
        // With one, a fixed 0.5 is used.
        job.d = tables.logTab.empty() ? hdr::bestGuessOffset(hdr::kToneRange, job.extremes, job.lum).offset : 0.5F;
        job.out8.create(kSize);
        hdr::XDll(job, tables);
    }
}

const bench::CCase kMerge("hdr/merge 3 x 6 MP", {{0.25, bench::kMerge}}, [](benchmark::State& state) {
    const auto brackets = handHeldBrackets();
    for (auto _ : state)
        merged(brackets);
});

const bench::CCase kAlign("hdr/align 3 x 6 MP", {{1, bench::kMerge}}, [](benchmark::State& state) {
    const auto brackets = handHeldBrackets();
    for (auto _ : state) {
        cv::Size size;
        // A new merger in each pass, so none meets an alignment that an earlier pass has made. Its
        // creation is part of the time, as in the merge and ghost cases.
        if (hdr::hmAlign(hdr::hmCreateMerger(brackets).get(), &size, {}) != hdr::kMergeOk)
            state.SkipWithError("the brackets were not aligned");
    }
});

const bench::CCase kGhosts("hdr/ghost removal 3 x 6 MP", {{0.25, bench::kMerge}}, [](benchmark::State& state) {
    const auto brackets = handHeldBrackets();
    for (auto _ : state)
        hdr::hmAntiGhost(hdr::hmCreateMerger(brackets).get());
});

// The tables are built once, as the argument of the call, and stay alive until `toneMap` returns.
// Building them is not timed.
const bench::CCase kBalancer("hdr/balancer 6 MP", {{0.5, bench::kTone}},
                             [](benchmark::State& state) { toneMap(state, hdr::SToneTables::forBalancer()); });
const bench::CCase kEnhancer("hdr/enhancer 6 MP", {{0.5, bench::kTone}},
                             [](benchmark::State& state) { toneMap(state, hdr::SToneTables::forEnhancer()); });
const bench::CCase kCompressor("hdr/compressor 6 MP", {{0.5, bench::kTone}},
                               [](benchmark::State& state) { toneMap(state, hdr::SToneTables::forCompressor()); });

// The budget is memory, so it does not matter that the loop also makes the pictures and the scene.
// What they hold counts towards the peak as well.
const bench::CCase
    kMemory("hdr/align, merge and map 3 x 24 MP", {{1536, bench::kMebibytes}}, [](benchmark::State& state) {
        for (auto _ : state) {
            test::CNodeScene scene;
            auto& source = scene.add<ZOR::CImageEntity>("ImageEntity", "In");
            for (cv::Mat& bracket : handHeldBrackets()) {
                // Doubles both sides, from 3000 x 2000 to 6000 x 4000, which makes four times the
                // pixels.
                cv::resize(bracket, bracket, kSize * 2);
                source.addImage(pixel::copyToImage(bracket));
            }
            scene.add<ZOR::CImageEntity>("ImageEntity", "Merged");
            scene.add<ZOR::CImageEntity>("ImageEntity", "Out");
            auto& merge = scene.add<ZOR::CAlgorithmMerge>("AlgorithmMerge", "Merge",
                                                          {{"source_name", "In"}, {"target_name", "Merged"}});
            merge.m_bAlign = merge.m_bAntiGhost = true;
            // Has to run before the tone mapping, which reads its result from `Merged`.
            merge.work(true);
            scene
                .add<ZOR::CBaseObject>(
                    "AlgorithmToneMapping", "Map",
                    {{"source_name", "In"}, {"merge_result_name", "Merged"}, {"target_name", "Out"}, {"tom_type", 2}})
                .work(true);
        }
    });

} // namespace
