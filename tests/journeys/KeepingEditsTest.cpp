/*
 * Tests what becomes of unsaved edits when a picture is exported, replaced or left for another
 * page, and when the window closes or the user logs out. The fixture opens plain grey photos, so
 * the mean level of a file or of the view tells whether it holds the edit. Expected dialogs are
 * queued in the order in which they should come, and one that does not come keeps settle() waiting
 * until it throws. Where a test has to catch the window while it is busy, it triggers the action
 * directly, because click() would wait for the job to end.
 */
#include "Journey.h"

#include "platform/Folders.h"
#include "platform/Settings.h"
#include "support/codec/PictureFiles.h"
#include "ui/pages/quick/FastAdjustWidget.h"
#include "ui/share/ShareView.h"
#include "ui/shell/AdjustmentWidget.h"
#include "ui/shell/Workspace.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/flows/LogOut.h"
#include "ui/shell/flows/PictureOpener.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QAction>
#include <QDir>

using enum ECommand;
using enum EAnswer;

namespace {

// The levels lie far apart, so the mean alone tells the first photo from the second, and
// brightening moves the first further away from 20.
constexpr int kUnedited = 100;
constexpr int kSecond = 20;

/// Two grey photos are open, and the first has been brightened.
class KeepingEdits : public Journey
{
protected:
    // The exact effect of the slider is left open: a preview above 110 counts, and the level it
    // has reached becomes `edited`, with which the tests compare. If no such preview comes, the
    // assertion stops the set-up and the test body does not run.
    void SetUp() override
    {
        source = picture("a.png", {80, 120, CV_8UC3, cv::Scalar::all(kUnedited)});
        open({source, picture("b.png", {80, 120, CV_8UC3, cv::Scalar::all(kSecond)})});
        test::dragSlider(panel(), "brightnessSlider", 60);
        ASSERT_TRUE(comesToShow([](const cv::Mat& pixels) { return levelOf(pixels) > kUnedited + 10; }));
        edited = levelOf(shown());
    }

    // The first channel is enough because the photos are grey. An empty picture gives -1, which no
    // real level can equal.
    static int levelOf(const cv::Mat& pixels) { return pixels.empty() ? -1 : cvRound(cv::mean(pixels)[0]); }
    int levelOfFile(const QString& name) const { return levelOf(test::toMat(QImage(folder.path(name)))); }

    /// Icons that are still on their way hold the window back for a moment.
    bool comesToClose()
    {
        window->close();
        return test::waitUntil([this] { return !window->isVisible(); });
    }

    // For closes that should be refused. One more round of events runs after the dialogs are
    // answered, so a close that was merely put off would show here.
    bool closes()
    {
        window->close();
        settle();
        QCoreApplication::processEvents();
        return !window->isVisible();
    }

    QString source;
    int edited = 0;
};

} // namespace

TEST_F(KeepingEdits, ExportsUntitledAsJpegAndLeavesTheSourceAlone)
{
    // Bytes are compared instead of pixels, so a source that was written again with the same look
    // would be noticed too.
    const QByteArray sourceBytes = test::contentsOf(source);
    exportAs("untitled");
    // The typed name has no suffix and becomes untitled.jpg. JPEG is lossy, so one level of
    // difference is allowed.
    EXPECT_NEAR(levelOfFile("untitled.jpg"), edited, 1);
    EXPECT_EQ(test::contentsOf(source), sourceBytes);
    EXPECT_FALSE(window->isWindowModified());
    EXPECT_EQ(platform::CSettings().folder(platform::setting::kLastSavePath), folder.path());

    // Undo takes the picture away from what the file holds, so it counts as modified again.
    click(Undo);
    EXPECT_TRUE(window->isWindowModified());

    // Refusing to overwrite leads back to the file dialog, and its empty answer cancels the
    // export. The file must still hold the brightened picture.
    dialogs.expectFileDialog({folder.path("untitled")});
    dialogs.expectOverwriteQuestion(No);
    dialogs.expectFileDialog({});
    click(Export);
    EXPECT_NEAR(levelOfFile("untitled.jpg"), edited, 1);

    // Save asks for no name and replaces the file of the last export. After the undo that file
    // falls from the edited level to 100.
    dialogs.expectNote(kNoteSaved);
    click(Save);
    EXPECT_NEAR(levelOfFile("untitled.jpg"), kUnedited, 1);

    // Emptying the record first makes value(0) below the request of this export. The suffix of
    // deep.tif comes from the chosen filter.
    spy.take();
    exportAs("deep", "Tiff File 16-bit (*.tif)");
    EXPECT_EQ(spy.take(ZOR::ERequest::Save).value(0).ints, (QList{0, 0, 1}));
    EXPECT_TRUE(QFile::exists(folder.path("deep.tif")));
}

