/*
 * Tests the page of fine adjustments through its sliders, text boxes and section buttons. The page
 * is opened first, since its controls are disabled until then. Moving a control sends a request
 * with its own algorithm id and adds a step to the history. Undo and redo return true when they
 * reach the end of it, which the tests use to count steps.
 */
#include "ui/pages/fine/AlgorithmWidget.h"

#include "support/ui/PanelTest.h"

#include <QScrollArea>
#include <QScrollBar>

using namespace test;

namespace {

class FinePage : public CPanelTest<CAlgorithmWidget>
{
protected:
    void SetUp() override
    {
        CPanelTest::SetUp();
        // Shows that opening the page, not building it, is what enables the controls.
        ASSERT_FALSE(enabled("brightnessSlider"));
        page.openLDRWorkflow();
        QCoreApplication::processEvents();
    }
};

} // namespace

TEST_F(FinePage, SendsItsOwnIdsToItsOwnPage)
{
    const char* const sliders[]{"brightness", "contrast", "saturation", "exposure",   "shadows",      "hightlights",
                                "white",      "black",    "temp",       "tint",       "smoothAmount", "radius",
                                "threshold",  "RC",       "BY",         "lensAmount", "lensMidpoint"};
    for (const char* name : sliders)
        child<QSlider>(page, QString(name) + "Slider").setValue(20);
    click(page, "auto1");
    QList<int> algorithms;
    for (const ZOR::SClientRequest& request : spy.take()) {
        EXPECT_EQ(request.page, ZOR::kPageFineAdjust);
        algorithms << request.algorithm;
    }
    // One request for each of the 17 sliders, in the order of the names, then 12 for the auto
    // button. The ids 8 and 11 are absent, so they cannot be taken from a slider's position in the
    // list.
    EXPECT_EQ(algorithms, (QList{0, 1, 2, 3, 4, 5, 6, 7, 9, 10, 13, 14, 15, 16, 17, 18, 19, 12}));
    click(page, "reset4");
    EXPECT_TRUE(spy.takeText().ends_with("enable 8=1; set 21=0 #4"));
}

TEST_F(FinePage, AReleaseFarFromTheHandleJumpsAndLetsGo)
{
    auto& slider = child<QSlider>(page, "brightnessSlider");
    QTest::mousePress(&slider, Qt::LeftButton, {}, panel::handleRect(slider).center());
    // No move event comes between press and release, so the release itself has to set the value
    // and record it; undo and redo then return to 60.
    QTest::mouseRelease(&slider, Qt::LeftButton, {}, {100, 8});
    EXPECT_EQ(slider.value(), 60);
    EXPECT_FALSE(slider.isSliderDown());
    page.undo();
    page.redo();
    EXPECT_EQ(slider.value(), 60);
}

TEST_F(FinePage, AColourStepHoldsAllFiveSliders)
{
    open("titleButton5");
    dragSlider(page, "tempSlider", 9000);
    dragSlider(page, "greenSlider", 40);
    const QList<int> afterBoth = colorSliders();
    // Repeats the value already set and must add no step. The undo below therefore takes back the
    // first green drag.
    dragSlider(page, "greenSlider", 40);
    spy.take();
    EXPECT_FALSE(page.undo());
    // One request with two numbers restores the colour, yet all five sliders have to return to
    // where the temperature drag left them.
    EXPECT_EQ(colorSliders(), (QList{9000, 550, 60, 18, -77}));
    EXPECT_EQ(spy.takeText(), "set 11=9000,550 #1 drop");
    EXPECT_TRUE(page.redo());
    EXPECT_EQ(colorSliders(), afterBoth);
}

TEST_F(FinePage, ItsBoxesShowTenthsAndBringBackAnEmptiedText)
{
    open("titleButton4");
    dragSlider(page, "exposureSlider", -37);
    EXPECT_EQ(text("exposureLineEdit"), "-1.5");
    spy.take();
    // Emptying the box and leaving it restores the shown text without a request.
    typeInto(page, "exposureLineEdit", "").clearFocus();
    EXPECT_EQ(text("exposureLineEdit"), "-1.5");
    EXPECT_EQ(spy.takeText(), "");
}

TEST_F(FinePage, OnlyATypedZeroDisablesTheRadius)
{
    open("titleButton6");
    dragSlider(page, "smoothAmountSlider", 20);
    dragSlider(page, "smoothAmountSlider", 0);
    // Zero reached by dragging keeps the radius usable, so the way the value was entered matters
    // and not just the value.
    EXPECT_TRUE(enabled("radiusSlider"));
    enter(page, "smoothAmountLineEdit", "0");
    EXPECT_FALSE(enabled("radiusSlider"));
}

TEST_F(FinePage, FoldsFreelyAndScrollsToASectionThatOpensOutOfSight)
{
    const QScrollBar& bar = *page.scrollArea()->verticalScrollBar();
    page.resize(200, 600);
    open("titleButton4");
    EXPECT_TRUE(shown("widget_4") && shown("widget_7"));
    // The opened section's title is scrolled to the very top of the page.
    EXPECT_EQ(bar.value(), child(page, "titleButton4").y());

    page.openLDRWorkflow();
    EXPECT_TRUE(shown("widget_4") && !shown("widget_7"));
    EXPECT_EQ(bar.value(), 0);
}

TEST_F(FinePage, ResettingEverythingWaitsOnlyAfterAChange)
{
    page.resetAllDeal();
    EXPECT_FALSE(host.busy);
    dragSlider(page, "contrastSlider", 30);
    EXPECT_TRUE(page.isImageParamChanged() && marked());
    spy.take();
    page.resetAllDeal();
    EXPECT_EQ(value("contrastSlider"), 0);
    EXPECT_TRUE(host.busy);
    // The reset also discards the history, so it cannot be undone. It leaves the host busy and
    // sends no request from here.
    EXPECT_FALSE(page.isImageParamChanged() || host.undoEnabled);
    EXPECT_EQ(spy.takeText(), "");
}
