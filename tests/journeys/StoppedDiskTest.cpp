// The photos lie on a network folder that stops answering while they are edited.

#include "Journey.h"

#include "engine/Log.h"
#include "support/disk/StoppedDisk.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/shell/flows/LogOut.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailLoader.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QSettings>

using enum ECommand;
using enum EAnswer;

namespace {

// The folder stops answering while a CStoppedDisk lives and answers again once it is destroyed, so
// the scope of that object marks the outage in each test. Whatever has to work beforehand, such as
// opening the folder or collecting photos, must come before it is created.
class StoppedDiskJourney : public Journey
{
protected:
    // Every icon has to be loaded before a test begins. Otherwise a read left over from opening
    // the folder could be the one that a test later finds waiting.
    void SetUp() override
    {
        for (int number = 0; number < 3; ++number)
            picture(QString("share/%1.png").arg(number), test::photoLike(300, 200));
        // It is looked at again every second.
        folder.write("share/copied.png", "the rest is still to come");
        openFolder(folder.path("share"));
        for (const ActionLabel* item : shell().strip->items())
            ASSERT_TRUE(test::waitUntil([&] { return item->isIconLoaded(); }));
    }

    // Clicks the first two thumbnails while the merge page is open. Both callers do this before
    // they stop the disk, so that only the merge itself meets the outage.
    void collectBrackets()
    {
        switchTo(kTabHdr);
        clickThumbnail(0);
        clickThumbnail(1);
    }

    // The busy state is checked right after the click, without waiting, so a caller may close the
    // window at once and be sure that it interrupts a running merge.
    void startMerge()
    {
        test::click(*shell().view, "startMergeHDRPushButton");
        EXPECT_TRUE(window->isBusy());
    }
};

} // namespace

TEST_F(StoppedDiskJourney, TheWindowGoesOnWithoutTheDisk)
{
    // The edit is made while the disk still answers. It gives the export below something to differ
    // by, and it is the reason for the question on leaving the page.
    test::dragSlider(panel(), "brightnessSlider", 60);
    const test::CStoppedDisk disk(folder.path("share"));
    // Until some read is stuck, the steps below would prove nothing about a stopped disk.
    ASSERT_TRUE(test::waitUntil([&] { return disk.waiting() > 0; }));

    const cv::Mat edited = exported();
    // SetUp drew the open picture with the same photoLike(300, 200), so a higher mean shows that
    // the export holds the brightened pixels, although the file cannot be read now.
    EXPECT_GT(cv::mean(edited)[0], cv::mean(test::photoLike(300, 200))[0]);
    click(Information);
    click(Information);
    click(ShowThumbnails);
    // The answer has to be lined up before switchTo(), which brings up the question.
    dialogs.expectApplyQuestion(Yes);
    switchTo(kTabEffects);
    switchTo(kTabCollage);
    QTest::mousePress(shell().strip->items().first(), Qt::LeftButton);
    // Checked last, so that it covers every step since the disk stopped.
    EXPECT_EQ(disk.lookedAt(), QStringList());
}

TEST_F(StoppedDiskJourney, EveryFileDialogOpensThoughTheLastOneWasThere)
{
    // The user also has their documents there, and keeps the folder at the side of the dialog.
    const QString share = QUrl::fromLocalFile(folder.path("share")).toString();
    const QStringList places{"file:", share, QUrl::fromLocalFile(folder.path()).toString()};
    // Each call makes a new QSettings, whose destructor writes its changes out at the end of the
    // statement. The dialogs therefore find the list in the file, and the last check reads what is
    // stored there.
    const auto placesOfQt = [] { return QSettings(QSettings::UserScope, "QtProject"); };
    placesOfQt().setValue("FileDialog/shortcuts", places);
    // QStandardPaths takes the user's documents folder from this file, so here that folder lies on
    // the share as well. The file is closed before any dialog opens, since the text could
    // otherwise still be in the buffer.
    QFile userFolders(QDir::homePath() + "/.config/user-dirs.dirs");
    ASSERT_TRUE(userFolders.open(QIODevice::WriteOnly));
    userFolders.write("XDG_DOCUMENTS_DIR=\"" + QFile::encodeName(folder.path("share")) + "\"\n");
    userFolders.close();

    // This visit takes place while the share still answers and makes it the folder that the last
    // dialog was in.
    dialogs.expectVisit(folder.path("share"));
    click(OpenFile);
    test::dragSlider(panel(), "brightnessSlider", 60);
    const test::CStoppedDisk disk(folder.path("share"));
    exported();
    for (const ECommand command : {AddImages, OpenDir}) {
        dialogs.expectFileDialog({});
        click(command);
    }
    EXPECT_EQ(disk.lookedAt(), QStringList());
    // The user's own list of places must come through unchanged, with the stopped share still in
    // it.
    EXPECT_EQ(placesOfQt().value("FileDialog/shortcuts"), places);
}

TEST_F(StoppedDiskJourney, AnExportCanGoElsewhereWhenTheDiskStopsDuringItsQuestion)
{
    // Empty at first, so that the outage can begin inside the callback and still last until the
    // end of the test.
    std::optional<test::CStoppedDisk> disk;
    // The disk stops while a dialog of the export is open. The dialogs that follow are scripted
    // here too: share/0.png exists, so overwriting is asked about and refused, and the second name
    // lies outside the share, where it can be written.
    dialogs.improvise = [&](const QDialog&) {
        disk.emplace(folder.path("share"));
        dialogs.expectOverwriteQuestion(No);
        dialogs.expectFileDialog({folder.path("elsewhere.png")});
        dialogs.expectNote(kNoteSaved);
    };
    dialogs.expectFileDialog({folder.path("share/0.png")});
    click(Export);
    // Fails if the callback never ran, in which case nothing would have been stopped.
    ASSERT_TRUE(disk);
    EXPECT_EQ(disk->lookedAt(), QStringList());
    EXPECT_TRUE(QFile::exists(folder.path("elsewhere.png")));
}