TEST_F(Journey, NamesBothSizesBeforeASmallerPictureReplacesAFile)
{
    const QString wide = picture("wide.jpg", test::gradient(3600, 90));
    // The question is matched by part of its wording and answered with No, so the file stays as it
    // is and its path can be used again.
    const auto expectQuestion = [this](const QString& path, const QString& words) {
        dialogs.expectFileDialog({path});
        dialogs.expectOverwriteQuestion(No, words);
        dialogs.expectFileDialog({});
        click(Export);
    };
    const QString larger =
        "already exists, with 3600 x 90 pixels.\nDo you want to replace it with a smaller picture of ";
    open({wide});
    // Reduced to a width of 3000, 3600 x 90 becomes 3000 x 75, and the expected text stops after
    // the 7. Once turned, the picture is 75 x 3000, so its size starts with that 7.
    expectQuestion(wide, larger + "3000 x 7");
    click(RotateClockwise);
    expectQuestion(wide, larger + "7");
    switchTo(kTabColorSplash);
    expectQuestion(wide, larger + "7");

    dialogs.expectSaveQuestion(No);
    switchTo(kTabDevelop);
    open({folder.write("shot.dng", test::dngOf(test::photoLike(2900, 100)))});
    test::click(panel(), "EnhancerRadioButton");
    settle();
    // This file measures 2900 x 100 like the raw photo, so the question names no size and the line
    // breaks right after the name. In the next case a name of 200 letters is shortened in the
    // middle.
    expectQuestion(picture("same.png", test::gradient(2900, 100)), "same.png already exists.\n");
    expectQuestion(picture(QString(200, 'n') + ".png", test::gradient(2900, 100)), "n…n");
}

TEST_F(Journey, KnowsTheSizeOfAFileThatItWouldReplaceWithoutDecodingIt)
{
    open({picture("a.png", test::gradient(90, 60))});
    const auto expectSizeOf = [this](const QString& path) {
        dialogs.expectFileDialog({path});
        dialogs.expectOverwriteQuestion(No, "with 700 x 500 pixels");
        dialogs.expectFileDialog({});
        click(Export);
    };
    for (const char* name : {"big.jpg", "big.png", "big.bmp", "big.tif"}) {
        const QString path = picture(name, test::photoLike(700, 500));
        QByteArray bytes = test::contentsOf(path);
        const qsizetype third = bytes.size() / 3;
        // Zeros replace the middle third, for example bytes 30000 to 59999 of 90000. That ruins
        // picture data but leaves both ends of the file, so the size can still be read while the
        // pixels cannot be decoded properly.
        expectSizeOf(folder.write(name, bytes.replace(third, third, QByteArray(third, '\0'))));
    }
    // This file ends after its header and has no samples at all. Radiance names the height first,
    // so the line stands for 700 x 500.
    expectSizeOf(folder.write("big.hdr", "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y 500 +X 700\n"));
}

