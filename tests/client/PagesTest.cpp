/*
 * Exercises the editing pages through the client, and one page's worker thread directly. The
 * client tests import a picture, send adjustments with set() and compare what comes out by
 * different routes: the preview of a view, the small twin, the full screen picture and the saved
 * file. Commands are answered later and in the background, so the tests tell answers apart by
 * their command id. Small tolerances stand where two routes scale or round differently, and exact
 * equality where they must not differ.
 */
#include "ClientFixture.h"

#include "client/SharedPictures.h"
#include "client/WorkerInbox.h"
#include "client/pages/HDRThread.h"
#include "support/Wait.h"

#include <QSignalSpy>
#include <opencv2/imgproc.hpp>

namespace ZOR {
namespace {

using namespace test;

class Pages : public CClientFixture
{
protected:
    const cv::Mat photo = photoLike(720, 480);
    const QRectF whole{0, 0, 720, 480};

    // The page follows from the type of the algorithm, so a test cannot send a value to the wrong
    // page. Values are queued unless the caller asks for droppable ones.
    template <typename Family, typename Payload>
    void set(Family algorithm, const Payload& payload, bool drop = kQueued)
    {
        client->setPipeline(pairOf(algorithm), algorithm, payload, kCmdAdjust, drop);
    }
};

TEST_F(Pages, SaveTheLastValueOfADragAmongPreviews)
{
    // Each entry sends one droppable value to its page. For the tilt shift page the value moves
    // the focus circle to the right, from 300 on.
    const std::pair<E_TOOL_PAGE, std::function<void(int)>> drags[] = {
        {kPageQuickAdjust, [&](int value) { set(kFastBrightness, value, kDroppable); }},
        {kPageQuickAdjust, [&](int value) { set(kFastEnhance, value, kDroppable); }},
        {kPageFineAdjust, [&](int value) { set(kPostSharpenAmount, value, kDroppable); }},
        {kPageHdr, [&](int value) { set(kHdrExposure, value, kDroppable); }},
        {kPageEffects, [&](int value) { set(kEffectVignette, value, kDroppable); }},
        {kPageTiltShift,
         [&](int value) {
             set(kApertureFocus, QVector<int>{kFocusCircle, 60, 300 + value, 240, 50, 120}, kDroppable);
         }},
    };
    for (const auto& [page, drag] : drags) {
        SCOPED_TRACE(page);
        import(page, photo);
        drag(60);
        const cv::Mat once = saved(page);
        ASSERT_EQ(once.size(), photo.size());
        // A value without visible effect would make the comparison at the end of the drag
        // meaningless.
        EXPECT_GT(meanDifference(once, photo), 0.2);

        import(page, photo);
        for (int step = 0; step < 200; ++step) {
            // Steps 0 to 198 run through 0 to 96 again and again, and the last one is 60, the
            // value that was saved alone above. Should that value be dropped as busy, the saved
            // picture would show an older one.
            drag(step == 199 ? 60 : step % 97);
            // Steps 1, 10, 19 and so on up to 199 also ask for a preview, so the final value has a
            // preview right behind it.
            if (step % 9 == 1)
                client->getPreview(page, 90, 60, step, 0, 360, 240, 1, 0, kCmdPreview, kDroppable);
            // Lets answers come in during the drag, as they would between the mouse moves of a
            // user.
            QCoreApplication::processEvents();
        }
        // This preview renders while the save's picture is on its way to the file.
        const QString path = folder.path("dragged.png");
        // Forgets the earlier save, so that the wait below ends with this one.
        saves.clear();
        startSave(page, path);
        client->getPreview(page, 90, 60, 0, 0, 360, 240, 1, 0, kCmdPreview, kDroppable);
        ASSERT_TRUE(waitUntil([&] { return !saves.isEmpty(); }));
        EXPECT_TRUE(same(toMat(QImage(path)), once));
    }
}

TEST_F(Pages, RenderEveryAdjustmentAlikeAndGiveThePictureBackAtTheDefaults)
{
    // One adjustment under its name on each of the three pages, with a value that must change the
    // picture and the value that undoes it.
    struct SRow
    {
        E_FAST_ALGORIGHTM_TYPE quick;
        E_POST_ALGORIGHTM_TYPE fine;
        E_HDR_ALGORIGHTM_TYPE hdr;
        int value;
        // Temperature rests at 4500, tint at 550 and the sharpen radius at 150; the other rows
        // rest at 0.
        int neutral = 0;
    };
    // The edits pile up from row to row. Radius and threshold follow the sharpen amount, and the
    // midpoint follows the lens amount, so they are tried while the setting they refine is in
    // force.
    const SRow rows[] = {
        {kFastBrightness, kPostBrightness, kHdrBrightness, 20},
        {kFastContrast, kPostContrast, kHdrContrast, 20},
        {kFastSaturation, kPostSaturation, kHdrSaturation, -30},
        {kFastExposure, kPostExposure, kHdrExposure, -20},
        {kFastShadows, kPostShadows, kHdrShadows, 30},
        {kFastHighlights, kPostHighlights, kHdrHighlights, -40},
        {kFastWhitePoint, kPostWhitePoint, kHdrWhitePoint, 15},
        {kFastBlackPoint, kPostBlackPoint, kHdrBlackPoint, 10},
        {kFastTemperature, kPostTemperature, kHdrTemperature, 5500, 4500},
        {kFastTint, kPostTint, kHdrTint, 650, 550},
        {kFastSharpenAmount, kPostSharpenAmount, kHdrSharpenAmount, 80},
        {kFastSharpenRadius, kPostSharpenRadius, kHdrSharpenRadius, 400, 150},
        {kFastSharpenThreshold, kPostSharpenThreshold, kHdrSharpenThreshold, 8},
        {kFastAberrationRed, kPostAberrationRed, kHdrAberrationRed, 90},
        {kFastAberrationBlue, kPostAberrationBlue, kHdrAberrationBlue, -90},
        {kFastLensAmount, kPostLensAmount, kHdrLensAmount, -50},
        {kFastLensMidpoint, kPostLensMidpoint, kHdrLensMidpoint, 80},
    };
    import(kPageQuickAdjust, photo);
    // Sets up the two other pages on the picture that was imported for the first, with no import
    // of their own.
    client->CreatPipeline(kPageFineAdjust);
    client->CreatPipeline(kPageHdr);

    cv::Mat before = photo;
    const auto change = [&](auto quick, auto fine, auto hdr, const auto& payload) {
        const auto answer = [&](auto algorithm) {
            set(algorithm, payload);
            return toMat(awaitPreview(kCmdAdjust));
        };
        const cv::Mat shown = answer(quick);
        EXPECT_TRUE(same(answer(fine), shown)) << quick;
        EXPECT_TRUE(same(answer(hdr), shown)) << quick;
        // Stores the new picture as the one to compare with next time and returns how far it is
        // from the previous one.
        return largestDifference(shown, std::exchange(before, shown));
    };
    for (const SRow& row : rows)
        EXPECT_GT(change(row.quick, row.fine, row.hdr, row.value), 0) << row.quick;
    // The temperature is 5500 already from its row, so the difference comes from the tint, which
    // goes from 650 to 500.
    EXPECT_GT(change(kFastTemperatureAndTint, kPostTemperatureAndTint, kHdrTemperatureAndTint, QVector<int>{5500, 500}),
              0);
    for (const SRow& row : rows)
        change(row.quick, row.fine, row.hdr, row.neutral);
    // After a full round of changes and resets, a rounding step of 1 is allowed.
    EXPECT_LE(largestDifference(before, photo), 1);

    // The y axis points down: a straight line from (0, 166) to (166, 0) would pass the middle at
    // 83. The point (83, 40) lies above that, which brightens the middle tones.
    change(kFastCurve, kPostCurve, kHdrCurve, QVector<QPoint>{{0, 166}, {83, 40}, {166, 0}, {166, 166}});
    EXPECT_GT(cv::mean(before)[1], cv::mean(photo)[1] + 20);
}

TEST_F(Pages, AnswerNeitherAnUnchangedValueNorAnEnableAndSkipADisabledNode)
{
    import(kPageQuickAdjust, photo);
    set(kFastContrast, 40);
    const cv::Mat contrastOnly = toMat(awaitPreview(kCmdAdjust));

    set(kFastContrast, 40);
    for (const E_FAST_ALGORIGHTM_TYPE algorithm : {kFastBrightness, kFastSharpenAmount}) {
        // The node is disabled before it gets its value, so the 50 is stored but must not show
        // yet.
        client->enablePipeline(kPageQuickAdjust, algorithm, false);
        client->setPipeline(kPageQuickAdjust, algorithm, 50, kCmdRender, kQueued);
    }
    EXPECT_TRUE(same(saved(kPageQuickAdjust), contrastOnly));
    // The two previews belong to the values given to the disabled nodes. The repeated contrast and
    // the commands that disable got none.
    ASSERT_EQ(previews.size(), 2);
    EXPECT_EQ(previews.first().cmdId, kCmdRender);
    EXPECT_TRUE(same(toMat(previews.last().image), contrastOnly));

    // Enabling gives no answer by itself, so a run command follows to fetch a picture. It shows
    // the brightness of 50 that was set while the node was off.
    client->enablePipeline(kPageQuickAdjust, kFastBrightness, true);
    set(kFastRun, 0);
    EXPECT_GT(cv::mean(toMat(awaitPreview(kCmdAdjust)))[1], cv::mean(contrastOnly)[1] + 5);
}

TEST_F(Pages, ShowTheRegionThatTheSavedPictureHasThere)
{
    const cv::Mat large = photoLike(1200, 900);
    const QRect region(500, 80, 640, 560);
    const std::pair<E_TOOL_PAGE, std::function<void()>> edits[] = {
        {kPageBrowse, [] {}},
        {kPageQuickAdjust, [&] { set(kFastLensAmount, -90); }},
        {kPageFineAdjust, [&] { set(kPostLensAmount, -90); }},
        {kPageEffects,
         [&] {
             set(kEffectVignette, 100), set(kEffectChoice, QVector<int>{0, 3});
         }},
        {kPageTiltShift,
         [&] {
             set(kApertureFocus, QVector<int>{kFocusLine, 30, 0, 300, 1200, 300, 60, 160});
         }},
    };
    for (const auto& [page, edit] : edits) {
        SCOPED_TRACE(page);
        import(page, large);
        edit();
        const cv::Mat shown = preview(page, region.size(), region, 90);
        const cv::Mat turned = saved(page);
        ASSERT_EQ(turned.size(), cv::Size(900, 1200));
        // A turn by 90 makes the right edge the top. Here the region lands at x 80 and y 1200 -
        // 500 - 640 = 60, and is 560 wide and 640 high.
        const cv::Rect there(region.y(), 1200 - region.x() - region.width(), region.height(), region.width());
        EXPECT_LT(meanDifference(shown, turned(there)), page == kPageTiltShift ? 0.5 : 0.2);
    }
}

TEST_F(Pages, BlurTheViewOfAPanoramaAsItsExportIsBlurred)
{
    // At this strength, whatever is lower than 385 pixels is hardly blurred.
    const QVector<int> focus{kFocusCircle, 26, 100, 100, 20, 60};
    // The view is half the size of the region in the first and last case and equal to it in the
    // second, so the low height comes from the view, the picture or both.
    const struct
    {
        const char* name;
        cv::Size picture;
        QRect region;
        QSize view;
    } cases[]{{"only the view is that low", {2400, 600}, {0, 0, 2400, 600}, {1200, 300}},
              {"the picture is that low", {2400, 300}, {800, 0, 800, 300}, {800, 300}},
              {"both are", {2400, 300}, {0, 0, 2400, 300}, {1200, 150}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Random colours from a fixed seed, enlarged to squares of 60 pixels with hard edges. The
        // edges make a difference in blur strength measurable.
        cv::Mat blotches(c.picture / 60, CV_8UC3);
        cv::RNG(1).fill(blotches, cv::RNG::UNIFORM, 0, 255);
        cv::resize(blotches, blotches, c.picture, 0, 0, cv::INTER_NEAREST);
        import(kPageTiltShift, blotches);
        set(kApertureFocus, focus);
        const cv::Mat shown = preview(kPageTiltShift, c.view, c.region);

        cv::Mat exported = saved(kPageTiltShift)({c.region.x(), c.region.y(), c.region.width(), c.region.height()});
        // The export is blurred at full size and reduced afterwards, while the view is rendered
        // small. Both have to look equally soft.
        cv::resize(exported, exported, shown.size(), 0, 0, cv::INTER_AREA);
        EXPECT_LT(meanDifference(shown, exported), 2);
    }
}

TEST_F(Pages, SmoothAReducedViewAndTheTwinInProportion)
{
    import(kPageFineAdjust, photoLike(1536, 1020));
    set(kPostSharpenRadius, 900);
    // A negative amount smooths. The separate command id tells the answer to this command from
    // that to the radius before it.
    client->setPipeline(kPageFineAdjust, kPostSharpenAmount, -100, kCmdEffect, kQueued);
    // The view is a third of the picture in each direction, so a radius of 900 has to reach only a
    // third as many pixels. The twin is 340 high too and can be compared with the same reduced
    // export.
    const cv::Mat shown = preview(kPageFineAdjust, {512, 340}, {});
    ASSERT_TRUE(waitUntil([&] { return smallPreviews.last().cmdId == kCmdEffect; }));

    cv::Mat reduced;
    cv::resize(saved(kPageFineAdjust), reduced, shown.size(), 0, 0, cv::INTER_AREA);
    EXPECT_LT(meanDifference(shown, reduced), 0.3);
    EXPECT_LT(meanDifference(toMat(smallPreviews.last().image), reduced), 0.8);
}

TEST_F(Pages, GoOnShowingTheViewAfterAFullScreenRender)
{
    import(kPageFineAdjust, photo);
    QSignalSpy fullScreen(&*client, &CIPClient::updateFullScreenImage);
    preview(kPageFineAdjust, {300, 200}, whole);

    client->doFullScreen(kPageFineAdjust, kCmdFullScreen);
    set(kPostBrightness, 30);
    // The view asked for before the full screen render still sets the size, not the 720 x 480 of
    // the full picture.
    EXPECT_EQ(awaitPreview(kCmdAdjust).size(), QSize(300, 200));
    ASSERT_EQ(fullScreen.size(), 1);
    // The full screen picture was requested before the brightness changed, so it must equal the
    // untouched photo.
    EXPECT_TRUE(same(toMat(fullScreen[0][2].value<QImage>()), photo));
}

TEST_F(Pages, KeepTheTwinInProportionAndInStep)
{
    import(kPageQuickAdjust, photoLike(300, 600));
    // The twin is 340 high and its width follows the picture: 300 x 340 / 600 = 170 here, and 720
    // x 340 / 480 = 510 below.
    EXPECT_EQ(smallPreviews.last().image.size(), QSize(170, 340));
    import(kPageQuickAdjust, photo);
    EXPECT_EQ(smallPreviews.last().image.size(), QSize(510, 340));

    client->setPipeline(kPageQuickAdjust, kFastCrop, QVector<double>{0, 0, 361, 241, 361, 241}, kCmdCrop, kDroppable);
    set(kFastSaturation, -100);
    ASSERT_TRUE(waitUntil([&] { return smallPreviews.last().cmdId == kCmdAdjust; }));
    // The crop of 361 x 241 is scaled by 510 / 720 across and 340 / 480 down. That gives 255.7 x
    // 170.7, cut to whole pixels.
    EXPECT_EQ(smallPreviews.last().image.size(), QSize(255, 170));
    // The twin must have taken the saturation as well as the crop, so its mean colour is compared
    // with that of the saved picture.
    EXPECT_LT(cv::norm(cv::mean(toMat(smallPreviews.last().image)) - cv::mean(saved(kPageQuickAdjust))), 2);
}

TEST_F(Pages, ReportTheWhiteBalanceOnceAndRenderNothing)
{
    import(kPageFineAdjust, cv::Mat(480, 720, CV_8UC3, cv::Scalar(170, 140, 120)));
    infos.clear();
    set(kPostAutoWhiteBalance, 0);
    // The run command renders and so marks the end: had the white balance caused a preview, that
    // one would come first.
    client->setPipeline(kPageFineAdjust, kPostRun, 0, kCmdEffect, kQueued);
    ASSERT_TRUE(waitUntil([&] { return !previews.isEmpty() && smallPreviews.last().cmdId == kCmdEffect; }));

    EXPECT_EQ(previews.first().cmdId, kCmdEffect);
    ASSERT_EQ(infos.size(), 1);
    EXPECT_EQ(infos[0].cmdId, kCmdAdjust);
    EXPECT_EQ(infos[0].channel, kWhiteBalanceChannel);
    // The text holds temperature and tint with a comma between them. The tinted grey must move the
    // temperature well above its resting 4500, while the tint stays around 550.
    EXPECT_GT(infos[0].text.section(',', 0, 0).toInt(), 5000);
    EXPECT_NEAR(infos[0].text.section(',', 1).toInt(), 550, 150);
}

TEST_F(Pages, BlendAnEffectBackAndStartANewOneAtFullStrength)
{
    // Choice 2 is saved as the reference. Choice 5 with a blend of 100 gives the photo back, and
    // sending the same choice again must not reset the blend. Going back to choice 2 does reset
    // it, so the result equals the reference exactly.
    const auto check = [&](auto choice, auto blend, auto frame) {
        const E_TOOL_PAGE page = pairOf(choice);
        SCOPED_TRACE(page);
        import(page, photo);
        set(choice, QVector<int>{2, 0});
        const cv::Mat effect = saved(page);
        EXPECT_GT(meanDifference(effect, photo), 2);

        set(choice, QVector<int>{5, 0});
        set(blend, 100);
        set(choice, QVector<int>{5, 0});
        EXPECT_LE(largestDifference(saved(page), photo), 1);
        set(choice, QVector<int>{2, 0});
        EXPECT_TRUE(same(saved(page), effect));

        set(frame, 3);
        const cv::Mat framed = saved(page);
        // A frame may change the border but nothing in this area around the middle.
        const cv::Rect middle(200, 150, 300, 180);
        EXPECT_GT(meanDifference(framed, effect), 1);
        EXPECT_TRUE(same(framed(middle), effect(middle)));
    };
    check(kEffectChoice, kEffectBlend, kEffectFrame);
    check(kFastEffect, kFastBlend, kFastFrame);
}

TEST(PageThread, FailsWhatItCannotDoAndGoesOn)
{
    const SSharedPictures pictures;
    CWorkerInbox inbox;
    QStringList answers;
    // Declared after the inbox and the answers, so the thread is destroyed before what its results
    // are delivered to.
    const auto thread = makeWorker<CHDRThread>(false);
    thread->init(pictures.working.full);
    inbox.start(*thread, [&](const SWorkerResult& result) {
        answers << QString("%1 %2").arg(result.outcome.code).arg(result.outcome.message);
    });

    thread->pushPipelineCmd({.algorithm = kHdrRotate});
    thread->pushEnableCmd(kPageHdr, 14, false);
    // This algorithm needs two values, temperature and tint, and gets one.
    thread->pushPipelineCmd({.algorithm = kHdrTemperatureAndTint, .param = {.vecInt = {1}}});
    thread->pushPipelineCmd({.algorithm = kHdrRun});
    ASSERT_TRUE(waitUntil([&] { return answers.size() == 4; }));
    // The thread was initialised with this picture store, so it finds the new picture without
    // another init. The same run command that failed before now succeeds, with code 0 and an empty
    // message.
    pictures.working.store(pixel::copyToImage(gradient(8, 8)));
    thread->pushPipelineCmd({.algorithm = kHdrRun});
    ASSERT_TRUE(waitUntil([&] { return answers.size() == 5; }));

    EXPECT_EQ(answers,
              QStringList({"-1 pid is invalid or not be supported by setPipeline: 36!",
                           "-1 algorithm 14 not exist in enablePipeline()", "-1 The command has too few values",
                           "-1 Can not execute make roi algorithm with none image source:SourceImageEntity", "0 "}));
}

} // namespace
} // namespace ZOR
