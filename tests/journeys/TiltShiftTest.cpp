/*
 * Lays a sharp band or circle on a chequered picture with the mouse and checks which places stay
 * sharp, in the view as well as in the export. SetUp keeps an untouched copy of each, and
 * sharpness() compares small patches with them and spells the result as a string such as "Sbb".
 * Places are given in preview pixels and scaled up for the export, so one list serves both. The
 * drags within a test build on each other, since each takes hold of the shape where the previous
 * one left it.
 */
#include "Journey.h"
#include "ui/view/RenderViewWidget.h"

#include <opencv2/imgproc.hpp>

using enum ECommand;

namespace {

/// Larger than the view, so that the overlay's pixels are not the picture's.
cv::Mat chequers()
{
    // Squares of 6 pixels: row 7, column 3 gives 1 + 0, which is odd, so the pixel is 200, while
    // row 7, column 8 gives 1 + 1 and 50. A blur pulls both towards 125, so lost detail shows as a
    // large difference anywhere on the board.
    cv::Mat3b board(1200, 1500);
    board.forEach(
        [](cv::Vec3b& pixel, const int* at) { pixel = cv::Vec3b::all((at[0] / 6 + at[1] / 6) % 2 ? 200 : 50); });
    return board;
}

/// The parameter is whether the picture is turned by 90 degrees. Positions are in pixels of the preview.
class TiltShiftJourney : public Journey, public testing::WithParamInterface<bool>
{
protected:
    void SetUp() override
    {
        open({picture("board.png", chequers())});
        switchTo(kTabTiltShift);
        if (GetParam())
            click(RotateCounterClockwise);
        // Taken before any shape is chosen, so it is the picture without blur at the size of the
        // view.
        sharpPreview = shown();
        sharpExport = chequers();
        if (GetParam())
            cv::rotate(chequers(), sharpExport, cv::ROTATE_90_COUNTERCLOCKWISE);
        // The shorter side is the unit for the drags and places, so the same fractions fit the
        // upright and the turned picture.
        side = std::min(sharpPreview.cols, sharpPreview.rows);
        middle = {sharpPreview.cols / 2, sharpPreview.rows / 2};
    }

    void drag(const QPoint& from, const QPoint& to)
    {
        // The picture need not begin at the corner of the widget, so its origin is added to both
        // ends.
        const QPoint origin = shell().view->canvasOrigin();
        test::drag(*shell().view, origin + from, origin + to);
    }

    /// A letter for each place: 'S' where `picture` has kept its detail, 'b' where it has lost much of it.
    std::string sharpness(const cv::Mat& picture, const cv::Mat& sharp, const QList<QPoint>& places) const
    {
        std::string letters;
        for (const QPoint& place : places) {
            // The factor is 1 for the preview itself. If the preview were 750 pixels wide and the
            // export 1500, the place (75, 10) would be read at (150, 20).
            const QPoint at = place * (double(sharp.cols) / sharpPreview.cols);
            // A place must lie at least 6 pixels inside the picture, or OpenCV throws for a patch
            // that leaves it.
            const cv::Rect patch(at.x() - 6, at.y() - 6, 12, 12);
            const double loss = test::meanDifference(picture(patch), sharp(patch));
            // A loss from 2 to 10 gives '?', which no expected string contains, so a half blurred
            // place fails instead of passing for either.
            letters += loss < 2 ? 'S' : loss > 10 ? 'b' : '?';
        }
        return letters;
    }

    /// The view is waited for; an export would put the overlay away, so it is looked at separately.
    void expectShown(const QList<QPoint>& places, const std::string& expected) const
    {
        EXPECT_TRUE(comesToShow([&](const cv::Mat& now) { return sharpness(now, sharpPreview, places) == expected; }))
            << sharpness(shown(), sharpPreview, places) << " is not " << expected;
    }

    cv::Mat sharpPreview;
    cv::Mat sharpExport;
    int side = 0;
    QPoint middle;
};

} // namespace

TEST_P(TiltShiftJourney, KeepsSharpWhatLiesUnderAMovedTurnedAndWidenedBand)
{
    test::click(panel(), "lineTiltShiftPushButton");
    test::click(panel(), "tiltShiftStrength8");
    const QPoint topLeft(side / 10, 10);
    const QPoint topRight(2 * middle.x() - 10, 10);
    const QPoint right(topRight.x(), middle.y());
    // The corner is blurred and the right edge at half height is sharp, so the new band runs
    // horizontally through the middle.
    expectShown({topLeft, right}, "bS");

    const QPoint centre(side / 10, middle.y());
    drag(middle, centre);
    // From a point to the right of the centre to one straight below it: a quarter turn. The band
    // now stands upright at the left, so the top left corner becomes sharp and the right edge
    // blurred.
    drag(centre + QPoint(52, 0), centre + QPoint(0, 100));
    const QPoint beside = centre + QPoint(side * 2 / 5, 0);
    expectShown({topLeft, beside, right}, "Sbb");

    // Pulls the edge of the band outwards until it takes in `beside`. The two places on the right
    // stay blurred, which tells widening from a loss of the whole effect.
    drag(centre + QPoint(side / 10, 0), centre + QPoint(side / 4, 0));
    const QList<QPoint> places{topLeft, beside, topRight, right};
    expectShown(places, "SSbb");
    EXPECT_EQ(sharpness(exported(), sharpExport, places), "SSbb");
}

