/*
 * Checks the effect, frame, vignette and tilt-shift nodes on whole pictures, on tiles of a larger
 * picture and on thumbnails. A tile is rendered with a viewport giving its offset and the size of
 * the whole, and must then match the same area of the fully rendered picture. The index chooses
 * the look and stays in force over later runs, as does the viewport until it is reset. Many checks
 * lean on state left by the run before, so the order of calls within a test matters.
 */
#include "CreativeScene.h"

#include "nodes/creative/AlgorithmGlobalEffect.h"
#include "nodes/creative/AlgorithmGlobalFrame.h"
#include "nodes/creative/AlgorithmGlobalShift.h"
#include "nodes/creative/AlgorithmGlobalVignet.h"

#include <opencv2/core.hpp>

#include <gtest/gtest.h>

using namespace ZOR;
using test::flatPicture;
using test::largestDifference;
using test::TCreativeScene;

namespace {

// Look 1 changes the thumbnail along with the picture, whereas look 119 leaves the thumbnail as it
// was.
constexpr int kVignettedLook = 1;
constexpr int kScriptedLook = 119;
constexpr int kPiecedFrame = 9;
constexpr int kSingleFrame = 8;

// Returns a copy, so that a thumbnail kept for comparison is unaffected by later runs of the node.
cv::Mat thumbnailOf(const CImageEntity& entity)
{
    return pixel::viewOf(entity.getSmallImage().get()).clone();
}

template <typename Node>
class CreativeNode : public testing::Test
{};

using PictureNodes =
    testing::Types<CAlgorithmGlobalEffect, CAlgorithmGlobalFrame, CAlgorithmGlobalVignet, CAlgorithmGlobalShift>;
TYPED_TEST_SUITE(CreativeNode, PictureNodes);

// A thumbnail alone is answered with a message, a picture one pixel high stops the chain silently,
// and a 16-bit one gives a message and no target. A node left at its defaults hands a good picture
// on unchanged and announces no render. The log is cleared before each run, so the messages belong
// to the latest one.
TYPED_TEST(CreativeNode, StopsTheChainUnlessItHasAPictureToRender)
{
    TCreativeScene<TypeParam> scene;
    scene.in.setSmallImage(pixel::copyToImage(test::gradient(8, 8)));
    EXPECT_FALSE(scene.chainRunsOn());
    EXPECT_EQ(scene.log.messages(), QStringList{"Can not execute Effect algorithm with none image source:In"});

    scene.in.storeImage(pixel::copyToImage(test::gradient(30, 1)));
    EXPECT_FALSE(scene.chainRunsOn());
    EXPECT_EQ(scene.log.messages(), QStringList());

    scene.in.storeImage(pixel::copyToImage(flatPicture(30, 30, {}, CV_16UC3)));
    EXPECT_FALSE(scene.chainRunsOn());
    EXPECT_EQ(scene.log.messages().size(), 1);
    EXPECT_FALSE(scene.out.picture());

    scene.in.storeImage(pixel::copyToImage(test::gradient(30, 30)));
    EXPECT_TRUE(scene.chainRunsOn());
    EXPECT_EQ(largestDifference(scene.result(), test::gradient(30, 30)), 0);
    EXPECT_EQ(scene.rendersAnnounced(), 0);
}

template <typename Node>
void expectTileToMatchTheWhole(int index)
{
    const cv::Mat photo = test::photoLike(300, 200);
    // The tile ends at 170 + 130 = 300 and 120 + 80 = 200, exactly in the lower right corner of
    // the whole, where a look that depends on position differs from one drawn for the tile alone.
    const cv::Rect tile(170, 120, 130, 80);
    TCreativeScene<Node> scene(photo);
    // The frame node refuses to run without a thumbnail, so the source gets one.
    scene.in.setSmallImage(scene.in.picture());
    const cv::Mat whole = scene.resultWithIndex(index);
    EXPECT_GT(largestDifference(whole(tile), photo(tile)), 10);

    scene.in.storeImage(pixel::copyToImage(photo(tile)));
    // Rendered before any viewport is set, this shows the tile treated as a picture of its own,
    // the state that the reset must bring back.
    const cv::Mat alone = scene.result();
    scene.subject.setROIScale(tile.x, tile.y, 300, 200);
    // An offset of 300 equals the full width and leaves no room for a tile, so the call must not
    // replace the viewport above.
    scene.subject.setROIScale(300, 0, 300, 200);
    EXPECT_EQ(largestDifference(scene.result(), whole(tile)), 0);

    scene.subject.resetROIScale();
    EXPECT_EQ(largestDifference(scene.result(), alone), 0);
}

TEST(ViewportNodes, RenderATileAsPartOfTheWholePicture)
{
    expectTileToMatchTheWhole<CAlgorithmGlobalEffect>(kVignettedLook);
    expectTileToMatchTheWhole<CAlgorithmGlobalVignet>(80);
    expectTileToMatchTheWhole<CAlgorithmGlobalFrame>(kPiecedFrame);
    expectTileToMatchTheWhole<CAlgorithmGlobalFrame>(kSingleFrame);
}

TEST(EffectNode, SharesTheSourceForNoEffectAndNeverWritesIntoIt)
{
    const cv::Mat photo = test::photoLike(90, 60);
    TCreativeScene<CAlgorithmGlobalEffect> scene(photo);
    scene.resultWithIndex(0);
    EXPECT_EQ(scene.out.sharedEntity(), &scene.in);

    // Setting the index runs the node. The count of one also shows that the earlier run with index
    // 0, which only shared the source, announced nothing.
    scene.subject.m_piIndex->set(kVignettedLook);
    EXPECT_EQ(scene.rendersAnnounced(), 1);
    EXPECT_GT(largestDifference(pixel::viewOf(scene.out.getImage(0)), photo), 10);
    EXPECT_EQ(largestDifference(pixel::viewOf(scene.in.getImage(0)), photo), 0);
    // An index that belongs to no effect gives the source back unchanged.
    EXPECT_EQ(largestDifference(scene.resultWithIndex(500), photo), 0);
}

TEST(EffectNode, RendersTheThumbnailOfNumberedEffectsOnly)
{
    TCreativeScene<CAlgorithmGlobalEffect> scene(test::photoLike(90, 60));
    scene.resultWithIndex(kScriptedLook);
    EXPECT_EQ(largestDifference(thumbnailOf(scene.out), thumbnailOf(scene.in)), 0);

    scene.resultWithIndex(kVignettedLook);
    const cv::Mat rendered = thumbnailOf(scene.out);
    EXPECT_GT(largestDifference(rendered, thumbnailOf(scene.in)), 10);
    // Returning to look 119 must leave the thumbnail from look 1 in place, neither rendering it
    // anew nor restoring it from the source.
    scene.resultWithIndex(kScriptedLook);
    EXPECT_EQ(largestDifference(thumbnailOf(scene.out), rendered), 0);
}

TEST(EffectNode, TakesItsThumbnailFromTheScenesWholePictureAsItIsNow)
{
    TCreativeScene<CAlgorithmGlobalEffect> scene(test::photoLike(90, 60));
    auto& whole = scene.add<CImageEntity>("ImageEntity", "SourceImageEntity");
    // Two levels in turn show that the source's thumbnail is made again at each run, reduced from
    // 300 x 300 to 200 x 200, and not kept from the first.
    for (const double level : {40, 90}) {
        whole.storeImage(pixel::copyToImage(flatPicture(300, 300, cv::Scalar::all(level))));
        scene.resultWithIndex(kVignettedLook);
        EXPECT_EQ(largestDifference(thumbnailOf(scene.in), flatPicture(200, 200, cv::Scalar::all(level))), 0);
    }
}

TEST(ViewportNodes, DifferOnAViewportThatThePictureOverhangs)
{
    const cv::Mat photo = test::photoLike(200, 100);
    TCreativeScene<CAlgorithmGlobalEffect> effect(photo);
    const cv::Mat whole = effect.resultWithIndex(kVignettedLook);
    // 101 + 200 = 301 exceeds the width of 300 by one pixel, and the effect then renders as if no
    // viewport were set.
    effect.subject.setROIScale(101, 0, 300, 100);
    EXPECT_EQ(largestDifference(effect.result(), whole), 0);

    TCreativeScene<CAlgorithmGlobalFrame> frame(photo);
    frame.in.setSmallImage(frame.in.picture());
    // 120 + 200 = 320 and 50 + 100 = 150, so the photo just fits here. With the smaller whole of
    // 300 x 100 it overhangs, yet the frame must look the same, and the count of two proves that
    // it was rendered again.
    frame.subject.setROIScale(120, 50, 320, 150);
    const cv::Mat fitting = frame.resultWithIndex(kPiecedFrame);
    frame.subject.setROIScale(120, 50, 300, 100);
    EXPECT_EQ(largestDifference(frame.result(), fitting), 0);
    EXPECT_EQ(frame.rendersAnnounced(), 2);
}

// A picture without a thumbnail gets the same message as a missing picture.
TEST(FrameNode, NeedsTheThumbnailOfItsSource)
{
    TCreativeScene<CAlgorithmGlobalFrame> scene(test::gradient(30, 30));
    EXPECT_FALSE(scene.chainRunsOn());
    EXPECT_EQ(scene.log.messages(), QStringList{"Can not execute Effect algorithm with none image source:In"});
}

TEST(VignetteNode, DarkensPictureAndThumbnailAndWarnsOfATargetOfAnotherSize)
{
    TCreativeScene<CAlgorithmGlobalVignet> scene(flatPicture(100, 50, cv::Scalar::all(200)));
    scene.out.createImage(7, 7, IPL_DEPTH_8U, 3, 0);
    EXPECT_EQ(scene.resultWithIndex(250).at<cv::Vec3b>(0, 0)[0], 144);
    EXPECT_EQ(thumbnailOf(scene.out).at<cv::Vec3b>(0, 0)[0], 144);
    // Back at index 0, picture and thumbnail return to 200, so both are made from the source and
    // not from the darkened target.
    EXPECT_EQ(scene.resultWithIndex(0).at<cv::Vec3b>(0, 0)[0], 200);
    EXPECT_EQ(thumbnailOf(scene.out).at<cv::Vec3b>(0, 0)[0], 200);
    // The 7 x 7 target differs from the source only before the first run, so the second adds no
    // warning.
    EXPECT_EQ(scene.log.messages(ELogMessageLevel::Warning).size(), 1);
}

} // namespace
