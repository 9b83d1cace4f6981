/*
 * Runs the chain that turns a bracket of exposures into one picture. The merge node reads "In",
 * writes its radiance to "Merged" and then starts the tone mapping node named in its
 * post_work_object, which writes "Out". The tests therefore only ever start the merge and look at
 * the far end. Two further tests call withPreviewTonality() directly, which gives linear data the
 * tones of a preview.
 */
#include "engine/image/ImageEntity.h"
#include "nodes/hdr/AlgorithmMerge.h"
#include "nodes/hdr/AlgorithmToneMapping.h"
#include "nodes/hdr/PreviewTonality.h"
#include "support/Brackets.h"
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/nodes/NodeScene.h"

#include <gtest/gtest.h>
#include <opencv2/core.hpp>

namespace {

using namespace ZOR;
using test::photograph;

class HdrNodes : public testing::Test
{
protected:
    // Adds to the pictures already there; a test that wants a fresh start calls clearImages()
    // first.
    void load(const std::vector<cv::Mat>& pictures)
    {
        for (const cv::Mat& picture : pictures)
            source.addImage(pixel::copyToImage(picture));
    }

    // Work is switched off while the property changes, so that the next run() makes the picture.
    void set(const char* key, int value)
    {
        toneMapping.enableWork(false);
        toneMapping.findProperty<int>(key)->set(value);
        toneMapping.enableWork(true);
    }

    // Working on the merge node brings the tone mapping with it. The result is cloned because the
    // next run may replace the image behind the view, and an empty matrix means that "Out" holds
    // nothing.
    cv::Mat run()
    {
        merge.work(true);
        return target.picture() ? pixel::viewOf(target.picture().get()).clone() : cv::Mat();
    }

    static QString errorOf(CBaseObject& node) { return node.findProperty<QString>("last_error_msg")->get(); }

