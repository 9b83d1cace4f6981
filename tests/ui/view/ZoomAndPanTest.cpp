/*
 * Checks which part of the picture the view requests and shows as it is zoomed, rotated, panned
 * and resized. A change of the view leads to a preview request, whose numbers answer() returns:
 * the output width and height, the region's x, y, width and height, and the scale. Most tests
 * compare these numbers, or the pixels on the screen before and after the answer. Empty text from
 * the spy means that a change asked for nothing.
 */
#include "ViewTest.h"

#include "ui/common/Theme.h"

#include <QWheelEvent>

using ZoomAndPan = CViewTest;

TEST(ViewGeometry, FitsAlongTheScreensAxesAndNeverEnlarges)
{
    SViewGeometry geometry;
    geometry.m_iImgWidth = 600;
    geometry.m_iImgHeight = 300;
    geometry.m_iViewWidth = 700;
    geometry.m_iViewHeight = 500;
    // The width would allow 700 / 600, but the scale stops at 1. Turned by 90 degrees, the 600
    // pixels stand upright and 500 / 600 is the limit.
    EXPECT_EQ(geometry.fitScale(), 1.0);
    geometry.m_iRotateAngle = 90;
    EXPECT_DOUBLE_EQ(geometry.fitScale(), 500.0 / 600);
}

TEST_F(ZoomAndPan, AsksForExactlyTheVisibleRegion)
{
    open({1600, 1000});
    EXPECT_EQ(host.zoomPercent, 50);
    const struct
    {
        int angle;
        double scale;
        QList<double> request;
    } cases[]{
        {0, 0.25, {400, 250, 0, 0, 1600, 1000, 0.25}}, {0, 0.5625, {800, 562.5, 88, 0, 1422, 1000, 0.5625}},
        {180, 2, {800, 600, 600, 350, 400, 300, 2}},   {90, 0.5, {600, 500, 200, 0, 1200, 1000, 0.5}},
        {270, 1, {600, 800, 500, 100, 600, 800, 1}},
    };
    for (const auto& [angle, scale, request] : cases) {
        view.m_iRotateAngle = angle;
        // Cleared by hand, so that the check below proves that this setScale() has set it.
        view.m_bPreviewPending = false;
        view.setScale(scale, 0);
        EXPECT_TRUE(view.m_bPreviewPending);
        EXPECT_EQ(answer(), request) << angle << " degrees at " << scale;
    }
}

TEST_F(ZoomAndPan, ThePictureFollowsThePointerAtEveryRotation)
{
    open({1600, 1200});
    // The small copy fills the strips that a drag uncovers until the answer arrives.
    view.updateBackImg(picture.scaled(400, 300));
    // What lies 100 left of and 40 above the middle of the view, when that shows (800, 600).
    const std::pair<int, QPoint> cases[]{{0, {700, 560}}, {90, {840, 500}}, {180, {900, 640}}, {270, {760, 700}}};
    for (const auto& [angle, expected] : cases) {
        SCOPED_TRACE(angle);
        view.setRotateAngle(angle);
        zoom(1);
        const QRgb corner = onScreen({5, 5});
        EXPECT_TRUE(isPixel(onScreen({300, 260}), expected));

        test::drag(view, {300, 260}, {400, 300});
        EXPECT_TRUE(isPixel(onScreen({400, 300}), expected));
        // The drag by (100, 40) has uncovered this spot, so it comes from the small copy. The
        // answer must show the same place there, and the old corner at (5, 5) must be at (105,
        // 45).
        const QRgb uncovered = onScreen({50, 20});
        answer();
        EXPECT_TRUE(isPixel(onScreen({400, 300}), expected));
        EXPECT_TRUE(isPixel(onScreen({105, 45}), placeOf(corner)));
        EXPECT_TRUE(isPixel(onScreen({50, 20}), placeOf(uncovered)));
    }
}

