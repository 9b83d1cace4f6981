/*
 * Checks cropping at three levels: the frame alone, the frame with the view's geometry, and the
 * whole widget with mouse input, requests and history. The frame lives in view pixels, while a
 * crop is given in pixels of the unturned picture, so many expected values are conversions between
 * the two. In the widget tests showCut() sends a request, and sentCrop() takes it and answers with
 * a preview, after which the next crop can be framed. An empty rectangle means that nothing was
 * sent.
 */
#include "ViewTest.h"

#include "support/Wait.h"
#include "ui/view/CropFrame.h"

#include <numeric>

namespace {

struct SRatio
{
    int width;
    int height;

    [[nodiscard]] double value() const { return double(width) / height; }
    /// 0 when `size` has exactly this ratio.
    [[nodiscard]] int errorOf(const QSize& size) const
    {
        // The cross product avoids rounding, and dividing by the common divisor makes 4:6 count
        // like 2:3. For 3:2, a size of 2000x1333 gives |4000 - 3999| = 1.
        return std::abs(size.width() * height - size.height() * width) / std::gcd(width, height);
    }
};

/// A picture of `size` in a view, at `zoom` times the scale that fits, and the frame over it.
struct SFramedPicture
{
    // The order matters: the view's size and angle go into fitting the picture, the fit into the
    // zoom, and the frame is laid over the canvas that results.
    SFramedPicture(const QSize& size, const QSize& viewSize, int angle, const SRatio& ratio, double zoom = 1)
    {
        geometry.m_iViewWidth = viewSize.width();
        geometry.m_iViewHeight = viewSize.height();
        geometry.m_iRotateAngle = angle;
        geometry.fitPicture(size);
        geometry.computeZoomRoi(geometry.fitScale() * zoom);
        frame.setRatio(ratio.value());
        frame.lay(geometry.canvasOrigin(), geometry.shownCanvas(), viewSize);
    }

    void drag(const QPoint& from, const QPoint& by)
    {
        frame.grab(from);
        frame.drag(by);
        frame.release();
    }

    // The ratio is passed along with the frame, because a frame in whole view pixels is too coarse
    // to give it exactly in the picture.
    [[nodiscard]] QRect crop() const { return geometry.cropOf(frame.rect(), frame.ratio()); }

    SViewGeometry geometry;
    CCropFrame frame;
};

class Crop : public CViewTest
{
protected:
    /// Frames `area`, in view pixels, by the two corners of a freshly laid frame.
    void frame(const QRect& area)
    {
        view.displayCutFrame(true);
        // Grabs one pixel inside the corner. The same pixel is added to the target, so it cancels
        // out and the corner lands on the area's own.
        const QPoint beyond(1, 1);
        test::drag(view, view.cutFrame().topLeft() + beyond, area.topLeft() + beyond);
        test::drag(view, view.cutFrame().bottomRight(), area.bottomRight());
        // A failed assertion leaves only this helper; the calling test runs on.
        ASSERT_EQ(view.cutFrame(), area);
    }

    /// The rectangle that was sent; the view then gets its preview, as from the main window.
    QRect sentCrop()
    {
        // With no request taken, value(0) is an empty one without numbers, and the empty rectangle
        // is returned.
        const QList<double> n = spy.take(ZOR::ERequest::Set).value(0).doubles;
        if (n.size() != 10)
            return {};
        view.setFitScale();
        answer();
        return {int(n[0]), int(n[1]), int(n[2]), int(n[3])};
    }

    QRect cropTo(const QRect& area)
    {
        frame(area);
        view.showCut();
        return sentCrop();
    }
};

} // namespace

