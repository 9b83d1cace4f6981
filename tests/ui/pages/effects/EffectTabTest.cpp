/*
 * Exercises the tab that combines an effect, a frame and a vignette strength, by clicking its
 * entries and slider and reading the requests it sends. Effect and frame travel together as one
 * pair, while the vignette has a request of its own. All choices share one history, whose undo and
 * redo return true once no further step remains in that direction. The host holds the blend
 * strength of the effect, which the history has to save and restore along with the choice.
 * startAfresh clears the recorded requests and the modified mark but keeps the history.
 */
#include "ui/pages/effects/EffectTab.h"

#include "support/ui/PanelTest.h"
#include "ui/adjust/EffectThumnail.h"

#include <QScrollArea>
#include <QScrollBar>

namespace {

class EffectTab : public test::CPanelTest<CEffectTab>
{
protected:
    QList<CEffectThumnail*> entries(const QString& list) const
    {
        return test::child(page, list + "Widget").findChildren<CEffectThumnail*>();
    }

    void pick(const QString& list, int position) { QTest::mouseClick(entries(list).at(position), Qt::LeftButton); }

    QStringList highlighted() const
    {
        QStringList names;
        // Effects come before frames, so a list of two names reads as effect, then frame.
        for (const CEffectThumnail* entry : entries("effect") + entries("frame")) {
            if (entry->isSelected())
                names << entry->accessibleName();
        }
        return names;
    }

    int scrolled(const QString& list) const
    {
        return test::child<QScrollArea>(page, list + "ScrollArea").verticalScrollBar()->value();
    }

    /// The middle of the stretch of the slider's width that stands for a strength.
    QPoint at(int strength) const { return {int((strength + 0.9) * slider.width() / 100), slider.height() / 2}; }

    QSlider& slider = test::child<QSlider>(page, "vignetEffectSlider");
};

} // namespace

TEST_F(EffectTab, GivesEveryEntryAPictureOfItsOwn)
{
    const std::pair<QString, size_t> lists[]{{"Effects/E", catalogue::kEffectIds.size()},
                                             {"Frames/F", catalogue::kFrameIds.size()},
                                             {"Vignets/V", catalogue::kVignetIds.size()},
                                             {"KEffects/K", 12}};
    // File numbers start at 1, and pictures are compared only within their own list.
    for (const auto& [stem, count] : lists) {
        QList<QImage> seen;
        for (size_t place = 1; place <= count; ++place) {
            const QImage picture = resources::pixmap(QString("EffectIcons/%1%2.png").arg(stem).arg(place)).toImage();
            EXPECT_EQ(picture.size(), QSize(70, 70)) << qPrintable(stem) << place;
            EXPECT_FALSE(seen.contains(picture)) << qPrintable(stem) << place;
            seen << picture;
        }
    }
}

TEST_F(EffectTab, UnfoldsOneSectionAtATimeAtItsChosenEntry)
{
    open("FXPushButton");
    EXPECT_TRUE(page.getShowBlendWidget());
    pick("effect", 7);
    open("vignetPushButton");
    EXPECT_FALSE(shown("effectWidget") || checked("FXPushButton") || page.getShowBlendWidget());
    EXPECT_TRUE(shown("vignetEffectSlider"));
    EXPECT_FALSE(shown("vignetWidget") || shown("vignetValueLabel"));

    open("FXPushButton");
    // Reopening the section scrolls to the chosen entry: 3 * 97 is the top of the row that holds
    // position 7 when there are two entries to a row.
    EXPECT_EQ(scrolled("effect"), 3 * 97);
    test::click(page, "effectAddPage");
    test::click(page, "effectAddPage");
    test::click(page, "effectSubPage");
    // Two steps forward and one back leave a single step of 30.
    EXPECT_EQ(scrolled("effect"), 3 * 97 + 30);

    open("framePushButton");
    EXPECT_TRUE(shown("frameSlider"));
    // At this height the frame list fits without scrolling, so its slider and page button
    // disappear.
    page.resize(200, 1500);
    QCoreApplication::processEvents();
    EXPECT_FALSE(shown("frameSlider") || shown("frameAddPage"));
}