TEST_P(TiltShiftJourney, KeepsSharpWhatLiesUnderAMovedAndSizedCircleUntilReset)
{
    test::click(panel(), "circleTiltShiftPushButton");
    const QPoint centre(side / 5, side / 8);
    const QPoint below = centre + QPoint(0, side * 2 / 5);
    const QPoint farCorner = 2 * middle - QPoint(20, 20);
    drag(middle, centre);
    // With a side of 600 this drag goes from 240 to 120 pixels from the centre and shrinks the
    // circle, so `below`, at 240, is blurred. The next one goes from 80 to 180 and makes it sharp
    // again.
    drag(centre + QPoint(side * 2 / 5, 0), centre + QPoint(side / 5, 0));
    const QList<QPoint> places{centre, below, farCorner};
    expectShown(places, "Sbb");

    drag(centre + QPoint(0, side * 2 / 15), centre + QPoint(0, side * 3 / 10));
    expectShown(places, "SSb");
    EXPECT_EQ(sharpness(exported(), sharpExport, places), "SSb");

    click(ZoomIn);
    // The zoom has already ended the adjusting of the shape, yet the reset must still bring back
    // every pixel exactly. The places count in pixels of the fitted view, hence ZoomFit before
    // they are compared.
    test::click(panel(), "modeReset");
    EXPECT_TRUE(window->isMainWindowModified());
    click(ZoomFit);
    expectShown(places, "SSS");
    EXPECT_EQ(test::largestDifference(exported(), sharpExport), 0);
}

TEST_P(TiltShiftJourney, AppliesAShapeThatWasLaidOnAZoomedPicture)
{
    click(ZoomOriginal);
    CRenderViewWidget& view = *shell().view;
    const QPoint pan(-100, 150);
    test::drag(view, {300, 200}, QPoint(300, 200) + pan);
    settle();
    test::click(panel(), "circleTiltShiftPushButton");

    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabQuickAdjust);
    cv::Mat changed;
    // Pixels that changed by at most 1 belong to the sharp circle, and their centroid is its
    // centre. One channel is enough, as the board is grey. The circle was laid in the middle of
    // the view, so a pan by (-100, 150) puts it at (850, 450) of the upright 1500 x 1200 picture.
    cv::absdiff(exported(), sharpExport, changed);
    cv::extractChannel(changed, changed, 0);
    const cv::Moments untouched = cv::moments(changed <= 1, true);
    EXPECT_NEAR(untouched.m10 / untouched.m00, sharpExport.cols / 2 - pan.x(), 4);
    EXPECT_NEAR(untouched.m01 / untouched.m00, sharpExport.rows / 2 - pan.y(), 4);

    switchTo(kTabTiltShift);
    // The shape was applied on leaving the page, so there is none to reset on coming back.
    EXPECT_FALSE(test::child(panel(), "modeReset").isEnabled());
}

TEST_P(TiltShiftJourney, KeepsTheShapeUntilTheZoomChanges)
{
    // The strength buttons are enabled only while there is a shape to adjust, so one of them
    // stands for that state.
    const auto isAdjustable = [this] { return test::child(panel(), "tiltShiftStrength5").isEnabled(); };
    test::click(panel(), "circleTiltShiftPushButton");
    settle();
    exported();
    EXPECT_TRUE(isAdjustable());
    expectFailingSave();
    click(Export);
    EXPECT_TRUE(isAdjustable());
    // The view is fitted already, so this changes no zoom and must leave the shape alone, unlike
    // ZoomIn below.
    click(ZoomFit);
    EXPECT_TRUE(isAdjustable());

    const QPoint centre(side / 5, side / 8);
    drag(middle, centre);
    expectShown({centre, 2 * middle - QPoint(20, 20)}, "Sb");
    click(ZoomIn);
    EXPECT_FALSE(isAdjustable());
}

INSTANTIATE_TEST_SUITE_P(, TiltShiftJourney, testing::Bool(),
                         [](const auto& turned) { return turned.param ? "Turned" : "Upright"; });
