/*
 * Plays user gestures on the tone-mapping page and compares the requests, host flags and widget
 * states that follow. HdrPanel and DevelopPanel run one fixture over two variants of the page.
 * Gestures go in through helpers such as click and dragSlider. What was sent comes back from spy,
 * and taking it empties the spy, so an expected text covers just what happened since the last
 * take. In that text, "set n=v #c" stands for algorithm n, value v and cmdId c. page.undo() and
 * page.redo() answer true once no further step is left in their direction.
 */
#include "support/ui/PanelTest.h"
#include "ui/adjust/CurveWidget.h"
#include "ui/pages/hdr/HdrTab.h"
#include "ui/pages/hdr/RawTab.h"

using namespace test;

using HdrPanel = CPanelTest<CHdrTab>;
using DevelopPanel = CPanelTest<CRawTab>;

TEST_F(HdrPanel, SendsEachAdjustmentUnderItsOwnAlgorithm)
{
    // 24 and 27 have no entry: 24 is the curve, tested further down, and 27 shows up in the
    // sharpness reset.
    const std::pair<const char*, int> sliders[]{
        {"brightness", 16},   {"contrast", 17},         {"saturation", 18}, {"exposureLevel", 19},
        {"shadowsLevel", 20}, {"hightlightsLevel", 21}, {"whiteLevel", 22}, {"blackLevel", 23},
        {"amountSharp", 25},  {"radiusSharp", 26},      {"RC", 28},         {"BY", 29},
        {"lensAmount", 30},   {"lensMidpoint", 31},     {"temp", 32},       {"tint", 33},
    };
    for (const char* title : {"basicAdjustBtn", "levelBtn", "colorBtn", "sharpnessBtn", "aberrationBtn", "lensBtn"})
        open(title);
    for (const auto& [name, algorithm] : sliders) {
        dragSlider(page, name + QString("Slider"), 40);
        // The whole request is compared here because takeText leaves out the page; as text,
        // brightness would read "set 16=40 #4 drop".
        const ZOR::SClientRequest expected{
            .page = ZOR::kPageHdr, .algorithm = algorithm, .value = 40, .cmdId = 4, .droppable = true};
        EXPECT_EQ(spy.take(), QList{expected}) << name;
    }
    EXPECT_FALSE(host.busy);

    click(page, "auto1");
    click(page, "sharpnessReset");
    // auto1 accounts for "set 35=0". The reset switches 25 to 27 off, sets their defaults,
    // switches them on again and closes with "set 38=0".
    EXPECT_EQ(spy.takeText(), "set 35=0 #4; enable 25=0; enable 26=0; enable 27=0; set 25=0 #4; set 26=150 #4; "
                              "set 27=0 #4; enable 25=1; enable 26=1; enable 27=1; set 38=0 #4");
}

TEST_F(HdrPanel, SendsAnOperatorValueOnceHoweverItIsGiven)
{
    auto& slider = child<QSlider>(page, "ltbStrenthSlider");
    const int middle = slider.height() / 2;
    // The gestures build on one another from the default 58: a drag to 30, a typed 70, one key
    // step up to 71, then a press at x = 0 that jumps to 0.
    const std::pair<std::function<void()>, int> gestures[]{
        {[&] { dragSlider(page, "ltbStrenthSlider", 30); }, 30},
        {[&] { enter(page, "ltbStrenthLineEdit", "70"); }, 70},
        {[&] { QTest::keyClick(&slider, Qt::Key_Right); }, 71},
        {[&] {
             QTest::mouseClick(&slider, Qt::LeftButton, {}, {0, middle});
         },
         0},
    };
    for (const auto& [gesture, result] : gestures) {
        SCOPED_TRACE(result);
        startAfresh();
        host.calls.clear();
        gesture();
        EXPECT_EQ(spy.takeText(), "set 1=" + std::to_string(result) + " #3");
        EXPECT_EQ(text("ltbStrenthLineEdit").toInt(), result);
        EXPECT_EQ(host.calls, QStringList{"showWaitMsg"});
        EXPECT_TRUE(marked() && enabled("tomappingReset"));
    }

    // Four gestures made four steps, so three undos answer false and the fourth true; that one
    // restores 58 and the reset button goes off.
    for (int step = 0; step < 3; ++step)
        EXPECT_FALSE(page.undo());
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(spy.takeText(), "set 1=71 #3; set 1=70 #3; set 1=30 #3; set 1=58 #3");
    EXPECT_FALSE(enabled("tomappingReset"));
}

