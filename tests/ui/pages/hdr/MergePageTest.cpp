/*
 * Tests the page that collects a set of photos and starts merging them into an HDR picture.
 * Dropped photos get their cells at once, while their thumbnails are read one after another in the
 * background. During that reading more photos can be added, but removing and starting are blocked.
 * A merge locks the whole set until merHdrEnd is called. Plain colours in the test photos show
 * which photo a cell holds.
 */
#include "support/Files.h"
#include "support/Pictures.h"
#include "support/Wait.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/common/Resources.h"
#include "ui/common/Theme.h"
#include "ui/pages/hdr/MergeHDRWidget.h"
#include "ui/pages/hdr/MergeHdrImageLabelWidget.h"
#include "ui/pages/hdr/MergePhotoGrid.h"

#include <QProgressBar>
#include <QScrollBar>

#include <gtest/gtest.h>

using namespace test;

namespace {

class MergePage : public testing::Test
{
protected:
    MergePage()
    {
        resources::applyLook();
        page.resize(900, 560);
        page.show();
    }

    QString photo(const QString& name, QRgb colour = qRgb(200, 100, 50)) const
    {
        QImage picture(90, 60, QImage::Format_RGB888);
        picture.fill(colour);
        picture.save(folder.path(name));
        return folder.path(name);
    }

    void load(const QStringList& paths)
    {
        // Loading goes on in the event loop, so the cells show their pictures only after this
        // wait.
        page.addDropPhoto(paths);
        ASSERT_TRUE(waitUntil([this] { return !page.isLoadingImage(); }));
    }

    CMergePhotoGrid& grid() const { return child<CMergePhotoGrid>(page, "mergeScrollArea"); }
    CMergeHdrImageLabelWidget& cell(int index) const { return *grid().cells().at(index); }
    // The pixel lies well inside the thumbnail, away from the note, button and borders of the
    // cell.
    QColor colourOf(int index) const { return cell(index).grab().toImage().pixelColor(75, 75); }
    bool canStart() const { return child(page, "startMergeHDRPushButton").isEnabled(); }

    CTemporaryFolder folder;
    CClientSpy spy;
    CFakeShellHost host{kTabHdr};
    CMergeHDRWidget page{nullptr, &host};
};

} // namespace

TEST(MergeNote, EndsItsChineseLinesAtTheCommas)
{
    resources::applyLook();
    resources::installTranslation(QLocale::Chinese);
    const QImage cell = CMergeHdrImageLabelWidget(nullptr, {}).grab().toImage();
    // The language applies to the whole process, so English is restored as soon as the cell has
    // been drawn.
    resources::installTranslation(QLocale::English);
    // Lines filled to the last character, or cut off, would reach into this margin of the words.
    const QImage margin = cell.copy(12, 60, 5, 76);
    QImage empty(margin.size(), margin.format());
    empty.fill(margin.pixelColor(0, 0));
    EXPECT_EQ(margin, empty);
    // Proves that there are words at all: one pixel stretched over the area would equal a blank
    // cell, and then the empty margin would mean nothing.
    EXPECT_NE(cell.copy(40, 60, 70, 76), cell.copy(40, 60, 1, 1).scaled(70, 76));
}

TEST(BracketSet, NeedsOneSizeAndOneSuffixThatIsNotHdr)
{
    const QSize size(30, 20);
    // Suffixes are compared without regard to case, and the same holds for the refused HDR suffix.
    // An empty size is refused even when all photos share it.
    EXPECT_TRUE(canBeMerged({{"a.JPG", size}, {"b.jpg", size}}));
    EXPECT_FALSE(canBeMerged({{"a.jpg", size}, {"b.jpg", size}, {"c.png", size}}));
    EXPECT_FALSE(canBeMerged({{"a.jpg", size}, {"b.jpg", {30, 21}}}));
    EXPECT_FALSE(canBeMerged({{"a.HDR", size}, {"b.HDR", size}}));
    EXPECT_FALSE(canBeMerged({{"a.jpg", {0, 0}}, {"b.jpg", {0, 0}}}));
}

TEST_F(MergePage, ReadsThumbnailsInTurnAndAllowsOnlyAddingMeanwhile)
{
    const QStringList paths{photo("a.png", qRgb(255, 0, 0)), folder.write("b.png", "no picture"),
                            photo("c.png", qRgb(0, 0, 255))};
    page.addDropPhoto(paths.first(2));
    // b.png is already in the grid, so the whole drop is refused: d.png gets no thumbnail request
    // either.
    page.addDropPhoto({paths[1], photo("d.png")});
    // This call and the next two must do nothing while thumbnails are being read, which is why
    // a.png and b.png still have their cells at the end.
    page.deleteAImageLabel(paths[0]);
    page.onclearAllImages();
    page.startMergeToHDR();
    EXPECT_TRUE(host.switching && !host.clearAllEnabled && !canStart());
    load({paths[2]});

    EXPECT_EQ(spy.takeText(), QString("hdricon %1 500,500 #1000; hdricon %2 500,500 #1001; hdricon %3 500,500 #1002")
                                  .arg(paths[0], paths[1], paths[2])
                                  .toStdString());
    EXPECT_EQ(colourOf(0), Qt::red);
    // The unreadable file keeps its cell and shows the plain background. It does not hold up the
    // photo after it.
    EXPECT_EQ(colourOf(1), theme::kWell);
    EXPECT_EQ(colourOf(2), Qt::blue);
    EXPECT_TRUE(!host.switching && host.clearAllEnabled && canStart());
    EXPECT_FALSE(page.getTheFlashImageIconTimerState_isActive());
}

