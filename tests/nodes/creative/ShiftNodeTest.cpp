/*
 * Compares the tilt-shift node with direct calls of the blur functions that it is built on. The
 * node receives a focus in coordinates of the whole picture and a viewport that tells which part
 * is shown, how far it is zoomed and how it is turned; it has to convert positions, distances and
 * strength into pixels of its source. The expected pictures are made with values already converted
 * by hand. Viewport and focus are state of the node and last from one run to the next.
 */
#include "CreativeScene.h"

#include "effects/tiltshift/ShiftBlur.h"
#include "nodes/creative/AlgorithmGlobalShift.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

using test::largestDifference;

namespace {

using CShiftScene = test::TCreativeScene<ZOR::CAlgorithmGlobalShift>;

constexpr float kStrength = 96 / 10000.0f;

cv::Mat withDisc(const cv::Mat& picture, cv::Point centre, int inner, int outer, float strength = kStrength)
{
    cv::Mat result(picture.size(), picture.type());
    effects::shift_round(*effects::shift_start(picture), result, centre.x, centre.y, inner, outer, strength, nullptr);
    return result;
}

TEST(ShiftNode, MapsTheFocusIntoAZoomedAndTurnedView)
{
    const cv::Mat view = test::photoLike(200, 150);
    CShiftScene scene(view);
    scene.subject.setRoundShiftParam(130, 70, 10, 30, kStrength, false);
    // 30 from the region's left and 70 from its right, 20 from its top and 55 from its bottom; each not quite doubles.
    for (const auto& [rotation, centre] :
         {std::pair(0, cv::Point(59, 39)), {90, {39, 139}}, {180, {139, 109}}, {270, {109, 59}}}) {
        scene.subject.setROIScale(100, 50, 100, 75, 200, 150, 1000, 800, 2.0, rotation);
        // A region starting at 1000, the full width, lies outside the picture, so this call must
        // leave the viewport set just before in force.
        scene.subject.setROIScale(1000, 0, 5, 5, 5, 5, 1000, 800, 9.0, 0);
        // Upright, the whole picture is that many times as wide as the region is on the screen.
        const float widths = 1000.0f / (rotation % 180 == 0 ? 100 : 75);
        EXPECT_EQ(largestDifference(scene.result(), withDisc(view, centre, 20, 60, kStrength * widths)), 0) << rotation;
    }
    // One render for each turn of the loop: setting a viewport does not render by itself.
    EXPECT_EQ(scene.rendersAnnounced(), 4);

    // The reset drops region and zoom but keeps the last rotation of 270. The focus (130, 70) thus
    // moves to x = 150 - 70 - 1 = 79 and y = 130 - 1 = 129, with the radii back at 10 and 30.
    scene.subject.resetROIScale(200, 150);
    EXPECT_EQ(largestDifference(scene.result(), withDisc(view, {79, 129}, 10, 30, kStrength * 200 / 150)), 0)
        << "still turned";
}

TEST(ShiftNode, BlursATurnedPictureAsItBlursItUpright)
{
    const cv::Mat photo = test::photoLike(600, 300);
    CShiftScene scene(photo);
    scene.subject.resetROIScale(600, 300);
    scene.subject.setLineShiftParam(0, 150, 599, 150, 10, 30, kStrength, false);
    cv::Mat expected;
    // The upright result is turned afterwards and serves as the reference for blurring the already
    // turned photo.
    cv::rotate(scene.result(), expected, cv::ROTATE_90_COUNTERCLOCKWISE);

    cv::Mat turned;
    cv::rotate(photo, turned, cv::ROTATE_90_COUNTERCLOCKWISE);
    scene.in.storeImage(pixel::copyToImage(turned));
    scene.subject.setROIScale(0, 0, 600, 300, 600, 300, 600, 300, 1.0, 90);
    EXPECT_LT(test::meanDifference(scene.result(), expected), 0.3) << "in the view";
    scene.subject.resetROIScale(600, 300);
    EXPECT_LT(test::meanDifference(scene.result(), expected), 0.3) << "in the export";
}

TEST(ShiftNode, RendersABandInThePixelsOfASmallTwin)
{
    const cv::Mat photo = test::photoLike(50, 20);
    CShiftScene scene(photo);
    scene.subject.setSmall(true);
    scene.subject.setLineShiftParam(3, 4, 40, 15, 2, 6, kStrength, false);
    cv::Mat expected(photo.size(), photo.type());
    // No viewport has been set, and the values go in unconverted. The function takes the strength
    // before the two distances, the setter after them.
    effects::shift_line(*effects::shift_start(photo), expected, 3, 4, 40, 15, kStrength, 2, 6, nullptr);
    EXPECT_EQ(largestDifference(scene.result(), expected), 0);
}

TEST(ShiftNode, PassesThePictureOnWhenThereIsNothingToBlur)
{
    CShiftScene scene(test::photoLike(100, 100));
    // Passing on means that the target holds the very same picture object, not an equal copy.
    const auto passesOn = [&] {
        scene.result();
        return scene.out.picture() == scene.in.picture();
    };
    scene.subject.resetROIScale(100, 100);
    // Strengths from 2 to 100 ten-thousandths are rendered; 0, 1 and 101 lie just outside and
    // leave the picture alone.
    for (const auto& [strength, passed] : {std::pair(0, true), {1, true}, {2, false}, {100, false}, {101, true}}) {
        scene.subject.setRoundShiftParam(50, 50, 0, 0, float(strength) / 10000, false);
        EXPECT_EQ(passesOn(), passed) << strength;
    }
    scene.subject.setLineShiftParam(0, 50, 99, 50, 0, 20, kStrength, false);
    EXPECT_TRUE(passesOn());

    // In a tenfold reduction these distances become equal, and then these points too.
    scene.subject.setROIScale(0, 0, 1000, 1000, 100, 100, 1000, 1000, 0.1, 0);
    // 51 and 52 shrink to 5.1 and 5.2, the same whole pixel, and the band is still blurred.
    scene.subject.setLineShiftParam(0, 505, 900, 505, 51, 52, kStrength, false);
    EXPECT_FALSE(passesOn());
    // Here the ends 502 and 504 shrink to 50.2 and 50.4 and meet in one pixel, which leaves no
    // line to blur along.
    scene.subject.setLineShiftParam(502, 505, 504, 505, 51, 200, kStrength, false);
    EXPECT_TRUE(passesOn());

    scene.in.storeImage(pixel::copyToImage(test::photoLike(49, 49)));
    scene.subject.setRoundShiftParam(20, 20, 5, 10, kStrength, false);
    EXPECT_TRUE(passesOn());
}

TEST(ShiftNode, NeverRendersThePyramidOfAnEarlierPicture)
{
    CShiftScene scene;
    scene.subject.setSmall(true);
    // The third photo has the size of the second but other content, so a pyramid kept by size
    // alone would be caught.
    for (const cv::Mat& photo : {test::photoLike(60, 60), test::photoLike(200, 120), test::photoLike(200, 120, 2)}) {
        scene.in.storeImage(pixel::copyToImage(photo));
        scene.subject.setRoundShiftParam(30, 30, 5, 20, kStrength, false);
        EXPECT_EQ(largestDifference(scene.result(), withDisc(photo, {30, 30}, 5, 20)), 0);
    }
}

} // namespace