TEST_F(HdrPanel, ResetKeepsTheOperatorAndUndoEndsOnBalancer)
{
    dragSlider(page, "ltbLightSlider", 10);
    click(page, "EnhancerRadioButton");
    // Clicking the operator that is already chosen must send nothing, so the text below holds a
    // single "set 0=2".
    click(page, "EnhancerRadioButton");
    EXPECT_TRUE(shown("widget_2") && !shown("widget_5"));
    dragSlider(page, "lteLightSlider", 20);
    click(page, "tomappingReset");
    // Counted from zero, places 0, 2 and 4 hold the operator and the two light values. The reset
    // turns 10 into 45 and 20 into 0, covering both operators, but keeps operator 2.
    EXPECT_EQ(spy.takeText(), "set 2=10 #3; set 0=2 #3; set 4=20 #3; tonemap 2,58,45,42,0,58,50,100,50,0,0,0,50,50 #3");
    EXPECT_FALSE(enabled("tomappingReset"));

    for (const char* sent : {"tonemap 2,58,10,42,20,58,50,100,50,0,0,0,50,50 #3", "set 4=0 #3", "set 0=1 #3"}) {
        startAfresh();
        page.undo();
        EXPECT_EQ(spy.takeText(), sent);
        EXPECT_TRUE(marked() && enabled("tomappingReset"));
    }
    EXPECT_TRUE(checked("BalancerRadioButton") && shown("widget_5") && enabled("ltbLightSlider"));
    EXPECT_EQ(value("ltbLightSlider"), 10);
}

TEST_F(HdrPanel, AHalfTypedValueDoesNotOvertakeTheChoiceOfAnotherOperator)
{
    typeInto(page, "ltbStrenthLineEdit", "12");
    click(page, "CompressorRadioButton");
    // The click has to commit the pending 12 before it switches operator; in the other order the
    // value would arrive after the switch.
    EXPECT_EQ(spy.takeText(), "set 1=12 #3; set 0=3 #3");
    page.undo();
    EXPECT_EQ(spy.takeText(), "set 0=1 #3");
}

TEST_F(HdrPanel, UndoingACurveLeavesTheLevelSliders)
{
    open("levelBtn");
    dragSlider(page, "shadowsLevelSlider", 20);
    drag(*page.findChild<CCurveWidget*>(), {80, 80}, {80, 40});
    startAfresh();
    page.undo();
    EXPECT_EQ(spy.takeText(), "set 24=0:166,166:0,166:166 #4");
    EXPECT_EQ(value("shadowsLevelSlider"), 20);
    EXPECT_TRUE(marked());
}

TEST_F(HdrPanel, EnteringThePageForgetsEverythingWithoutAWord)
{
    click(page, "CompressorRadioButton");
    dragSlider(page, "ltcStrenthSlider", 5);
    open("colorBtn");
    page.onSetTempAndTint(2000, 300);
    startAfresh();

    page.initHdrTabWidget();
    // With both histories empty, undo and redo answer true and, as the next line shows, send
    // nothing.
    EXPECT_TRUE(page.undo() && page.redo());
    EXPECT_EQ(spy.takeText(), "");
    EXPECT_FALSE(host.modified || host.toApply);
    EXPECT_TRUE(checked("BalancerRadioButton") && shown("widget_5"));
    for (const char* name : {"NoneRadioButton", "mappingRadioButton", "widget_3", "widget_4", "colorWidget"})
        EXPECT_FALSE(shown(name)) << name;
    EXPECT_EQ(text("ltcStrenthLineEdit"), "58");
    EXPECT_EQ(colorSliders(), QList({4500, 550, 0, 0, 0}));
    EXPECT_FALSE(enabled("tomappingReset") || enabled("colorReset"));
}

TEST_F(HdrPanel, FoldingASectionDisarmsThePicker)
{
    open("colorBtn");
    QTest::mouseClick(&child(page, "mousePicker"), Qt::LeftButton);
    ASSERT_TRUE(view.m_bMousePickerEnabled);
    open("lensBtn");
    EXPECT_FALSE(view.m_bMousePickerEnabled);
}

TEST_F(DevelopPanel, ARawFileStartsOnNoneWhichHasNothingToReset)
{
    const auto showsNone = [this] {
        return checked("NoneRadioButton") && !shown("tomappingReset") && !shown("widget_5");
    };
    EXPECT_TRUE(showsNone());
    click(page, "BalancerRadioButton");
    // Looks at the first request without taking it, so the text compared below still starts with
    // it.
    EXPECT_EQ(spy.requests.value(0).page, ZOR::kPageDevelop);
    EXPECT_TRUE(page.undo());
    EXPECT_TRUE(showsNone());
    EXPECT_TRUE(page.redo());
    EXPECT_TRUE(shown("tomappingReset") && shown("widget_5"));
    EXPECT_EQ(spy.takeText(), "set 0=1 #3; set 0=0 #3; set 0=1 #3");

    // 58 is the default, so a drag that ends there leaves nothing to reset; 59 is the nearest
    // value that does.
    dragSlider(page, "ltbStrenthSlider", 58);
    EXPECT_FALSE(enabled("tomappingReset"));
    dragSlider(page, "ltbStrenthSlider", 59);
    EXPECT_TRUE(enabled("tomappingReset"));
}

TEST_F(DevelopPanel, AnHdrFileIsNeverLeftWithoutAnOperator)
{
    page.formatFilter(true);
    page.initRawTabWidget();
    EXPECT_FALSE(shown("NoneRadioButton"));
    open("basicAdjustBtn");
    dragSlider(page, "contrastSlider", 10);
    click(page, "EnhancerRadioButton");
    // Drops the requests made so far, leaving the undo of the operator choice as the sole source
    // of the text below.
    startAfresh();

    page.undo();
    EXPECT_EQ(spy.takeText(), "set 0=1 #3");
    EXPECT_TRUE(checked("BalancerRadioButton") && shown("widget_5") && shown("tomappingReset"));
}