TEST(CropFrame, DragsStopAtThePictureAndAtTheSmallestSize)
{
    // The picture covers 100 to 700 across and 100 to 500 down, and the frame starts at (300, 250)
    // with 200x100. Edges can be grabbed from five pixels away but not six, and no side gets
    // shorter than 60. At a ratio the opposite corner stays put: the bottom-left one dragged far
    // right ends at 120x60 with its right edge still at 500. For the way (100, 40) the smaller
    // number, 40, widens the frame to 240, and the ratio makes it 120 high.
    const struct
    {
        const char* what;
        double ratio;
        QPoint grab;
        QPoint offset;
        QRect result;
    } cases[]{
        {"moved", 0, {400, 300}, {30, -20}, {330, 230, 200, 100}},
        {"moved into the corner", 0, {400, 300}, {900, -900}, {500, 100, 200, 100}},
        {"left edge, from five pixels off", 0, {295, 300}, {-40, 33}, {260, 250, 240, 100}},
        {"six pixels off", 0, {294, 300}, {-40, 33}, {300, 250, 200, 100}},
        {"corner beyond the picture", 0, {500, 350}, {900, 900}, {300, 250, 400, 250}},
        {"corner past the opposite one", 0, {300, 250}, {900, 900}, {440, 290, 60, 60}},
        {"top edge at a ratio", 2, {400, 250}, {7, -20}, {260, 230, 240, 120}},
        {"right edge at a ratio", 2, {500, 300}, {40, 90}, {300, 250, 240, 120}},
        {"top-right at a ratio", 2, {500, 250}, {900, 0}, {300, 150, 400, 200}},
        {"bottom-left at a ratio", 2, {300, 350}, {900, 0}, {380, 250, 120, 60}},
        {"bottom-right takes the smaller way", 2, {500, 350}, {100, 40}, {300, 250, 240, 120}},
    };
    for (const auto& [what, ratio, grab, offset, result] : cases) {
        CCropFrame frame;
        const auto drag = [&frame](QPoint from, QPoint by) {
            frame.grab(from);
            frame.drag(by);
            frame.release();
        };
        // Lays the frame over the whole picture and pulls two corners in to get the common start.
        // The ratio is set afterwards; 200x100 already has the ratio 2, so it doesn't change the
        // frame.
        frame.lay({100, 100}, {600, 400}, {800, 600});
        drag({100, 100}, {200, 150});
        drag({700, 500}, {-200, -150});
        frame.setRatio(ratio);
        drag(grab, offset);
        EXPECT_EQ(frame.rect(), result) << what;
    }
}

TEST_F(Crop, TheFrameIsLaidOverTheWholePictureAtItsRatio)
{
    open({600, 300});
    zoom(3);
    // Showing the frame undoes the zoom: the 600x300 picture is whole again and centred in the
    // 800x600 view.
    view.displayCutFrame(true);
    answer();
    EXPECT_TRUE(host.cutButtonEnabled);
    EXPECT_EQ(view.cutFrame(), QRect(100, 150, 600, 300));
    // The height of 300 stays and the width becomes 450, centred: 100 + (600 - 450) / 2 = 175.
    view.setConstrainScale(1.5);
    EXPECT_EQ(view.cutFrame(), QRect(175, 150, 450, 300));
    // Inside the frame the picture keeps its colour; outside it is darkened.
    EXPECT_EQ(qBlue(onScreen({200, 300})), 200);
    EXPECT_LT(qBlue(onScreen({150, 300})), 100);

    // Turned, the picture is 300 wide and 600 high, so the width now limits the frame: 300 / 1.5 =
    // 200.
    view.setRotateAngle(90);
    EXPECT_EQ(view.cutFrame(), QRect(250, 200, 300, 200));
    view.displayCutFrame(false);
    EXPECT_FALSE(host.cutButtonEnabled);
}

TEST_F(Crop, AnEdgeIsGrabbedFromJustOutsideThePicture)
{
    open({600, 300});
    view.displayCutFrame(true);
    // The picture begins at x = 100, so the press lands four pixels outside it. The edge still
    // moves by the full 40.
    test::drag(view, {96, 300}, {136, 300});
    EXPECT_EQ(view.cutFrame(), QRect(140, 150, 560, 300));
}

TEST_F(Crop, SendsWhatIsFramedAtEveryRotation)
{
    // The picture lies at (100, 0), at half its size; the frame is 20 from its left and 50 from its top.
    const std::pair<int, QRect> cases[]{
        {0, {40, 100, 400, 200}}, {90, {900, 40, 200, 400}}, {180, {760, 900, 400, 200}}, {270, {100, 760, 200, 400}}};
    for (const auto& [angle, expected] : cases) {
        view.m_iRotateAngle = angle;
        open({1200, 1200});
        EXPECT_EQ(cropTo({120, 50, 200, 100}), expected) << angle;
        EXPECT_EQ(view.shownRect().size(), QSize(400, 200));
        // The preview that comes back must show the same part as the local picture that stood in
        // for it.
        EXPECT_EQ(view.framedLikeShown(picture).pixel(9, 9), view.m_imgShow.pixel(9, 9));
    }
}

