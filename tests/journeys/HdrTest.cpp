/*
 * Plays the merging of exposure brackets, and the developing of raw and Radiance files, from
 * adding photos to the exported result. The fixture photographs an artificial scene at several
 * exposures, drops the files on the page and starts the merge, then reads controls and pictures
 * back. Results are judged by measures such as contrast, edge match and mean difference where
 * processing may vary, and pixel for pixel where history, reset or a change of page must lose
 * nothing. Dialogs have to be announced before the step that raises them.
 */
#include "Journey.h"

#include "support/Brackets.h"
#include "support/codec/PictureFiles.h"
#include "ui/common/Resources.h"
#include "ui/pages/hdr/MergeHdrImageLabelWidget.h"
#include "ui/pages/hdr/MergePhotoGrid.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QLabel>
#include <QProgressBar>

#include <opencv2/imgproc.hpp>

using enum ECommand;

namespace {

cv::Mat greyOf(const cv::Mat& picture)
{
    cv::Mat grey;
    cv::cvtColor(picture, grey, cv::COLOR_BGR2GRAY);
    return grey;
}

// The standard deviation of the grey levels: 0 for an even area, more the more detail it holds.
double contrastOf(const cv::Mat& picture)
{
    cv::Scalar mean;
    cv::Scalar deviation;
    cv::meanStdDev(greyOf(picture), mean, deviation);
    return deviation[0];
}

/// How well the edges of the middle of `picture` match those of `reference` at the best shift: 1 at most.
double edgeMatch(const cv::Mat& picture, const cv::Mat& reference)
{
    const auto edgesOf = [](const cv::Mat& source) {
        cv::Mat smooth;
        cv::Mat edges;
        // The empty size lets OpenCV derive the kernel from the sigma of 2. Smoothing first keeps
        // noise from dominating the Laplacian, whose float output preserves negative values.
        cv::GaussianBlur(greyOf(source), smooth, {}, 2);
        cv::Laplacian(smooth, edges, CV_32F, 5);
        return edges;
    };
    cv::Mat scores;
    // Only the middle half is used as the template, which leaves it room to slide. For two
    // pictures of 1600x800 it measures 800x400 and is tried at 801x401 positions, so a different
    // crop does not spoil the match.
    const cv::Rect middle(picture.cols / 4, picture.rows / 4, picture.cols / 2, picture.rows / 2);
    cv::matchTemplate(edgesOf(reference), edgesOf(picture)(middle), scores, cv::TM_CCOEFF_NORMED);
    return cv::norm(scores, cv::NORM_INF);
}

class HdrJourney : public Journey
{
protected:
    /// Three exposures, 2.5 stops apart, from a camera that moved by about `shake` pixels between them.
    QStringList brackets(cv::Size size, double shake = 0) const
    {
        const cv::Mat3f scene = test::wideScene(size.width, size.height);
        QStringList paths;
        for (const int step : {-1, 0, 1}) {
            // With a shake of 9 the shifts are (-9, 4.5), (0, 0) and (9, -4.5), so the outer
            // photos lie 18 pixels apart across and 9 down.
            const cv::Mat3f seen = test::shaken(scene, 0, {step * shake, step * -shake / 2});
            // The shake is part of the name, so steady and shaken sets can lie side by side in one
            // folder. The returned order is dark, middle, bright.
            paths << picture(QString("%1-%2.png").arg(shake).arg(step + 1), test::photograph(seen, 2.5 * step));
        }
        return paths;
    }

    // Names ending in RadioButton or Reset are looked up in the panel, others in the view. It
    // returns only after settling, so callers can read the result at once.
    void clickControl(const QString& name)
    {
        test::click(name.endsWith("RadioButton") || name.endsWith("Reset") ? panel() : *shell().view, name);
        settle();
    }

    // Announce any dialog before calling this, since the merge is started and waited for inside.
    void merge(const QStringList& paths)
    {
        switchTo(kTabHdr);
        drop(paths);
        start();
    }

    void start() { clickControl("startMergeHDRPushButton"); }

