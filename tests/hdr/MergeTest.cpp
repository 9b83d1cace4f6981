/*
 * Photographs a synthetic scene at several exposures, merges the brackets and compares the
 * radiance with the scene, leaving one overall scale factor free. The first two tests go through
 * merged(), which sets the response curve before it merges. The last one calls the hdr functions
 * itself and pins their numeric answers.
 */
#include "hdr/merge/Merge.h"

#include "Merged.h"
#include "support/Brackets.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/imgproc.hpp>

namespace {

using test::errorOf;
using test::median;
using test::merged;
using test::photograph;
using test::SMerged;

TEST(Merge, RecoversTheSceneFromBracketsInAnyOrder)
{
    const cv::Mat3f scene = test::wideScene(300, 200);
    const std::pair<std::vector<double>, int> sets[] = {
        {{0, 2, -2}, CV_8U}, {{1, -2}, CV_16U}, {{-2}, CV_8U}, {{3, -3, 0, 1, -1, 2, -2, 4, -4}, CV_8U}};
    for (const auto& [exposures, depth] : sets) {
        SCOPED_TRACE(exposures.size());
        std::vector<cv::Mat> brackets;
        for (const double stops : exposures)
            brackets.push_back(photograph(scene, stops, depth));
        const SMerged result = merged(hdr::hmCreateMerger(brackets), scene.size());
        // The range is the spread of the exposures plus 12: {0, 2, -2} gives 2 + 2 + 12 = 16, and
        // the single picture gives 0 + 12 = 12.
        EXPECT_NEAR(result.range, std::ranges::max(exposures) - std::ranges::min(exposures) + 12, 0.1);
        EXPECT_LE(median(errorOf(result.radiance, scene)), 0.03);
    }
}

TEST(Merge, KeepsALampThatIsClippedEverywhereWhiteAndBrightest)
{
    cv::Mat3f scene = test::wideScene(120, 80);
    scene(cv::Rect(10, 10, 8, 8)) = cv::Vec3f(300, 500, 900);
    const auto merger = hdr::hmCreateMerger({photograph(scene, -2), photograph(scene, 0), photograph(scene, 2)});
    const cv::Mat3f radiance = merged(merger, scene.size()).radiance;
    // NORM_INF is the largest sample of all channels, so the lamp must be grey as well as
    // brightest, although its own colour is 300 : 500 : 900.
    EXPECT_EQ(radiance(14, 14), cv::Vec3f::all(float(cv::norm(radiance, cv::NORM_INF))));
}

TEST(Merge, RefusesMixedSetsAndAnswersWithItsCodes)
{
    const cv::Mat picture = test::gradient(8, 8);
    for (const cv::Mat& other : {cv::Mat(8, 8, CV_16UC3), cv::Mat(8, 8, CV_8UC1), test::gradient(8, 9)})
        EXPECT_FALSE(hdr::hmCreateMerger({picture, other}));
    EXPECT_FALSE(hdr::hmCreateMerger({}));

    const auto merger = hdr::hmCreateMerger({picture});
    hdr::Planes planes;
    float range = 0;
    // The order of these calls counts. The merge is tried with neither a curve nor allocated
    // planes, the rejected curve 2 must not use up the one chance to set a curve, and a second
    // valid curve is refused.
    EXPECT_EQ(hdr::hmMergeN(merger.get(), planes, &range, {}), -5);
    EXPECT_EQ(hdr::hmSetCurve(merger.get(), 2), -9);
    EXPECT_EQ(hdr::hmSetCurve(merger.get(), 1), 0);
    EXPECT_EQ(hdr::hmSetCurve(merger.get(), 1), -7);
}

} // namespace
