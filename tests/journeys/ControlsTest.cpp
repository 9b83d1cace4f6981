// Controls do what the user's hand did, no more and no less, whatever else happens meanwhile.

#include "Journey.h"

#include "support/codec/PictureFiles.h"
#include "ui/adjust/CurveWidget.h"
#include "ui/adjust/EffectThumnail.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/commands/ZoomSlider.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailStrip.h"
#include "ui/view/RenderViewWidget.h"

#include <QAccessible>
#include <QToolBar>

using enum ECommand;

namespace {

// Splits a drag into its parts: hold() presses and moves, and the release is left to the test, so
// that a dialog or a command can come in between.
class ControlsJourney : public Journey
{
protected:
    void openPhoto() { open({picture("photo.png", test::photoLike(1600, 1200))}); }

    void develop()
    {
        switchTo(kTabDevelop);
        open({folder.write("shot.dng", test::dngOf(test::photoLike(900, 600)))});
    }

    // Clicks the title without asking whether the section is open already.
    void unfold(const QString& title)
    {
        test::click(panel(), title);
        settle();
    }

    QSlider& slider(const QString& name) const { return test::child<QSlider>(panel(), name); }

    // The button stays down on return. The caller has to end the drag, by a release on the widget
    // or by letGoElsewhere().
    static void hold(QWidget& widget, QPoint from, QPoint to)
    {
        QTest::mousePress(&widget, Qt::LeftButton, {}, from);
        test::dragTo(widget, to);
    }

    static void hold(QSlider& slider)
    {
        // The drag starts on the middle of the handle, wherever the present value has put it, and
        // goes 20 pixels to the right.
        const QPoint handle = panel::handleRect(slider).center();
        hold(slider, handle, handle + QPoint(20, 0));
    }

    /// Lets go where no control of the window hears of it.
    static void letGoElsewhere()
    {
        QWidget elsewhere;
        QTest::mouseRelease(&elsewhere, Qt::LeftButton);
    }

    static void hover(QWidget& widget, QPoint position)
    {
        // The event reports no button as held. A control that still follows it has missed the end
        // of its drag.
        QMouseEvent move(QEvent::MouseMove, position, widget.mapToGlobal(position), Qt::NoButton, Qt::NoButton, {});
        QApplication::sendEvent(&widget, &move);
    }

    /// Runs `command`, which must begin a wait, and returns the ids of the answers that came before the wait ended.
    QList<int> answersDuringWaitOf(const std::function<void()>& command)
    {
        QList<int> answers;
        bool ended = false;
        const QObject listener;
        // An answer is added before isBusy() is asked, so the one that ends the wait is the last
        // in the list and later ones are left out. The listener cuts the connection on return,
        // before the locals that the lambda refers to could be used again.
        QObject::connect(&spy.client, &ZOR::CIPClient::updatePreview, &listener, [&](int, int cmdId) {
            if (!ended)
                answers << cmdId;
            ended = ended || !shell().isBusy();
        });
        command();
        // Asked before settle() lets the wait run out; a command that begins no wait fails here.
        EXPECT_TRUE(shell().isBusy());
        settle();
        return answers;
    }
};

} // namespace

