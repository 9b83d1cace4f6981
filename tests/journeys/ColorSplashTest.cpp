/*
 * Paints on the colour splash page, where a picture is grey except under the strokes, and checks
 * the files and pages that receive the result. Points are given as shares of the width and height,
 * so that paint() can place them in the view and at() can find them in a saved picture of another
 * size or turn. The tests then leave the page in various ways and check which question is asked
 * and what becomes of the painting.
 */
#include "Journey.h"
#include "platform/Settings.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"

#include <QDir>

namespace {

const cv::Vec3b kColour(50, 100, 200);
// The grey of kColour by the usual weights: 0.114 * 50 + 0.587 * 100 + 0.299 * 200 = 124.2,
// rounded to 124.
const cv::Vec3b kGrey(124, 124, 124);

class ColorSplash : public Journey
{
protected:
    void SetUp() override
    {
        open({picture("a.png", cv::Mat(1333, 2001, CV_8UC3, kColour)), picture("b.png", test::gradient(300, 200))});
        switchTo(kTabColorSplash);
    }

    /// Drags between two points given as shares of the picture's width and height.
    void paint(QPointF from, QPointF to) const
    {
        const QRect shown = shell().canvas->pictureRect();
        const auto inView = [&](QPointF share) {
            return shown.topLeft() + QPointF(share.x() * shown.width(), share.y() * shown.height()).toPoint();
        };
        test::drag(*shell().canvas, inView(from), inView(to));
    }