TEST_F(KeepingEdits, StaysOpenUntilTheWorkIsSaved)
{
    // Yes leads on to a save that fails. That must count like a refusal: the window stays and the
    // edits remain unsaved.
    dialogs.expectSaveQuestion(Yes);
    expectFailingSave();
    EXPECT_FALSE(closes());
    EXPECT_TRUE(window->isWindowModified());

    dialogs.expectSaveQuestion(Cancel);
    EXPECT_FALSE(closes());
    dialogs.expectSaveQuestion(Yes);
    dialogs.expectFileDialog({});
    EXPECT_FALSE(closes());

    // None of those closes is still waiting for a save.
    exportAs("first.png");
    click(Undo);
    EXPECT_TRUE(window->isVisible());

    dialogs.expectSaveQuestion(Yes);
    dialogs.expectFileDialog({folder.path("last.png")});
    dialogs.expectNote(kNoteSaved);
    EXPECT_TRUE(comesToClose());
    // The undo came before this save, so the file holds level 100, and exactly so because PNG is
    // lossless.
    EXPECT_EQ(levelOfFile("last.png"), kUnedited);
}

TEST_F(KeepingEdits, HoldsALogOutBackUntilTheWorkIsSavedOrGivenUp)
{
    const auto mayLogOut = [this] { return shell().logOut->mayLogOut(); };
    dialogs.expectSaveQuestion(Cancel);
    EXPECT_FALSE(mayLogOut());
    dialogs.expectSaveQuestion(Yes);
    dialogs.expectFileDialog({});
    EXPECT_FALSE(mayLogOut());
    dialogs.expectSaveQuestion(Yes);
    expectFailingSave();
    EXPECT_FALSE(mayLogOut());

    // No gives the work up for this one request. The picture stays modified, so the next request
    // asks again.
    dialogs.expectSaveQuestion(No);
    EXPECT_TRUE(mayLogOut());
    EXPECT_TRUE(window->isMainWindowModified()) << "another program may still keep the user here";
    dialogs.expectSaveQuestion(Yes);
    dialogs.expectFileDialog({folder.path("last.png")});
    dialogs.expectNote(kNoteSaved);
    EXPECT_TRUE(mayLogOut());
    EXPECT_NEAR(levelOfFile("last.png"), edited, 1);

    // Then the desktop ends the program, which must not ask again.
    click(Undo);
    dialogs.expectSaveQuestion(No);
    EXPECT_TRUE(mayLogOut());
    QEvent quit(QEvent::Quit);
    // The event is marked as coming from the system and handed to notify() directly, because
    // sendEvent() would clear that mark.
    QSpontaneKeyEvent::setSpontaneous(&quit);
    qApp->notify(&spy.client, &quit);
    // A large icon is requested right before the close, so the window has work in flight. It must
    // still close, and no question is queued although the undo left unsaved work.
    spy.client.importIcon(picture("big.png", test::photoLike(3000, 2000)), 9, 9, 9, false, ZOR::kPageBrowse);
    EXPECT_TRUE(comesToClose());
}

TEST_F(KeepingEdits, ACancelledLogOutLeavesNothingOverTheWindow)
{
    const QWidget* share = nullptr;
    // Each case puts something over the window or keeps it busy, and the log-out that follows has
    // to clear that away before it asks about the work.
    const std::function<void()> covers[]{
        [this] { click(Compare); },
        [this] { click(FullScreen); },
        // This picture is still on its way when the log-out comes.
        [this] {
            shell().workspace->showWaitMsg(EAwaited::FullScreen);
            dialogs.expectNoteThatGoes(kNoteProcessing);
            // The answer comes 100 ms later, while the log-out is already waiting. The note to
            // wait must then go without a click.
            QTimer::singleShot(100, &spy.client, [this] {
                emit spy.client.updateFullScreenImage(ZOR::kPageQuickAdjust, ZOR::kCmdFullScreen,
                                                      shell().view->m_imgShow);
            });
        },
        [&] {
            click(Share);
            share = window->findChild<CShareView*>();
            test::click(test::child(*share, "qqTab"), "loginBtn");
        },
    };
    for (const auto& cover : covers) {
        // The distance between the pointers is the index of the case, for example 2 for the
        // picture that is still on its way.
        SCOPED_TRACE(&cover - covers);
        cover();
        dialogs.expectSaveQuestion(Cancel);
        EXPECT_FALSE(shell().logOut->mayLogOut());
        // `share` is null until the last case and excuses nothing before it. There the share
        // dialog may stay, but what its login button opened must be gone.
        for (const QWidget* top : QApplication::topLevelWidgets())
            EXPECT_TRUE(top == window.get() || top == share || top->isHidden()) << top->metaObject()->className();
        EXPECT_TRUE(isEnabled(OpenFile) && shell().tabs->isEnabled() && shell().strip->isEnabled());
    }
}

