/*
 * Checks how brackets are brought into register: the motion found between two exposures, the crop
 * to their common area, which pictures are kept and how things that move by themselves are
 * treated. Scenes are made of light values, moved by known amounts and photographed at several
 * exposures, so each result can be held against what is known to be true. Most tests go through
 * one helper that aligns a set and returns its code, size and pictures.
 */
#include "hdr/merge/Merge.h"

#include "hdr/merge/MergeData.h"
#include "hdr/merge/align/Registration.h"
#include "support/Brackets.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>
#include <opencv2/imgproc.hpp>

namespace {

using test::cameraPicture;
using test::shake;

const cv::Size kSize(720, 480);
const cv::Matx33d kStill = cv::Matx33d::eye();

/// Leaves, or anything else with detail all over.
cv::Mat3f foliage(cv::Size size, float light, int seed = 1)
{
    // Noise at a quarter of the size, enlarged smoothly, gives blobs some four pixels wide. With a
    // light of 0.15 they range from 0.06 to 0.24, and the same seed and size give the same leaves
    // again.
    cv::Mat1f leaves(size / 4);
    cv::RNG(seed).fill(leaves, cv::RNG::UNIFORM, 0.4 * light, 1.6 * light);
    cv::resize(leaves, leaves, size, 0, 0, cv::INTER_LINEAR);
    cv::Mat3f scene;
    cv::cvtColor(leaves, scene, cv::COLOR_GRAY2BGR);
    return scene;
}

cv::Mat3f garden()
{
    return test::wideScene(kSize.width, kSize.height).mul(foliage(kSize, 1, 2));
}

struct SAligned
{
    int code = 0;
    cv::Size size;
    /// From the darkest to the brightest.
    std::vector<cv::Mat> pictures = {};
};

SAligned aligned(const std::vector<cv::Mat>& brackets)
{
    const hdr::Merger merger = hdr::hmCreateMerger(brackets);
    SAligned result{.size = brackets[0].size()};
    // The size goes in as that of the first bracket and comes back as that of the common area.
    result.code = hdr::hmAlign(merger.get(), &result.size, {});
    for (const hdr::SBracket& bracket : merger->brackets)
        result.pictures.push_back(bracket.pixels);
    return result;
}

/// How alike the detail of two exposures is in the tile where it differs most: 1 at most.
double worstLikeness(const cv::Mat& first, const cv::Mat& second)
{
    constexpr int kTile = 24;
    std::array<cv::Mat, 2> greys;
    cv::cvtColor(first, greys[0], cv::COLOR_BGR2GRAY);
    cv::cvtColor(second, greys[1], cv::COLOR_BGR2GRAY);
    double worst = 1;
    // Tiles that would stick out at the right or the bottom are skipped; 720 by 480 gives 30 by 20
    // of them.
    for (int y = 0; y + kTile <= first.rows; y += kTile) {
        for (int x = 0; x + kTile <= first.cols; x += kTile) {
            const cv::Rect tile(x, y, kTile, kTile);
            cv::Mat1f score;
            // A template as large as its image has a single position and so a single score. This
            // score ignores gain and offset, which lets different exposures be compared.
            cv::matchTemplate(greys[0](tile), greys[1](tile), score, cv::TM_CCOEFF_NORMED);
            worst = std::min<double>(worst, score(0));
        }
    }
    return worst;
}

TEST(Alignment, FindsAShakeWithinATenthOfAPixelOrTwo)
{
    const cv::Mat3f scene = test::wideScene(1200, 800);
    // The small terms in the last row tilt the view: at x = 1200 and y = 0 they divide by 1.024.
    const cv::Matx33d panned = cv::Matx33d(1, 0, 0, 0, 1, 0, 2e-5, -1e-5, 1) * shake(scene.size(), 1, {20, 9});
    const std::tuple<cv::Matx33d, double, double> cases[] = {{shake(scene.size(), 2, {36, -24}), 2, 0.11},
                                                             {shake(scene.size(), 0, {0.8, 0}), 2, 0.11},
                                                             {shake(scene.size(), -0.7, {-3.4, 11.6}), 4, 0.2},
                                                             {shake(scene.size(), -5, {150, 60}), 2, 0.2},
                                                             {panned, 2, 0.2}};
    for (const auto& [motion, stops, tolerance] : cases) {
        SCOPED_TRACE(motion);
        const auto brackets = test::cameraBrackets(scene, {-stops / 2, stops / 2}, {kStill, motion});
        const auto found = hdr::findCameraMotion(brackets[0], brackets[1]);
        ASSERT_TRUE(found);
        // Undoing the true motion after the found one leaves the identity if both agree, so what
        // remains is the error in pixels at the worst place.
        EXPECT_LE(hdr::furthestMove(motion.inv() * *found, scene.size()), tolerance);
        // A zoom that was not there would throw a large empty sky far off.
        if (motion != panned) {
            // A turn with a shift has the determinant 1, whereas a zoom of one per cent would give
            // 1.0201. The panned case is left out because its tilt changes the scale.
            EXPECT_NEAR(cv::determinant(*found), 1, 1e-6);
        }
    }
}

TEST(Alignment, CropsToTheCommonAreaTheSameWayInAnyOrderAndDepth)
{
    auto brackets =
        test::cameraBrackets(garden(), {-2, 0, 2}, {shake(kSize, 0, {12, 0}), kStill, shake(kSize, 0, {0, -8})});
    const SAligned first = aligned(brackets);
    EXPECT_EQ(first.code, hdr::kMergeOk);
    // One bracket is moved 12 pixels sideways and another 8 upwards, so about 708 by 472 pixels
    // are common to the three.
    EXPECT_NEAR(first.size.width, kSize.width - 12, 2);
    EXPECT_NEAR(first.size.height, kSize.height - 8, 2);

    // The pictures come back sorted by brightness, so index 0 is still the darkest one.
    std::swap(brackets[0], brackets[2]);
    EXPECT_EQ(test::largestDifference(aligned(brackets).pictures[0], first.pictures[0]), 0);
    // 257 takes the full 8-bit range to the full 16-bit one: 255 becomes 65535.
    for (cv::Mat& bracket : brackets)
        bracket.convertTo(bracket, CV_16U, 257);
    EXPECT_EQ(aligned(brackets).size, first.size);
}

TEST(Alignment, LeavesATripodSetUntouchedWhateverMovesInIt)
{
    // The bush has far more corners than the rest of the scene.
    const std::pair<cv::Rect, double> bushes[] = {
        {{0, 0, 1, 1}, 0}, {{420, 290, 300, 190}, 1.5}, {{420, 290, 300, 190}, 4}, {{400, 200, 300, 260}, 25}};
    for (const auto& [place, sway] : bushes) {
        SCOPED_TRACE(sway);
        std::vector<cv::Mat> brackets;
        for (const int step : {-1, 0, 1}) {
            cv::Mat3f scene = test::wideScene(kSize.width, kSize.height);
            test::shaken(foliage(kSize, 0.15F), 0, {step * sway, 0})(place).copyTo(scene(place));
            brackets.push_back(cameraPicture(scene, 2 * step));
        }
        const SAligned result = aligned(brackets);
        EXPECT_EQ(result.code, hdr::kMergeOk);
        ASSERT_EQ(result.size, kSize);
        for (size_t index = 0; index < brackets.size(); ++index)
            EXPECT_EQ(test::largestDifference(result.pictures[index], brackets[index]), 0);
    }
}

TEST(Alignment, KeepsWhatMatchesAndLeavesOutWhatWouldGhostIt)
{
    const cv::Mat3f scene = foliage(kSize, 0.15F);
    const cv::Mat dark = cameraPicture(scene, -1.5);
    const cv::Mat bright = cameraPicture(scene, 1.5);
    const cv::Mat shaken = cameraPicture(test::shaken(scene, 1, {14, -9}), 1.5);
    const cv::Mat white = cameraPicture(scene, 8);
    // It lies between the two in brightness, so they are no neighbours.
    const cv::Mat stranger = cameraPicture(foliage(kSize, 0.15F, 7), 0);
    const cv::Mat paleStranger = cameraPicture(foliage(kSize, 0.15F, 7), 2.7);

    // The number is how many pictures must stay. The overexposed white one matches nothing; it is
    // left out where the other two moved against each other and kept where they stand still.
    // Strangers go in either case.
    const std::pair<std::vector<cv::Mat>, size_t> sets[] = {{{dark, shaken, white}, 2},
                                                            {{dark, stranger, shaken}, 2},
                                                            {{dark, stranger, bright}, 2},
                                                            {{dark, bright, paleStranger}, 2},
                                                            {{dark, bright, white}, 3}};
    for (const auto& set : sets) {
        SCOPED_TRACE(&set - sets);
        const SAligned result = aligned(set.first);
        EXPECT_EQ(result.code, hdr::kPartlyAligned);
        ASSERT_EQ(result.pictures.size(), set.second);
        EXPECT_GT(worstLikeness(result.pictures[0], result.pictures[1]), 0.85);
    }
}

TEST(Alignment, KeepsTheWholePictureAndTheLampThatOnlyABlackBracketShowsWhenTheTripodTrembled)
{
    cv::Mat3f scene = foliage(kSize, 0.15F);
    cv::circle(scene, {300, 200}, 6, cv::Scalar::all(2000), cv::FILLED);
    // At -13 stops light is divided by 8192: the lamp of 2000 still gives 0.24, while the leaves
    // sink to 0.00003 or less and offer nothing to align by. The bracket must be kept all the
    // same, and a tremble of 0.8 pixels must not cost a crop.
    const SAligned result =
        aligned(test::cameraBrackets(scene, {-13, -1, 1}, {kStill, kStill, shake(kSize, 0, {0.6, -0.5})}));
    EXPECT_EQ(result.code, hdr::kPartlyAligned);
    EXPECT_EQ(result.size, kSize);
    EXPECT_EQ(result.pictures.size(), 3);
}

TEST(Alignment, LeavesSomeoneWhoWalksThroughAHandHeldSetInOnePiece)
{
    std::vector<cv::Mat> brackets;
    std::vector<cv::Mat> steady;
    for (const int step : {-1, 0, 1}) {
        cv::Mat3f scene = foliage(kSize, 0.1F);
        // The body can be followed; the legs are in another pose each time.
        foliage({120, 160}, 0.25F, 3).copyTo(scene(cv::Rect(300 + 16 * step, 60, 120, 160)));
        // The seed changes with the step, so no two brackets show the same legs, and they move 70
        // pixels where the body moves 16.
        foliage({120, 200}, 0.03F, 5 + step).copyTo(scene(cv::Rect(300 + 70 * step, 220, 120, 200)));
        brackets.push_back(cameraPicture(test::shaken(scene, 0, {12.0 * step, 0}), 1.5 * step));
        steady.push_back(cameraPicture(scene, 1.5 * step));
    }
    const SAligned result = aligned(brackets);
    ASSERT_EQ(result.code, hdr::kMergeOk);
    for (size_t index = 0; index < brackets.size(); ++index)
        EXPECT_GT(worstLikeness(result.pictures[index], steady[index](cv::Rect({12, 0}, result.size))), 0.6);
}

TEST(Alignment, ChangesNothingWhenNoTwoPicturesMatch)
{
    // Two unrelated photos, then single pixels, then strips one pixel thin, which give nothing to
    // match. A failure has to hand back both pictures at full size.
    const std::vector<cv::Mat> sets[] = {{test::photoLike(600, 400, 1), test::photoLike(600, 400, 2)},
                                         {test::gradient(1, 1), test::gradient(1, 1)},
                                         {test::gradient(3000, 1), test::gradient(3000, 1)}};
    for (const auto& brackets : sets) {
        const SAligned result = aligned(brackets);
        EXPECT_EQ(result.code, hdr::kAlignmentFailed);
        EXPECT_EQ(result.size, brackets[0].size());
        ASSERT_EQ(result.pictures.size(), 2);
        EXPECT_EQ(result.pictures[0].size(), result.size);
    }
}

TEST(Alignment, BringsANearFigureAndTheWallBehindItBothIntoRegisterOnAnyNumberOfCores)
{
    std::vector<cv::Mat> brackets;
    for (const int step : {-1, 0, 1}) {
        cv::Mat3f scene = foliage(kSize, 0.1F);
        // The figure shifts against the wall from step to step, as a near thing does when the
        // camera moves sideways, so no single motion of the whole picture fits both.
        foliage({160, 260}, 0.2F, 3).copyTo(scene(cv::Rect(280 + 14 * step, 120 - 5 * step, 160, 260)));
        brackets.push_back(cameraPicture(test::shaken(scene, step, {-12.0 * step, 6.0 * step}), 1.5 * step));
    }
    const SAligned result = aligned(brackets);
    ASSERT_EQ(result.code, hdr::kMergeOk);
    EXPECT_GT(worstLikeness(result.pictures[0], result.pictures[1]), 0.8);
    EXPECT_GT(worstLikeness(result.pictures[2], result.pictures[1]), 0.8);

    // How the work is split among threads must not show in the pixels. The former count is put
    // back because the setting holds for the whole process.
    const int cores = cv::getNumThreads();
    cv::setNumThreads(1);
    const SAligned alone = aligned(brackets);
    cv::setNumThreads(cores);
    for (size_t index = 0; index < brackets.size(); ++index)
        EXPECT_EQ(test::largestDifference(alone.pictures[index], result.pictures[index]), 0);
}

} // namespace
