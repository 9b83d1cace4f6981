/*
 * Follows a user through opening, stepping, adding and dropping pictures, and checks which one is
 * shown, what the strip lists and which commands are enabled. Most tests write small files into a
 * scratch folder and tell them apart by an even grey level or by their size. Files that cannot be
 * loaded are part of the path: a note has to be announced to `dialogs` before the step that raises
 * it. The last test cuts the commands off from the window and looks only at which key triggers
 * which command.
 */
#include "Journey.h"

#include "platform/Settings.h"
#include "support/codec/PictureFiles.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"

#include <QAction>

using enum ECommand;

namespace {

cv::Mat grey(int level)
{
    return {60, 90, CV_8UC3, cv::Scalar::all(level)};
}

class Browsing : public Journey
{
protected:
    // An empty view gives -1, which no picture can have. One channel is enough, since grey() fills
    // all three alike.
    int shownLevel() const { return shown().empty() ? -1 : cvRound(cv::mean(shown())[0]); }
};

} // namespace

TEST_F(Browsing, StepsThroughAFolderInNameOrderAndPastACorruptFile)
{
    // The order ignores case: by character codes, "Z.tif" would come before "a.png". The damaged
    // file is listed too, because it is found out only when it is shown.
    const QStringList inOrder{picture("a.png", grey(10)), folder.write("b.JPG", "not a picture"),
                              picture("Z.tif", grey(30))};
    // The hidden file, the one in a subfolder and the text file must all stay out of the list.
    picture(".hidden.png", grey(1));
    picture("below/c.png", grey(2));
    folder.write("notes.txt", "text");

    openFolder(folder.path());
    EXPECT_EQ(shell().strip->paths(), inOrder);
    EXPECT_EQ(platform::CSettings().value(platform::setting::kLastLoadImages), inOrder);
    EXPECT_EQ(shownLevel(), 10);
    EXPECT_FALSE(isEnabled(PreviousImage));

    const QSize smallest = window->minimumSize();
    dialogs.expectNote(kNoteCannotLoad);
    press(Qt::Key_Right);
    EXPECT_EQ(shownLevel(), -1);
    EXPECT_FALSE(isEnabled(Export));
    EXPECT_EQ(window->minimumSize(), smallest);
    EXPECT_TRUE(shell().commands->moduleAction(kTabQuickAdjust)->isChecked());

    press(Qt::Key_Right);
    EXPECT_EQ(shownLevel(), 30);
    EXPECT_EQ(fileName(), "Z.tif");
    EXPECT_FALSE(isEnabled(NextImage));

    clickThumbnail(0);
    EXPECT_EQ(shownLevel(), 10);
    EXPECT_EQ(shell().strip->selection(), QList{shell().strip->items().first()});

    // The thumbnail must be finished before its file is removed, so that only the click below
    // meets the missing file.
    ASSERT_TRUE(test::waitUntil([this] { return shell().strip->items().last()->isIconLoaded(); }));
    QFile::remove(inOrder.last());
    dialogs.expectNote(kNoteCannotLoad);
    clickThumbnail(2);
    // Positions count from 1, so index 2 is position 3. The clicked item becomes the current one
    // even though its file cannot be loaded.
    EXPECT_EQ(shell().strip->current()->position(), 3);
}

TEST_F(Browsing, StepsPastAFileThatIsGone)
{
    const QString gone = picture("b.png", grey(20));
    open({picture("a.png", grey(10)), gone, picture("c.png", grey(30))});
    QFile::remove(gone);
    for (const auto& [key, level] : {std::pair(Qt::Key_Right, 30), {Qt::Key_Left, 10}}) {
        dialogs.expectNote(kNoteCannotLoad);
        press(key);
        // The first press lands on the missing file and raises the one note, and the second goes
        // on from there. As the file keeps its place in the strip, the way back from 30 to 10
        // meets it again.
        press(key);
        EXPECT_EQ(shownLevel(), level);
    }
}

TEST_F(Browsing, ShowsTheOnlyPhotoInTheStripWhenNoPictureIsShown)
{
    const QString photo = folder.write("a.dng", test::dngOf(test::gradient(240, 160), 1, grey(200)));
    for (const EToolTab tab : {kTabCollage, kTabDevelop}) {
        switchTo(kTabQuickAdjust);
        open({photo});
        // With a single photo the strip starts out hidden. On the two tabs below nothing is shown,
        // so it has to appear, or the photo could not be reached.
        ASSERT_FALSE(shell().strip->isVisible());
        switchTo(tab);
        EXPECT_TRUE(shown().empty() && shell().strip->isVisible()) << tab;
    }
    clickThumbnail(0);
    // The loop ends on the Develop tab, so the size is that of the raw data and not the 90 by 60
    // of the grey picture stored with it.
    EXPECT_EQ(shown().size(), cv::Size(240, 160));

    dialogs.expectFileDialog({folder.write("damaged.dng", "no picture")});
    dialogs.expectNote(kNoteCannotLoad);
    click(OpenFile);
    EXPECT_TRUE(shell().strip->isVisible());
}