TEST_F(KeepingEdits, ALogOutWaitsForARunningExport)
{
    dialogs.expectFileDialog({folder.path("running.png")});
    // Triggered directly, so the log-out below meets an export that is still running. It waits for
    // the end and then needs no save question, because the file holds the edits.
    shell().commands->action(Export)->trigger();
    ASSERT_TRUE(window->isBusy());
    dialogs.expectNoteThatGoes(kNoteProcessing);
    dialogs.expectNote(kNoteSaved);
    EXPECT_TRUE(shell().logOut->mayLogOut());
    EXPECT_NEAR(levelOfFile("running.png"), edited, 1);
}

TEST_F(KeepingEdits, ClosesWithoutSavingOnNo)
{
    dialogs.expectSaveQuestion(No);
    EXPECT_TRUE(comesToClose());
}

TEST_F(KeepingEdits, EveryWayOutOfThePictureAsksFirst)
{
    const std::pair<QString, std::function<void()>> waysOut[] = {
        {"changed", [this] { click(OpenFile); }},       {"changed", [this] { click(OpenDir); }},
        {"changed", [this] { click(NextImage); }},      {"changed", [this] { clickThumbnail(1); }},
        {"changed", [this] { switchTo(kTabDevelop); }}, {"HDR", [this] { switchTo(kTabHdr); }},
        {"Collage", [this] { switchTo(kTabCollage); }},
    };
    // Each way out is tried twice, once cancelled and once with a failing save. Both must leave
    // the picture, its undo steps and the page alone, which is also what lets the next case start
    // from the same edit.
    for (const auto& way : waysOut) {
        SCOPED_TRACE(&way - waysOut);
        const auto& [words, leave] = way;
        dialogs.expectSaveQuestion(Cancel, words);
        leave();
        dialogs.expectSaveQuestion(Yes);
        expectFailingSave();
        leave();
        EXPECT_EQ(levelOf(shown()), edited);
        EXPECT_TRUE(window->isWindowModified() && isEnabled(Undo));
        EXPECT_TRUE(shell().commands->moduleAction(kTabQuickAdjust)->isChecked());
    }

    // No permits the picture to be replaced, but the file dialog is then cancelled. Nothing has
    // replaced it, so the edits must still be there.
    dialogs.expectSaveQuestion(No);
    dialogs.expectFileDialog({});
    click(OpenFile);
    EXPECT_TRUE(window->isWindowModified() && shell().state.toApply && isEnabled(Undo));

    dialogs.expectSaveQuestion(Yes);
    dialogs.expectFileDialog({folder.path("kept.png")});
    dialogs.expectNote(kNoteSaved);
    click(NextImage);
    EXPECT_TRUE(comesToShow([](const cv::Mat& pixels) { return levelOf(pixels) == kSecond; }));
    EXPECT_EQ(levelOfFile("kept.png"), edited);
    EXPECT_FALSE(window->isWindowModified() || shell().state.toApply || isEnabled(Undo));
}

TEST_F(KeepingEdits, AppliesDiscardsOrStaysWhenThePageChanges)
{
    dialogs.expectApplyQuestion(Cancel);
    switchTo(kTabFineAdjust);
    EXPECT_EQ(shell().tab(), kTabQuickAdjust);
    EXPECT_FALSE(shell().commands->moduleAction(kTabFineAdjust)->isChecked());

    // Applying makes the brightened picture the new starting point: the pixels stay and there is
    // nothing to undo, but no file holds them, so the window remains modified.
    dialogs.expectApplyQuestion(Yes);
    switchTo(kTabFineAdjust);
    EXPECT_EQ(shell().tab(), kTabFineAdjust);
    EXPECT_EQ(levelOf(shown()), edited);
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_FALSE(isEnabled(Undo));

    // This darkening is dropped on leaving, so the export has to show the level that was applied
    // before it.
    test::dragSlider(panel(), "brightnessSlider", -80);
    dialogs.expectApplyQuestion(No);
    switchTo(kTabBrowse);
    EXPECT_EQ(levelOf(exported()), edited);
}