    void develop(const QString& path)
    {
        switchTo(kTabDevelop);
        open({path});
    }

    bool isChecked(const QString& button) const { return test::child<QAbstractButton>(panel(), button).isChecked(); }
    CMergePhotoGrid& grid() const { return test::child<CMergePhotoGrid>(*window, "mergeScrollArea"); }
    QStringList listed() const { return grid().paths(); }

    /// The operator buttons, the sliders and the reset button.
    QList<int> controls() const
    {
        QList<int> states{test::child(panel(), "tomappingReset").isEnabled()};
        for (const char* button : {"BalancerRadioButton", "EnhancerRadioButton", "CompressorRadioButton"})
            states << isChecked(button);
        for (const QSlider* slider : panel().findChildren<QSlider*>())
            states << slider->value() << slider->isVisible();
        return states;
    }
};

} // namespace

TEST_F(HdrJourney, SaysInTheUsersLanguageWhenAPhotoCouldNotBeAligned)
{
    const cv::Size size(600, 400);
    const QStringList paths = brackets(size, 9);
    resources::installTranslation(QLocale::Chinese);
    QString words;
    // Called for the unannounced note. It reads the text first and then announces the note, which
    // lets the script answer it instead of failing the test. By then the merge page must already
    // have given way to the result.
    dialogs.improvise = [&](const QDialog& box) {
        words = box.findChild<QLabel*>("noteImageLabel")->text();
        EXPECT_FALSE(shell().view->HDRIsVisible());
        dialogs.expectNote(kNoteNotAligned);
    };
    // An all-white photo has no edges to align by, so it provokes the note while the three
    // brackets still align.
    merge(paths + QStringList{picture("white.png", cv::Mat3b(size, cv::Vec3b::all(255)))});
    EXPECT_EQ(words, "部分照片无法对齐，请检查结果。");
    // The outer brackets are 18 pixels apart, so about 600 - 18 = 582 columns are common to all of
    // them.
    EXPECT_NEAR(exported().cols, size.width - 18, 2);

    // The handler is still in place, so the words stay empty only if the good set raises no note.
    words.clear();
    click(NewHdr);
    drop(paths);
    start();
    EXPECT_EQ(words, "");
}

TEST_F(HdrJourney, TickedBracketsAreAlignedMergedAndExportedAtFullSize)
{
    const cv::Size size(1600, 800);
    const QStringList paths = brackets(size, 9);
    switchTo(kTabHdr);
    open(paths);
    for (const int index : {0, 1, 2})
        clickThumbnail(index);

    QList<int> progress;
    const auto& bar = test::child<QProgressBar>(*window, "loadPhotoProgressBar");
    // Values are recorded only while the bar is visible, so a reset before or after the merge does
    // not disturb the check for rising order.
    QObject::connect(&bar, &QProgressBar::valueChanged, [&](int value) {
        if (bar.isVisible())
            progress << value;
    });
    start();
    EXPECT_TRUE(progress.size() > 5 && std::ranges::is_sorted(progress) && progress.last() > 90);
    EXPECT_FALSE(shell().view->HDRIsVisible());
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_EQ(shell().strip->selection().size(), 3);

    const cv::Mat preview = shown();
    const cv::Mat result = exported();
    // Aligning crops the borders that not every photo covers, hence the tolerance.
    EXPECT_NEAR(result.cols, size.width, 40);
    EXPECT_NEAR(result.rows, size.height, 40);
    const cv::Mat middleExposure = test::toMat(QImage(paths[1]));
    const auto darkEnd = [](const cv::Mat& picture) { return picture.colRange(0, 200); };
    const auto blownOut = [](const cv::Mat& picture) { return cv::countNonZero(greyOf(picture) > 250); };
    // The merge must show more in the dark left 200 columns than the middle exposure does, and
    // have less than a tenth of its blown-out pixels.
    EXPECT_GT(contrastOf(darkEnd(result)), 1.5 * contrastOf(darkEnd(middleExposure)));
    EXPECT_LT(blownOut(result), blownOut(middleExposure) / 10);
    cv::Mat reduced;
    // The preview is smaller than the export, so the export is reduced to its size before the two
    // are compared.
    cv::resize(result, reduced, preview.size(), 0, 0, cv::INTER_AREA);
    EXPECT_LT(test::meanDifference(reduced, preview), 4);

    const auto mergeAnew = [this](const QStringList& set) {
        click(NewHdr);
        drop(set);
        start();
        return exported();
    };
    // Without alignment, a set that never moved serves as the reference. The aligned result must
    // match its edges, while the same shaken photos merged unaligned must match visibly worse,
    // which shows that alignment did the work.
    test::child<QAbstractButton>(*window, "alignCheckBox").setChecked(false);
    const cv::Mat fromTripod = mergeAnew(brackets(size));
    EXPECT_GT(edgeMatch(result, fromTripod), 0.9);
    EXPECT_LT(edgeMatch(mergeAnew(paths), fromTripod), 0.8);
}