TEST_F(ControlsJourney, ADialogEndsTheDragThatItInterrupts)
{
    openPhoto();
    unfold("titleButton4");
    QSlider& shadows = slider("shadowsSlider");
    CZoomSlider& zoom = *shell().commands->zoomSlider();
    CCurveWidget& curve = *panel().findChild<CCurveWidget*>();
    CRenderViewWidget& view = *shell().view;
    // Covers all four controls, so a stray move that reaches another control than the dragged one
    // is noticed too.
    const auto state = [&] {
        return std::tuple(shadows.value(), zoom.value(), curve.points(), view.m_rcRoi, view.shownRect());
    };

    // The shadows come first because their drag changes the photo. The zoom and the view do not
    // edit it, and closing the window in their rounds asks about saving on account of the earlier
    // changes.
    const std::pair<QWidget*, std::function<void()>> drags[]{
        {&shadows, [&] { hold(shadows); }},
        {&curve,
         [&] {
             hold(curve, {40, 100}, {40, 80});
         }},
        {&zoom, [&] { hold(zoom); }},
        {&view,
         [&] {
             // The rounds before have dragged the zoom slider, so the view is put back to a known
             // zoom.
             click(ZoomOriginal);
             hold(view, {300, 300}, {320, 310});
         }},
    };
    // Both dialogs are dismissed, the file dialog by an empty list of paths and the question by
    // Cancel, so the window and the photo are still there for the next round.
    const std::function<void()> dialogsByKey[]{
        [&] {
            dialogs.expectFileDialog({});
            press(QKeySequence("Ctrl+Shift+S"));
        },
        [&] {
            dialogs.expectSaveQuestion(EAnswer::Cancel);
            window->close();
        },
    };
    for (const auto& [widget, beginDrag] : drags) {
        for (const auto& showDialog : dialogsByKey) {
            SCOPED_TRACE(widget->metaObject()->className());
            beginDrag();
            showDialog();
            letGoElsewhere();
            settle();
            // What the drag did up to the dialog has to count as a step of its own.
            EXPECT_TRUE(isEnabled(Undo));
            const auto before = state();
            // The release went to another widget, so this move is the first that the control hears
            // of the mouse again. It must not go on dragging.
            hover(*widget, {10, 8});
            EXPECT_TRUE(state() == before);
        }
    }
}

TEST_F(ControlsJourney, AFocusedSliderKeepsTheArrowKeysOnEveryPage)
{
    for (const char* name : {"a.dng", "b.dng"})
        folder.write(name, test::dngOf(test::photoLike(480, 320)));
    open({folder.path("a.dng"), folder.path("b.dng")});
    // Page, title of the section to unfold, and slider. An empty title means that the slider can
    // be reached at once. The two rows of the Develop page stand together, so the second needs no
    // change of page.
    const std::tuple<EToolTab, QString, QString> sliders[]{
        {kTabQuickAdjust, "titleButton3", "brightnessSlider"},
        {kTabFineAdjust, {}, "brightnessSlider"},
        {kTabEffects, "vignetPushButton", "vignetEffectSlider"},
        {kTabColorSplash, {}, "diameterSlider"},
        {kTabDevelop, "basicAdjustBtn", "brightnessSlider"},
        {kTabDevelop, "BalancerRadioButton", "ltbStrenthSlider"},
    };
    for (const auto& [tab, title, name] : sliders) {
        SCOPED_TRACE(testing::Message() << tab << ' ' << qPrintable(name));
        // Going to the Develop page asks about saving, and a photo is then chosen from the strip
        // again. The other pages ask whether to apply the changes and take the photo along.
        if (tab == kTabDevelop && shell().tab() != tab) {
            dialogs.expectSaveQuestion(EAnswer::No);
            switchTo(tab);
            clickThumbnail(0);
        } else if (shell().tab() != tab) {
            dialogs.expectApplyQuestion(EAnswer::No);
            switchTo(tab);
        }
        if (!title.isEmpty())
            unfold(title);
        QSlider& focused = slider(name);
        QTest::mouseClick(&focused, Qt::LeftButton, {}, panel::handleRect(focused).center());
        settle();
        // Read after the click, so that a change made by the click itself would not spoil the
        // count.
        const int before = focused.value();
        for (int times = 0; times < 3; ++times)
            press(Qt::Key_Right);
        press(Qt::Key_Left);
        // Three steps to the right and one to the left leave two. Had the strip taken the keys,
        // the current photo would have changed as well.
        EXPECT_EQ(focused.value(), before + 2);
        EXPECT_EQ(shell().strip->current()->position(), 1);
    }
}