TEST_F(KeepingEdits, AnExportOfLaterChangesDoesNotSaveWhatWasAppliedBeforeThem)
{
    const auto darkenAndExport = [this] {
        test::dragSlider(panel(), "brightnessSlider", -80);
        exported();
    };
    const auto leaveFor = [this](EToolTab tab, EAnswer answer) {
        dialogs.expectApplyQuestion(answer);
        switchTo(tab);
    };
    // The export on the splash page belongs to that page's work. Once this is dropped with No, the
    // brightened picture beneath it still counts as unsaved.
    leaveFor(kTabColorSplash, Yes);
    exported();
    leaveFor(kTabFineAdjust, No);
    EXPECT_TRUE(window->isWindowModified());

    // The exported file holds the darkened picture. ResetAll brings back the applied one, which
    // that file cannot give back.
    darkenAndExport();
    click(ResetAll);
    EXPECT_TRUE(window->isWindowModified());

    // The same by leaving the page instead of resetting. Both the next picture and the close must
    // ask afterwards.
    darkenAndExport();
    leaveFor(kTabQuickAdjust, No);
    dialogs.expectSaveQuestion(Cancel);
    click(NextImage);
    dialogs.expectSaveQuestion(Cancel);
    EXPECT_FALSE(closes());

    // Once that is in a file, discarded changes leave nothing to ask about.
    EXPECT_EQ(levelOf(exported()), edited);
    test::dragSlider(panel(), "brightnessSlider", -80);
    leaveFor(kTabEffects, No);
    EXPECT_TRUE(comesToClose());
}

TEST_F(KeepingEdits, AChangeDuringAnExportStaysUnsaved)
{
    dialogs.expectSaveQuestion(Yes);
    dialogs.expectFileDialog({folder.path("early.png")});
    // Called without settling, so the save is still running when the change below arrives.
    window->close();
    // As the late answer of the automatic white balance does.
    shell().tabs->m_pFastAdjustWidget->onSetTempAndTint(30, 0);
    dialogs.expectNote(kNoteSaved);
    settle();
    QCoreApplication::processEvents();
    // The file lacks the late change, so the close that was waiting for the save has to be given
    // up.
    EXPECT_TRUE(window->isVisible() && window->isWindowModified());
}

TEST_F(Journey, DiscardDropsADevelopedPictureEvenAfterAnExport)
{
    switchTo(kTabDevelop);
    open({folder.write("shot.dng", test::dngOf(test::photoLike(240, 160)))});
    test::click(panel(), "EnhancerRadioButton");
    settle();
    exported();
    // An export does not stand in for an apply. With No the developed picture is not carried over,
    // and the next page has nothing to show or export.
    dialogs.expectApplyQuestion(No);
    switchTo(kTabQuickAdjust);
    EXPECT_TRUE(shown().empty());
    EXPECT_FALSE(isEnabled(Export) || window->isWindowModified());
}

TEST_F(KeepingEdits, AppliesInPlaceOnceAndResetsWhatIsNotApplied)
{
    // The brightening becomes part of the starting point. The export must not add it a second
    // time, and ResetAll goes back to it and not to level 100.
    click(Apply);
    EXPECT_EQ(levelOf(exported()), edited);
    test::dragSlider(panel(), "brightnessSlider", -80);
    click(ResetAll);
    EXPECT_EQ(levelOf(exported()), edited);
}

TEST_F(KeepingEdits, SurvivesAFailedRenderAndAFailedApply)
{
    window->showWaitMsg(ZOR::kCmdToneMapping);
    dialogs.expectNote(kNoteCannotLoad);
    // An empty picture is the answer of a render that failed. It must end the waiting as well as a
    // good one does.
    emit spy.client.updatePreview(ZOR::kPageQuickAdjust, ZOR::kCmdToneMapping, {});
    EXPECT_FALSE(window->isBusy());

    // Without its pipeline the page cannot apply anything, so the Yes below fails. The page must
    // not change then, and the edits must stay.
    spy.client.destroyPipeline(ZOR::kPageQuickAdjust);
    dialogs.expectApplyQuestion(Yes);
    dialogs.expectNote(kNoteCannotLoad);
    switchTo(kTabEffects);
    EXPECT_EQ(shell().tab(), kTabQuickAdjust);
    EXPECT_EQ(levelOf(shown()), edited);
    EXPECT_TRUE(window->isWindowModified() && shell().state.toApply && isEnabled(Export));
}

