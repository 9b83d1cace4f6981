/*
 * Builds a collage from two photos and judges it by its pixels, in the composed picture and in the
 * files written from it. SetUp drops the photos on the collage page, the drag helpers fill its
 * cells, and choose() clicks a control of the panel. The composed picture follows a change with
 * some delay, so comesToHold() waits for it before a test reads on. Dialogs have to be announced
 * before the command that opens them, because a script answers them while the command runs.
 */
#include "Journey.h"
#include "platform/Folders.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"

#include <QAction>
#include <QDrag>
#include <QMimeData>

namespace {

constexpr QRgb kRed = qRgb(255, 0, 0);
constexpr QRgb kGreen = qRgb(0, 255, 0);
constexpr QRgb kBlue = qRgb(0, 0, 255);
constexpr QRgb kOlive = qRgb(157, 157, 116);

class Collage : public Journey
{
protected:
    void SetUp() override
    {
        // Red on the left and blue on the right, inside a green rim that zooming cuts off.
        cv::Mat halves(400, 400, CV_8UC3, cv::Scalar(0, 255, 0));
        // OpenCV keeps blue first, so this is red. It covers columns 50 to 199 and the next block
        // 200 to 349, which leaves a rim 50 pixels wide.
        halves({50, 50, 150, 300}) = cv::Scalar(0, 0, 255);
        halves({200, 50, 150, 300}) = cv::Scalar(255, 0, 0);
        switchTo(kTabCollage);
        drop({picture("a.png", halves), picture("b.png", cv::Mat(300, 500, CV_8UC3, cv::Scalar(0, 255, 0)))});
    }

    CSpliceView& canvas() const { return *shell().collage->getSpliceView(); }
    // In canvas coordinates, hence the fit scale; in() asks for the same cell at scale 1, that of
    // the composed picture.
    QPoint middleOf(int cell) const { return canvas().collage().shownRect(cell, canvas().getFitScale()).center(); }

    /// There is no window system to carry a drag, so what it holds is dropped by hand.
    void dragThumbnail(int index, int cell)
    {
        ActionLabel& item = thumbnail(index);
        // As the context of the connection it cuts it on return, so the references in the lambda
        // are not used later and a second drag is not dropped twice.
        const QObject listener;
        QObject::connect(&item, &ActionLabel::dragImage, &listener,
                         [&](QDrag* drag) { test::dropOn(canvas(), middleOf(cell), *drag->mimeData()); });
        test::drag(item, item.rect().center(), {0, -20});
    }

    void dragCell(int from, int to)
    {
        QMimeData data;
        data.setImageData(canvas().collage().elements()[from].m_image);
        // The data holds a picture but no cell number, so the source cell is pressed before the
        // drop. No release follows.
        QTest::mousePress(&canvas(), Qt::LeftButton, {}, middleOf(from));
        test::dropOn(canvas(), middleOf(to), data);
    }

    void choose(const char* name) const { QTest::mouseClick(&test::child(panel(), name), Qt::LeftButton); }

    /// The pixel of a collage at a share of a cell's width, half way down.
    QRgb in(const QImage& collage, int cell, double x) const
    {
        const QRect rect = canvas().collage().shownRect(cell, 1);
        return collage.pixel(rect.left() + int(x * rect.width()), rect.center().y());
    }

