/*
 * Drives the effects page as a user would and compares pixels, through a fixture that opens a
 * photo, picks effects and frames by position and sets a vignette. What the view shows is checked
 * against earlier copies of it and against the exported picture. The tests follow an edit through
 * undo and redo, through changes of page and picture, and through zoom and rotation. Dialogs are
 * announced to the script before the click or key that raises them.
 */
#include "Journey.h"
#include "ui/adjust/EffectThumnail.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <opencv2/imgproc.hpp>

using enum ECommand;
using test::largestDifference;
using test::meanDifference;

namespace {

// Positions from 0 among the thumbnails of a list: kMiniOven and kKraftPaper count in
// effectWidget, kWooden and kFilm in frameWidget. Reordering either list changes what the tests
// pick.
constexpr int kMiniOven = 3;
constexpr int kKraftPaper = 25;
constexpr int kWooden = 5;
constexpr int kFilm = 20;

class EffectsJourney : public Journey
{
protected:
    void start(const cv::Mat& photo)
    {
        open({picture("photo.png", photo)});
        switchTo(kTabEffects);
    }

    // Clicks only while the button is unchecked, so a section that is already open stays as it is.
    void unfold(const QString& title)
    {
        if (!test::child<QAbstractButton>(panel(), title).isChecked())
            test::click(panel(), title);
    }

    void pick(const QString& title, const QString& list, int position)
    {
        unfold(title);
        QTest::mouseClick(test::child(panel(), list).findChildren<CEffectThumnail*>().at(position), Qt::LeftButton);
        settle();
    }

    void pickEffect(int position) { pick("FXPushButton", "effectWidget", position); }
    void pickFrame(int position) { pick("framePushButton", "frameWidget", position); }

    // The picture is copied before the value is typed, since the wait needs something to compare
    // with. It ends once the mean of the green channel has dropped by more than 3 levels, as a
    // vignette darkens. A failed ASSERT leaves only this helper, and the test goes on.
    void setVignette(int strength)
    {
        const cv::Mat before = shown();
        unfold("vignetPushButton");
        test::enter(panel(), "vignetLineEdit", QString::number(strength));
        ASSERT_TRUE(comesToShow([&](const cv::Mat& now) { return cv::mean(now)[1] < cv::mean(before)[1] - 3; }));
    }

    bool comesToShowExactly(const cv::Mat& expected) const
    {
        return comesToShow([&](const cv::Mat& now) { return largestDifference(now, expected) == 0; });
    }

    /// Small enough to be shown pixel for pixel.
    const cv::Mat original = test::photoLike(480, 360);
};

} // namespace

TEST_F(EffectsJourney, ShowsEachChoiceUndoesThemAndAppliesOnLeaving)
{
    start(original);
    pickEffect(kMiniOven);
    const cv::Mat withEffect = shown();
    EXPECT_GT(meanDifference(withEffect, original), 5);
    EXPECT_EQ(largestDifference(exported(), withEffect), 0);

    test::enterWithPointer(*shell().view);
    auto& blend = test::child<QSlider>(*shell().view, "m_pFXBlendSlider");
    EXPECT_TRUE(blend.isVisible());
    // At 0 the effect is gone from the picture but still counts as an edit, so the window stays
    // modified.
    test::dragSlider(*shell().view, blend.objectName(), 0);
    EXPECT_TRUE(comesToShowExactly(original));
    EXPECT_TRUE(window->isMainWindowModified());
    test::dragSlider(*shell().view, blend.objectName(), 100);
    EXPECT_TRUE(comesToShowExactly(withEffect));

    pickFrame(kWooden);
    // The frame must change the top 12 rows and leave the middle, x 60 to 420 and y 60 to 300,
    // untouched to the last pixel.
    const cv::Rect edge(0, 0, 480, 12);
    const cv::Rect middle(60, 60, 360, 240);
    EXPECT_GT(meanDifference(shown()(edge), withEffect(edge)), 10);
    EXPECT_EQ(largestDifference(shown()(middle), withEffect(middle)), 0);
    setVignette(80);
    const cv::Mat finished = shown();

    // Effect, frame and vignette make three steps. Dragging the blend slider to 0 and back to 100
    // adds none, or Undo would still be enabled afterwards.
    for (int step = 0; step < 3; ++step)
        click(Undo);
    EXPECT_TRUE(comesToShowExactly(original));
    EXPECT_FALSE(isEnabled(Undo));
    for (int step = 0; step < 3; ++step)
        click(Redo);
    EXPECT_TRUE(comesToShowExactly(finished));
    EXPECT_FALSE(isEnabled(Redo));

    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabQuickAdjust);
    EXPECT_EQ(largestDifference(exported(), finished), 0);
    switchTo(kTabEffects);
    EXPECT_EQ(largestDifference(exported(), finished), 0);
}