TEST_F(ControlsJourney, TheArrowKeysStepThroughTheStripUnlessTheUserChoseAControl)
{
    open({picture("a.png", test::photoLike(480, 320)), picture("b.png", test::photoLike(480, 320))});
    unfold("titleButton3");
    const auto stepsWith = [this](const QKeySequence& key) {
        const int before = shell().strip->current()->position();
        // Announced just when there is something to save, because a question that is expected but
        // not shown fails the test too.
        if (window->isMainWindowModified())
            dialogs.expectSaveQuestion(EAnswer::No);
        press(key);
        return shell().strip->current()->position() != before;
    };
    test::dragSlider(panel(), "brightnessSlider", 20);
    // The slider has been moved here, but not chosen by a click on its handle, so the key still
    // belongs to the strip.
    EXPECT_TRUE(stepsWith(Qt::Key_Right));

    unfold("titleButton3");
    QSlider& brightness = slider("brightnessSlider");
    QTest::mouseClick(&brightness, Qt::LeftButton, {}, panel::handleRect(brightness).center());
    // The export comes between the click and the key to show that the slider keeps the focus
    // through it.
    exported();
    press(Qt::Key_Right);
    // The photo reached by the step started with the slider at 0, so one key press makes 1.
    EXPECT_EQ(brightness.value(), 1);
    // A slider that is folded away must not pass its focus on to another.
    unfold("titleButton4");
    EXPECT_TRUE(stepsWith(Qt::Key_Left));
    switchTo(kTabColorSplash);
    EXPECT_TRUE(stepsWith(Qt::Key_Right));
}

TEST_F(ControlsJourney, ACommandComesAfterTheDragThatItInterrupts)
{
    openPhoto();
    switchTo(kTabEffects);
    unfold("vignetPushButton");
    test::enter(panel(), "vignetLineEdit", "30");
    QSlider& strength = slider("vignetEffectSlider");
    hold(strength);
    // Pressed while the button is still down. The undo has to take back the drag and leave the
    // typed 30; the move and the release after it must change nothing.
    press(QKeySequence::Undo);
    test::dragTo(strength, {100, 8});
    QTest::mouseRelease(&strength, Qt::LeftButton, {}, {100, 8});
    EXPECT_EQ(strength.value(), 30);
    EXPECT_TRUE(isEnabled(Redo));

    // A release can also go astray with no command to blame.
    hold(strength);
    letGoElsewhere();
    hover(strength, {120, 8});
    // The drag from 30 went 20 pixels before the release was lost. A value of 60 or more would
    // mean that the slider had followed the hover as well.
    EXPECT_LT(strength.value(), 60);
    // Redo is gone because the new drag is a change made after the undo.
    EXPECT_FALSE(strength.isSliderDown() || isEnabled(Redo));
}

TEST_F(ControlsJourney, AScreenReaderPressesWhatAClickPresses)
{
    open({picture("a.png", test::photoLike(480, 320)), picture("b.png", test::photoLike(480, 320))});
    // Goes through the accessibility interface and sends no mouse event. The name is checked on
    // the way, since a control without one could not be announced. Inside this test it hides the
    // fixture's press().
    const auto press = [this](QWidget& control) {
        QAccessibleInterface* accessible = QAccessible::queryAccessibleInterface(&control);
        EXPECT_FALSE(accessible->text(QAccessible::Name).isEmpty()) << qPrintable(control.objectName());
        QAccessibleActionInterface* actions = accessible->actionInterface();
        EXPECT_TRUE(actions->actionNames().contains(QAccessibleActionInterface::pressAction()));
        actions->doAction(QAccessibleActionInterface::pressAction());
        QCoreApplication::processEvents();
        settle();
    };
    const auto pageButton = [this](EToolTab tab) -> QWidget& {
        return *test::child<QToolBar>(*window, "m_pMainToolBar").widgetForAction(shell().commands->moduleAction(tab));
    };

    press(test::child(panel(), "titleButton3"));
    EXPECT_TRUE(slider("brightnessSlider").isVisible());
    press(pageButton(kTabEffects));
    EXPECT_EQ(shell().tab(), kTabEffects);
    press(test::child(panel(), "FXPushButton"));
    press(*test::child(panel(), "effectWidget").findChildren<CEffectThumnail*>().at(3));
    EXPECT_TRUE(window->isMainWindowModified());

    dialogs.expectSaveQuestion(EAnswer::No);
    press(thumbnail(1));
    EXPECT_EQ(fileName(), "b.png");
    for (const char* name : {"m_pMainToolBar", "m_pSubToolBar", "m_pZoomSlider"}) {
        const QString words =
            QAccessible::queryAccessibleInterface(&test::child(*window, name))->text(QAccessible::Name);
        // A name that begins with "m_" would be the object name read aloud instead of words.
        EXPECT_FALSE(words.isEmpty() || words.startsWith("m_")) << name;
    }
}

