/*
 * Checks the geometry of the focus circle and the focus band without a window. Points are given in
 * the coordinates of the shown picture, and the results are read from the list of integers that a
 * shape sends: the kind of shape, the strength, and then the place and the sizes. A drag goes
 * through grab, drag and release in that order, as the helper below does it. The sizes sent are
 * larger than the ones drawn, so the tables state the drawn sizes first.
 */
#include "ui/pages/tiltshift/FocusBand.h"
#include "ui/pages/tiltshift/FocusCircle.h"
#include "ui/view/ViewGeometry.h"

#include <gtest/gtest.h>

namespace {

constexpr QSize kShown(800, 600);
constexpr QPoint kCentre(400, 300);

using Values = std::vector<int>;

Values valuesOf(const QList<int>& parameters)
{
    return {parameters.begin(), parameters.end()};
}

/// What is sent at scale 1, from the first coordinate on.
Values placeOf(const IFocusShape& shape)
{
    // The first two values are the kind of shape and the strength, which the tests of the place
    // leave out.
    return valuesOf(shape.parameters({SViewGeometry{}, {}}, 0).mid(2));
}

bool drag(IFocusShape& shape, const QPoint& from, const QPoint& to)
{
    shape.grab(from);
    // The stop halfway shows that the end result depends on the last position and not on steps
    // that add up.
    shape.drag((from + to) / 2, from, kShown);
    const bool held = shape.drag(to, from, kShown);
    shape.release();
    return held;
}

} // namespace

TEST(FocusMapping, UndoesTheViewsScaleTurnRegionAndCrop)
{
    // At scale 0.5 the point (50, 20) becomes (100, 40). Turned by 90 degrees in the 600 x 800
    // region it is (600 - 40, 100), which gives (560, 100). The corner of the region (10, 20) and
    // that of the crop (1, 2) then add (11, 22).
    const std::pair<int, QPoint> turns[]{{0, {100, 40}}, {90, {560, 100}}, {180, {500, 760}}, {270, {40, 700}}};
    for (const auto& [angle, inRegion] : turns) {
        SViewGeometry view;
        view.m_iRotateAngle = angle;
        view.m_dScale = 0.5;
        view.m_rcRoi = {10, 20, 600, 800};
        EXPECT_EQ((SFocusMapping{view, {1, 2}}.point({50, 20})), inRegion + QPoint(11, 22)) << angle;
    }
}

TEST(FocusShapes, StartInTheMiddleAtTheirPresetsSize)
{
    SViewGeometry view;
    // The inner ring is drawn at 120 in both cases but sent as 180 at strength 36 and as 120 at
    // 96. The outer one is sent as 480, twice its 240.
    EXPECT_EQ(valuesOf(CFocusCircle(kShown, 36).firstParameters({view, {}}, 36)), Values({0, 36, 400, 300, 180, 480}));
    EXPECT_EQ(valuesOf(CFocusCircle(kShown, 96).firstParameters({view, {}}, 96)), Values({0, 96, 400, 300, 120, 480}));
    EXPECT_EQ(placeOf(CFocusBand(kShown, 90)), Values({399, -1699, 401, 2299, 108, 300}));
    EXPECT_EQ(CFocusBand(kShown, 90).handles(), QLine(399, 248, 401, 352));
    // At half scale the values double: the centre row 300 becomes 600, and the inner distance 108
    // becomes 216.
    view.m_dScale = 0.5;
    EXPECT_EQ(valuesOf(CFocusBand(kShown, 0).parameters({view, {}}, 30)),
              Values({1, 30, -3200, 600, 4800, 600, 216, 600}));
}