TEST_F(EffectsJourney, TheStrengthStaysWithItsEffectAndItsSliderWithItsPage)
{
    start(original);
    pickEffect(kMiniOven);
    auto& blend = test::child<QSlider>(*shell().view, "m_pFXBlendSlider");
    test::dragSlider(*shell().view, blend.objectName(), 40);
    const cv::Mat weakened = exported();
    pickFrame(kWooden);
    // Takes back the frame alone; the effect below it keeps its strength of 40.
    click(Undo);
    EXPECT_EQ(blend.value(), 40);
    EXPECT_EQ(largestDifference(exported(), weakened), 0);

    pickEffect(kKraftPaper);
    test::dragSlider(*shell().view, blend.objectName(), 40);
    click(Undo);
    EXPECT_EQ(largestDifference(exported(), weakened), 0);
    // The first Undo removed the second effect and brought back the first at 40. This one removes
    // the first as well, so the slider returns to 100, and Redo must restore effect and strength
    // together.
    click(Undo);
    EXPECT_EQ(blend.value(), 100);
    click(Redo);
    EXPECT_EQ(largestDifference(exported(), weakened), 0);

    // The question lies over the view, so the pointer is there when it has been answered.
    test::enterWithPointer(*shell().view);
    ASSERT_TRUE(blend.isVisible());
    dialogs.expectApplyQuestion(EAnswer::No);
    switchTo(kTabTiltShift);
    EXPECT_FALSE(blend.isVisible());
}

TEST_F(EffectsJourney, TheStrengthSliderKeepsItsKeysAndComesBackAfterAWait)
{
    open({picture("a.png", original), picture("b.png", original)});
    switchTo(kTabEffects);
    test::enterWithPointer(*shell().view);
    pickEffect(kMiniOven);
    auto& blend = test::child<QSlider>(*shell().view, "m_pFXBlendSlider");
    ASSERT_TRUE(blend.isVisible());
    // Clicking the handle gives the slider the keyboard without moving it, so two presses of Left
    // lead from 100 to 98.
    QTest::mouseClick(&blend, Qt::LeftButton, {}, panel::handleRect(blend).center());
    press(Qt::Key_Left);
    press(Qt::Key_Left);
    EXPECT_EQ(blend.value(), 98);

    press(QKeySequence::Undo);
    EXPECT_FALSE(blend.isVisible());
    press(QKeySequence::Redo);
    EXPECT_TRUE(blend.isVisible());

    // Without the pointer the slider is gone, and its keys are the window's again.
    QTest::mouseClick(&blend, Qt::LeftButton, {}, panel::handleRect(blend).center());
    test::leaveWithPointer(*shell().view);
    dialogs.expectSaveQuestion(EAnswer::No);
    // With the slider hidden, Right moves on to the second picture instead of changing the
    // strength, which is why the save question comes up.
    press(Qt::Key_Right);
    EXPECT_EQ(shell().strip->current()->position(), 2);
}

TEST_F(EffectsJourney, ZoomedPreviewIsThatAreaOfTheExport)
{
    start(test::photoLike(1800, 1300));
    pickEffect(kKraftPaper);
    pickFrame(kFilm);
    setVignette(70);
    CRenderViewWidget& view = *shell().view;
    for (const bool turned : {false, true}) {
        SCOPED_TRACE(turned);
        if (turned)
            click(RotateClockwise);
        const cv::Mat whole = exported();

        // Into the top-left corner, where frame and vignette are.
        click(ZoomOriginal);
        // At original size the view starts in the middle, so half the excess leads to the corner,
        // and 10 pixels are held back. With a width of 1800 and a view of 800 the drag is 490,
        // which leaves the left edge of the view at x = 10.
        const QPoint toCorner((whole.cols - view.width()) / 2 - 10, (whole.rows - view.height()) / 2 - 10);
        test::drag(view, {20, 20}, QPoint(20, 20) + toCorner);
        settle();
        const cv::Mat preview = shown();
        const QRect region = view.m_rcRoi.toRect();
        // The region is given in the unturned picture. A clockwise turn makes its rows into
        // columns counted from the right: with 1300 columns after the turn, y = 690 and height 600
        // give x = 10, and the old x becomes the new y.
        const cv::Point corner = turned ? cv::Point(whole.cols - region.y() - region.height(), region.x())
                                        : cv::Point(region.x(), region.y());
        EXPECT_LT(corner.x + corner.y, 30);
        EXPECT_LT(meanDifference(preview, whole(cv::Rect(corner, preview.size()))), 1);
    }
}

TEST_F(EffectsJourney, CarriesNothingOverToTheNextPicture)
{
    const cv::Mat next = test::photoLike(400, 300, 2);
    open({picture("a.png", original), picture("b.png", next)});
    switchTo(kTabEffects);
    pickEffect(kMiniOven);
    setVignette(80);
    pickFrame(kFilm);

    dialogs.expectSaveQuestion(EAnswer::No);
    click(NextImage);
    // Effect, vignette and frame belonged to the first picture; the second must come up without
    // history and unchanged both in the view and in the export.
    EXPECT_FALSE(isEnabled(Undo));
    EXPECT_EQ(largestDifference(shown(), next), 0);
    EXPECT_EQ(largestDifference(exported(), next), 0);
}