    const cv::Mat3f light = test::wideScene(450, 300);
    test::CNodeScene scene;
    // Declared after `scene`, which must exist before anything is added, and before the nodes that
    // refer to the entities by name.
    CImageEntity& source = scene.add<CImageEntity>("ImageEntity", "In");
    CImageEntity& merged = scene.add<CImageEntity>("ImageEntity", "Merged");
    CImageEntity& target = scene.add<CImageEntity>("ImageEntity", "Out");
    CAlgorithmToneMapping& toneMapping = scene.add<CAlgorithmToneMapping>(
        "AlgorithmToneMapping", "AlgorithmToneMapping",
        {{"source_name", "In"}, {"merge_result_name", "Merged"}, {"target_name", "Out"}});
    CAlgorithmMerge& merge = scene.add<CAlgorithmMerge>(
        "AlgorithmMerge", "AlgorithmMerge",
        {{"source_name", "In"}, {"target_name", "Merged"}, {"post_work_object", "AlgorithmToneMapping"}});
};

TEST_F(HdrNodes, AlignsMergesFreesTheBracketsAndMapsWithTheBalancer)
{
    load({photograph(test::shaken(light, 0, {10, 0}), -2), photograph(light, 0), photograph(light, 2)});
    merge.m_bAlign = merge.m_bAntiGhost = true;
    const cv::Mat picture = run();

    // One exposure is shifted by 10 pixels, so aligned pictures share only 440 of their 450
    // columns.
    EXPECT_NEAR(picture.cols, 440, 2);
    EXPECT_EQ(picture.size(), pixel::sizeOf(merged.radiance().record.lumPlane.get()));
    EXPECT_NEAR(merged.radiance().record.evRange, 16, 0.2);
    // No test step chose an operator; the run itself has settled on this one.
    EXPECT_EQ(toneMapping.m_piTOMType->get(), ETOM_LTB);
    EXPECT_EQ(source.getImageCount(), 3);
    // After the merge the bracket keeps its count of three, but a picture in it has shrunk to a
    // single pixel, which frees the memory.
    EXPECT_EQ(pixel::sizeOf(source.picture(2).get()), cv::Size(1, 1));
    for (const int channel : {kAlignmentChannel, kMergeChannel, kToneMappingChannel})
        EXPECT_TRUE(std::ranges::is_sorted(scene.log.progress(channel)));
    EXPECT_EQ(scene.log.progress(kAlignmentChannel).front(), 1);
    // The merge reports from 30 on, after the alignment, and no channel may ever run backwards.
    EXPECT_EQ(scene.log.progress(kMergeChannel).front(), 30);

    merge.m_bForce = true;
    EXPECT_EQ(test::largestDifference(run(), picture), 0);
}

TEST_F(HdrNodes, MergesWholePicturesThatCannotBeAligned)
{
    // Two unrelated pictures offer nothing to align, and the result must keep the full size
    // instead of being cropped to a false overlap.
    load({test::photoLike(450, 300, 1), test::photoLike(450, 300, 2)});
    merge.m_bAlign = true;
    EXPECT_EQ(run().size(), cv::Size(450, 300));
}

TEST_F(HdrNodes, EachSliderActsOnItsOwnOperatorWhateverRanBefore)
{
    cv::Mat3f deep = light.clone();
    // One black pixel makes zero the least luminance. The record must hold a tiny positive number
    // in its place.
    deep(0, 0) = cv::Vec3f::all(0);
    load({deep});
    const cv::Mat balanced = run();
    EXPECT_EQ(merged.radiance().record.minLum, 1e-40F);

    const std::pair<int, const char*> sliders[] = {{ETOM_LTE, "lte_strength_value"},
                                                   {ETOM_LTE, "lte_filllight_value"},
                                                   {ETOM_FTC, "ftc_strength_value"},
                                                   {ETOM_LTB, "ltb_strength_value"},
                                                   {ETOM_LTB, "ltb_locallighting_value"}};
    // Each slider is compared at its initial value and at 100. 150 must give the same picture as
    // 100, and -5 takes the slider back below its range before the next row. Sliders of other
    // operators keep what they were given, which must not show.
    for (const auto& [type, key] : sliders) {
        SCOPED_TRACE(key);
        set("tom_type", type);
        const cv::Mat least = run();
        set(key, 100);
        const cv::Mat most = run();
        EXPECT_GT(test::meanDifference(least, most), 2);
        set(key, 150);
        EXPECT_EQ(test::largestDifference(run(), most), 0);
        set(key, -5);
    }
    // The last operator is the one of the very first run, and -5 has been clamped to the values it
    // started with, so the first picture must return exactly.
    EXPECT_EQ(test::largestDifference(run(), balanced), 0);
}

TEST_F(HdrNodes, FitsThePreviewIntoItsBox)
{
    load({cv::Mat3f(1, 4000, cv::Vec3f::all(1))});
    toneMapping.m_bPreview = true;
    // 4000 columns shrink to 1500, which would leave 0.375 of a row; the height is held at one.
    EXPECT_EQ(run().size(), cv::Size(1500, 1));
}

TEST_F(HdrNodes, ScalesASixteenBitPictureUntilAnOperatorIsChosen)
{
    load({cv::Mat3w({1, 2}, {{256, 257, 65280}, {65535, 0, 32896}})});
    // Levels are divided by 257 and cut: 256 becomes 0, 257 becomes 1 and 65280 becomes 254.
    // Taking the upper byte would give 1, 1 and 255.
    EXPECT_EQ(test::largestDifference(run(), cv::Mat3b({1, 2}, {{0, 1, 254}, {255, 0, 128}})), 0);
    EXPECT_FALSE(merged.picture());

    set("tom_type", ETOM_LTE);
    const cv::Mat mapped = run();
    set("tom_type", ETOM_NONE);
    EXPECT_EQ(test::largestDifference(run(), mapped), 0) << "the stand-in is no picture";
}

TEST_F(HdrNodes, GivesLinearDataTheTonalityOfItsPreview)
{
    cv::Mat3w linear(1, 256);
    cv::Mat3b preview(1, 256);
    for (int x = 0; x < 256; ++x) {
        // Rises strictly from 0 to 32767 at x = 255, so each linear level belongs to exactly one
        // grey of the preview.
        linear(0, x) = cv::Vec3w::all(ushort(x * x / 2 + x));
        preview(0, x) = cv::Vec3b::all(uchar(x));
    }
    const auto result = withPreviewTonality(pixel::copyToImage(linear).get(), pixel::copyToImage(preview).get());
    EXPECT_LE(test::largestDifference(pixel::viewOf(result.get()), preview), 2);
}

TEST_F(HdrNodes, TakesNoTonesFromTheBlackBarsOfAPreview)
{
    const cv::Mat preview = test::photoLike(160, 107);
    // 255 * 200 is 51000, which still fits into 16 bits.
    const cv::Mat3w linear = cv::Mat3w(cv::Mat3b(test::photoLike(480, 320))) * 200;
    const auto toned = [&](const cv::Mat& shown) {
        const auto result = withPreviewTonality(pixel::copyToImage(linear).get(), pixel::copyToImage(shown).get());
        return pixel::viewOf(result.get()).clone();
    };
    const cv::Mat expected = toned(preview);

    struct SBars
    {
        int top, bottom, left, right, brightness;
        // False where the border belongs to the picture, so that its darkness must change the
        // tones.
        bool areBars = true;
    };
    // Compression leaves bars slightly off black, and this brightness must still count as a bar.
    constexpr int kRinging = 20;
    constexpr int kNightSky = 0;
    // The true bars fill the 160x107 preview up to a common format: 7 + 6 rows make 160x120, 15 +
    // 15 columns make 190x107. The others are too bright, too thin or on one side only.
    const SBars cases[] = {
        {7, 6, 0, 0, 0},         {8, 5, 0, 0, kRinging},         {0, 0, 15, 15, 0},
        {7, 6, 0, 0, 60, false}, {1, 1, 0, 0, kNightSky, false}, {13, 0, 0, 0, kNightSky, false},
    };
    for (const SBars& bars : cases) {
        SCOPED_TRACE(testing::Message() << bars.top << ' ' << bars.left << ' ' << bars.brightness);
        cv::Mat barred;
        cv::copyMakeBorder(preview, barred, bars.top, bars.bottom, bars.left, bars.right, cv::BORDER_CONSTANT,
                           cv::Scalar::all(bars.brightness));
        EXPECT_EQ(test::largestDifference(toned(barred), expected) == 0, bars.areBars);
        // Only the preview is turned while the linear picture stays upright, so the tones must not
        // depend on where a pixel lies.
        cv::rotate(barred, barred, cv::ROTATE_90_CLOCKWISE);
        EXPECT_EQ(test::largestDifference(toned(barred), expected) == 0, bars.areBars) << "on its side";
    }
    // Large previews are cropped and not filled up, so this is a night.
    cv::Mat night;
    cv::copyMakeBorder(test::photoLike(800, 535), night, 35, 30, 0, 0, cv::BORDER_CONSTANT, cv::Scalar::all(kNightSky));
    // The black of the night has to count as a tone, so some values of the result must be zero.
    EXPECT_GT(cv::countNonZero(cv::Mat(toned(night)).reshape(1) == 0), 0);
    // These previews are black throughout and as thin as one pixel. Looking for bars must not use
    // up the whole preview, and a picture has to come out.
    for (const cv::Size thin : {cv::Size(1, 1), cv::Size(160, 1), cv::Size(1, 160), cv::Size(160, 3)})
        EXPECT_FALSE(toned(cv::Mat(thin, CV_8UC3, cv::Scalar::all(0))).empty());
}

TEST_F(HdrNodes, SayWhyTheyMadeNoPicture)
{
    EXPECT_TRUE(run().empty());
    EXPECT_EQ(errorOf(merge), "Can not execute merge algorithm with none image source:In");

    load({test::gradient(4, 4)});
    EXPECT_TRUE(run().empty());
    EXPECT_EQ(errorOf(toneMapping), "Can not execute tone mapping algorithm with 8bit single image source:In");

    // Joins the colour picture already loaded, so the bracket now mixes three channels with one.
    load({cv::Mat1b(4, 4, uchar(9))});
    EXPECT_TRUE(run().empty());
    EXPECT_TRUE(errorOf(merge).startsWith("Can not merge"));

    source.clearImages();
    load({light});
    set("tom_type", ETOM_GTM);
    EXPECT_TRUE(run().empty());
    // The merge accepts the single float picture, and the operator asked for is then refused by
    // its number.
    EXPECT_EQ(errorOf(toneMapping), "Can not execute tone mapping algorithm of type:4");
}

} // namespace