TEST_F(StoppedDiskJourney, TheWindowClosesThoughItsPictureNeverArrives)
{
    const test::CStoppedDisk disk(folder.path("share"));
    QTest::mouseClick(shell().strip->items()[1], Qt::LeftButton);
    ASSERT_TRUE(test::waitUntil([&] { return disk.waiting() > 0; }));
    EXPECT_TRUE(window->isBusy());
    // The first close is refused because a picture is still loading. The window remembers the wish
    // and goes away by itself, within the ten seconds allowed below, though the disk never
    // answers.
    EXPECT_FALSE(window->close());
    EXPECT_TRUE(test::waitUntil([this] { return !window->isVisible(); }, 10000));
    EXPECT_EQ(disk.lookedAt(), QStringList());
}

TEST_F(StoppedDiskJourney, TheWindowClosesThoughItsMergePageWaitsForAPhoto)
{
    switchTo(kTabHdr);
    const test::CStoppedDisk disk(folder.path("share"));
    // The photos are handed over only after the stop, so their icons stay in loading. Waiting for
    // that state makes sure that the close below meets a pending read.
    shell().view->setDropMergeFiles({folder.path("share/0.png"), folder.path("share/1.png")});
    ASSERT_TRUE(test::waitUntil([this] { return spy.client.isLoadingHDRIcon(); }));
    EXPECT_FALSE(shell().logOut->hasWorkToLose());
    window->close();
    EXPECT_TRUE(test::waitUntil([this] { return !window->isVisible(); }, 10000));
    EXPECT_EQ(disk.lookedAt(), QStringList());
}

TEST_F(StoppedDiskJourney, AMergeThatCannotReadItsPhotosHoldsUpNeitherLogOutNorClosing)
{
    collectBrackets();
    const test::CStoppedDisk disk(folder.path("share"));
    startMerge();
    // A merge that has not been able to read its photos has produced nothing yet, so it does not
    // count as work to lose.
    EXPECT_FALSE(shell().logOut->hasWorkToLose());
    EXPECT_FALSE(window->close());
    EXPECT_TRUE(test::waitUntil([this] { return !window->isVisible(); }, 10000));
    EXPECT_EQ(disk.lookedAt(), QStringList());
}

TEST_F(StoppedDiskJourney, AMergeThatGoesOnIsWorkAndThenClosesTheWindow)
{
    collectBrackets();
    bool isWork = false;
    // The merge counts as work only while it is going on, so the state is sampled at each progress
    // signal of its channel, and a single true is kept. With the window as context, the connection
    // ends when the window is destroyed.
    QObject::connect(&spy.client, &ZOR::CIPClient::pipelineInfo, window.get(), [&](int, int channel) {
        isWork |= channel == ZOR::kMergeChannel && shell().logOut->hasWorkToLose();
    });
    {
        // The close is refused during the outage. At the end of this block the disk answers, the
        // merge goes on, and the window closes without being asked again.
        const test::CStoppedDisk disk(folder.path("share"));
        startMerge();
        EXPECT_FALSE(window->close());
    }
    EXPECT_TRUE(test::waitUntil([this] { return !window->isVisible(); }));
    EXPECT_TRUE(isWork);
}

TEST_F(StoppedDiskJourney, WhatIsEditedWhileTheWindowWaitsToCloseIsNotLost)
{
    const test::CStoppedDisk disk(folder.path("share"));
    // Reading a thumbnail again gives the window something to wait for, so that the close is put
    // off and there is time for an edit.
    shell().thumbnails->reload(shell().strip->items()[1]->path());
    ASSERT_TRUE(test::waitUntil([&] { return spy.client.isLoadingIcon(); }));
    EXPECT_FALSE(window->close());
    test::dragSlider(panel(), "brightnessSlider", 60);
    // The edit was made after the close was asked for, so the question must still come. Cancel
    // then has to call off the pending close, which the visible window proves.
    dialogs.expectSaveQuestion(Cancel);
    EXPECT_TRUE(test::waitUntil([this] { return dialogs.isFinished(); }, 10000));
    EXPECT_TRUE(window->isVisible());
}

TEST_F(StoppedDiskJourney, EveryThumbnailArrivesWhenTheDiskAnswersAgain)
{
    const QList<ActionLabel*> items = shell().strip->items();
    const auto readAgain = [&](int index) { shell().thumbnails->reload(items[index]->path()); };
    {
        const test::CStoppedDisk disk(folder.path("share"));
        readAgain(0);
        ASSERT_TRUE(test::waitUntil([&] { return spy.client.isLoadingIcon(); }));
        // The read of the first thumbnail is given up while the disk is still stopped, hence the
        // long limit.
        ASSERT_TRUE(test::waitUntil([&] { return !spy.client.isLoadingIcon(); }, 10000));
        readAgain(1);
        // It is passed over meanwhile.
        const QDeadlineTimer someRounds(300);
        ASSERT_TRUE(test::waitUntil([&] { return someRounds.hasExpired(); }));
        // The first thumbnail is asked for once more before the disk returns, so both a read that
        // was given up and one that was passed over have to be made good afterwards.
        readAgain(0);
    }
    for (const ActionLabel* item : items)
        EXPECT_TRUE(test::waitUntil([&] { return item->isIconLoaded(); }));
}
