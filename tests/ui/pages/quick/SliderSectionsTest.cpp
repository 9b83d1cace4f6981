/*
 * Tests the slider sections of the quick page: what each gesture sends, what counts as one undo
 * step and how linked controls follow one another. Values sent while a slider or a curve point
 * moves carry "drop", whereas undo and reset requests do not. A reset covers several algorithms,
 * so it switches them off, sets them and switches them on again. The colour tests rely on
 * temperature and tint on one side and red, green and blue on the other being two views of one
 * white balance. colorSliders() lists them in that order.
 */
#include "support/ui/PanelTest.h"
#include "ui/adjust/CurveWidget.h"
#include "ui/pages/quick/FastAdjustWidget.h"

#include <QShortcut>

using namespace test;

namespace {

class QuickSliders : public CPanelTest<CFastAdjustWidget>
{
protected:
    CCurveWidget& curve() const { return *page.findChild<CCurveWidget*>(); }
    // The drag starts eight pixels below its target, so the press creates a point at y + 8 and the
    // move carries it to the target.
    void bendCurve(QPoint to) const { drag(curve(), to + QPoint(0, 8), to); }
};

} // namespace

TEST_F(QuickSliders, EachSliderSendsItsOwnAlgorithm)
{
    // The numbers left out belong to other controls: 12 is the curve, 15 carries temperature and
    // tint together, 16 comes from auto1 and 19 appears in the reset of section 6.
    const std::pair<const char*, int> sliders[]{
        {"brightness", 4}, {"contrast", 5},    {"saturation", 6},    {"exposure", 7},
        {"shadows", 8},    {"hightlights", 9}, {"white", 10},        {"black", 11},
        {"temp", 13},      {"tint", 14},       {"smoothAmount", 17}, {"radius", 18},
        {"RC", 20},        {"BY", 21},         {"lensAmount", 22},   {"lensMidpoint", 23}};
    for (const auto& [name, algorithm] : sliders) {
        child<QSlider>(page, QString(name) + "Slider").setValue(20);
        EXPECT_EQ(spy.takeText(), "set " + std::to_string(algorithm) + "=20 #4 drop") << name;
    }
}

TEST_F(QuickSliders, ADragSendsEveryValueAndIsOneStep)
{
    open("titleButton3");
    auto& slider = child<QSlider>(page, "brightnessSlider");
    const QPoint handle = panel::handleRect(slider).center();
    QTest::mousePress(&slider, Qt::LeftButton, {}, handle);
    dragTo(slider, handle + QPoint(10, 0));
    // 200 pixels is more than the slider is wide, so the value stops at its maximum of 100.
    dragTo(slider, handle + QPoint(200, 0));
    EXPECT_EQ(spy.take().size(), 2);
    EXPECT_EQ(text("brightnessLineEdit"), "100");
    EXPECT_TRUE(marked());
    // During the drag the page is already marked as changed, but the undo step comes into being at
    // the release.
    EXPECT_FALSE(host.undoEnabled);
    QTest::mouseRelease(&slider, Qt::LeftButton, {}, handle + QPoint(200, 0));
    EXPECT_TRUE(host.undoEnabled);

    // The handle can be grabbed at the very end, and letting it go unmoved is no step.
    QTest::mouseClick(&slider, Qt::LeftButton, {}, panel::handleRect(slider).center());
    dragSlider(page, "contrastSlider", 20);
    startAfresh();
    // Just two steps exist, contrast and brightness. Had the unmoved click counted as a step, the
    // second undo below would not answer true.
    EXPECT_FALSE(page.undo());
    EXPECT_TRUE(enabled("reset3"));
    EXPECT_TRUE(page.undo());
    EXPECT_FALSE(enabled("reset3"));
    // Redo answers false because the contrast step is still waiting after brightness has been
    // restored.
    EXPECT_FALSE(page.redo());
    EXPECT_EQ(spy.takeText(), "set 5=0 #4; set 4=0 #4; set 4=100 #4");
    EXPECT_TRUE(marked());
}

