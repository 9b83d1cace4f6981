#include "hdr/merge/Merge.h"

#include "Merged.h"
#include "hdr/merge/Registration.h"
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

cv::Mat1b grey(const cv::Mat& picture)
{
    cv::Mat result;
    cv::cvtColor(picture, result, cv::COLOR_BGR2GRAY);
    return result;
}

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
    EXPECT_EQ(hdr::hmMergeN(merger.get(), planes, &range, {}), -5);
    EXPECT_EQ(hdr::hmSetCurve(merger.get(), 2), -9);
    EXPECT_EQ(hdr::hmSetCurve(merger.get(), 1), 0);
    EXPECT_EQ(hdr::hmSetCurve(merger.get(), 1), -7);
}

TEST(Alignment, FindsAShakeWithinHalfAPixel)
{
    const cv::Mat3f scene = test::wideScene(1800, 1200);
    const cv::Mat1b dark = grey(photograph(scene, -1));
    for (const auto& [degrees, shift] : {std::pair(2.0, cv::Point2d(54, -36)), {-0.7, {-3.4, 11.6}}, {0.0, {0.8, 0}}}) {
        SCOPED_TRACE(degrees);
        const auto motion = hdr::findCameraMotion(dark, grey(photograph(test::shaken(scene, degrees, shift), 1)));
        ASSERT_TRUE(motion);
        const cv::Matx23d turn = cv::getRotationMatrix2D_({900, 600}, degrees, 1);
        for (const cv::Point2d corner : {cv::Point2d(0, 0), {1799, 0}, {0, 1199}, {1799, 1199}}) {
            const cv::Point2d expected = cv::Point2d(turn * cv::Vec3d(corner.x, corner.y, 1)) + shift;
            EXPECT_LE(cv::norm(hdr::transformed(*motion, corner) - expected), 0.5);
        }
    }
}

TEST(Alignment, CropsToTheCommonAreaTheSameWayEveryTime)
{
    const cv::Mat3f scene = test::wideScene(600, 400);
    const std::vector brackets{photograph(test::shaken(scene, 0, {12, 0}), -2), photograph(scene, 0),
                               photograph(test::shaken(scene, 0, {0, -8}), 2)};
    std::vector<cv::Mat> results;
    for (int run = 0; run < 2; ++run) {
        const auto merger = hdr::hmCreateMerger(brackets);
        cv::Size size;
        ASSERT_EQ(hdr::hmAlign(merger.get(), &size, {}), hdr::kMergeOk);
        EXPECT_NEAR(size.width, 588, 2);
        EXPECT_NEAR(size.height, 392, 2);
        results.push_back(merged(merger, size).radiance);
    }
    EXPECT_EQ(test::largestDifference(results[0], results[1]), 0);
}

TEST(Alignment, LeavesTripodShotsAndUnrelatedPicturesUntouched)
{
    const cv::Mat3f scene = test::wideScene(600, 400);
    const std::pair<std::vector<cv::Mat>, int> sets[] = {
        {{photograph(scene, -2), photograph(scene, 0), photograph(scene, 2)}, hdr::kMergeOk},
        {{test::photoLike(600, 400, 1), test::photoLike(600, 400, 2)}, hdr::kAlignmentFailed},
        {{test::gradient(1, 1), test::gradient(1, 1)}, hdr::kAlignmentFailed}};
    for (const auto& [brackets, code] : sets) {
        const auto merger = hdr::hmCreateMerger(brackets);
        cv::Size size = brackets[0].size();
        EXPECT_EQ(hdr::hmAlign(merger.get(), &size, {}), code);
        EXPECT_EQ(test::largestDifference(merged(merger, size).radiance,
                                          merged(hdr::hmCreateMerger(brackets), brackets[0].size()).radiance),
                  0);
    }
}

} // namespace
