/*
 * Sends imports, tone values, saves and applies through the client and compares the pictures that
 * come back. A test imports a picture for a page, changes values with set() or a whole block with
 * _doTOM(), and then looks at the export, the previews or the working picture. Where two routes
 * must lead to one picture it uses same(); where sizes differ it compares how strongly each
 * picture changed.
 */
#include "ClientFixture.h"

#include "engine/Log.h"
#include "support/Wait.h"
#include "support/codec/PictureFiles.h"

#include <QSignalSpy>
#include <opencv2/imgproc.hpp>

namespace ZOR {
namespace {

using namespace test;

class ToneMapping : public CClientFixture
{
protected:
    void set(E_TOOL_PAGE page, E_HDR_ALGORIGHTM_TYPE algorithm, int value)
    {
        // A droppable value need not be worked through when newer ones follow, which the first
        // test relies on when it counts previews.
        client->setPipeline(page, algorithm, value, kCmdToneMapping, kDroppable);
    }
};

TEST_F(ToneMapping, SavesSharesAndAppliesTheLastValueAtTheMergedSize)
{
    const QString brackets = writeBrackets(320, 64);
    ASSERT_EQ(import(kPageHdr, brackets).size(), QSize(1500, 300));
    EXPECT_TRUE(std::ranges::count(infos, int{kMergeChannel}, &SInfo::channel));
    // Taken before a tone value is set, as the picture that the mapped one must differ from.
    const cv::Mat balanced = saved(kPageHdr);

    // The first route hands over a whole block; the second, after a new import, reaches the same
    // picture through single values and never names the method.
    ToneValues block = kDefaultToneValues;
    block[kHdrToneMethod] = kToneEnhancer;
    block[kHdrEnhancerFillLight] = 80;
    client->_doTOM(kPageHdr, block.data(), kCmdToneMapping);
    set(kPageHdr, kHdrBrightness, 20);
    const cv::Mat once = saved(kPageHdr);
    ASSERT_EQ(once.size(), cv::Size(320, 64));
    EXPECT_GT(meanDifference(once, balanced), 2);

    import(kPageHdr, brackets);
    set(kPageHdr, kHdrBrightness, 20);
    // Steps 0 to 198 send step % 70 and the last sends 80. If that last value were lost, 198 % 70
    // = 58 would stay and the saved picture would differ.
    for (int step = 0; step < 200; ++step) {
        set(kPageHdr, kHdrEnhancerFillLight, step == 199 ? 80 : step % 70);
        client->getPreview(kPageHdr, 100, 20, 0, 0, 1500, 300, 1, 0, kCmdPreview, kDroppable);
    }
    EXPECT_TRUE(same(saved(kPageHdr), once));
    EXPECT_LE(std::ranges::count(previews, int{kCmdToneMapping}, &SPicture::cmdId), 3);
    EXPECT_TRUE(same(saved(kPageHdr, kCmdShare), once));
    // The view goes on naming its regions in the pixels of the working picture.
    EXPECT_EQ(workingPicture().size(), cv::Size(1500, 300));

    ASSERT_TRUE(apply(kPageHdr));
    // Until the apply the working picture was 1500 by 300; now it is the result at the merged 320
    // by 64.
    EXPECT_TRUE(same(workingPicture(), once));
}

TEST_F(ToneMapping, ARawFileReturnsExactlyToItsDevelopedPicture)
{
    const cv::Mat developed = toMat(import(kPageDevelop, folder.write("photo.dng", dngOf(photoLike(320, 64)))));
    ASSERT_EQ(developed.size(), cv::Size(320, 64));

    // Switching the method off and sending the default block must both lead back to the developed
    // picture.
    const std::function<void()> waysBack[] = {
        [&] { set(kPageDevelop, kHdrToneMethod, kToneNone); },
        [&] { client->_doTOM(kPageDevelop, kDefaultToneValues.data(), kCmdToneMapping); }};
    for (const auto& goBack : waysBack) {
        set(kPageDevelop, kHdrToneMethod, kToneCompressor);
        const cv::Mat mapped = saved(kPageDevelop);
        EXPECT_EQ(mapped.size(), developed.size());
        EXPECT_FALSE(same(mapped, developed));
        EXPECT_EQ(client->getOriginalImage(kPageDevelop).size(), QSize(1500, 300));

        set(kPageDevelop, kHdrCompressorStrength, 10);
        // The strength set just before is not awaited, so the way back may be taken while that
        // mapping is still due.
        goBack();
        EXPECT_TRUE(same(saved(kPageDevelop, kCmdShare), developed));
    }

    // Cleared so that the one entry counted below comes from the apply.
    infos.clear();
    client->applyPipeline(kPageDevelop, kPageBrowse, kCmdApply);
    ASSERT_EQ(infos.size(), 1);
    EXPECT_EQ(infos[0].channel, kToneMappingChannel);
}

TEST_F(ToneMapping, AReducedCopyIsSmoothedInProportionToTheExport)
{
    const std::pair<E_TOOL_PAGE, QString> pictures[] = {
        {kPageHdr, writeBrackets(3000, 600)},
        {kPageDevelop, folder.write("large.dng", dngOf(photoLike(3000, 600)))},
    };
    for (const auto& [page, path] : pictures) {
        SCOPED_TRACE(page);
        import(page, path);
        set(page, kHdrToneMethod, kToneCompressor);
        awaitPreview(kCmdToneMapping);
        // The export, the view, the full screen and the twin.
        const auto rendered = [&] {
            QSignalSpy fullScreen(&*client, &CIPClient::updateFullScreenImage);
            client->doFullScreen(page, kCmdFullScreen);
            // A braced list is evaluated from left to right, so saved() and preview() have run
            // before the spy is read, which gives the full screen picture time to arrive.
            std::vector<cv::Mat> renders{saved(page), preview(page, {500, 100}, {}),
                                         toMat(fullScreen.value(0).value(2).value<QImage>()),
                                         toMat(smallPreviews.last().image)};
            // All four are brought to one size, since the export is far larger than the others.
            for (cv::Mat& picture : renders)
                cv::resize(picture, picture, {500, 100}, 0, 0, cv::INTER_AREA);
            return renders;
        };
        const std::vector<cv::Mat> before = rendered();
        set(page, kHdrSharpenRadius, 1000);
        client->setPipeline(page, kHdrSharpenAmount, -100, kCmdEffect, kQueued);
        // The amount was sent with an id of its own, so this id on the newest small preview tells
        // that the sharpening has been rendered.
        ASSERT_TRUE(waitUntil([&] { return smallPreviews.last().cmdId == kCmdEffect; }));
        const std::vector<cv::Mat> after = rendered();

        const double change = meanDifference(before[0], after[0]);
        EXPECT_GT(change, 1);
        // If the export changes by 4, each reduced picture must change by 3.4 to 4.6.
        for (const size_t index : {1, 2, 3})
            EXPECT_NEAR(meanDifference(before[index], after[index]), change, 0.15 * change) << index;
    }
}

TEST_F(ToneMapping, AnAppliedTurnLeavesTheSmoothingOfTheExportAsItWas)
{
    std::vector<double> changes;
    // Angle 0 gives the change to compare with; angle 90 swaps the sides, so the export is 320
    // wide instead of 1600.
    for (const int angle : {0, 90}) {
        import(kPageHdr, writeBrackets(1600, 320));
        preview(kPageHdr, {320, 320}, {}, angle);
        ASSERT_TRUE(apply(kPageHdr, kPageHdr));
        preview(kPageHdr, {320, 320}, {});
        const cv::Mat before = saved(kPageHdr);
        EXPECT_EQ(before.cols, angle ? 320 : 1600);
        set(kPageHdr, kHdrSharpenRadius, 500);
        set(kPageHdr, kHdrSharpenAmount, -100);
        changes.push_back(meanDifference(before, saved(kPageHdr)));
    }
    EXPECT_GT(changes[0], 1);
    EXPECT_NEAR(changes[1], changes[0], 0.1 * changes[0]);
}

TEST_F(ToneMapping, AFailedMappingKeepsThePictureAndFailsTheSave)
{
    import(kPageHdr, writeBrackets(320, 64));
    const cv::Mat before = workingPicture();
    set(kPageHdr, kHdrGtmStrength, 10);
    // A failed mapping is still answered, but with a null picture.
    EXPECT_TRUE(awaitPreview(kCmdToneMapping).isNull());
    EXPECT_TRUE(saved(kPageHdr).empty());
    EXPECT_FALSE(apply(kPageHdr));
    EXPECT_TRUE(same(workingPicture(), before));
}

TEST_F(ToneMapping, AnImportDiscardsTheMergeAndNeverRestoresAnEarlierPicture)
{
    const QString brackets = writeBrackets(320, 64);
    import(kPageHdr, brackets);
    // Only the import is waited for, so the merge may still be under way when the next picture is
    // imported. The last check makes sure that it never shows a preview.
    startImport(kPageHdr, brackets, kCmdMerge);
    ASSERT_TRUE(waitUntil([&] { return !client->isImportWorking(); }));

    const cv::Mat plain = gradient(64, 48);
    import(kPageDevelop, plain);
    set(kPageDevelop, kHdrToneMethod, kToneNone);
    EXPECT_TRUE(same(saved(kPageDevelop), plain));
    EXPECT_EQ(std::ranges::count(previews, int{kCmdMerge}, &SPicture::cmdId), 0);
}

} // namespace
} // namespace ZOR
