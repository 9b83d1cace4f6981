/*
 * Checks which usage codes are counted when the user opens, edits, merges and exports pictures.
 * countedDuring() gives each run of steps a record of its own, closes it and returns its entries
 * as one string, so an expectation covers exactly the steps passed in and also fails on a code too
 * many. Within a test the window lives on from one run to the next, so later steps build on the
 * page and picture left by earlier ones.
 */
#include "Journey.h"
#include "online/UsageRecorder.h"
#include "support/Brackets.h"
#include "ui/adjust/EffectThumnail.h"

#include <QRegularExpression>

namespace {

class UsageJourney : public Journey
{
protected:
    /// The "code|count" entries that a run of these steps leaves in the usage record.
    QString countedDuring(const std::function<void()>& steps)
    {
        // A new folder for each run lets the counts start from zero.
        const test::CTemporaryFolder records;
        online::initWithEnvInfo(qPrintable(records.path()), nullptr, {"", "", "", "", "", ""});
        steps();
        // What the steps have set off must finish before the reporter closes, or its codes would
        // be missing. The record is read only after closing, when it is complete.
        settle();
        online::closeReporter();

        const QString record = test::contentsOf(records.path("act_recoder.rec"));
        QStringList entries;
        // Keeps only the pairs of numbers, such as "103|1", and drops whatever else the record
        // holds.
        for (const QRegularExpressionMatch& entry : QRegularExpression(R"(\d+\|\d+)").globalMatch(record))
            entries << entry.captured();
        return entries.join(' ');
    }

    void choose(QWidget& control)
    {
        QTest::mouseClick(&control, Qt::LeftButton);
        // Each choice takes effect before the next click, so quick clicks cannot merge into one.
        settle();
    }

    void choose(const char* name) { choose(test::child(panel(), name)); }
    void pick(const QWidget& list, int position) { choose(*list.findChildren<CEffectThumnail*>().at(position)); }
};

TEST_F(UsageJourney, CountsThePhotoAndEachChoiceOfEffectFrameAndTiltShiftMode)
{
    EXPECT_EQ(countedDuring([&] { open({picture("a.png", test::gradient(300, 200))}); }), "103|1 201|1");

    const auto quickEffectAndNone = [&] {
        switchTo(kTabQuickAdjust);
        pick(panel(), 1);
        pick(panel(), 0);
    };
    EXPECT_EQ(countedDuring(quickEffectAndNone), "300|1 383|1 600|1 611|1");

    const auto effectThenFrame = [&] {
        // Leaving the page brings up the question, so its answer is lined up before switchTo().
        dialogs.expectApplyQuestion(EAnswer::Yes);
        switchTo(kTabEffects);
        pick(test::child(panel(), "effectWidget"), 3);
        pick(test::child(panel(), "frameWidget"), 5);
    };
    EXPECT_EQ(countedDuring(effectThenFrame), "385|2 605|1");

    const auto twoModesAndOff = [&] {
        dialogs.expectApplyQuestion(EAnswer::Yes);
        switchTo(kTabTiltShift);
        // The second click on the circle switches it off again and is counted as well: three
        // clicks give 902 once and 903 twice.
        for (const char* mode : {"lineTiltShiftPushButton", "circleTiltShiftPushButton", "circleTiltShiftPushButton"})
            choose(mode);
    };
    EXPECT_EQ(countedDuring(twoModesAndOff), "902|1 903|2");
}

TEST_F(UsageJourney, CountsAMergeItsOperatorAndItsExport)
{
    const cv::Mat3f scene = test::wideScene(1600, 800);
    const auto merge = [&] {
        switchTo(kTabHdr);
        drop({picture("a.png", test::photograph(scene, -1)), picture("b.png", test::photograph(scene, 1))});
        choose(test::child(*window, "startMergeHDRPushButton"));
    };
    EXPECT_EQ(countedDuring(merge), "201|1 800|1 812|1 850|1");
    // The merge has its codes in the record before, so only the choice of the operator appears
    // here.
    EXPECT_EQ(countedDuring([&] { choose("EnhancerRadioButton"); }), "871|1");
    EXPECT_EQ(countedDuring([&] { exported(); }), "850|1");
}

TEST_F(UsageJourney, CountsCollageTemplatesAndBackgroundsOncePerChoice)
{
    const auto choices = [&] {
        switchTo(kTabCollage);
        // Five clicks leave three entries with a count of 1 each. Choosing swatch2 again while it
        // is already chosen adds nothing.
        for (const char* name : {"template1", "swatch2", "swatch2", "template16", "swatch0"})
            choose(name);
    };
    EXPECT_EQ(countedDuring(choices), "910|1 925|1 992|1");
}

} // namespace