TEST_F(Browsing, DevelopsOnlyWhatHoldsLightWhateverNameIsTyped)
{
    const QString raw = folder.write("a.dng", test::dngOf(test::gradient(240, 160)));
    const QString photo = picture("b.jpg", grey(100));
    switchTo(kTabDevelop);
    // The photo comes first in the choice, yet it must cost only a note and not keep the raw file
    // behind it from being opened.
    dialogs.expectFileDialog({photo, raw});
    dialogs.expectNote(kNoteCannotLoad);
    click(OpenFile);
    EXPECT_EQ(shell().strip->paths(), QStringList{raw});

    for (const ECommand command : {OpenFile, AddImages}) {
        dialogs.expectFileDialog({photo});
        dialogs.expectNote(kNoteCannotLoad);
        click(command);
        // A choice without any raw file must leave the picture already shown in place.
        EXPECT_EQ(shown().size(), cv::Size(240, 160));
    }
}

TEST_F(Browsing, AddsToTheStripWithoutLeavingThePicture)
{
    const QString first = picture("a.png", grey(10));
    open({first});
    EXPECT_FALSE(shell().strip->isVisible());
    EXPECT_FALSE(isEnabled(NextImage));

    dialogs.expectFileDialog({picture("b.png", grey(20))});
    click(AddImages);
    drop({picture("c.png", grey(30))});
    EXPECT_TRUE(shell().strip->isVisible());
    EXPECT_EQ(shownLevel(), 10);

    dialogs.expectNote(kNoteSamePicture);
    drop({picture("d.png", grey(40)), first});
    // One picture that is already in the strip turns the whole drop away: d.png is not added
    // either, and the count stays at a, b and c.
    EXPECT_EQ(shell().strip->items().size(), 3);
    click(NextImage);
    EXPECT_EQ(shownLevel(), 20);

    // A folder without pictures still replaces the old list, so the view is left empty.
    openFolder(QFileInfo(folder.write("empty/notes.txt", "text")).path());
    EXPECT_EQ(shownLevel(), -1);
    EXPECT_FALSE(isEnabled(Export));
}

TEST_F(Browsing, DevelopsTheRawDataOfADropAndShowsItsPreviewElsewhere)
{
    switchTo(kTabDevelop);
    drop({folder.write("a.dng", test::dngOf(test::gradient(240, 160), 1, test::gradient(360, 240)))});
    EXPECT_EQ(shown().size(), cv::Size(240, 160));

    switchTo(kTabQuickAdjust);
    clickThumbnail(0);
    EXPECT_EQ(shown().size(), cv::Size(360, 240));
}

TEST_F(Browsing, WorksAtTheStoredPrecision)
{
    const QString wide = picture("wide.png", test::gradient(3600, 90));
    for (const auto& [precision, width] : {std::pair(2, 2000), {0, 3600}, {1, 3000}}) {
        dialogs.expectNote(kNotePrecisionChanged);
        // The last argument sets the precision, whatever the name of the call suggests. The
        // picture is opened again after each change, so the exported width comes from a load at
        // the new setting: 3600 is cut to 2000 or 3000, or kept.
        window->getColorSpace(0, 0, 0, false, precision);
        open({wide});
        EXPECT_EQ(exported().cols, width);
    }
}

TEST_F(Browsing, EachShortcutActsOnce)
{
    open({picture("a.png", grey(10)), picture("b.png", grey(20))});

    // Only the keys are on trial, so the commands are counted in place of being run.
    QObject::disconnect(shell().commands, &CCommands::triggered, window.get(), nullptr);
    // Qt ignores the shortcut of an action that is disabled or hidden, so all the commands in the
    // table are made available first.
    shell().commands->setSteps({true, true});
    window->enabledUndo(true);
    window->enabledRedo(true);
    shell().commands->setVisible({NewHdr, ClearAll}, true);
    shell().commands->setEnabled({NewHdr, ClearAll}, true);
    QList<ECommand> run;
    QObject::connect(shell().commands, &CCommands::triggered, [&](ECommand command) { run << command; });

    const std::pair<const char*, QList<ECommand>> keys[] = {
        {"Ctrl+O", {OpenFile}},
        {"Ctrl+Shift+O", {OpenDir}},
        {"Ctrl+Shift+N", {AddImages}},
        {"Ctrl+Shift+S", {Export}},
        {"Ctrl+N", {NewHdr}},
        {"Ctrl+E", {ClearAll}},
        {"Ctrl+P", {Share}},
        {"Ctrl+I", {Information}},
        {"Ctrl+Alt+?", {Help}},
        {"Ctrl+R", {RotateClockwise}},
        {"Ctrl+L", {RotateCounterClockwise}},
        {"Left", {PreviousImage}},
        {"Right", {NextImage}},
        {"Ctrl+Z", {Undo}},
        {"Ctrl+Shift+Z", {Redo}},
        {"Ctrl+Shift+F", {FullScreen}},
        {"Shift+C", {Compare}},
        {"Ctrl+-", {ZoomOut}},
        {"Ctrl+=", {ZoomIn}},
        {"Ctrl+M", {MinimizeWindow}},
        {"Ctrl+S", {}},
        {"Ctrl+Tab", {}},
    };
    for (const auto& [key, commands] : keys) {
        press(QKeySequence(key));
        // Taking the list out empties it for the next key. Comparing the whole list also catches a
        // command that ran twice, and the keys with an empty list must run nothing.
        EXPECT_EQ(std::exchange(run, {}), commands) << key;
    }
    EXPECT_EQ(shell().tab(), kTabQuickAdjust);

    // The same undo key must now reach the colour splash's own command in place of the general
    // one.
    shell().commands->setCSRedoUndoAction(true);
    shell().commands->enabledUndo(kTabColorSplash, true);
    press(QKeySequence::Undo);
    EXPECT_EQ(run, QList{SplashUndo});
}