TEST_F(HdrJourney, EveryOperatorValueChangesThePictureAndHistoryKeepsControlsAndPictureInStep)
{
    merge(brackets({480, 320}));
    // Each entry pairs the controls with the picture they gave. The first is the untouched merge,
    // and later every history step is checked against this list.
    std::vector<std::pair<QList<int>, cv::Mat>> states{{controls(), shown()}};
    const auto expectOneJobAndAnotherPicture = [&] {
        settle();
        // removeIf() returns how many requests it removed, so each change must cause exactly one
        // tone mapping, neither none nor a repeated one. Settling comes first, or the job might
        // not be counted yet.
        EXPECT_EQ(spy.take().removeIf([](const auto& request) { return request.cmdId == ZOR::kCmdToneMapping; }), 1);
        EXPECT_GT(test::meanDifference(shown(), states.back().second), 0.5);
        states.emplace_back(controls(), shown());
    };

    // The order matters: the sliders of an operator are moved while that operator is chosen. The
    // list ends by returning to the first one.
    for (const QString step : {"ltbStrenthSlider", "ltbLightSlider", "EnhancerRadioButton", "lteStrenthSlider",
                               "lteLightSlider", "CompressorRadioButton", "ltcStrenthSlider", "BalancerRadioButton"}) {
        SCOPED_TRACE(qPrintable(step));
        if (step.endsWith("Slider"))
            test::dragSlider(panel(), step, 90);
        else
            test::click(panel(), step);
        expectOneJobAndAnotherPicture();
    }
    test::click(panel(), "tomappingReset");
    expectOneJobAndAnotherPicture();
    // Reset must give back the very controls and pixels of the first entry, yet it is a history
    // step of its own.
    EXPECT_EQ(controls(), states.front().first);
    EXPECT_EQ(test::largestDifference(shown(), states.front().second), 0);

    const auto expectState = [&](size_t index) {
        EXPECT_EQ(controls(), states[index].first) << index;
        EXPECT_EQ(test::largestDifference(shown(), states[index].second), 0) << index;
        // With the start, eight steps and the reset there are ten states: Undo is off only at
        // index 0 and Redo only at index 9.
        EXPECT_EQ(isEnabled(Undo), index > 0) << index;
        EXPECT_EQ(isEnabled(Redo), index + 1 < states.size()) << index;
    };
    for (size_t index = states.size() - 1; index > 0; --index) {
        click(Undo);
        expectState(index - 1);
    }
    for (size_t index = 1; index < states.size(); ++index) {
        click(Redo);
        expectState(index);
    }
}

TEST_F(HdrJourney, UndoStaysOffWhileATypedValueIsMapped)
{
    merge(brackets({240, 160}));
    test::enter(panel(), "ltbStrenthLineEdit", "20");
    // Checked without settling, while the mapping of the typed value is still under way.
    EXPECT_TRUE(shell().isBusy());
    EXPECT_FALSE(isEnabled(Undo));
    settle();
    EXPECT_TRUE(isEnabled(Undo));
}