TEST_F(ZoomAndPan, OneHugePanLeavesHalfAViewOfThePicture)
{
    open({1600, 1200});
    const std::pair<int, QPoint> cases[]{{0, {0, 0}}, {90, {1600, 0}}, {180, {1600, 1200}}, {270, {0, 1200}}};
    for (const auto& [angle, topLeftCorner] : cases) {
        SCOPED_TRACE(angle);
        view.setRotateAngle(angle);
        zoom(1);
        test::drag(view, {10, 10}, {5000, 5000});
        const QList<double> request = answer();
        // The pan stops with the picture's corner in the middle of the view, which leaves 400 x
        // 300. The product is compared because a quarter turn swaps the two sides.
        EXPECT_EQ(request[4] * request[5], 400 * 300);
        EXPECT_EQ(onScreen({396, 296}), theme::kCanvas.rgb());
        EXPECT_TRUE(isPixel(onScreen({403, 303}), topLeftCorner));
        EXPECT_EQ(view.framedLikeShown(picture).pixel(396, 296), theme::kCanvas.rgb());
        EXPECT_TRUE(isPixel(view.framedLikeShown(picture).pixel(403, 303), topLeftCorner));
    }
}

TEST_F(ZoomAndPan, MovesOnlyAlongAnAxisThatOverflows)
{
    open({1600, 400});
    // Fitted at 0.5 the picture is 800 x 200, so neither axis overflows. At scale 1 only the width
    // does: x goes from 400 to 350 and y stays 0.
    test::drag(view, {400, 300}, {450, 350});
    EXPECT_EQ(spy.takeText(), "");

    zoom(1);
    test::drag(view, {400, 300}, {450, 350});
    EXPECT_EQ(answer(), (QList<double>{800, 400, 350, 0, 800, 400, 1}));
}

TEST_F(ZoomAndPan, RefitsOnAResizeOfMoreThanAPixel)
{
    open({1600, 1200});
    view.resize(801, 599);
    EXPECT_EQ(spy.takeText(), "");
    view.resize(400, 599);
    EXPECT_EQ(answer(), (QList<double>{400, 300, 0, 0, 1600, 1200, 0.25}));

    // The single pixels of a slow drag add up.
    view.resize(401, 599);
    // The change is measured from the size last fitted, 400. At 401 nothing happens, at 402 the
    // view refits, and an explicit fit accepts even the single pixel to 403.
    EXPECT_EQ(spy.takeText(), "");
    view.resize(402, 599);
    EXPECT_DOUBLE_EQ(answer()[0], 402);
    view.resize(403, 599);
    view.setFitScale();
    EXPECT_DOUBLE_EQ(answer()[0], 403);
}

TEST_F(ZoomAndPan, RefitsAPictureThatIsStillAwaited)
{
    view.showSize(0, 1600, 1200, 0, 1.0);
    view.setFitScale();
    view.resize(400, 300);
    EXPECT_DOUBLE_EQ(answer()[0], 400);

    view.setCurrentShowImg({}, true);
    view.resize(800, 600);
    EXPECT_EQ(spy.takeText(), "") << "there is none any more";
}

TEST_F(ZoomAndPan, TheWheelStepsTheSliderByNotchesUnlessTheUserMustWait)
{
    const auto turnWheel = [&](int delta) {
        QWheelEvent wheel({}, {}, {}, {0, delta}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&view, &wheel);
        return host.zoomPercent;
    };
    EXPECT_EQ(turnWheel(120), 100);
    open({1600, 1200});
    EXPECT_EQ(turnWheel(120), 55);
    EXPECT_EQ(turnWheel(-360), 40);
    // A notch is 120 and moves 5 percent. 70 + 70 makes one notch and leaves 20, and 99 more is
    // only 119. Turning back drops that rest, so -119 is not enough and the further -1 completes
    // the notch.
    for (const auto& [delta, percent] : {std::pair(70, 40), {0, 40}, {70, 45}, {99, 45}, {-119, 45}, {-1, 40}})
        EXPECT_EQ(turnWheel(delta), percent) << delta;
    view.showSaveInfo();
    EXPECT_EQ(turnWheel(120), 40);
    view.hideSaveInfo();
    host.busy = true;
    EXPECT_EQ(turnWheel(120), 40);
}
