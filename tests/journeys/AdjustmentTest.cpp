/*
 * Drives the adjustment pages through their widgets and judges the outcome by the preview and by
 * the exported picture. The Journey tests follow one user's path each: a brightness edit with undo
 * and redo, a number left half typed, and a white balance picked from the picture. RandomEdits
 * mixes slider, curve, button and undo steps from a fixed seed and then checks that the export
 * depends on the final state of the controls and not on the way there. Expected dialogs are
 * announced before the action that raises them.
 */
#include "Journey.h"

#include "ui/adjust/CurveWidget.h"
#include "ui/adjust/Histogram.h"
#include "ui/view/RenderViewWidget.h"

#include <opencv2/core.hpp>

#include <random>

using enum ECommand;

namespace {

double brightnessOf(const cv::Mat& picture)
{
    // For three channels the fourth slot of the mean is 0, so the sum of the slots divided by 3 is
    // the average of the colours.
    return cv::sum(cv::mean(picture))[0] / 3;
}

/// Edits a page at random as a user might, without waiting for previews in between.
class RandomEdits : public Journey, public testing::WithParamInterface<EToolTab>
{
protected:
    void editAtRandom()
    {
        // Of twelve equal chances, four move a slider, one drags the curve, two click a button,
        // three undo and two redo. An undo or redo that is not enabled is skipped, which uses up
        // the turn.
        const int action = below(12);
        if (action < 4)
            moveSlider();
        else if (action < 5)
            test::drag(curve(), {10 + below(146), below(166)}, {10 + below(146), 30 + below(106)});
        else if (action < 7)
            clickButton();
        else if (const ECommand command = action < 10 ? Undo : Redo; isEnabled(command))
            click(command);
    }

    void moveSlider()
    {
        const QList<QSlider*> sliders = adjustmentSliders();
        const QSlider& slider = *sliders[below(int(sliders.size()))];
        const int range = slider.maximum() - slider.minimum();
        // The target stays within a quarter of the range around the default: for a range of 200 it
        // lies from 50 below to 49 above. A range under 2 would make below() divide by zero.
        const int value = slider.property("defaultValue").toInt() + below(range / 2) - range / 4;
        if (slider.isEnabled())
            test::dragSlider(panel(), slider.objectName(), value);
    }

    void clickButton()
    {
        const auto buttons = panel().findChildren<QAbstractButton*>(QRegularExpression("^(reset\\d|image\\w+)$"));
        QTest::mouseClick(buttons[below(int(buttons.size()))], Qt::LeftButton);
        settle();
    }

    /// Notes what the controls show, and returns what sets a fresh page to the same.
    std::function<void()> noteControls()
    {
        QList<std::pair<QSlider*, int>> values;
        for (QSlider* slider : adjustmentSliders()) {
            if (slider->property("algorithm").isValid())
                values.append({slider, slider->value()});
        }
        auto levels = panel().findChildren<QAbstractButton*>(QRegularExpression("^image\\w+Button$"));
        // Only the checked buttons are kept, as each of them gets one click when the state is put
        // back on a fresh page.
        levels.removeIf([](const QAbstractButton* level) { return !level->isChecked(); });
        // The lists are copied into the closure, but they hold plain pointers. It can therefore
        // run only while the page's widgets live, including after a switch to another tab and
        // back.
        return [=, this, points = curve().points() << QPointF(166, 166)] {
            for (const auto& [slider, value] : values)
                slider->setValue(value);
            curve().setPoints(points);
            // The signal is sent by hand, and only after the points are set, so its listeners find
            // the new curve.
            emit curve().curveChanged(true);
            for (QAbstractButton* level : levels)
                level->click();
            settle();
        };
    }

    QList<QSlider*> adjustmentSliders() const
    {
        return panel().findChildren<QSlider*>(QRegularExpression("^(?!FX|threshold)\\w+Slider$"));
    }

    CCurveWidget& curve() const { return *panel().findChild<CCurveWidget*>(); }
    // Gives 0 to limit - 1; the limit must be above 0.
    int below(int limit) { return int(m_random() % unsigned(limit)); }

private:
    // The fixture is built anew for each test, so each one starts from the same seed and a failing
    // sequence of edits can be repeated.
    std::mt19937 m_random{7};
};

} // namespace

TEST_F(Journey, BrightensAPhotoAndTakesItBack)
{
    const cv::Mat original = test::photoLike(600, 400);
    open({picture("photo.png", original)});
    const double before = brightnessOf(shown());
    CHistogram& histogram = *panel().findChild<CHistogram*>();
    const QImage chart = histogram.grab().toImage();

    test::click(panel(), "titleButton3");
    test::dragSlider(panel(), "brightnessSlider", 50);
    EXPECT_EQ(test::child<QLineEdit>(panel(), "brightnessLineEdit").text(), "50");
    EXPECT_TRUE(comesToShow([&](const cv::Mat& preview) { return brightnessOf(preview) > before + 10; }));
    EXPECT_TRUE(test::waitUntil([&] { return histogram.grab().toImage() != chart; }));

    press(QKeySequence::Undo);
    // A single undo must use up the history, which means that the whole drag of the slider counts
    // as one step.
    EXPECT_FALSE(isEnabled(Undo));
    EXPECT_EQ(test::largestDifference(exported(), original), 0);
    click(Redo);
    EXPECT_TRUE(window->isMainWindowModified());
    EXPECT_GT(brightnessOf(exported()), brightnessOf(original) + 10);
}