TEST_F(KeepingEdits, StaysBusyWithASaveWhenALatePreviewArrives)
{
    dialogs.expectFileDialog({folder.path("slow.png")});
    shell().commands->action(Export)->trigger();
    // This preview answers another command than the save. If it ended the waiting, a file could be
    // opened while the export is still running.
    emit spy.client.updatePreview(ZOR::kPageQuickAdjust, ZOR::kCmdAdjust, shell().view->m_imgShow);
    EXPECT_TRUE(window->isBusy());
    EXPECT_FALSE(isEnabled(OpenFile));
    dialogs.expectNote(kNoteSaved);
    settle();
}

TEST_F(KeepingEdits, TheNoteToWaitGoesWithItsJob)
{
    const std::function<void()> whileBusy[]{[this] { window->close(); }, [this] { window->onDropUpdate({source}); }};
    for (const auto& act : whileBusy) {
        dialogs.expectFileDialog({folder.path("slow.png")});
        // The second round finds the file that the first one wrote, so it has one question more to
        // answer.
        if (QFile::exists(folder.path("slow.png")))
            dialogs.expectOverwriteQuestion(Yes);
        shell().commands->action(Export)->trigger();
        ASSERT_TRUE(window->isBusy());
        dialogs.expectNoteThatGoes(kNoteProcessing);
        dialogs.expectNote(kNoteSaved);
        act();
        settle();
        EXPECT_TRUE(window->isVisible());
    }
}

TEST_F(KeepingEdits, AsksBeforeADropReplacesWorkThatHasNoStrip)
{
    // With the strip emptied, the edited picture is left in the view alone. The question must
    // therefore depend on the edits and not on the strip having items.
    shell().strip->clearMinimapList();
    dialogs.expectSaveQuestion(Cancel);
    drop({source});
    EXPECT_EQ(levelOf(shown()), edited);
    EXPECT_TRUE(shell().strip->isEmpty());

    dialogs.expectSaveQuestion(No);
    drop({source});
    EXPECT_EQ(levelOf(shown()), kUnedited);
}

TEST_F(Journey, OpensNoShareDialogForAPaintingThatCouldNotBeWritten)
{
    open({picture("a.png", test::gradient(120, 80))});
    switchTo(kTabColorSplash);
    // A folder takes the name under which sharing writes its copy, so that write fails.
    QDir().mkdir(platform::cachePath("Photo.jpg"));
    dialogs.expectNote(kNoteSaveFailed);
    click(Share);
    EXPECT_EQ(window->findChild<CShareView*>(), nullptr);
}

TEST_F(Journey, ClosesByItselfOnceARunningImportHasAnswered)
{
    // The opener is called directly, so the import is still running at the close. That close is
    // refused, and the window must go later without being asked again.
    shell().opener->openFile({picture("big.jpg", test::photoLike(3000, 2000)), picture("b.png", test::gradient(9, 9))});
    EXPECT_FALSE(window->close());
    EXPECT_TRUE(test::waitUntil([this] { return !window->isVisible(); }));
}

TEST_F(Journey, ClosesByItselfOnceAThumbnailInFlightHasArrived)
{
    // Empty means that the close was never tried, which the last check tells apart from a close
    // that was refused.
    std::optional<bool> closedAtOnce;
    const auto close = [&] { closedAtOnce = window->close(); };
    QObject::connect(&spy.client, &ZOR::CIPClient::requested, window.get(), close,
                     Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection));
    shell().strip->append({picture("big.png", test::photoLike(3000, 2000))});
    EXPECT_TRUE(test::waitUntil([this] { return !window->isVisible(); }));
    EXPECT_EQ(closedAtOnce, false);
}