    bool comesToHold(int cell, double x, QRgb colour) const
    {
        return test::waitUntil([&] {
            const QImage composed = canvas().composedImage();
            // The size comes first: in() computes its position for a full-size collage, and that
            // could lie outside a smaller or empty image.
            return composed.size() == canvas().collage().size() && in(composed, cell, x) == colour;
        });
    }
};

TEST_F(Collage, SavesBothPhotosAsTheyWereArrangedOnTheChosenBackground)
{
    dragThumbnail(0, 1);
    dragThumbnail(1, 2);
    // Exchanges the cells: the halves of a.png go to cell 2 and the green b.png to cell 1, as the
    // checks below expect.
    dragCell(1, 2);
    choose("swatch1");
    choose("template4");
    ASSERT_TRUE(comesToHold(2, 0.3, kRed));
    EXPECT_EQ(canvas().composedImage().pixel(5, 5), qRgb(255, 255, 255));
    // Counted on the photo's 400 columns, 0.05 is column 20, in the green rim, and 0.3 is column
    // 120, in the red.
    EXPECT_EQ(in(canvas().composedImage(), 2, 0.05), kGreen);

    QTest::mouseClick(&canvas(), Qt::LeftButton, {}, middleOf(2));
    test::dragSlider(canvas(), "zoomSlider", 200);
    test::click(canvas(), "hFlipBtn");
    choose("swatch3");
    ASSERT_TRUE(test::waitUntil([&] { return canvas().composedImage().pixel(5, 5) == kOlive; }));

    const QImage saved(exportAs("collage.png"));
    ASSERT_EQ(saved.size(), QSize(1400, 1400));
    EXPECT_EQ(saved.pixel(5, 5), kOlive);
    EXPECT_EQ(in(saved, 1, 0.5), kGreen);
    // The zoom has pushed the rim out and the flip has exchanged the sides, so blue is on the left
    // now.
    EXPECT_EQ(in(saved, 2, 0.05), kBlue);
    EXPECT_EQ(in(saved, 2, 0.95), kRed);
    EXPECT_FALSE(window->isMainWindowModified());
}

TEST_F(Collage, WritesTheLastChangeThoughItIsStillBeingComposed)
{
    dragThumbnail(1, 1);
    exportAs("collage.png");
    choose("swatch1");
    choose("swatch3");
    // Just the note is announced: Save has to write to the exported file again, and a file dialog
    // would count as unexpected.
    dialogs.expectNote(kNoteSaved);
    shell().commands->action(ECommand::Save)->trigger();
    EXPECT_EQ(QImage(folder.path("collage.png")).pixel(5, 5), kOlive);

    choose("swatch1");
    shell().commands->action(ECommand::Share)->trigger();
    EXPECT_LT(qGray(QImage(platform::cachePath("Photo.jpg")).pixel(5, 5)), 40);
}

TEST_F(Collage, IsMadeFromWhatWasExportedOverAFileOfTheStrip)
{
    const auto exportOver = [this](const QString& name) {
        dialogs.expectFileDialog({folder.path(name)});
        dialogs.expectOverwriteQuestion(EAnswer::Yes);
        dialogs.expectNote(kNoteSaved);
        click(ECommand::Export);
    };
    switchTo(kTabQuickAdjust);
    clickThumbnail(1);
    test::dragSlider(panel(), "saturationSlider", -100);
    exportOver("b.png");
    switchTo(kTabCollage);
    dragThumbnail(1, 1);
    // b.png has one colour throughout, so its first pixel stands for the one in the cell.
    EXPECT_TRUE(comesToHold(1, 0.5, QImage(folder.path("b.png")).pixel(0, 0)));

    // The collage page writes its files itself; this one is named through a link.
    ASSERT_TRUE(QFile::link(folder.path(), folder.path("link")));
    // This is a.png by another path, so the strip has to see past the link to refresh its first
    // item.
    exportOver("link/a.png");
    EXPECT_TRUE(test::waitUntil([&] { return shell().strip->items()[0]->sourceSize() == canvas().collage().size(); }));

    choose("swatch1");
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabQuickAdjust);
    EXPECT_EQ(fileName(), "") << "a collage is not the photo that was edited before it";
}

TEST_F(Collage, SaysWhyAPhotoThatIsGoneCannotBeDragged)
{
    ActionLabel& item = thumbnail(0);
    // As in a long strip, whose icons are fetched again.
    item.dropIcon();
    QFile::remove(item.path());
    dialogs.expectNote(kNoteCannotLoad);
    test::drag(item, item.rect().center(), {0, -20});
    settle();
}

TEST_F(Collage, OffersASingleOpenedPhotoInTheStrip)
{
    open({folder.path("b.png")});
    EXPECT_TRUE(shell().strip->isVisible());
}

TEST_F(Collage, StaysUnsavedAfterAFailedSaveAndCanBeEditedFurtherOnAnotherPage)
{
    dragThumbnail(1, 1);
    ASSERT_TRUE(comesToHold(1, 0.5, kGreen));
    expectFailingSave();
    click(ECommand::Export);
    EXPECT_TRUE(window->isMainWindowModified() && shell().collage->getIsSaveSplice());
    // Cancel keeps the collage page and its canvas, which the next steps read.
    dialogs.expectSaveQuestion(EAnswer::Cancel);
    switchTo(kTabHdr);

    const cv::Mat composed = test::toMat(canvas().composedImage());
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabFineAdjust);
    EXPECT_LE(test::largestDifference(exported(), composed), 1);

    switchTo(kTabCollage);
    EXPECT_FALSE(canvas().collage().hasPhoto(1));
}

} // namespace
