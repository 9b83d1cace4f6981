/*
 * Tests the splash canvas together with its tool panel: fitting, zooming, panning, painting, the
 * brush preview and file drops. The fixture shows a 1000 by 500 picture of one colour on a 600 by
 * 600 canvas, which keeps positions easy to convert. Input goes to the real widgets. Results are
 * read from a grab of the canvas, from getSaveImage in picture coordinates, or from the flags of
 * the host. What is on screen and what is saved can differ, because strokes may be shown in red.
 */
#include "ui/pages/splash/ColorSpleshViewWidget.h"

#include "support/Files.h"
#include "support/Wait.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/pages/splash/ColorSplesh.h"

#include <QLabel>
#include <QMimeData>
#include <QSignalSpy>
#include <QSlider>

#include <gtest/gtest.h>

namespace {

constexpr QRgb kColour = qRgb(200, 100, 50);
constexpr QRgb kGrey = qRgb(124, 124, 124);

class SplashCanvas : public testing::Test, public QObject
{
protected:
    void SetUp() override
    {
        QImage picture(1000, 500, QImage::Format_RGB888);
        picture.fill(QColor(kColour));
        canvas.resize(600, 600);
        canvas.show();
        // Grabs and paint events are only meaningful once the window is really on screen.
        ASSERT_TRUE(QTest::qWaitForWindowExposed(&canvas));
        canvas.setCurrentShowImg(picture);
    }

    QRgb seenAt(int x, int y) { return canvas.grab().toImage().pixel(x, y); }
    QSlider& slider(const char* name) const { return test::child<QSlider>(panel, name); }

    void turnWheel(int delta)
    {
        QWheelEvent wheel({}, {}, {}, {0, delta}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&canvas, &wheel);
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        // Unites the areas of the paint events; returning false afterwards lets the canvas still
        // paint itself.
        if (event->type() == QEvent::Paint)
            repainted |= static_cast<QPaintEvent*>(event)->rect();
        return false;
    }