TEST_F(Crop, AnEdgeOnThePicturesEdgeLosesNoPixel)
{
    QSignalSpy recorded(&view, &CRenderViewWidget::insetCutValue);
    for (const int angle : {0, 90, 180, 270}) {
        view.m_iRotateAngle = angle;
        open({3000, 2001});
        view.displayCutFrame(true);
        view.showCut();
        EXPECT_EQ(sentCrop(), QRect()) << "a whole frame crops nothing";

        // From the left edge of the screen inwards.
        const int left = view.cutFrame().left();
        test::drag(view, {left, 300}, {left + 100, 300});
        view.showCut();
        const QRect sent = sentCrop();
        const QRect whole(0, 0, 3000, 2001);
        // At 0 and 90 degrees the screen's left is the picture's left or top, so the opposite
        // corner must survive; at 180 and 270 it is the other way round.
        const QPoint kept = angle < 180 ? whole.bottomRight() : whole.topLeft();
        EXPECT_TRUE(sent.contains(kept)) << angle;
        // The side that wasn't dragged must keep its full length to the pixel, although the view
        // shows the picture reduced.
        EXPECT_EQ(view.isSideways() ? sent.width() : sent.height(), view.isSideways() ? 3000 : 2001) << angle;
    }
    // One entry for each angle: the crops of the whole frame are not recorded.
    EXPECT_EQ(recorded.size(), 4);
}

TEST_F(Crop, AnUntouchedFrameCropsNothingHoweverTheViewIsResized)
{
    open({3000, 2000});
    view.displayCutFrame(true);
    // Single pixels, as in a slow drag, and then leaps. No preview has come yet.
    for (const int width : {799, 798, 797, 500, 1000}) {
        view.resize(width, 600);
        // After a resize the frame must still count as untouched, or rounding to the new view
        // pixels would cut off a sliver.
        view.showCut();
        EXPECT_EQ(sentCrop(), QRect()) << width;
        view.displayCutFrame(true);
        view.showCut();
        EXPECT_EQ(sentCrop(), QRect()) << width << ", opened afterwards";
    }

    // The frame that was held is gone.
    const QPoint middle = view.cutFrame().center();
    // The corner is still held when the view is resized. The resize must end the drag and lay the
    // frame anew, so that the release changes nothing.
    QTest::mousePress(&view, Qt::LeftButton, {}, view.cutFrame().topLeft());
    test::dragTo(view, middle);
    view.resize(800, 600);
    QTest::mouseRelease(&view, Qt::LeftButton, {}, middle);
    view.showCut();
    EXPECT_EQ(sentCrop(), QRect());

    open({40, 30});
    zoom(0.01);
    view.displayCutFrame(true);
    view.showCut();
    EXPECT_EQ(sentCrop(), QRect()) << "less than a view pixel";
}

TEST(CropAtARatio, IsTheLargestOfThatRatioUntilTheFrameIsDragged)
{
    // A picture within rounding of the ratio stays whole: 3000 / 16 * 9 is 1687.5, so 1688 passes.
    // Otherwise the crop is an exact multiple: for 3000x2000 at 16:9, 187 * 16 = 2992 and 187 * 9
    // = 1683. The ratio applies to the turned picture, so 4:6 at 270 degrees is 6:4 in the
    // picture's own pixels and gives 3000x2000.
    const struct
    {
        QSize picture;
        int angle;
        SRatio ratio;
        QSize crop;
    } cases[]{
        {{2000, 3000}, 0, {1, 1}, {2000, 2000}},
        {{3000, 1987}, 90, {1, 1}, {1987, 1987}},
        {{3000, 2000}, 0, {3, 2}, {3000, 2000}},
        {{2000, 1333}, 0, {3, 2}, {2000, 1333}},
        {{3000, 1688}, 0, {16, 9}, {3000, 1688}},
        {{3000, 2000}, 0, {16, 9}, {2992, 1683}},
        {{3000, 2250}, 270, {4, 6}, {3000, 2000}},
        {{600, 401}, 180, {5, 7}, {285, 399}},
        {{7, 500}, 0, {1, 1}, {7, 7}},
    };
    for (const auto& [size, angle, ratio, expected] : cases) {
        const QSize found = SFramedPicture(size, {800, 600}, angle, ratio).crop().size();
        EXPECT_EQ(found, expected) << size.width() << 'x' << size.height() << " gave " << found.width() << 'x'
                                   << found.height();
    }
}