TEST_F(HdrJourney, ANewSetLeavesNoWaitBehindAndNoPanelToTypeIn)
{
    merge(brackets({240, 160}));
    test::enter(panel(), "ltbStrenthLineEdit", "20");
    // Called directly and without settling first, so the new set begins while the typed value's
    // job is pending. That job must not leave the window busy or the controls enabled.
    shell().mergeSet->startNewSet();
    EXPECT_FALSE(shell().isBusy() || isEnabled(NewHdr) || isEnabled(Undo));
    EXPECT_FALSE(test::child(panel(), "ltbStrenthSlider").isEnabled());
}

TEST_F(HdrJourney, PickingACastNeutralisesItOnTheDevelopPage)
{
    // The channels are in BGR order, so red exceeds blue by 30 all over, a warm cast. Any point of
    // the view is therefore good to pick from.
    develop(folder.write("warm.dng", test::dngOf(cv::Mat(160, 240, CV_8UC3, cv::Scalar(120, 135, 150)))));
    const auto castOf = [](const cv::Mat& picture) { return std::abs(cv::mean(picture)[2] - cv::mean(picture)[0]); };
    const double cast = castOf(shown());
    test::click(panel(), "colorBtn");
    QTest::mouseClick(&test::child(panel(), "mousePicker"), Qt::LeftButton);
    QTest::mouseClick(shell().view, Qt::LeftButton);
    // Judged against the cast that was shown before picking, which must shrink to less than half.
    EXPECT_TRUE(comesToShow([&](const cv::Mat& picture) { return castOf(picture) < cast / 2; }));
    EXPECT_TRUE(window->isWindowModified());
}

TEST_F(HdrJourney, ASetThatCannotBeMergedGivesANoticeAndStaysListed)
{
    const cv::Mat pixels = test::photoLike(120, 80);
    const QString first = picture("a.png", pixels);
    const QString broken = folder.write("broken.png", "no picture");
    // One row less, another file type, one unreadable file and two unreadable files all lead to
    // the same note.
    const std::pair<QStringList, ENote> sets[]{
        {{first, picture("smaller.png", test::photoLike(120, 79))}, kNoteSizesDiffer},
        {{first, picture("other.bmp", pixels)}, kNoteSizesDiffer},
        {{first, broken}, kNoteSizesDiffer},
        {{broken, folder.write("empty.png", "")}, kNoteSizesDiffer},
    };
    switchTo(kTabHdr);
    for (const auto& [paths, note] : sets) {
        SCOPED_TRACE(qPrintable(paths.last()));
        drop(paths);
        dialogs.expectNote(note);
        start();
        // The set must be turned down before any import is requested, and it stays listed so that
        // the user can correct it.
        EXPECT_TRUE(spy.take(ZOR::ERequest::Import).isEmpty());
        EXPECT_EQ(listed(), paths);
        dialogs.expectNote(kNoteEmptyMergeSet, EAnswer::Yes);
        // Empties the list, so the next set does not join this one.
        click(ClearAll);
    }
}

TEST_F(HdrJourney, MergesPhotosWhosePathsHoldSemicolons)
{
    const cv::Mat3f scene = test::wideScene(240, 160);
    // Semicolons stand in the folder name and at either end of the file names, where splitting a
    // joined list at semicolons would break the paths.
    merge({picture("a;b/;1.png", test::photograph(scene, -2)), picture("a;b/2;.png", test::photograph(scene, 2))});
    EXPECT_FALSE(exported().empty());
}

TEST_F(HdrJourney, PhotosDroppedOnAMergedPictureWaitInTheStrip)
{
    merge(brackets({240, 160}));
    const cv::Mat merged = exported();
    const QString damaged = folder.write("damaged.png", "no picture");
    drop({damaged, picture("next.png", test::gradient(60, 40))});
    // Both files join the strip, even the damaged one, and neither replaces the merged picture.
    EXPECT_EQ(shell().strip->items().size(), 2);
    // Switching the operator away and back maps the merge anew. An identical export proves that
    // its data outlived the drop.
    clickControl("EnhancerRadioButton");
    clickControl("BalancerRadioButton");
    EXPECT_EQ(test::largestDifference(exported(), merged), 0);
}