TEST(FocusCircle, FollowsADragWithinItsLimits)
{
    // The rings start at 120 and 240, and are sent 1.5 and 2 times as large.
    const std::tuple<const char*, QPoint, QPoint, Values> cases[]{
        {"moved", {410, 300}, {460, 280}, {450, 280, 180, 480}},
        {"moved by the gap, to the edge", {580, 300}, {1500, -400}, {800, 0, 180, 480}},
        {"inner ring takes the outer along", {520, 300}, {400, 440}, {400, 300, 210, 520}},
        {"inner ring at its smallest", {520, 300}, kCentre, {400, 300, 7, 250}},
        {"outer ring at its smallest", {640, 300}, kCentre, {400, 300, 180, 260}},
        {"beyond reach", {645, 300}, kCentre, {400, 300, 180, 480}},
    };
    for (const auto& [name, from, to, expected] : cases) {
        // A fresh circle for each row keeps the cases independent. The inner ring stops at 5, sent
        // as 7 after 5 * 1.5 is cut, and the outer one follows at its old gap of 120, so 125 is
        // sent as 250. Dragged alone, the outer ring stops 10 outside the inner: 130 is sent as
        // 260.
        CFocusCircle circle(kShown, 36);
        drag(circle, from, to);
        EXPECT_EQ(placeOf(circle), expected) << name;
    }
}

TEST(FocusBand, FollowsADragWithinItsLimits)
{
    // The lines start 60 and 150 from the centre, and are sent 1.8 and 2 times as far.
    const std::tuple<const char*, QPoint, QPoint, Values> cases[]{
        {"moved to the edge", {100, 320}, {900, 350}, {-1200, 330, 2800, 330, 108, 300}},
        {"inner line takes the outer along", {100, 240}, {100, 200}, {-1600, 300, 2400, 300, 180, 380}},
        {"inner line at its narrowest", {100, 360}, {100, 300}, {-1600, 300, 2400, 300, 81, 270}},
        {"outer line at its narrowest", {100, 450}, {100, 300}, {-1600, 300, 2400, 300, 108, 140}},
        {"beyond reach", {100, 456}, {100, 300}, {-1600, 300, 2400, 300, 108, 300}},
    };
    for (const auto& [name, from, to, expected] : cases) {
        // The inner line stops at 45, sent as 81, and keeps the gap of 90 to the outer one, so 135
        // is sent as 270. The outer line alone stops at 60 + 10, sent as 140. The ends of the axis
        // lie 2000 from the centre, hence -1600 and 2400.
        CFocusBand band(kShown, 0);
        drag(band, from, to);
        EXPECT_EQ(placeOf(band), expected) << name;
    }
}

TEST(FocusBand, TurnsTowardsThePointer)
{
    CFocusBand band(kShown, 0);
    const std::pair<QPoint, int> turns[]{{{0, 80}, 90}, {{-80, 0}, 180}, {{0, -80}, 270}, {{80, 80}, 44}};
    for (const auto& [offset, angle] : turns) {
        // The turns build on each other, so the handle is looked up again before each drag. Rows
        // grow downwards, which makes a pointer below the centre mean 90 degrees.
        ASSERT_TRUE(drag(band, band.handles().p2(), kCentre + offset));
        EXPECT_EQ(band.angle(), angle);
    }
    band.grab(band.handles().p1());
    // A pointer exactly on the centre gives no direction, so the band keeps its angle.
    band.drag(kCentre, band.handles().p1(), kShown);
    EXPECT_EQ(band.angle(), 44);
}

TEST(FocusShapes, ShowWhatAPressWouldDo)
{
    const CFocusCircle circle(kShown, 36);
    const CFocusBand level(kShown, 0);
    const CFocusBand slanted(kShown, 45);
    // The table refers to the shapes instead of copying them. Offsets are from the centre: 118 is
    // near enough to the ring at 120, while 250 is too far from the one at 240. On the level band
    // (52, 3) hits a handle, which wins over moving the band.
    const std::tuple<const IFocusShape&, QPoint, Qt::CursorShape> cases[]{
        {circle, {0, 0}, Qt::OpenHandCursor},       {circle, {118, 0}, Qt::SizeHorCursor},
        {circle, {-169, 169}, Qt::SizeBDiagCursor}, {circle, {0, 250}, Qt::ArrowCursor},
        {level, {200, 62}, Qt::SizeVerCursor},      {level, {52, 3}, Qt::BitmapCursor},
        {slanted, {-42, 42}, Qt::SizeBDiagCursor},  {slanted, {200, 200}, Qt::OpenHandCursor},
        {slanted, {200, -200}, Qt::ArrowCursor},
    };
    for (const auto& [shape, offset, cursor] : cases)
        EXPECT_EQ(shape.cursorAt(kCentre + offset).shape(), cursor) << offset.x() << ',' << offset.y();
}
