/*
 * Checks when an export to a Radiance file holds the merged light and when it holds the picture on
 * screen with its edits. The fixture merges two exposures on the HDR page; the tests then edit,
 * turn and change pages, export again and read the file back. The window's modified mark is
 * checked along with the file: it has to go out when the edits are saved and to stay when the file
 * was written without them.
 */
#include "Journey.h"

#include "KeptPictures.h"
#include "support/Brackets.h"
#include "support/codec/PictureFiles.h"

using enum ECommand;
using enum EAnswer;

namespace {

/// Two exposures have been merged, and nothing is saved yet.
class RadianceExport : public Journey
{
protected:
    void SetUp() override
    {
        const cv::Mat3f scene = test::wideScene(240, 160);
        switchTo(kTabHdr);
        drop({picture("dark.png", test::photograph(scene, -2)), picture("bright.png", test::photograph(scene, 2))});
        test::click(*window, "startMergeHDRPushButton");
        settle();
    }

    // The counter gives every call a file name of its own, so a test can still open an early
    // export after later ones.
    QString exportRadiance() { return exportAs(QString("%1.hdr").arg(++exports)); }
    cv::Mat exportedLight() { return test::lightIn(exportRadiance()); }

    bool exportsThePictureShown()
    {
        // The export has to come first, since it is what may clear the modified mark and what
        // writes the file to compare.
        const QString path = exportRadiance();
        return !window->isWindowModified() && test::holdsPicture(path, exported());
    }

    void desaturate() { test::dragSlider(panel(), "saturationSlider", -80); }

    void chooseEnhancer()
    {
        test::click(panel(), "EnhancerRadioButton");
        settle();
    }

    void applyAndGoTo(EToolTab tab)
    {
        // The answer is queued before the switch, because the question comes up while the tab
        // changes.
        dialogs.expectApplyQuestion(Yes);
        switchTo(tab);
    }

    int exports = 0;
};

} // namespace

TEST_F(RadianceExport, HoldsTheLightOnEveryPageWhileNothingIsEdited)
{
    const cv::Mat light = exportedLight();
    // Exports anew at each call. A difference of 0 means that not a single value may have changed
    // since the first export.
    const auto holdsTheLight = [&] {
        return test::largestDifference(exportedLight(), light) == 0 && !window->isWindowModified();
    };
    chooseEnhancer();
    desaturate();
    click(Undo);
    EXPECT_TRUE(holdsTheLight());

    applyAndGoTo(kTabQuickAdjust);
    desaturate();
    // One answer serves five switches: leaving the page with the fresh saturation edit is the one
    // that asks, and after No there is nothing left to ask about.
    dialogs.expectApplyQuestion(No);
    for (const EToolTab tab : {kTabEffects, kTabTiltShift, kTabBrowse, kTabFineAdjust, kTabQuickAdjust}) {
        switchTo(tab);
        EXPECT_TRUE(holdsTheLight()) << tab;
    }
    // Shows that the light and the picture shown do differ here, without which the checks above
    // would prove little.
    EXPECT_FALSE(exportsThePictureShown());
}

TEST_F(RadianceExport, HoldsAnEditedPictureAsItIsShown)
{
    const QString light = exportRadiance();
    desaturate();
    applyAndGoTo(kTabQuickAdjust);
    EXPECT_TRUE(exportsThePictureShown()) << "an edit that came with the merge";

    open({light});
    EXPECT_FALSE(exportsThePictureShown());
    click(RotateClockwise);
    EXPECT_TRUE(exportsThePictureShown()) << "a turn";
    // Takes the first turn back, so that the saturation alone makes the difference.
    click(RotateCounterClockwise);
    desaturate();
    EXPECT_TRUE(exportsThePictureShown()) << "an edit of this page";
    applyAndGoTo(kTabEffects);
    EXPECT_TRUE(exportsThePictureShown()) << "an edit of an earlier page";
}

TEST_F(RadianceExport, SaysThatATurnIsNotInTheFileAndKeepsIt)
{
    const QString light = exportRadiance();
    for (const EToolTab tab : {kTabHdr, kTabDevelop}) {
        SCOPED_TRACE(tab);
        // The fixture has already merged on the HDR page, so the develop page is the one that has
        // to be entered and given a file.
        if (shell().tab() != tab) {
            switchTo(tab);
            open({light});
        }
        const cv::Size upright = exported().size();
        click(RotateClockwise);
        // Done twice, because a first export that left the turn out must not count as having saved
        // it.
        for (int times = 0; times < 2; ++times) {
            dialogs.expectFileDialog({folder.path(QString("turned%1%2.hdr").arg(tab).arg(times))});
            dialogs.expectNote(kNoteSavedWithoutEdits);
            click(Export);
            settle();
            EXPECT_TRUE(window->isWindowModified());
        }
        EXPECT_EQ(exported().size(), cv::Size(upright.height, upright.width));
        // By now exported() has put the turn into a file, so no note is queued here and the mark
        // may go out.
        exportRadiance();
        EXPECT_FALSE(window->isWindowModified()) << "another file holds the turn";
    }
    const cv::Size turned = exported().size();
    applyAndGoTo(kTabQuickAdjust);
    EXPECT_EQ(exported().size(), turned);
}

TEST_F(RadianceExport, DoesNotSaveAnEditOfTheHdrOrDevelopPage)
{
    const auto expectToKeepTheLightAndStay = [this](const std::function<void()>& leave) {
        const cv::Mat light = exportedLight();
        const EToolTab tab = shell().tab();
        desaturate();
        const QString path = folder.path(QString("left%1.hdr").arg(tab));
        // The three answers are queued in the order in which leaving asks for them.
        dialogs.expectSaveQuestion(Yes);
        dialogs.expectFileDialog({path});
        dialogs.expectNote(kNoteSavedWithoutEdits);
        leave();
        settle();
        // Gives a belated leave or close the chance to happen before the window is checked.
        QCoreApplication::processEvents();
        EXPECT_EQ(test::largestDifference(test::lightIn(path), light), 0);
        // A failed ASSERT returns from this lambda alone, so the first caller wraps it to stop the
        // test as well.
        ASSERT_TRUE(window->isVisible() && window->isWindowModified() && shell().tab() == tab);

        exported();
        exportRadiance();
        EXPECT_FALSE(window->isWindowModified());
    };
    ASSERT_NO_FATAL_FAILURE(expectToKeepTheLightAndStay([this] { switchTo(kTabCollage); }));

    switchTo(kTabDevelop);
    open({folder.write("shot.dng", test::dngOf(test::photoLike(240, 160)))});
    desaturate();
    EXPECT_TRUE(exportsThePictureShown()) << "without tone mapping there is no light";
    chooseEnhancer();
    click(Undo);
    EXPECT_TRUE(exportsThePictureShown()) << "nor after one that was taken back";
    // The undo before took back the enhancer and this one takes back the saturation, so the lambda
    // starts from tone mapping alone.
    click(Undo);
    chooseEnhancer();
    expectToKeepTheLightAndStay([this] { window->close(); });
}
