/*
 * Runs single adjustment nodes between an "In" and an "Out" entity and compares pixels, log
 * messages and the fate of the chain with expected values. Each scene is built around a source
 * picture; a node is created by its type name with a map of property values, then driven by work,
 * by setting a property, or by resultOf, which runs it and hands back the target. Properties
 * changed with init take effect at the next run, while set runs the node by itself. The first
 * tests put several node types through one shared situation, the later ones check the arithmetic
 * of one type.
 */
#include "AdjustScene.h"

#include "nodes/adjust/AlgorithmSmoothAndSharp.h"
#include "pixel/ColorMap.h"
#include "pixel/SmoothFilter.h"

#include <gmock/gmock.h>
#include <opencv2/core.hpp>

namespace ZOR {
namespace {

using test::CAdjustScene;
using test::flatPicture;
using test::largestDifference;
using testing::ElementsAre;
using testing::IsEmpty;

/// Whether the objects after `node` run when it works.
bool runsItsChain(CAdjustScene& scene, CBaseObject& node)
{
    // The follower writes 7 into the scene's colour map when it runs, so reading 7 back shows that
    // the node handed control on. The map has to be prepared before the run that writes into it.
    scene.add("AlgorithmAberration", "Next", {{"aberration_red_value", 7}}, &node);
    scene.scene().prepareAlgColorMap();
    node.work(true);
    return scene.scene().colorMap().aberration_red == 7;
}

// A node can lack its input in two ways. If "In" exists without a picture, the message and the
// chain depend on the type; if source_name matches no entity, the node stays silent and the chain
// runs on for every type in the table.
TEST(PictureNodes, AnswerAMissingPictureOrEntity)
{
    const struct
    {
        const char* type;
        const char* message;
        // True where the follower runs although "In" is empty, which holds for white balance and
        // the gray conversion.
        bool chains;
    } cases[]{
        {"AlgorithmGlobalBegin", "Can not execute algorithm with none image source:In", false},
        {"AlgorithmGlobalEnd", "Can not execute algorithm with none image source:In", false},
        {"AlgorithmSmoothAndSharp", "Can not execute algorithm with none image source:In", false},
        {"AlgorithmAutoWhiteBalance", "Can not execute algorithm with none image source:In", true},
        {"AlgorithmImageBlend", "Can not execute blend  algorithm with none image source:In", false},
        {"AlgorithmImageEnhance", "Can not execute IE algorithm with none image source:In", false},
        {"AlgorithmNoise", "Can not execute noise algorithm with none image source:In", false},
        {"AlgorithmResize", "Can not execute resize algorithm with none image source:In", false},
        {"AlgorithmGlobalConvertGray", "", true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.type);
        CAdjustScene empty;
        CBaseObject& node = empty.node(c.type);
        EXPECT_EQ(runsItsChain(empty, node), c.chains);
        QString message;
        // The return code stays 0 even when a message is left, so callers have to look at the
        // text.
        EXPECT_EQ(node.getLastError(&message), 0);
        EXPECT_EQ(message, c.message);
        // Joining turns an empty log into an empty string, which lets the gray row share this
        // check, and a second message would add a line break and fail it.
        EXPECT_EQ(empty.log.messages().join('\n'), c.message);

        CAdjustScene unconnected;
        EXPECT_TRUE(runsItsChain(unconnected, unconnected.add(c.type, "Node", {{"source_name", "Nowhere"}})));
        EXPECT_THAT(unconnected.log.messages(), IsEmpty());
    }
}

// The target starts one row taller than the source, at 20 x 21, and must end at 20 x 20 with a
// single warning that names the operation.
TEST(PictureNodes, WarnOnceAboutATargetOfAnotherSize)
{
    for (const auto& [type, doing] :
         {std::pair("AlgorithmGlobalBegin", "beginning global algorithms"),
          std::pair("AlgorithmGlobalEnd", "apply global algorithms"),
          std::pair("AlgorithmImageEnhance", "do ImageEnhance"), std::pair("AlgorithmNoise", "doing noise"),
          std::pair("AlgorithmSmoothAndSharp", "changing brightness"),
          std::pair("AlgorithmGlobalConvertGray", "converting to gray")}) {
        SCOPED_TRACE(type);
        CAdjustScene scene(test::gradient(20, 20));
        scene.out.storeImage(pixel::copyToImage(test::gradient(20, 21)));
        // Noise without a strength shares its source instead of rendering, so it is given one
        // here.
        CBaseObject& node = scene.node(type, {{"strenth_value", 20}});
        node.work(true);
        EXPECT_EQ(scene.resultOf(node).size(), cv::Size(20, 20));
        // The node has run twice by now, through work and through resultOf. The second run finds a
        // target that already has the right size, hence one warning and not two.
        EXPECT_THAT(
            scene.log.messages(ELogMessageLevel::Warning),
            ElementsAre(QString("Unmatching width or height when %1! this will result in Degradation Of Performance")
                            .arg(doing)));
    }
}

TEST(PictureNodes, FailWhenTheTargetRefusesTheResult)
{
    CAdjustScene scene(test::gradient(20, 20));
    // "Out" starts without a picture, so two additions are needed before it holds more than one
    // and refuses a single result.
    for (int i = 0; i < 2; ++i)
        scene.out.addImage(pixel::copyToImage(test::gradient(4, 4)));
    EXPECT_FALSE(runsItsChain(scene, scene.node("AlgorithmGlobalConvertGray")));
    EXPECT_TRUE(scene.scene().takeFailure());
}

// Neither a 16-bit picture nor a source holding two pictures is processed: the chain stops, the
// target stays empty and nothing is logged.
TEST(PictureNodes, EnhanceAndNoiseStopSilentlyAtDeepPicturesAndSets)
{
    for (const char* type : {"AlgorithmImageEnhance", "AlgorithmNoise"}) {
        CAdjustScene deep(flatPicture(20, 20, cv::Scalar::all(9), CV_16UC3));
        CAdjustScene set(test::gradient(20, 20));
        set.in.addImage(set.in.picture());
        for (CAdjustScene* scene : {&deep, &set}) {
            EXPECT_FALSE(runsItsChain(*scene, scene->node(type, {{"strenth_value", 50}})));
            EXPECT_FALSE(scene->out.picture());
            EXPECT_THAT(scene->log.messages(), IsEmpty());
        }
    }
}

TEST(PictureNodes, ReportProgressToTheirOwnEngine)
{
    for (const auto& [type, channel] :
         {std::pair("AlgorithmImageEnhance", kEnhanceChannel), std::pair("AlgorithmNoise", kNoiseChannel)}) {
        CAdjustScene scene(test::photoLike(41, 30));
        CBaseObject& node = scene.node(type);
        // A second scene with the same node type is created and destroyed at once. The progress of
        // the first node must still arrive in its own scene's log.
        CAdjustScene().node(type);

        node.work(true);
        EXPECT_THAT(scene.log.progress(channel), IsEmpty());
        // Setting the property runs the node without a call to work. Enhance then reports a single
        // 100 and noise a single 0.
        node.findProperty<int>("strenth_value")->set(50);
        EXPECT_THAT(scene.log.progress(channel), ElementsAre(channel == kEnhanceChannel ? 100 : 0));
    }
}

TEST(BlendNode, MixesByItsPercentageOrPassesTheSourceOn)
{
    CAdjustScene scene(flatPicture(5, 4, cv::Scalar::all(40)));
    scene.in.setSmallImage(pixel::copyToImage(test::gradient(2, 2)));
    CBaseObject& node = scene.node("AlgorithmImageBlend", {{"blend_name", "Over"}});
    // Reads the red channel of the last pixel, row 3 and column 4 of a picture 5 wide and 4 high,
    // after a run with the given percentage.
    const auto levelAt = [&](int percent) {
        node.findProperty<int>("blend_value")->init(percent);
        return int{scene.resultOf(node).at<cv::Vec3b>(3, 4)[2]};
    };
    EXPECT_EQ(levelAt(0), 40);
    EXPECT_TRUE(scene.out.getSmallImage());
    levelAt(25);
    // Only the run at 25 percent complains about the missing "Over"; at 0 percent the second
    // picture is not needed.
    EXPECT_THAT(scene.log.messages(),
                ElementsAre("Can not execute blend  algorithm with none enhanceimage source:Over"));

    auto& over = scene.add<CImageEntity>("ImageEntity", "Over");
    over.storeImage(pixel::copyToImage(flatPicture(5, 4, cv::Scalar::all(200))));
    // A quarter of the way from 40 to 200 is 40 + 0.25 * 160 = 80. At 150 percent the result stops
    // at 200, the level of "Over" itself, instead of overshooting.
    EXPECT_EQ(levelAt(25), 80);
    EXPECT_EQ(levelAt(150), 200);

    // With a second picture of another size the source passes unmixed: 40, where a half-and-half
    // mix would give 120.
    over.storeImage(pixel::copyToImage(flatPicture(9, 9, cv::Scalar::all(200))));
    EXPECT_EQ(levelAt(50), 40);
    // 70 * 257 = 17990 is the 16-bit counterpart of the 8-bit level 70.
    scene.in.storeImage(pixel::copyToImage(flatPicture(5, 4, cv::Scalar::all(70 * 257), CV_16UC3)));
    EXPECT_EQ(levelAt(0), 70);
}

TEST(EnhanceNode, GivesTheSourceBackWhenThePictureIsDeclined)
{
    const auto change = [](const cv::Mat& picture) {
        CAdjustScene scene(picture);
        return largestDifference(scene.resultOf(scene.node("AlgorithmImageEnhance", {{"strenth_value", 70}})), picture);
    };
    // A picture 15 pixels wide comes back untouched despite the strength of 70, while one 17 wide
    // is changed by a moderate amount.
    EXPECT_EQ(change(test::gradient(15, 17)), 0);
    EXPECT_THAT(change(test::gradient(17, 17)), testing::AllOf(testing::Gt(5), testing::Lt(100)));
}

TEST(NoiseNode, SharesTheSourceUntilItHasAStrength)
{
    cv::Mat clean = flatPicture(40, 40, cv::Scalar::all(60));
    clean.colRange(20, 40).setTo(cv::Scalar::all(200));
    cv::Mat noisy(clean.size(), CV_8UC3);
    // The fixed seed makes the noise repeatable. The upper bound is exclusive, so 0 to 20 less 10
    // gives offsets of -10 to 10, and levels between 50 and 210 never saturate.
    cv::RNG(1).fill(noisy, cv::RNG::UNIFORM, 0, 21);
    noisy = noisy + clean - cv::Scalar::all(10);

    CAdjustScene scene(noisy);
    CBaseObject& node = scene.node("AlgorithmNoise");
    node.work(true);
    EXPECT_EQ(scene.out.sharedEntity(), &scene.in);

    node.findProperty<int>("strenth_value")->init(50);
    // The mean error must fall below a third of what it was, across an edge from 60 to 200 that
    // smoothing could blur.
    EXPECT_LT(test::meanDifference(scene.resultOf(node), clean), test::meanDifference(noisy, clean) / 3);
    EXPECT_EQ(largestDifference(pixel::viewOf(scene.in.picture().get()), noisy), 0);
}

TEST(SmoothAndSharpNode, ScalesItsRadiusToThePictureAndNeverAccumulates)
{
    const struct
    {
        int width;
        double scale;
        int hundredths;
        double radius;
    } cases[]{{100, 1, 150, 1.5}, {100, 0.25, 800, 2}, {100, 4, 800, 10}, {128, 1, 300, 3}};
    // The radius is the property in hundredths times the scale, with an upper limit of 10: 800 at
    // scale 0.25 gives 2, while 800 at scale 4 would give 32 and is cut to 10.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.radius);
        const cv::Mat photo = test::photoLike(c.width, 100);
        const pixel::UniqueImage expected = pixel::copyToImage(photo);
        pixel::ptSmoothFilterSP(expected.get(), expected.get(), c.radius, -100, 2);

        CAdjustScene scene(photo);
        auto& node = scene.node<CAlgorithmSmoothAndSharp>(
            "AlgorithmSmoothAndSharp", {{"smoomthsp_radius_value", c.hundredths}, {"smoomthsp_threshold_value", 2}});
        node.m_dScale = c.scale;
        // An amount of -150 must act like the -100 used for the expected picture. Since set runs
        // the node and resultOf runs it again, equality also shows that each run starts from the
        // source.
        node.m_piAmountValue->set(-150);
        EXPECT_EQ(largestDifference(scene.resultOf(node), pixel::viewOf(expected.get())), 0);
        node.m_piAmountValue->init(0);
        EXPECT_EQ(largestDifference(scene.resultOf(node), photo), 0);
    }
}

TEST(GrayNode, WeighsTheChannelsInTheirStoredOrder)
{
    // The first stored channel gets the weight 0.299 and the third 0.114: 255 * 0.299 is about 76
    // and 255 * 0.114 about 29.
    for (const auto& [bgr, level] : {std::pair(cv::Scalar(255, 0, 0), 76), std::pair(cv::Scalar(0, 0, 255), 29)}) {
        CAdjustScene scene(flatPicture(3, 2, bgr));
        const cv::Mat grey = scene.resultOf(scene.node("AlgorithmGlobalConvertGray"));
        EXPECT_EQ(largestDifference(grey, flatPicture(3, 2, cv::Scalar::all(level))), 0);
    }
}

TEST(ResizeNode, FillsOrFitsTheTargetsBox)
{
    const struct
    {
        cv::Size source;
        bool keepRatio;
        cv::Size result;
    } cases[]{{{400, 300}, false, {128, 128}},
              {{400, 300}, true, {128, 96}},
              {{30, 40}, true, {96, 128}},
              {{2000, 2}, true, {128, 1}}};
    // The box is 128 x 128. Keeping the ratio, 400 x 300 becomes 128 x 96 and 30 x 40 grows to 96
    // x 128; 2000 x 2 would be 0.128 high and is held at 1.
    for (const auto& c : cases) {
        const cv::Scalar color(10, 2000, 30000);
        CAdjustScene scene(flatPicture(c.source.width, c.source.height, color, CV_16UC3));
        const cv::Mat result = scene.resultOf(scene.node("AlgorithmResize", {{"keep_ratio", c.keepRatio}}));
        EXPECT_EQ(largestDifference(result, flatPicture(c.result.width, c.result.height, color, CV_16UC3)), 0);
        EXPECT_EQ(cv::Size(scene.out.getWidth(), scene.out.getHeight()), c.result);
    }
}

TEST(ResizeNode, TakesAMergedPicturesLuminanceAlong)
{
    SRadiance merged{.ratios = pixel::createPlanarImage({640, 160}, IPL_DEPTH_32F, 3), .record = {}};
    for (int plane = 0; plane < 3; ++plane)
        pixel::planeOf(merged.ratios.get(), plane).setTo(plane + 1);
    merged.record.evRange = 9;
    // Alternating columns of 0 and 1 expose skipped pixels. A fivefold reduction averages two or
    // three ones in five columns, giving 0.4 or 0.6, within 0.11 of one half; picking single
    // columns would be off by 0.5.
    merged.record.lumPlane = pixel::copyToImage(cv::Mat1f(160, 640, 0.0F));
    for (int x = 0; x < 640; x += 2)
        pixel::viewOf(merged.record.lumPlane.get()).col(x).setTo(1);
    CAdjustScene scene;
    scene.in.storeRadiance(merged);
    scene.node("AlgorithmResize", {{"keep_ratio", true}}).work(true);

    const SRadiance resized = scene.out.radiance();
    ASSERT_TRUE(resized.ratios && resized.record.lumPlane);
    EXPECT_EQ(largestDifference(pixel::planeOf(resized.ratios.get(), 2), cv::Mat1f(32, 128, 3.0F)), 0);
    EXPECT_LT(largestDifference(pixel::viewOf(resized.record.lumPlane.get()), cv::Mat1f(32, 128, 0.5F)), 0.11);
    EXPECT_EQ(resized.record.evRange, 9);
}

} // namespace
} // namespace ZOR