TEST_F(EffectTab, SendsThePairAndStepsThroughItsChoices)
{
    open("FXPushButton");
    // Position 0 is already chosen, so the click neither sends a request nor calls the host.
    pick("effect", 0);
    EXPECT_EQ(spy.takeText(), "");
    pick("effect", 25);
    EXPECT_EQ(host.calls, QStringList({"showWaitMsg", "resetFXBlendValue"}));
    host.calls.clear();
    open("framePushButton");
    pick("frame", 5);
    // Choosing a frame leaves the blend strength alone: resetFXBlendValue is called for a new
    // effect only.
    EXPECT_EQ(host.calls, QStringList{"showWaitMsg"});
    EXPECT_EQ(spy.takeText(), "set 0=76,0 #2; set 0=76,5 #2");
    EXPECT_EQ(highlighted(), QStringList({"Kraft Paper", "Wooden "}));
    EXPECT_TRUE(marked() && host.undoEnabled);

    startAfresh();
    // The first undo takes back the frame and returns false, because the effect is still left to
    // undo; the second one reaches the start. The redo returns false as the frame can still be
    // redone.
    EXPECT_FALSE(page.undo());
    EXPECT_TRUE(marked());
    EXPECT_TRUE(page.undo());
    EXPECT_FALSE(page.redo());
    EXPECT_EQ(spy.takeText(), "set 0=76,0 #2; set 0=0,0 #2; set 0=76,0 #2");
    EXPECT_EQ(highlighted(), QStringList({"Kraft Paper", "None"}));

    // Also recorded as a step, so one undo returns to the pair 76,0. The request carries the 1 and
    // the 20 but not the 3.
    page.setEffectParam(1, 3, 20);
    EXPECT_EQ(highlighted(), QStringList({"Cool Summer", "Film"}));
    page.undo();
    EXPECT_EQ(spy.takeText(), "set 0=1,20 #2; set 0=76,0 #2");
}

TEST_F(EffectTab, GivesEachEffectBackAtTheStrengthAtWhichItWasLeft)
{
    pick("effect", 25);
    host.effectStrength = 40;
    pick("effect", 3);
    // A newly picked effect starts at 100; the 40 is stored with the effect that was left.
    EXPECT_EQ(host.effectStrength, 100);
    host.effectStrength = 70;

    page.undo();
    EXPECT_EQ(host.effectStrength, 40);
    // Changed after the undo, so this is the value that the later redo must bring back, not the 40
    // stored earlier.
    host.effectStrength = 50;
    pick("frame", 5);
    page.undo();
    EXPECT_EQ(host.effectStrength, 50) << "the frame alone was taken back";
    page.undo();
    EXPECT_EQ(host.effectStrength, 100);
    page.redo();
    EXPECT_EQ(host.effectStrength, 50);
}

TEST_F(EffectTab, RecordsTheStrengthWhereTheSliderIsLetGoAndReleasesIt)
{
    open("vignetPushButton");
    QTest::mouseClick(&slider, Qt::LeftButton, {}, at(20));
    EXPECT_EQ(spy.takeText(), "set 2=20 #1 drop");
    test::drag(slider, panel::handleRect(slider).center(), at(90));
    EXPECT_EQ(slider.value(), 90);
    EXPECT_FALSE(slider.isSliderDown());
    // The slider already stands at 90, so this click must add no step. Otherwise the first undo
    // would send 90 again instead of 20.
    QTest::mouseClick(&slider, Qt::LeftButton, {}, at(90));

    startAfresh();
    EXPECT_FALSE(page.undo());
    EXPECT_TRUE(page.undo());
    EXPECT_FALSE(page.redo());
    EXPECT_EQ(spy.takeText(), "set 2=20 #1 drop; set 2=0 #1 drop; set 2=20 #1 drop");
    EXPECT_EQ(text("vignetLineEdit"), "20");
    EXPECT_TRUE(marked());
}

TEST_F(EffectTab, AMiddleClickIsAStepAndAClickOnTheHandleMovesNothing)
{
    open("vignetPushButton");
    QTest::mouseClick(&slider, Qt::MiddleButton, {}, {slider.width() - 1, 8});
    EXPECT_TRUE(host.undoEnabled);
    QTest::mouseClick(&slider, Qt::LeftButton, {}, panel::handleRect(slider).center());
    EXPECT_EQ(slider.value(), 100);
    // True on the first undo proves that the click on the handle was not recorded.
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(slider.value(), 0);
}

TEST_F(EffectTab, TakesATypedStrengthOnlyOnReturn)
{
    open("vignetPushButton");
    QLineEdit& edit = test::typeInto(page, "vignetLineEdit", "37");
    // Leaving the box by a click neither sends nor discards the typed 37, so Return can still
    // confirm it afterwards.
    QTest::mouseClick(&page, Qt::LeftButton, {}, {100, 600});
    EXPECT_FALSE(edit.hasFocus());
    EXPECT_EQ(spy.takeText(), "");

    edit.setFocus();
    QTest::keyClick(&edit, Qt::Key_Return);
    EXPECT_EQ(spy.takeText(), "set 2=37 #1 drop");
    // An empty text is no value: on losing focus the box shows the last strength again.
    test::typeInto(page, "vignetLineEdit", "").clearFocus();
    EXPECT_EQ(edit.text(), "37");
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(slider.value(), 0);
}

TEST_F(EffectTab, StartsAfreshWithoutSendingAnything)
{
    open("vignetPushButton");
    test::enter(page, "vignetLineEdit", "50");
    open("FXPushButton");
    pick("effect", 3);
    startAfresh();

    page.initEffctParams();
    // With an emptied history undo returns true and sends nothing.
    EXPECT_TRUE(page.undo());
    EXPECT_EQ(spy.takeText(), "");
    EXPECT_FALSE(host.modified || shown("effectWidget"));
    EXPECT_EQ(text("vignetLineEdit"), "0");
    EXPECT_EQ(highlighted(), QStringList({"None", "None"}));
}