TEST_F(HdrJourney, APhotoThatVanishesBeforeTheMergeLeavesAnEmptyPage)
{
    const QStringList paths = brackets({120, 80});
    switchTo(kTabHdr);
    drop(paths);
    // Removed after the drop, so the photo is already listed and its loss only shows when the
    // merge starts.
    QFile::remove(paths[1]);
    dialogs.expectNote(kNoteCannotLoad);
    start();
    EXPECT_TRUE(shell().view->HDRIsVisible() && listed().isEmpty());
    EXPECT_FALSE(window->isWindowModified());

    // The page must be usable again after the failure, here with the two photos that are left.
    drop({paths[0], paths[2]});
    start();
    EXPECT_FALSE(shown().empty());
}

TEST_F(HdrJourney, CheckMarksFollowTheSetAndLeavingAsksFirst)
{
    const QStringList paths = brackets({120, 80});
    // One character for each picture in the strip, x where it is ticked for the merge, as a
    // std::string that can be compared with a literal.
    const auto ticks = [this] {
        QString marks;
        for (const ActionLabel* item : shell().strip->items())
            marks += item->getIsSelectedForMergeHdr() ? 'x' : '-';
        return marks.toStdString();
    };
    switchTo(kTabHdr);
    open(paths);
    const QString dropped = picture("dropped.png", test::gradient(120, 80));
    drop({dropped});
    // The second click on 0 takes that photo out again. What remains follows the order of adding:
    // the dropped file, then 2, then 1.
    for (const int index : {2, 0, 1, 0})
        clickThumbnail(index);
    EXPECT_EQ(listed(), QStringList({dropped, paths[2], paths[1]}));
    EXPECT_EQ(ticks(), "-xx");

    // Removing the first cell takes away the dropped file, which has no thumbnail, so the marks
    // stay as they were. The next first cell is photo 2, whose mark goes.
    for (const char* expected : {"-xx", "-x-"}) {
        test::click(*grid().cells().first(), "selectPushButton");
        EXPECT_EQ(ticks(), expected);
    }

    dialogs.expectNote(kNoteLeaveHdr, EAnswer::No);
    switchTo(kTabBrowse);
    // Answering No keeps both the page and the remaining set; Yes leaves and clears the marks.
    EXPECT_EQ(listed(), QStringList{paths[1]});
    dialogs.expectNote(kNoteLeaveHdr, EAnswer::Yes);
    switchTo(kTabBrowse);
    EXPECT_EQ(shell().tab(), kTabBrowse);
    EXPECT_EQ(ticks(), "---");
}

TEST_F(HdrJourney, AnAppliedMergeGoesOnToTheNextPageAtFullSize)
{
    switchTo(kTabHdr);
    drop(brackets({1800, 600}));
    // Turns alignment off, so nothing is cropped and the size can be checked exactly.
    clickControl("alignCheckBox");
    start();
    clickControl("EnhancerRadioButton");
    // Returns to the first operator, so the export after the change of page must reflect the
    // history as well as the saturation.
    click(Undo);
    test::click(panel(), "basicAdjustBtn");
    test::dragSlider(panel(), "saturationSlider", -60);
    const cv::Mat expected = exported();
    EXPECT_EQ(expected.size(), cv::Size(1800, 600));

    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabFineAdjust);
    EXPECT_EQ(test::largestDifference(exported(), expected), 0);
}

TEST_F(HdrJourney, AMergeLeavesItsPageOnlyWhenItWasApplied)
{
    merge(brackets({240, 160}));
    dialogs.expectApplyQuestion(EAnswer::No);
    switchTo(kTabEffects);
    // Declining discards the merge altogether; nothing of it reaches the next page.
    EXPECT_TRUE(shown().empty() && !window->isWindowModified());

    merge(brackets({240, 160}));
    click(Apply);
    // No question is announced here, so one that appeared after Apply would fail the test.
    switchTo(kTabEffects);
    EXPECT_TRUE(!shown().empty() && window->isWindowModified());
}