TEST_F(Journey, ANumberStillBeingTypedCountsWhenThePageIsLeft)
{
    const cv::Mat original = test::photoLike(600, 400);
    open({picture("photo.png", original)});
    window->activateWindow();
    // A field has the keyboard focus only in an active window, and the test needs the number to be
    // still in progress when the page is left.
    ASSERT_TRUE(QTest::qWaitForWindowActive(window.get()));
    test::click(panel(), "titleButton3");
    ASSERT_TRUE(test::typeInto(panel(), "brightnessLineEdit", "50").hasFocus());
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabEffects);
    EXPECT_GT(brightnessOf(exported()), brightnessOf(original) + 10);
}

TEST_F(Journey, MakesAPickedPatchNeutralAfterAZoomAndAPan)
{
    const cv::Rect patch(1500, 900, 40, 40);
    cv::Mat original(1400, 2000, CV_8UC3, cv::Scalar(40, 160, 40));
    original(patch).setTo(cv::Scalar(180, 195, 240));
    open({picture("tinted.png", original)});
    click(ZoomOriginal);
    CRenderViewWidget& view = *shell().view;
    test::drag(view, view.rect().center(), view.rect().center() - QPoint(300, 150));
    settle();
    // Dragging 300 pixels to the left must carry the view right from its centred start at (2000 -
    // width) / 2. Without that pan the test would not show that picking allows for the offset.
    ASSERT_GT(view.m_rcRoi.x(), (2000 - view.width()) / 2 + 250);

    test::click(panel(), "titleButton5");
    QTest::mouseClick(&test::child(panel(), "mousePicker"), Qt::LeftButton);
    // The middle of the patch in the picture, less the corner of the visible part, gives its place
    // in the view. The same point serves for the click and for reading the preview.
    const QPoint onPatch = QPoint(1520, 920) - QPointF(view.m_rcRoi.topLeft()).toPoint();
    const auto pick = [&](const QPoint& place) { QTest::mouseClick(&view, Qt::LeftButton, {}, place); };
    const auto isNeutral = [&](const cv::Mat& preview) {
        const auto seen = preview.at<cv::Vec3b>(onPatch.y(), onPatch.x());
        return std::max({seen[0], seen[1], seen[2]}) - std::min({seen[0], seen[1], seen[2]}) <= 3;
    };
    const auto isCast = [&](const cv::Mat& preview) { return !isNeutral(preview); };

    // Whatever balance was in force before, even one that clips the patch.
    const std::function<void()> balances[]{[] {}, [&] { pick(onPatch - QPoint(100, 0)); },
                                           [&] { test::click(panel(), "auto1"); }};
    // The three starts are the untouched picture, a pick on the green ground 100 pixels left of
    // the patch, and the automatic balance.
    for (const auto& setBalance : balances) {
        setBalance();
        // The patch must be seen with a cast first. Otherwise the neutral preview left by the
        // round before could satisfy the check after the pick.
        ASSERT_TRUE(comesToShow(isCast));
        pick(onPatch);
        EXPECT_TRUE(comesToShow(isNeutral));
        for (const char* name : {"tempSlider", "tintSlider", "redSlider", "greenSlider", "blueSlider"}) {
            const auto& slider = test::child<QSlider>(panel(), name);
            EXPECT_NE(slider.value(), slider.property("defaultValue").toInt()) << name;
        }
    }
    const cv::Scalar grey = cv::mean(exported()(patch));
    EXPECT_NEAR(grey[0], grey[1], 3);
    EXPECT_NEAR(grey[2], grey[1], 3);
}

TEST_P(RandomEdits, LeaveThePictureThatTheControlsShow)
{
    const cv::Mat original = test::photoLike(300, 200);
    open({picture("photo.png", original)});
    for (int round = 0; round < 3; ++round) {
        SCOPED_TRACE(round);
        if (shell().tab() != GetParam())
            switchTo(GetParam());
        for (int edit = 0; edit < 80; ++edit)
            editAtRandom();
        const auto setControls = noteControls();
        const cv::Mat edited = exported();
        // Without a visible change, the equality below would prove nothing.
        ASSERT_GT(test::meanDifference(edited, original), 1);

        const auto discard = [this] {
            dialogs.expectApplyQuestion(EAnswer::No);
            switchTo(kTabEffects);
        };
        // Answering No drops the edits, so the controls are put back on a page without history.
        // The export must then match to the last sample, however many undos and resets led to the
        // first one.
        discard();
        switchTo(GetParam());
        setControls();
        EXPECT_EQ(test::largestDifference(exported(), edited), 0);
        discard();
    }
}

TEST_P(RandomEdits, AreAllTakenBackByTheResetButtons)
{
    const cv::Mat original = test::photoLike(300, 200);
    open({picture("photo.png", original)});
    if (shell().tab() != GetParam())
        switchTo(GetParam());
    for (int edit = 0; edit < 60; ++edit)
        moveSlider();
    // The sliders alone would leave the curve untouched, so it is bent here to give its reset
    // something to take back.
    test::drag(curve(), {60, 60}, {60, 70});
    for (QAbstractButton* reset : panel().findChildren<QAbstractButton*>(QRegularExpression("^reset\\d$")))
        QTest::mouseClick(reset, Qt::LeftButton);
    EXPECT_EQ(test::largestDifference(exported(), original), 0);
}

INSTANTIATE_TEST_SUITE_P(Journey, RandomEdits, testing::Values(kTabQuickAdjust, kTabFineAdjust));
