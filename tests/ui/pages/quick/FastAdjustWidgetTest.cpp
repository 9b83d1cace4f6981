/*
 * Covers what the quick page does besides plain sliders: folding sections, crop ratios,
 * enhancement buttons, resizing, effects and the fresh start of a visit. The tests act on child
 * widgets by object name, then check three places: spy for requests, host for the busy, modified
 * and undo flags, and view for the crop frame. Several of them assert that a gesture sends
 * nothing, which matters as much as what is sent. Resize tests first call view.showSize, because
 * the derived sides depend on the picture size given there.
 */
#include "ui/pages/quick/FastAdjustWidget.h"

#include "support/ui/PanelTest.h"
#include "ui/adjust/EffectThumnail.h"

using namespace test;

using QuickPage = CPanelTest<CFastAdjustWidget>;

TEST_F(QuickPage, KeepsOneSectionOpenAndTheFrameOnlyWithCrop)
{
    EXPECT_FALSE(shown("FXPushButton"));
    EXPECT_FALSE(enabled("cutResetPushButton") || enabled("imageEnhanceReset") || enabled("resizeResetPushButton"));
    open("cutPushButton");
    EXPECT_TRUE(shown("cutWidget") && view.isCutFrameShown());
    open("titleButton6");
    EXPECT_TRUE(shown("hisWidget") && shown("radiusSlider"));
    EXPECT_FALSE(shown("cutWidget") || view.isCutFrameShown() || shown("thresholdSlider") || shown("numLabel22"));

    // A zoom closes the crop section and no other.
    page.setCutFrameBack();
    EXPECT_TRUE(checked("titleButton6") && shown("widget_9"));
    // Opening a section that is already open folds it, and the choice falls back to histogramBtn.
    open("titleButton6");
    EXPECT_TRUE(checked("histogramBtn") && !shown("widget_9"));
    open("cutPushButton");
    page.setCutFrameBack();
    EXPECT_TRUE(checked("histogramBtn"));
    EXPECT_FALSE(shown("cutWidget") || view.isCutFrameShown());
}

TEST_F(QuickPage, ScrollsToAnOpenedSectionButKeepsTheHistogramInSight)
{
    const auto wholeInSight = [this](const char* name) {
        // visibleRegion is clipped by the parents, so its bounds equal the widget's rect only when
        // no edge is scrolled out of sight.
        const QWidget& widget = child(page, name);
        return widget.visibleRegion().boundingRect() == widget.rect();
    };
    page.resize(200, 585);
    open("resizeButton");
    EXPECT_TRUE(wholeInSight("resizeOKButton"));
    open("titleButton4");
    EXPECT_TRUE(wholeInSight("hisWidget"));
}

TEST_F(QuickPage, ARatioButtonOnlyShapesTheFrame)
{
    page.setOriginalSize(640, 480);
    // Width over height, compared exactly as doubles. None of these equals the picture's own 640 /
    // 480, so a value taken from the picture would be noticed.
    const std::pair<const char*, double> ratios[]{
        {"constrainBtn11", 16.0 / 9}, {"constrainBtn0", 0}, {"constrainBtn6", 5.0 / 7}, {"constrainBtn1", 1}};
    for (const auto& [button, ratio] : ratios) {
        click(page, button);
        EXPECT_EQ(view.constrainScale(), ratio) << button;
    }
    EXPECT_EQ(spy.takeText(), "");
    EXPECT_FALSE(host.undoEnabled);
}

TEST_F(QuickPage, TheEnhancementButtonsFollowEveryStep)
{
    const auto buttons = [this] {
        std::string states;
        // One character per button: X is checked and disabled, o is free to press, - is disabled
        // and unchecked. A ? means checked yet still enabled, which no expected text contains.
        for (const char* name : {"imageSeekButton", "imageMiddleButton", "imageStrongButton", "imageEnhanceReset"})
            states += checked(name) ? (enabled(name) ? '?' : 'X') : (enabled(name) ? 'o' : '-');
        return states;
    };
    click(page, "imageMiddleButton");
    EXPECT_TRUE(host.busy);
    click(page, "imageStrongButton");
    EXPECT_EQ(buttons(), "ooXo");
    // Clears the flag set by the earlier clicks, so that marked() below depends on the reset
    // itself.
    host.modified = false;
    click(page, "imageEnhanceReset");
    EXPECT_EQ(buttons(), "ooo-");
    EXPECT_TRUE(marked());
    page.undo();
    EXPECT_EQ(buttons(), "ooXo");
    page.undo();
    EXPECT_EQ(buttons(), "oXoo");
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(buttons(), "ooo-");
    EXPECT_EQ(spy.takeText(), "set 0=50 #1; set 0=70 #1; set 0=0 #1; set 0=70 #1; set 0=50 #1; set 0=0 #1");
}

