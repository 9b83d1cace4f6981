/*
 * Checks the radiance that merging gives for colour, holes, specks and range, mostly without ghost
 * removal. Each test builds a scene of known light, photographs it at several exposures, often
 * with one bracket altered, and looks at ratios or medians of the merged picture. Ratios serve
 * because they do not depend on the overall scale of the result.
 */
#include "Merged.h"
#include "support/Brackets.h"

#include <opencv2/imgproc.hpp>

namespace {

using test::median;
using test::merged;

/// The least and the greatest value in any channel.
std::pair<double, double> extremesOf(const cv::Mat& picture)
{
    std::pair<double, double> extremes;
    // minMaxLoc takes one channel, so the three are laid side by side first.
    cv::minMaxLoc(picture.clone().reshape(1), &extremes.first, &extremes.second);
    return extremes;
}

cv::Mat1f greenOverRed(const cv::Mat3f& radiance)
{
    std::vector<cv::Mat> channels;
    cv::split(radiance, channels);
    // OpenCV keeps colours as blue, green, red, so these are the channels 1 and 2.
    return cv::Mat(channels[1] / channels[2]);
}

TEST(Fusion, GivesNearBlackNoTintAndNoHoles)
{
    const cv::Rect shelf(20, 20, 100, 100);
    const cv::Rect cloth(160, 20, 100, 100);
    cv::Mat3f scene = test::wideScene(400, 200);
    scene(shelf) = cv::Vec3f(0.0012F, 0.0016F, 0.002F);
    scene(cloth) = cv::Vec3f(0.002F, 0.004F, 0.016F);
    std::vector brackets = test::cameraBrackets(scene, {-2, 0}, {}, {.noise = 2});
    // Cameras cut red and blue off sooner than green.
    for (cv::Mat& bracket : brackets)
        bracket -= cv::Scalar(1, 0, 1);

    // Keeps 16 pixels away from each edge: the shelf at 20, 20 with a side of 100 becomes 36, 36
    // with a side of 68.
    const auto inside = [](const cv::Rect& area) { return area + cv::Point(16, 16) - cv::Size(32, 32); };
    for (const bool removeGhosts : {false, true}) {
        const cv::Mat3f radiance = merged(brackets, removeGhosts).radiance;
        const cv::Mat3f dark = radiance(inside(shelf));
        // The true ratios are 0.8 on the shelf and 0.25 on the cloth, so both limits leave room
        // for noise but not for a green tint.
        EXPECT_LT(extremesOf(greenOverRed(dark)).second, 1.1);
        EXPECT_LT(cv::mean(greenOverRed(dark))[0], 0.98) << "a brown stays warm";
        EXPECT_GT(extremesOf(dark).first, median(dark) / 5);
        EXPECT_LT(extremesOf(greenOverRed(radiance(inside(cloth)))).second, 0.5) << "a dark red stays evenly red";
    }
}

TEST(Fusion, EvensOutAWhiteBalanceThatChangedButLeavesClippedLightWhite)
{
    const cv::Rect lamp(300, 50, 40, 40);
    cv::Mat3f scene = test::wideScene(400, 200);
    scene(lamp) = cv::Vec3f::all(1000);
    // The cast is laid on the light before it is photographed, and on one bracket alone.
    const auto mergedWithCast = [&](const cv::Scalar& cast, bool darkest) {
        std::vector brackets = test::cameraBrackets(scene, {-2, 0, 2});
        brackets[darkest ? 0 : 2] = test::cameraPicture(cv::Mat3f(scene.mul(cast)), darkest ? -2 : 2);
        return merged(brackets).radiance;
    };
    const cv::Mat1f steady = greenOverRed(mergedWithCast(cv::Scalar::all(1), true));
    const cv::Scalar green(0.92, 1.15, 0.92);
    // The cast raises green over red by 1.15 / 0.92 = 1.25. Divided by the steady result, a place
    // that follows the cast shows up to 1.25 and one that does not shows 1.
    const cv::Mat1f drifts[] = {greenOverRed(mergedWithCast(green, false)) / steady,
                                greenOverRed(mergedWithCast(green, true)) / steady};
    // Whichever bracket sets the balance, the shadows and the bright parts agree on it.
    for (const cv::Mat1f& drift : drifts) {
        EXPECT_NEAR(median(drift.colRange(60, 140)), median(drift.colRange(260, 300)), 0.08);
        // At 1000 the lamp is clipped even two stops down, so it carries no colour that a cast
        // could change.
        EXPECT_NEAR(median(drift(lamp)), 1, 0.01);
    }
}

TEST(Fusion, SeesNoChangeOfWhiteBalanceInASceneOfFewTones)
{
    // Three flat colours leave little to compare the brackets by, and a difference between them
    // must not be taken for a cast.
    cv::Mat3f scene(200, 400, cv::Vec3f(0.05F, 0.02F, 0.01F));
    scene.rowRange(0, 100) = cv::Vec3f(3, 2, 1);
    scene.colRange(0, 100) = cv::Vec3f(0.05F, 0.1F, 0.6F);
    const std::vector brackets{test::photograph(scene, -2), test::photograph(scene, 0), test::photograph(scene, 2)};
    EXPECT_LT(extremesOf(test::errorOf(merged(brackets).radiance, scene)).second, 0.1);
}

TEST(Fusion, BridgesBracketsThatHaveNoToneInCommon)
{
    const cv::Rect wall(150, 0, 100, 200);
    cv::Mat3f scene = test::wideScene(400, 200);
    cv::pow(scene, 0.2, scene);
    scene.colRange(0, 150) *= 0.25;
    // The true green over red is 0.9 / 1.3 = 0.69. In the brighter bracket red alone is clipped,
    // which would pull the ratio towards 1.
    scene(wall) = cv::Vec3f(0.6F, 0.9F, 1.3F);
    scene.colRange(250, 400) *= 300;
    for (const bool removeGhosts : {false, true}) {
        const auto [radiance, range] = merged(test::cameraBrackets(scene, {-12, 0}), removeGhosts);
        EXPECT_NEAR(range, 12 + 12, 1);
        EXPECT_LT(extremesOf(greenOverRed(radiance(wall + cv::Point(10, 0) - cv::Size(20, 0)))).second, 0.97)
            << "what is clipped in red alone keeps its colour";
    }
}

TEST(Fusion, LeavesNoSpecksWhereALeafIsOnlyInTheDarkestBracket)
{
    const cv::Rect sky(200, 0, 200, 100);
    cv::Mat3f scene = test::wideScene(400, 200);
    scene(sky) = cv::Vec3f::all(3);
    // These two brackets are taken before the leaves are drawn, and the sky of 3 is clipped in
    // both. The darkest one, where it falls to 0.75, holds the sky but also the nearly black
    // leaves.
    std::vector brackets = test::cameraBrackets(scene, {0, 2});
    for (int x = 230; x < 380; x += 20)
        scene(cv::Rect(x, 50, 4, 3)) = cv::Vec3f(0, 0.02F, 0.002F);
    brackets.push_back(test::cameraPicture(scene, -2));

    const cv::Mat3f radiance = merged(brackets).radiance(sky + cv::Point(10, 10) - cv::Size(20, 20));
    EXPECT_GT(extremesOf(radiance).first, 0.4 * median(radiance));
}

TEST(Fusion, DoesNotPatchAGlintWithTheColourOfAFarSky)
{
    const cv::Rect glint(40, 180, 6, 6);
    cv::Mat3f scene = cv::min(test::wideScene(400, 200), cv::Scalar::all(0.15));
    scene.rowRange(0, 40) = cv::Vec3f(0.6F, 0.4F, 0.25F);
    std::vector brackets = test::cameraBrackets(scene, {-2, 0});
    // The glint is in the brightest bracket alone, where two stops make 1.6 of its 0.4 and clip
    // it. The other two show the dim scene there.
    scene(glint) = cv::Vec3f::all(0.4F);
    brackets.push_back(test::cameraPicture(scene, 2));
    const cv::Scalar colour = cv::mean(merged(brackets).radiance(glint));
    // The sky has 2.4 times as much blue as red, so a patch in its colour would go well over this
    // limit.
    EXPECT_LT(colour[0], 1.2 * colour[2]);
}

TEST(Fusion, DoesNotTakeAPasserByForAChangeOfExposure)
{
    const cv::Mat3f scene = test::wideScene(400, 200);
    std::vector brackets = test::cameraBrackets(scene, {-2, 0, 2});
    const float range = merged(brackets).range;
    cv::Mat3f hidden = scene.clone();
    // One strip is darkened in the brightest bracket and another made 30 times brighter in the
    // darkest, which is almost five stops. Both speak against the true distance between the
    // exposures, yet the range may hardly move.
    hidden.colRange(240, 320) *= 0.03;
    brackets[2] = test::cameraPicture(hidden, 2);
    hidden = scene.clone();
    hidden.colRange(40, 120) *= 30;
    brackets[0] = test::cameraPicture(hidden, -2);
    EXPECT_NEAR(merged(brackets).range, range, 0.15);
}

} // namespace
