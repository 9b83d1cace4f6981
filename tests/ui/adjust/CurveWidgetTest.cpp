/*
 * Works a CCurveWidget with presses, moves and releases and compares the points it is left with.
 * Coordinates run from 0 to 166 with y growing downwards, so the untouched curve goes from 0:166
 * at the bottom left to 166:0 at the top right. The fixture writes the points as text and collects
 * one character per curveChanged signal, so that whole gestures can be checked in one comparison.
 */
#include "ui/adjust/CurveWidget.h"

#include "support/ui/PanelInput.h"
#include "ui/adjust/CurvePoints.h"

#include <gtest/gtest.h>

namespace {

class CurveWidget : public testing::Test
{
protected:
    CurveWidget()
    {
        // 'R' stands for a change to be recorded, '.' for a passing one. A press, one move and a
        // release give "..R", so a drag makes a single record.
        QObject::connect(&curve, &CCurveWidget::curveChanged, [this](bool record) { signalled += record ? 'R' : '.'; });
    }

    // setPoints takes the curve's points followed by the corner (166, 166), which points() does
    // not return.
    void load(QPolygonF points) { curve.setPoints(points << QPointF(166, 166)); }
    void press(QPoint position) { QTest::mousePress(&curve, Qt::LeftButton, {}, position); }
    void release() { QTest::mouseRelease(&curve, Qt::LeftButton); }

    std::string points() const
    {
        QStringList words;
        for (const QPoint& point : curve.points().toPolygon())
            words << QStringLiteral("%1:%2").arg(point.x()).arg(point.y());
        return words.join(' ').toStdString();
    }

    CCurveWidget curve;
    std::string signalled;
};

} // namespace

TEST_F(CurveWidget, AddsMovesAndRemovesInnerPointsButKeepsTheEnds)
{
    press({83, 40});
    test::dragTo(curve, {90, -20});
    release();
    EXPECT_EQ(points(), "0:166 90:0 166:0");
    EXPECT_EQ(signalled, "..R");

    // A right click beside an end leaves it alone; one beside the inner point removes that point.
    QTest::mouseClick(&curve, Qt::RightButton, {}, {1, 165});
    EXPECT_EQ(points(), "0:166 90:0 166:0");
    QTest::mouseClick(&curve, Qt::RightButton, {}, {91, 1});
    EXPECT_EQ(points(), "0:166 166:0");
}

TEST_F(CurveWidget, PullsANewPointOutOfAnEndPointAndSlidesTheLastAlongItsEdge)
{
    // Column -5 is not between the ends, so no point comes out. Column 30 is, and the end itself
    // stays at 0:166.
    test::drag(curve, {1, 165}, {-5, 100});
    EXPECT_EQ(points(), "0:166 166:0");
    test::drag(curve, {1, 165}, {30, 100});
    test::drag(curve, {165, 1}, {200, 50});
    EXPECT_EQ(points(), "0:166 30:100 166:50");
}

TEST_F(CurveWidget, FollowsTheDraggedPointPastAndIntoItsNeighbours)
{
    load({{0, 166}, {20, 140}, {60, 100}, {100, 60}, {166, 0}});
    press({20, 140});
    // Column 100 is taken, so the dragged point replaces 100:60. Going back past 60 does not bring
    // that neighbour back.
    test::dragTo(curve, {100, 30});
    EXPECT_EQ(points(), "0:166 60:100 100:30 166:0");
    test::dragTo(curve, {40, 120});
    test::dragTo(curve, {45, 110});
    EXPECT_EQ(points(), "0:166 45:110 60:100 166:0");
}

TEST_F(CurveWidget, NeverPutsTwoPointsInOneColumn)
{
    for (int x = 1; x < 166; ++x) {
        load({{0, 166}, QPointF(x, 20), {166, 0}});
        QTest::mouseClick(&curve, Qt::LeftButton, {}, {x, 100});
        ASSERT_EQ(curve.points().size(), 3) << "pressed in column " << x;
        // The drag starts 83 columns to the right of x or 77 to the left, well away from the inner
        // point: x = 1 starts at 84, x = 80 at 3.
        test::drag(curve, {(x + 80) % 160 + 3, 50}, {x, 60});
        ASSERT_EQ(curve.points().size(), 3) << "dragged into column " << x;
    }
}

TEST_F(CurveWidget, EndsADragWhenItsPointsAreReplacedOrItIsDisabled)
{
    const std::function<void()> interruptions[]{
        [&] { curve.rsetPoints(); },
        [&] {
            load({{0, 166}, {166, 20}});
        },
        [&] { curve.setCurveEnabled(false), curve.setCurveEnabled(true); },
        [&] { curve.setEnabled(false), curve.setEnabled(true); },
    };
    for (const auto& interrupt : interruptions) {
        load({{0, 166}, {40, 100}, {80, 60}, {166, 0}});
        press({80, 60});
        interrupt();
        // Read after the interruption, because two of the four replace the points themselves. The
        // other two switch the widget back on, so a drag that had survived would show.
        const std::string before = points();
        test::dragTo(curve, {120, 120});
        release();
        EXPECT_EQ(points(), before);
    }
}

TEST_F(CurveWidget, KeepsAnOvershootingSplineInsideTheBox)
{
    std::array<double, CCurvePoints::kSampleCount> samples{};
    const CCurvePoints& editor = *curve.findChild<CCurvePoints*>();
    editor.ptDrawCurve({{0, 166}, {83, 83}, {166, 0}}, samples.data());
    // Samples are indexed by column and hold y: on the straight diagonal, column 41 lies at 166 -
    // 41 = 125.
    EXPECT_NEAR(samples[41], 125, 1e-9);
    editor.ptDrawCurve({{0, 166}, {40, 5}, {166, 0}}, samples.data());
    // A smooth curve bent this sharply at (40, 5) runs past the upper edge, where y is negative;
    // the sample is held at exactly 0.
    EXPECT_EQ(samples[94], 0);
}