TEST_F(QuickPage, TheRatioLockDerivesTheOtherSide)
{
    // The picture is 1000 by 750. With the lock off, a new height of 1500 leaves the width alone;
    // switching the lock on then derives 1500 * 1000 / 750 = 2000.
    view.showSize(0, 1000, 750, 0, 1.0);
    open("resizeButton");
    enter(page, "resizeHeightEdit", "1500");
    EXPECT_EQ(text("resizeWidthEdit"), "1000");
    QTest::keyClick(&child(page, "resizeCheckBox"), Qt::Key_Space);
    EXPECT_EQ(text("resizeWidthEdit"), "2000");
    // 402 * 750 / 1000 is 301.5, which must round up to 302.
    enter(page, "resizeWidthEdit", "402");
    EXPECT_EQ(text("resizeHeightEdit"), "302");
    // 8388608 * 750 does not fit in 32 bits, so a product taken in int would spoil the expected
    // 6291456.
    enter(page, "resizeWidthEdit", "8388608");
    EXPECT_EQ(text("resizeHeightEdit"), "6291456");
}

TEST_F(QuickPage, AResizeThatTheClientDeclinesLeavesNoWaitAndNoStep)
{
    view.showSize(0, 1000, 750, 0, 1.0);
    open("resizeButton");
    click(page, "resizeOKButton");
    // The request does go out once; what must not follow is a busy host, an undo step or an
    // enabled reset button.
    EXPECT_EQ(spy.take(ZOR::ERequest::Resize).size(), 1);
    EXPECT_FALSE(host.busy || host.undoEnabled || host.modified || enabled("resizeResetPushButton"));
}

TEST_F(QuickPage, AQuickEffectIsSentOnceAndUndone)
{
    const auto thumbnails = page.findChildren<CEffectThumnail*>();
    // Entries count from one. The repeated 5 must add neither a request nor a step, which leaves
    // two steps to undo.
    for (const int entry : {5, 5, 8})
        QTest::mouseClick(thumbnails.at(entry - 1), Qt::LeftButton);
    EXPECT_FALSE(page.undo());
    std::array<int, 3> ids{};
    page.getEffectParam(ids[0], ids[1], ids[2]);
    // The second and third ids come back in the opposite order to the request text, which reads
    // "87,35,0".
    EXPECT_EQ(ids, (std::array{87, 0, 35}));
    EXPECT_TRUE(thumbnails.at(4)->isSelected());
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(spy.takeText(), "set 1=87,35,0 #2; set 1=91,1,0 #2; set 1=87,35,0 #2; set 1=0,0,0 #2");
    // Two effective picks and two undos make four calls; the repeated pick adds none.
    EXPECT_EQ(host.calls.count("resetFXBlendValue"), 4);
}

TEST_F(QuickPage, StartsEachVisitAfreshWithoutSendingAnything)
{
    click(page, "imageSeekButton");
    open("titleButton7");
    dragSlider(page, "lensAmountSlider", 30);
    // Left uncommitted, so the new visit must discard the 7 without sending it.
    typeInto(page, "lensMidpointLineEdit", "7");
    startAfresh();

    page.initFastAdjustWidget();
    EXPECT_EQ(value("lensAmountSlider"), 0);
    EXPECT_EQ(text("lensMidpointLineEdit"), "50");
    EXPECT_FALSE(enabled("reset8") || enabled("lensMidpointSlider") || checked("imageSeekButton") ||
                 shown("widget_10"));
    EXPECT_TRUE(page.undo());
    EXPECT_FALSE(host.undoEnabled || host.modified);
    EXPECT_EQ(spy.takeText(), "");
}