TEST_F(MergePage, TheDeleteButtonRemovesItsOwnPhotoAndItsCheckMark)
{
    const QStringList paths{photo("a.png"), photo("b.png"), photo("c.png", qRgb(0, 255, 0))};
    load(paths);
    spy.take();

    click(cell(1), "selectPushButton");
    EXPECT_TRUE(host.calls.contains("cancelSingleGouGou " + paths[1]));
    // Later cells move up, so index 1 now shows the green c.png.
    EXPECT_EQ(colourOf(1), Qt::green);
    EXPECT_TRUE(canStart());
    page.deleteAImageLabel(paths[0]);
    // One photo is left, and a merge needs at least two.
    EXPECT_FALSE(canStart());
    click(cell(0), "selectPushButton");
    EXPECT_TRUE(page.isFileListEmpty() && !host.clearAllEnabled && page.switchHDRInfo());
    EXPECT_EQ(spy.takeText(), "");
}

TEST_F(MergePage, ImportsTheSetWithItsOptionsAndStaysLockedUntilTheEnd)
{
    const QStringList paths{photo("a.png"), photo("b.png")};
    load(paths);
    click(page, "removGhostCheckBox");
    click(page, "alignCheckBox");

    const char* limits[]{"2000,900,1", "3000,900,0", "2000,900,0"};
    for (host.precision = 0; host.precision < 3; ++host.precision) {
        spy.take();
        click(page, "startMergeHDRPushButton");
        // The second start comes while the first merge is running, so only one import may be
        // recorded.
        page.startMergeToHDR();
        EXPECT_EQ(spy.takeText(),
                  QString("import %1 0,1,%2,0 #20").arg(paths.join(';'), limits[host.precision]).toStdString());
        EXPECT_TRUE(host.busy && host.modified && !host.clearAllEnabled);

        // A new layout must not unlock the cells, so it runs before the attempts to delete and
        // clear.
        page.updateLayoutAndImageLabelSize();
        click(cell(0), "selectPushButton");
        page.onclearAllImages();
        // Releases the lock, without which the next round could not start with its own precision.
        page.merHdrEnd();
        EXPECT_EQ(grid().paths(), paths);
    }
    EXPECT_TRUE(host.calls.filter("GouGou").isEmpty());
}

TEST_F(MergePage, EachStageFillsItsStretchOfTheBarWhichNeverMovesBack)
{
    load({photo("a.png"), photo("b.png"), photo("c.png"), photo("d.png")});
    page.startMergeToHDR();
    const auto& bar = child<QProgressBar>(page, "loadPhotoProgressBar");
    // On channel 1 a "-1" reports one more finished photo: with four photos the bar goes to 7,
    // then 14. Later reports that work out lower are ignored, as "0" on channel 2 leaves 27 and
    // "90" on channel 9 leaves 50. Channel 10 fills the bar without any number.
    const std::tuple<int, const char*, int> reports[]{
        {1, "-1", 7},  {1, "-1", 14}, {1, "90", 27}, {2, "0", 27},  {4, "80", 27}, {9, "50", 35},
        {2, "50", 50}, {9, "90", 50}, {3, "25", 70}, {3, "-1", 70}, {10, "", 100},
    };
    for (const auto& [channel, text, expected] : reports) {
        page.setMsgAndProcessValue(text, channel);
        EXPECT_EQ(bar.value(), expected) << channel << ": " << text;
    }
    page.merHdrEnd();
    EXPECT_FALSE(bar.isVisible());
    EXPECT_EQ(bar.value(), 0);
}

TEST_F(MergePage, WrapsItsCellsToItsWidthAndShowsTheLastRow)
{
    QStringList paths;
    for (int index = 0; index < 9; ++index)
        paths << folder.path(QString::number(index) + ".png");
    // The widths sit on either side of a change: 557 is the first with three columns, and one more
    // cell of 159 makes 716 the first with four.
    for (const auto& [width, columns] : {std::pair{556, 2}, {557, 3}, {715, 3}, {716, 4}}) {
        SCOPED_TRACE(width);
        page.resize(width, 560);
        page.addImages(paths, CMergePage::kReplacePhotos);
        EXPECT_EQ(cell(columns - 1).pos() - cell(0).pos(), QPoint(159 * (columns - 1), 0));
        // The first cell of the second row lies directly under the first cell, 170 lower.
        EXPECT_EQ(cell(columns).pos() - cell(0).pos(), QPoint(0, 170));
        QCoreApplication::processEvents();
        // Makes sure that there is something to scroll, since otherwise the comparison with the
        // maximum would hold as 0 equals 0.
        EXPECT_GT(grid().verticalScrollBar()->value(), 0);
        EXPECT_EQ(grid().verticalScrollBar()->value(), grid().verticalScrollBar()->maximum());
    }
}