TEST_F(ControlsJourney, OnlyTheLastToneMappingEndsTheWaitForIt)
{
    develop();
    unfold("basicAdjustBtn");
    // A field can have the keyboard focus, and lose it to a click, just in an active window.
    window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window.get()));
    test::typeInto(panel(), "brightnessLineEdit", "40");
    // The typed value is sent first and answered by kCmdAdjust. Neither this nor the tone mapping
    // may end the wait; the preview that follows does.
    EXPECT_EQ(answersDuringWaitOf([&] { test::click(panel(), "BalancerRadioButton"); }),
              (QList<int>{ZOR::kCmdAdjust, ZOR::kCmdToneMapping, ZOR::kCmdPreview}));

    // The click sends the typed value first, so there are two mappings.
    test::typeInto(panel(), "ltbStrenthLineEdit", "5");
    test::click(panel(), "CompressorRadioButton");
    settle();
    // Had the wait ended with the first mapping, this would be its picture, and the second would
    // change it during the export.
    const cv::Mat atTheEnd = shown();
    exported();
    EXPECT_EQ(test::largestDifference(shown(), atTheEnd), 0);
}

TEST_F(ControlsJourney, ASlidersAnswerDoesNotEndTheWaitForAnEnhancementOrAnEffect)
{
    openPhoto();
    test::dragSlider(panel(), "brightnessSlider", 40);
    // The answer to the slider is still on its way when the enhancement is asked for. It arrives
    // first and must not end the wait.
    EXPECT_EQ(answersDuringWaitOf([&] { test::click(panel(), "imageStrongButton"); }),
              (QList<int>{ZOR::kCmdAdjust, ZOR::kCmdRender}));

    dialogs.expectApplyQuestion(EAnswer::No);
    switchTo(kTabEffects);
    slider("vignetEffectSlider").setValue(40);
    QWidget* effect = test::child(panel(), "effectWidget").findChildren<CEffectThumnail*>().at(3);
    // The same kCmdRender that ends the wait above belongs to the slider here, so the wait has to
    // last until kCmdEffect.
    EXPECT_EQ(answersDuringWaitOf([&] { QTest::mouseClick(effect, Qt::LeftButton); }),
              (QList<int>{ZOR::kCmdRender, ZOR::kCmdEffect}));
}

TEST_F(ControlsJourney, ALaterPreviewDoesNotTakeThePlaceOfTheOneThatAResetWaitsFor)
{
    openPhoto();
    switchTo(kTabFineAdjust);
    test::dragSlider(panel(), "brightnessSlider", 40);
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabQuickAdjust);
    // The reset and the change of scale follow each other with no events in between, so both
    // requests are under way together. The list of answers is not used; what counts is that the
    // wait begins and is settled.
    answersDuringWaitOf([&] {
        shell().commands->action(ResetAll)->trigger();
        shell().view->setFitScale();
    });
}