TEST_F(QuickSliders, AGroovePressJumpsAndTheWheelDoesNothing)
{
    open("titleButton3");
    auto& slider = child<QSlider>(page, "contrastSlider");
    // The arithmetic below needs this width: x = 100 is four fifths of 125, and four fifths of the
    // way from -100 to 100 is 60.
    ASSERT_EQ(slider.width(), 125);
    QTest::mouseClick(&slider, Qt::LeftButton, {}, {100, 8});
    QWheelEvent wheel({50, 8}, {}, {}, {0, 120}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(&slider, &wheel);
    // Qt passes an ignored wheel event on to the parent widget, so the page can still scroll while
    // the pointer is over a slider.
    EXPECT_FALSE(wheel.isAccepted());
    EXPECT_EQ(spy.takeText(), "set 5=60 #4 drop");
}

TEST_F(QuickSliders, AMiddleClickOrAKeyIsOneStep)
{
    for (const auto& [title, name] : {std::pair("titleButton3", "contrastSlider"), {"titleButton5", "greenSlider"}}) {
        SCOPED_TRACE(name);
        open(title);
        QTest::mouseClick(&child(page, name), Qt::RightButton, {}, {100, 8});
        QTest::mouseClick(&child(page, name), Qt::MiddleButton, {}, {100, 8});
        const int clicked = value(name);
        EXPECT_GT(clicked, 0);
        // The letter must add no step: a single undo after Home has to lead straight back to the
        // clicked value.
        QTest::keyClick(&child(page, name), Qt::Key_A);
        QTest::keyClick(&child(page, name), Qt::Key_Home);
        EXPECT_EQ(value(name), -100);
        EXPECT_FALSE(page.undo());
        EXPECT_EQ(value(name), clicked);
        EXPECT_TRUE(page.undo());
        EXPECT_EQ(value(name), 0);
    }
}

TEST_F(QuickSliders, CommitsATypedNumberAndMendsAnUnfinishedOne)
{
    open("titleButton4");
    // The box and the slider use different scales: 50 is sent as 63, and the box must keep the
    // typed 50.
    enter(page, "whiteLineEdit", "50");
    EXPECT_EQ(text("whiteLineEdit"), "50");
    // The comma turns into a point while the text is still being typed; the click on the page then
    // commits it as 32.
    typeInto(page, "exposureLineEdit", "1,3");
    EXPECT_EQ(text("exposureLineEdit"), "1.3");
    QTest::mouseClick(&page, Qt::LeftButton);
    // A lone minus is no number, so losing focus restores 0 and leaves no request and no step.
    typeInto(page, "shadowsLineEdit", "-").clearFocus();
    EXPECT_EQ(text("shadowsLineEdit"), "0");
    EXPECT_EQ(spy.takeText(), "set 10=63 #4 drop; set 7=32 #4 drop");
    EXPECT_FALSE(page.undo());
    EXPECT_TRUE(page.undo());
}

TEST_F(QuickSliders, TheExposureBoxShowsHundredthsAndTakesTenths)
{
    open("titleButton4");
    // One slider step is 0.04 in the box: -33 shows as -1.32, and the typed -2.4 becomes -60.
    dragSlider(page, "exposureSlider", -33);
    EXPECT_EQ(text("exposureLineEdit"), "-1.32");
    enter(page, "exposureLineEdit", "-2.47");
    EXPECT_EQ(text("exposureLineEdit"), "-2.4");
    EXPECT_EQ(value("exposureSlider"), -60);
}

TEST_F(QuickSliders, TheWindowKeepsItsUndoKeyAfterADrag)
{
    open("titleButton3");
    QShortcut undoKey(QKeySequence::Undo, &page, [this] { page.undo(); });
    dragSlider(page, "brightnessSlider", 30);
    // After a drag the focus is in the number box. A QLineEdit normally claims Ctrl+Z for its own
    // text, so the box has to let the key through to the page's shortcut.
    ASSERT_TRUE(child(page, "brightnessLineEdit").hasFocus());
    QTest::keyClick(page.windowHandle(), Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(value("brightnessSlider"), 0);
}

TEST_F(QuickSliders, AResetAndItsUndoEachRenderOnce)
{
    open("titleButton6");
    // The radius can be used only while the smoothing amount is not zero, which is why the amount
    // is dragged first.
    EXPECT_FALSE(enabled("radiusSlider"));
    dragSlider(page, "smoothAmountSlider", 40);
    dragSlider(page, "radiusSlider", 300);
    startAfresh();
    click(page, "reset7");
    // The values are set while 17 to 19 are switched off, so the intermediate ones are not
    // rendered; the box shows the radius default 150 as 1.5.
    EXPECT_EQ(spy.takeText(), "enable 17=0; enable 18=0; enable 19=0; set 17=0 #4; set 18=150 #4; set 19=0 #4; "
                              "enable 17=1; enable 18=1; enable 19=1; set 31=0 #4");
    EXPECT_EQ(text("radiusLineEdit"), "1.5");
    EXPECT_FALSE(enabled("reset7") || enabled("radiusSlider") || enabled("radiusLineEdit"));
    EXPECT_TRUE(marked());

    page.undo();
    EXPECT_EQ(spy.takeText(), "enable 17=0; enable 18=0; enable 19=0; set 17=40 #4; set 18=300 #4; set 19=0 #4; "
                              "enable 17=1; enable 18=1; enable 19=1; set 31=0 #4");
    EXPECT_TRUE(enabled("reset7") && enabled("radiusSlider"));
    dragSlider(page, "smoothAmountSlider", 0);
    EXPECT_FALSE(enabled("radiusSlider"));
}

TEST_F(QuickSliders, ACurveStepRestoresThatCurveAndNothingElse)
{
    open("titleButton4");
    bendCurve({40, 80});
    // The press sends the new point at 40:88, the move sends it at 40:80, and the release repeats
    // that curve without "drop", so the final shape is not droppable.
    EXPECT_EQ(spy.takeText(), "set 12=0:166,40:88,166:0,166:166 #4 drop; set 12=0:166,40:80,166:0,166:166 #4 drop; "
                              "set 12=0:166,40:80,166:0,166:166 #4");
    // Pressing an existing point without moving it must not send anything.
    QTest::mouseClick(&curve(), Qt::LeftButton, {}, {40, 80});
    EXPECT_EQ(spy.takeText(), "");

    dragSlider(page, "shadowsSlider", 20);
    bendCurve({120, 20});
    click(page, "reset5");
    EXPECT_TRUE(enabled("reset4") && !enabled("reset5"));
    startAfresh();
    // The steps so far are first bend, shadows, second bend and curve reset. Two undos take back
    // the last two, and the shadows slider must stay at 20.
    page.undo();
    page.undo();
    EXPECT_EQ(spy.takeText(), "set 12=0:166,40:80,120:20,166:0,166:166 #4; set 12=0:166,40:80,166:0,166:166 #4");
    EXPECT_EQ(value("shadowsSlider"), 20);
    EXPECT_TRUE(enabled("reset4") && enabled("reset5") && marked());

    page.undo();
    // Discards the request from undoing the shadows step, so the next text shows the last curve
    // undo alone.
    spy.take();
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(spy.takeText(), "set 12=0:166,166:0,166:166 #4");
    EXPECT_FALSE(enabled("reset4") || enabled("reset5"));
}

TEST_F(QuickSliders, TheToneResetTakesTheCurveWithItAndGivesItBack)
{
    open("titleButton4");
    bendCurve({40, 80});
    dragSlider(page, "exposureSlider", 10);
    click(page, "reset4");
    // An untouched curve has two points, its ends, so the tone reset has straightened the curve as
    // well.
    EXPECT_EQ(curve().points().size(), 2);
    EXPECT_FALSE(enabled("reset5"));
    spy.take();
    page.undo();
    // Searches for a part of the text only: the curve has to be restored among the other values,
    // before the algorithms are switched on again.
    EXPECT_NE(spy.takeText().find("enable 12=0; set 7=10 #4; set 8=0 #4; set 9=0 #4; set 10=0 #4; set 11=0 #4; "
                                  "set 12=0:166,40:80,166:0,166:166 #4; enable 7=1"),
              std::string::npos);
    EXPECT_TRUE(enabled("reset5"));
}

TEST_F(QuickSliders, TheColourSlidersFollowOneAnotherAndReturnTogether)
{
    open("titleButton5");
    dragSlider(page, "redSlider", 10);
    EXPECT_EQ(colorSliders(), (QList{4678, 515, 10, 0, 0}));
    page.onSetTempAndTint(9000, 550);
    // The same white balance a second time must add neither a request nor a step; the text below
    // has one "15=9000,550".
    page.onSetTempAndTint(9000, 550);
    EXPECT_EQ(colorSliders(), (QList{9000, 550, 60, 18, -77}));
    dragSlider(page, "tempSlider", 0);
    // The blue slider stops at 100 although the channel itself lies beyond it.
    EXPECT_EQ(colorSliders(), (QList{0, 550, -100, 57, 100}));
    click(page, "auto1");
    EXPECT_EQ(spy.takeText(), "set 15=4678,515 #4 drop; set 15=9000,550 #4 drop; set 13=0 #4 drop; set 16=0 #4");

    click(page, "reset6");
    EXPECT_EQ(spy.takeText(), "enable 13=0; enable 14=0; set 13=4500 #4; set 14=550 #4; enable 13=1; enable 14=1; "
                              "set 31=0 #4");
    // These take back the reset and the temperature drag, the next undo the picked colour, and the
    // last one the red drag. auto1 must not have left a step of its own.
    page.undo();
    page.undo();
    spy.take();
    EXPECT_FALSE(page.undo());
    EXPECT_EQ(colorSliders(), (QList{4678, 515, 10, 0, 0}));
    EXPECT_EQ(spy.takeText(), "set 15=4678,515 #4 drop");
    EXPECT_TRUE(page.undo());
    EXPECT_FALSE(enabled("reset6"));
}

TEST_F(QuickSliders, AColourGestureThatMovesNothingChangesNothing)
{
    open("titleButton5");
    // Neither view of the white balance converts back to the other exactly, least of all at a slider's end.
    for (const auto& [moved, position] : {std::pair("tintSlider", 550), {"tempSlider", 0}, {"redSlider", 30}}) {
        SCOPED_TRACE(moved);
        dragSlider(page, moved, position);
        const QList<int> before = colorSliders();
        // Drops the request of the drag that set the position, so any text found below comes from
        // the gestures that should change nothing.
        startAfresh();
        for (const char* name : {"greenSlider", "tempSlider"})
            dragSlider(page, name, value(name));
        enter(page, "greenLineEdit", text("greenLineEdit"));
        EXPECT_EQ(colorSliders(), before);
        EXPECT_EQ(spy.takeText(), "");
    }
}

TEST_F(QuickSliders, AChannelThatItsSliderCutsOffKeepsItsValueUntilItIsMoved)
{
    open("titleButton5");
    // Blue is 156 here, and its slider shows 100.
    dragSlider(page, "tempSlider", 0);
    // If the conversion started from the displayed 100 instead of the real 156, this one step of
    // green would throw the temperature above 1000, as the real blue of 100 does further down.
    const auto expectSmallStepOfGreen = [this] {
        const int tint = value("tintSlider");
        dragSlider(page, "greenSlider", value("greenSlider") + 1);
        EXPECT_LT(value("tempSlider"), 30);
        EXPECT_NEAR(value("tintSlider"), tint, 20);
    };
    expectSmallStepOfGreen();

    // Going to 99 and back makes 100 the channel's real value. The two undos must then bring back
    // the hidden 156, not the 100 on display.
    dragSlider(page, "blueSlider", 99);
    dragSlider(page, "blueSlider", 100);
    EXPECT_GT(value("tempSlider"), 1000);
    page.undo();
    page.undo();
    expectSmallStepOfGreen();

    // Undoing a reset has to restore the hidden value too, not just the slider positions.
    click(page, "reset6");
    page.undo();
    expectSmallStepOfGreen();
}

TEST_F(QuickSliders, ThePickerIsArmedAndDisarmedTogetherWithTheView)
{
    const std::function<void()> waysToDisarm[]{
        // The button is disabled while the picker is armed, yet a click on it still has to disarm.
        [&] { QTest::mouseClick(&child(page, "mousePicker"), Qt::LeftButton); },
        [&] { open("titleButton3"); },
        [&] { view.initMouseStyle(); },
        [&] { page.initFastAdjustWidget(); },
    };
    for (const auto& disarm : waysToDisarm) {
        QTest::mouseClick(&child(page, "mousePicker"), Qt::LeftButton);
        // Each pass arms the picker again, so a way that disarmed only the page or only the view
        // would spoil the next pass; hence the asserts.
        ASSERT_TRUE(view.m_bMousePickerEnabled && !enabled("mousePicker"));
        disarm();
        ASSERT_TRUE(!view.m_bMousePickerEnabled && enabled("mousePicker"));
    }
}