TEST(CropAtARatio, IsMetByWholePixelsWhereverTheFrameIsDragged)
{
    // From the middle of the frame, in halves of its size.
    static constexpr QPoint kHandles[]{{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {0, 0}};
    static constexpr QPoint kWays[]{{-37, -41}, {23, 11}, {400, -3}, {-5, 400}};
    const auto drag = [](const QSize& size, const QSize& viewSize, int angle, const SRatio& ratio, QPoint handle) {
        SFramedPicture framed(size, viewSize, angle, ratio);
        const SViewGeometry& geometry = framed.geometry;
        // The drags follow one another on the same frame, each starting from where the last one
        // left it.
        for (const QPoint& way : kWays) {
            const QRect frame = framed.frame.rect();
            // The handle (-1, 0) gives the middle of the left edge, and (0, 0) the centre, which
            // moves the whole frame.
            framed.drag(frame.center() + QPoint(handle.x() * frame.width(), handle.y() * frame.height()) / 2, way);
            const QRect crop = framed.crop();
            ASSERT_TRUE(QRect(QPoint(), size).contains(crop));
            // The ratio is the one seen on screen, so the crop's sides are swapped at a quarter
            // turn before they are compared.
            const QSize shown = geometry.turned(QSizeF(crop.size())).toSize();
            // For 3:2 the error may be 1 at most: 2000x1333 passes, while 2000x1332 gives 4000 -
            // 3996 = 4 and fails. For 1:1 it must be 0.
            ASSERT_LE(2 * ratio.errorOf(shown), std::min(ratio.width, ratio.height))
                << shown.width() << 'x' << shown.height();

            // What is cut out is what was framed, give or take a few pixels of the view.
            const int few = int(6 / geometry.m_dScale);
            const QRect plain = geometry.pictureRectOf(framed.frame.rect());
            // The two checks together bound the difference both ways: the crop may be neither much
            // larger nor much smaller than the frame.
            ASSERT_TRUE(plain.adjusted(-few, -few, few, few).contains(crop));
            ASSERT_TRUE(crop.adjusted(-few, -few, few, few).contains(plain));

            // Cropping the result at the same ratio must keep it whole, or repeated crops would
            // nibble at the picture.
            const SFramedPicture again(crop.size(), viewSize, angle, ratio);
            ASSERT_EQ(again.crop(), QRect(QPoint(), crop.size())) << "a second crop";
        }
    };

    const SRatio ratios[]{{1, 1}, {3, 2}, {4, 3}, {4, 6}, {5, 7}, {8, 10}, {15, 11}, {16, 9}};
    for (const QSize& size : {QSize(3000, 2000), QSize(2000, 3000), QSize(2999, 1687), QSize(1801, 1800),
                              QSize(640, 480), QSize(333, 1000), QSize(9000, 700)}) {
        for (const SRatio& ratio : ratios) {
            SCOPED_TRACE(testing::Message()
                         << size.width() << 'x' << size.height() << " at " << ratio.width << ':' << ratio.height);
            for (const int angle : {0, 90, 180, 270}) {
                for (const QPoint& handle : kHandles) {
                    // An assertion in the lambda only returns from the lambda, so this wrapper is
                    // needed to stop the test at the first failure.
                    ASSERT_NO_FATAL_FAILURE(drag(size, {800, 600}, angle, ratio, handle)) << angle;
                    ASSERT_NO_FATAL_FAILURE(drag(size, {1537, 911}, angle, ratio, handle)) << angle;
                }
            }
        }
    }
}

TEST(CropAtARatio, KeepsAPictureWholeThatHasTheRatioInEveryWindow)
{
    static constexpr std::pair<QSize, SRatio> kPictures[]{
        {{3000, 2250}, {4, 3}}, {{6000, 4000}, {3, 2}}, {{1688, 3000}, {9, 16}}, {{100, 75}, {4, 3}}};
    for (const auto& [size, ratio] : kPictures) {
        // The steps of 7 and 11 yield many different fitting scales, and so many different
        // roundings, without trying every window.
        for (int width = 300; width < 2600; width += 7) {
            for (int height = 300; height < 1700; height += 11) {
                for (const double zoom : {1.0, 0.37, 0.01}) {
                    const QSize view(width, height);
                    const QRect upright = SFramedPicture(size, view, 0, ratio, zoom).crop();
                    // A quarter turn with the ratio's sides swapped is the same task, so it must
                    // give the same rectangle in the picture's own pixels.
                    const QRect turned = SFramedPicture(size, view, 90, {ratio.height, ratio.width}, zoom).crop();
                    ASSERT_TRUE(upright == QRect({}, size) && turned == upright)
                        << size.width() << 'x' << size.height() << " in " << width << 'x' << height << " at " << zoom;
                }
            }
        }
    }
}

TEST_F(Crop, NeverReachesBeyondThePicture)
{
    // A frame that is still there from a larger zoom.
    open({400, 300});
    // At full size the picture starts at (200, 150). Halving the scale shrinks it to 300..500
    // across, so of the frame only 320..500 still lies on it: 20 / 0.5 = 40 from the left and 180
    // / 0.5 = 360 wide.
    frame({320, 150, 280, 300});
    view.setScale(0.5, 0);
    view.showCut();
    EXPECT_EQ(sentCrop(), QRect(40, 0, 360, 300));
    EXPECT_EQ(QSize(view.m_iImgWidth, view.m_iImgHeight), QSize(360, 300));
}

TEST_F(Crop, HistoryStepsThroughCropsOfCrops)
{
    const test::CTemporaryFolder folder;
    open({800, 600});
    ASSERT_TRUE(picture.save(folder.path("picture.png")));
    QSignalSpy imported(&spy.client, &ZOR::CIPClient::updatePreview);
    spy.client.import(ZOR::kPageBrowse, folder.path("picture.png"), false, false, 3000, 3000, -1, false, true, false);
    ASSERT_TRUE(test::waitUntil([&] { return !imported.isEmpty(); }));

    QSignalSpy recorded(&view, &CRenderViewWidget::insetCutValue);
    const QRect first(100, 100, 400, 400);
    const QRect third(150, 200, 100, 100);
    EXPECT_EQ(cropTo(first), first);
    // The first crop is shown centred with its corner at (200, 100). The new frame is 10 and 20
    // from that, and with the first crop's own offset of 100 this makes (110, 120): crops are sent
    // in coordinates of the whole picture.
    EXPECT_EQ(cropTo({210, 120, 200, 200}), QRect(110, 120, 200, 200));
    view.undoCut();
    // The button stays disabled from the undo until the preview arrives, which sentCrop()
    // delivers.
    EXPECT_FALSE(host.cutButtonEnabled);
    EXPECT_EQ(sentCrop(), first);
    EXPECT_TRUE(host.cutButtonEnabled);
    EXPECT_EQ(cropTo({250, 200, 100, 100}), third);

    const auto step = [&](void (CRenderViewWidget::*direction)()) {
        (view.*direction)();
        return sentCrop();
    };
    // The new crop after the undo has replaced the second one, so there is nothing to redo.
    EXPECT_EQ(step(&CRenderViewWidget::redoCut), QRect());
    EXPECT_EQ(step(&CRenderViewWidget::undoCut), first);
    // Undoing the first crop sends the whole picture rather than nothing; a further undo has
    // nowhere to go.
    EXPECT_EQ(step(&CRenderViewWidget::undoCut), picture.rect());
    EXPECT_FALSE(view.isCutApplied());
    EXPECT_EQ(step(&CRenderViewWidget::undoCut), QRect());
    EXPECT_EQ(step(&CRenderViewWidget::redoCut), first);
    EXPECT_EQ(step(&CRenderViewWidget::redoCut), third);
    EXPECT_TRUE(view.isCutApplied());
    // Three crops were made by hand. Undo and redo add no entries of their own.
    EXPECT_EQ(recorded.size(), 3);
}