TEST_F(HdrJourney, AnAppliedMergeBearsTheNameOfNoBracket)
{
    const QStringList paths = brackets({240, 160});
    switchTo(kTabHdr);
    open(paths);
    clickThumbnail(0);
    clickThumbnail(1);
    start();
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabFineAdjust);
    // The result comes from several photos, so it must not carry the name of one of them, under
    // which it might be mistaken for that file.
    EXPECT_EQ(fileName(), "");

    dialogs.expectSaveQuestion(EAnswer::No);
    clickThumbnail(0);
    EXPECT_EQ(fileName(), QFileInfo(paths[0]).fileName());
}

TEST_F(HdrJourney, ApplyingOnThePageKeepsThePictureAndForgetsTheValues)
{
    merge(brackets({480, 320}));
    const cv::Mat byDefault = exported();
    test::enter(panel(), "ltbStrenthLineEdit", "10");
    settle();
    clickControl("EnhancerRadioButton");
    test::click(panel(), "basicAdjustBtn");
    test::dragSlider(panel(), "saturationSlider", -60);
    const cv::Mat edited = exported();
    // Apply makes the current look final, while the typed strength of 10 and the saturation of -60
    // are dropped. Going through Compressor to Balancer must then give the export of the untouched
    // merge.
    click(Apply);
    EXPECT_EQ(test::largestDifference(exported(), edited), 0);

    clickControl("CompressorRadioButton");
    clickControl("BalancerRadioButton");
    EXPECT_EQ(test::largestDifference(exported(), byDefault), 0);
}

TEST_F(HdrJourney, ResetAllReturnsToTheFirstMapping)
{
    // Resetting has to give back the starting export exactly, both for a merge and for a raw file.
    const auto expectResetAllToUndoEnhancer = [this] {
        const cv::Mat first = exported();
        clickControl("EnhancerRadioButton");
        click(ResetAll);
        EXPECT_EQ(test::largestDifference(exported(), first), 0);
    };
    merge(brackets({480, 320}));
    expectResetAllToUndoEnhancer();
    develop(folder.write("shot.dng", test::dngOf(test::photoLike(480, 320))));
    expectResetAllToUndoEnhancer();
}

TEST_F(HdrJourney, ARawFileOpensOnNoneWhichGivesItBackExactly)
{
    develop(folder.write("shot.dng", test::dngOf(test::photoLike(480, 320))));
    EXPECT_TRUE(isChecked("NoneRadioButton"));
    EXPECT_FALSE(window->isWindowModified());
    const cv::Mat plain = exported();

    clickControl("EnhancerRadioButton");
    EXPECT_TRUE(window->isWindowModified());
    const cv::Mat enhanced = exported();
    EXPECT_EQ(enhanced.size(), plain.size());
    EXPECT_GT(test::meanDifference(enhanced, plain), 3);

    clickControl("NoneRadioButton");
    EXPECT_EQ(test::largestDifference(exported(), plain), 0);
    // Choosing None is a history step like any other operator, so Undo leads back to the enhanced
    // picture.
    click(Undo);
    EXPECT_EQ(test::largestDifference(exported(), enhanced), 0);
}

TEST_F(HdrJourney, AMergeExportedAsRadianceOpensAgainOnBalancer)
{
    merge(brackets({480, 320}));
    const cv::Mat merged = exported();
    const QString path = folder.path("MERGE.HDR");
    // Renamed to capitals, so the file must be recognised whatever the case of its extension.
    ASSERT_TRUE(QFile::rename(exportAs("merge.hdr", "HDR File (*.hdr)"), path));

    develop(path);
    EXPECT_TRUE(isChecked("BalancerRadioButton"));
    EXPECT_FALSE(test::child(panel(), "NoneRadioButton").isVisible());
    // Radiance files store colours with a shared exponent and limited precision, so the reopened
    // picture is close to the merge but need not be identical.
    EXPECT_LT(test::meanDifference(exported(), merged), 3);
}