    static cv::Vec3b at(const cv::Mat& picture, double x, double y)
    {
        // Share 1 is the last row or column, so (1, 1) still lies inside the picture.
        return picture.at<cv::Vec3b>(int(y * (picture.rows - 1)), int(x * (picture.cols - 1)));
    }
};

TEST_F(ColorSplash, SavesTheWholeTurnedPictureWithColourOnlyUnderTheStroke)
{
    paint({0.2, 0.25}, {0.8, 0.25});
    test::click(panel(), "grayscaleBtn");
    paint({0.7, 0.1}, {0.7, 0.5});
    // A clockwise turn takes the share (x, y) to (1 - y, x). The coloured stroke then runs down x
    // = 0.75 from y = 0.2 to 0.8, and the grey one crosses it at y = 0.7.
    click(ECommand::RotateClockwise);
    // Neither the strokes nor the turn may be lost by this, as the undo and the saved size show.
    click(ECommand::ResetAll);

    click(ECommand::SplashUndo);
    EXPECT_EQ(at(exported(), 0.75, 0.7), kColour);
    click(ECommand::SplashRedo);
    EXPECT_FALSE(isEnabled(ECommand::SplashRedo));

    const cv::Mat saved = exported();
    ASSERT_EQ(saved.size(), cv::Size(1333, 2001));
    EXPECT_EQ(at(saved, 0.75, 0.3), kColour);
    // (0.25, 0.3) would be coloured if the strokes had been turned the other way, and (0.75, 0.05)
    // lies before the start of the stroke. The corners show that the whole picture was treated.
    for (const QPointF grey : {QPointF(0.75, 0.7), {0.25, 0.3}, {0.75, 0.05}, {0, 0}, {1, 1}})
        EXPECT_EQ(at(saved, grey.x(), grey.y()), kGrey) << grey.x() << ' ' << grey.y();

    switchTo(kTabCollage);
    EXPECT_EQ(shell().tab(), kTabCollage);
}

TEST_F(ColorSplash, KeepsTheWorkUntilItIsWrittenOrGivenUp)
{
    paint({0.2, 0.5}, {0.8, 0.5});
    expectFailingSave();
    click(ECommand::Export);
    EXPECT_TRUE(window->isMainWindowModified());

    dialogs.expectSaveQuestion(EAnswer::Cancel);
    switchTo(kTabHdr);
    dialogs.expectSaveQuestion(EAnswer::Yes);
    // Yes followed by a failed save has to keep the page, or the painting would be lost.
    expectFailingSave();
    switchTo(kTabCollage);
    ASSERT_EQ(shell().tab(), kTabColorSplash);

    const QString kept = folder.path("own/kept.png");
    ASSERT_TRUE(QDir(folder.path()).mkdir("own"));
    dialogs.expectSaveQuestion(EAnswer::Yes);
    dialogs.expectFileDialog({kept});
    dialogs.expectNote(kNoteSaved);
    switchTo(kTabCollage);
    EXPECT_EQ(shell().tab(), kTabCollage);
    EXPECT_EQ(at(test::toMat(QImage(kept)), 0.5, 0.5), kColour);
    EXPECT_EQ(platform::CSettings().folder(platform::setting::kLastSavePath), QFileInfo(kept).path());
}

TEST_F(ColorSplash, LeavesInTheStripWhatItWroteOverAFile)
{
    // Indexed like the thumbnails: the first picture is left for the second, and the second for
    // the collage page.
    const std::function<void()> waysOut[] = {[this] { click(ECommand::NextImage); }, [this] { switchTo(kTabCollage); }};
    for (const int index : {0, 1}) {
        const ActionLabel& item = thumbnail(index);
        // Nothing has been painted, yet leaving asks, since the grey picture already differs from
        // its file.
        dialogs.expectSaveQuestion(EAnswer::Yes);
        dialogs.expectFileDialog({item.path()});
        dialogs.expectOverwriteQuestion(EAnswer::Yes);
        dialogs.expectNote(kNoteSaved);
        waysOut[index]();
        // A collage is made from this picture.
        EXPECT_TRUE(test::waitUntil([&] { return !item.getIconimg().isNull() && item.getIconimg().allGray(); }));
    }
    EXPECT_EQ(shell().tab(), kTabCollage);
}

TEST_F(ColorSplash, AsksAgainAboutWhatChangedAfterASave)
{
    paint({0.2, 0.5}, {0.8, 0.5});
    for (const ECommand change : {ECommand::SplashUndo, ECommand::RotateClockwise}) {
        exported();
        ASSERT_FALSE(window->isMainWindowModified());
        click(change);
        EXPECT_TRUE(window->isMainWindowModified());
        dialogs.expectSaveQuestion(EAnswer::Cancel);
        switchTo(kTabHdr);
    }
}

TEST_F(ColorSplash, HandsThePaintingToTheNextPageAndTakesItsResultBack)
{
    paint({0.2, 0.5}, {0.8, 0.5});
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabQuickAdjust);
    EXPECT_TRUE(window->isMainWindowModified());
    const cv::Mat applied = exported();
    EXPECT_LE(cv::norm(at(applied, 0.5, 0.5), kColour, cv::NORM_INF), 1);
    EXPECT_LE(cv::norm(at(applied, 0.5, 0.1), kGrey, cv::NORM_INF), 1);

    test::dragSlider(panel(), "brightnessSlider", 50);
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabColorSplash);
    // This point lies off the stroke and was 124 before, so a value above 129 shows that the
    // brightened picture came back.
    EXPECT_GT(at(exported(), 0.5, 0.1)[0], kGrey[0] + 5);
}

TEST_F(ColorSplash, StartsAfreshOnAnotherPictureOfTheStrip)
{
    paint({0.2, 0.5}, {0.8, 0.5});
    dialogs.expectSaveQuestion(EAnswer::No);
    clickThumbnail(1);
    EXPECT_FALSE(isEnabled(ECommand::SplashUndo));
    EXPECT_TRUE(test::child(panel(), "colorBtn").isEnabled());
    const cv::Mat saved = exported();
    ASSERT_EQ(saved.size(), cv::Size(300, 200));
    // The point lies on the old stroke, which ran from 0.2 to 0.8 at half height. Equal blue and
    // red mean that no colour was carried over.
    EXPECT_EQ(at(saved, 0.3, 0.5)[0], at(saved, 0.3, 0.5)[2]);
}

} // namespace