    QRect repainted;
    CFakeShellHost host{kTabColorSplash};
    CColorSplesh panel{nullptr};
    // Declared after the host and the panel it points to, so it is destroyed before them.
    CColorSpleshViewWidget canvas{nullptr, &host, &panel};
};

TEST_F(SplashCanvas, FitsThePictureAndShowsStrokesInRedOrInTheirRealColours)
{
    // The width limits the scale to 600 / 1000 = 0.6, so the picture is 300 high and has 150 free
    // above and below.
    EXPECT_EQ(canvas.pictureRect(), QRect(0, 150, 600, 300));
    EXPECT_EQ(host.zoomPercent, 60);
    EXPECT_TRUE(host.modified && host.toApply && host.exportEnabled);

    QTest::mouseClick(&canvas, Qt::RightButton, {}, {120, 300});
    EXPECT_FALSE(host.undoEnabled);
    QTest::mouseClick(&canvas, Qt::LeftButton, {}, {120, 300});
    EXPECT_TRUE(host.undoEnabled);
    EXPECT_EQ(seenAt(120, 300), qRgb(200, 0, 0));
    EXPECT_EQ(seenAt(160, 300), kGrey);
    // The clicked (120, 300) is (120 / 0.6, (300 - 150) / 0.6) = (200, 250) in the picture. The
    // saved image has the real colour there, not the red.
    EXPECT_EQ(canvas.getSaveImage().pixel(200, 250), kColour);

    test::click(panel, "beforBtn");
    EXPECT_EQ(seenAt(120, 300), kColour);
    test::click(panel, "clearBtn");
    EXPECT_EQ(seenAt(120, 300), kGrey);
    EXPECT_FALSE(host.undoEnabled);
}

TEST_F(SplashCanvas, RepaintsWhatAStrokeChangedAndLittleElse)
{
    // Lets outstanding paints finish first, as a full repaint would otherwise be counted as the
    // stroke's.
    QCoreApplication::processEvents();
    canvas.installEventFilter(this);
    test::drag(canvas, {200, 300}, {260, 300});
    ASSERT_TRUE(test::waitUntil([&] { return !repainted.isEmpty(); }));
    // The first rectangle is the least that must be repainted, about 33 pixels around the line;
    // the second is the most allowed.
    EXPECT_TRUE(repainted.contains(QRect(167, 267, 126, 66)));
    EXPECT_TRUE(QRect(155, 255, 150, 90).contains(repainted));
}

TEST_F(SplashCanvas, EndsAStrokeWhoseReleaseWentElsewhere)
{
    QTest::mousePress(&canvas, Qt::LeftButton, {}, {100, 300});
    test::dragTo(canvas, {150, 300});
    QTest::mouseRelease(&panel, Qt::LeftButton);
    // A move without a pressed button is the sign that the release was missed. It must end the
    // stroke, not draw a line to x = 500, so (350, 300) stays grey.
    QMouseEvent hover(QEvent::MouseMove, {500, 300}, {500, 300}, Qt::NoButton, Qt::NoButton, {});
    QApplication::sendEvent(&canvas, &hover);
    EXPECT_EQ(seenAt(350, 300), kGrey);
    EXPECT_TRUE(host.undoEnabled);
}

TEST_F(SplashCanvas, PansUntilAnEdgeReachesTheMiddleAndPaintsWhereThePictureThenLies)
{
    test::click(panel, "panBtn");
    test::drag(canvas, {300, 300}, {100, 100});
    EXPECT_EQ(canvas.pictureRect().topLeft(), QPoint(0, 150));

    // At full size the picture is wider than the canvas but, at 500, still lower. It therefore
    // pans sideways only and keeps its top at 50.
    canvas.setScaled(1);
    test::drag(canvas, {10, 300}, {590, 100});
    EXPECT_EQ(canvas.pictureRect().topLeft(), QPoint(300, 50));
    test::drag(canvas, {590, 300}, {-900, 300});
    // The right edge stops at the middle, x = 300, which puts the left edge at 300 - 1000 = -700.
    EXPECT_EQ(canvas.pictureRect().topLeft(), QPoint(-700, 50));
    EXPECT_FALSE(host.undoEnabled);

    test::click(panel, "colorBtn");
    // With the picture at (-700, 50), this click lands on (900, 100) in it.
    QTest::mouseClick(&canvas, Qt::LeftButton, {}, {200, 150});
    EXPECT_EQ(canvas.getSaveImage().pixel(900, 100), kColour);
}

TEST_F(SplashCanvas, ShowsTheBrushWhileASliderIsInUse)
{
    slider("opacitySlider").setSliderDown(true);
    EXPECT_EQ(seenAt(300, 300), qRgb(255, 255, 255));
    // 254 of 255 is 99.6 percent, and the label cuts it down to 99.
    slider("opacitySlider").setValue(254);
    slider("opacitySlider").setSliderDown(false);
    EXPECT_EQ(seenAt(300, 300), kGrey);
    EXPECT_EQ(test::child<QLabel>(panel, "label_8").text(), "99");

    // A key press has no release of the slider to end the preview, so the brush has to vanish by
    // itself after a while.
    QTest::keyClick(&slider("softnessSlider"), Qt::Key_Right);
    EXPECT_EQ(test::child<QLabel>(panel, "label_4").text(), "50");
    EXPECT_NE(seenAt(300, 300), kGrey);
    EXPECT_TRUE(test::waitUntil([&] { return seenAt(300, 300) == kGrey; }));
}

TEST_F(SplashCanvas, ResetsThePanelAndIgnoresInputOnceEmptied)
{
    // Two half notches of 60 add up to one wheel step, from 60 to 65 percent.
    turnWheel(60);
    turnWheel(60);
    EXPECT_EQ(host.zoomPercent, 65);
    slider("opacitySlider").setValue(20);
    test::click(panel, "grayscaleBtn");
    QTest::mousePress(&canvas, Qt::LeftButton, {}, {100, 300});

    // The picture goes away with the button still down; the events below must find nothing to
    // paint, zoom, undo or turn.
    canvas.initCurShowImg();
    test::dragTo(canvas, {200, 300});
    QTest::mouseRelease(&canvas, Qt::LeftButton, {}, {200, 300});
    turnWheel(-120);
    canvas.undo();
    canvas.onLeftRound();

    EXPECT_EQ(host.zoomPercent, 65);
    EXPECT_EQ(test::child<QLabel>(panel, "label_8").text(), "100");
    EXPECT_EQ(panel.paintObject(), kPaintColor);
    EXPECT_FALSE(slider("opacitySlider").isEnabled() || host.exportEnabled || host.modified || host.undoEnabled);
    EXPECT_TRUE(canvas.getSaveImage().isNull());
    EXPECT_EQ(canvas.isSave(), 0);
}

TEST_F(SplashCanvas, PassesOnDroppedPicturesOnly)
{
    QSignalSpy dropped(&canvas, &CColorSpleshViewWidget::dropData);
    QMimeData data;
    // The text file is left out and the upper-case extension accepted. The second drop holds no
    // picture and must not emit the signal.
    data.setUrls({QUrl("file:///a.jpg"), QUrl("file:///b.txt"), QUrl("file:///c.NEF")});
    test::dropOn(canvas, {5, 5}, data);
    data.setUrls({QUrl("file:///b.txt")});
    test::dropOn(canvas, {5, 5}, data);
    ASSERT_EQ(dropped.size(), 1);
    EXPECT_EQ(dropped[0][0].toStringList(), (QStringList{"/a.jpg", "/c.NEF"}));
}

} // namespace
