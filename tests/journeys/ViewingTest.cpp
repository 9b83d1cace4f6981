/*
 * Drives the main window the way a user would, by opening files, clicking commands and dragging
 * sliders, and then checks what can be seen or exported. Expected pictures are computed apart from
 * the program with Qt's image functions, so an error in the view cannot hide in its own
 * expectation. Work in the window may finish later than the click that began it, which is why
 * steps call settle() or waitUntil() before they read a result. Steps within a test build on each
 * other: the tab, zoom, open windows and unapplied edits left by one are the starting point of the
 * next.
 */
#include "Journey.h"

#include "support/Brackets.h"
#include "support/codec/PictureFiles.h"
#include "ui/shell/commands/Commands.h"
#include "ui/shell/commands/ZoomSlider.h"
#include "ui/shell/dialogs/ImageInfo.h"
#include "ui/view/CompareSrcWidget.h"
#include "ui/view/FullScreenWidget.h"
#include "ui/view/RenderViewWidget.h"

#include <QAction>
#include <QLabel>

using enum ECommand;

namespace {

/// `part` of `whole`, turned counter-clockwise by `quarters` and scaled to `size`, by Qt's own means.
cv::Mat region(const cv::Mat& whole, int quarters, const QRect& part, cv::Size size)
{
    // QTransform turns clockwise for positive angles because y points down in an image, hence the
    // minus sign for counter-clockwise quarters.
    const QImage turned = test::toQImage(whole).transformed(QTransform().rotate(-90 * quarters));
    // A default QRect is null and means the whole turned picture.
    return test::toMat((part.isNull() ? turned : turned.copy(part)).scaled(size.width, size.height));
}

} // namespace

TEST_F(Journey, ShowsTheRightRegionAtEveryZoomPanAndTurn)
{
    const cv::Mat photo = test::gradient(2400, 1800);
    open({picture("a.bmp", photo)});
    CRenderViewWidget& view = *shell().view;

    // Each pass ends with one counter-clockwise click, so `quarters` is the number of turns
    // already made. The first check of the next pass also proves that turning returns the view to
    // the fitted size, although the pass before left it at 100% and panned.
    for (int quarters = 0; quarters < 4; ++quarters) {
        SCOPED_TRACE(quarters);
        EXPECT_NEAR(shown().rows, view.height(), 1);
        EXPECT_LT(test::meanDifference(shown(), region(photo, quarters, {}, shown().size())), 1);

        click(ZoomOriginal);
        // An odd number of quarters swaps width and height, so the 2400x1800 photo becomes
        // 1800x2400.
        const QSize turned = quarters % 2 ? QSize(1800, 2400) : QSize(2400, 1800);
        // At 100% one picture pixel fills one view pixel, so the visible part is exactly as large
        // as the view and centred in the picture.
        QRect middle({(turned.width() - view.width()) / 2, (turned.height() - view.height()) / 2}, view.size());
        EXPECT_LT(test::meanDifference(shown(), region(photo, quarters, middle, shown().size())), 1);

        test::drag(view, {400, 200}, {550, 300});
        settle();
        // Dragging by (150, 100) pulls the picture right and down, so the visible part moves left
        // and up by the same amount.
        middle.translate(-150, -100);
        EXPECT_LT(test::meanDifference(shown(), region(photo, quarters, middle, shown().size())), 1);
        click(RotateCounterClockwise);
    }

    // Four counter-clockwise turns have brought the photo upright again. One clockwise turn equals
    // three counter-clockwise ones, hence the 3. The export must match to the byte, as no scaling
    // is involved.
    click(RotateClockwise);
    EXPECT_EQ(test::largestDifference(exported(), region(photo, 3, {}, {1800, 2400})), 0);

    // The slider counts in percent and one zoom step adds ten points to it: from a fitted 25 the
    // scale becomes 0.35.
    const int fitted = shell().commands->zoomSlider()->value();
    click(ZoomIn);
    EXPECT_DOUBLE_EQ(view.m_dScale, (fitted + 10) / 100.0);
    click(ZoomFit);
    // The turned photo is 2400 pixels high and its height is what limits the fit.
    EXPECT_DOUBLE_EQ(view.m_dScale, view.height() / 2400.0);
}

TEST_F(Journey, ComparesAndShowsFullScreenAndComesBackAsItWas)
{
    open({picture("a.png", test::gradient(600, 400)), picture("b.png", test::gradient(60, 40))});
    auto& comparison = *window->findChild<CCompareSrcWidget*>();

    // The drag leaves the focus in the slider's edit box.
    test::click(panel(), "titleButton3");
    test::dragSlider(panel(), "brightnessSlider", 60);
    // The shortcut has to reach the window even though an edit box has the focus.
    press(Qt::SHIFT | Qt::Key_C);
    EXPECT_TRUE(comparison.isVisible());
    // A preview that arrives during the comparison must not enable the commands again, and a
    // change of tab must be refused.
    emit spy.client.updatePreview(ZOR::kPageQuickAdjust, ZOR::kCmdPreview, shell().view->m_imgShow);
    EXPECT_FALSE(isEnabled(Export));
    switchTo(kTabEffects);
    EXPECT_EQ(shell().tab(), kTabQuickAdjust);

    QTest::keyClick(&comparison, Qt::Key_Escape);
    EXPECT_FALSE(comparison.isVisible());
    EXPECT_TRUE(isEnabled(Export) && isEnabled(NextImage) && panel().isEnabled());
    // The first of two pictures is open, so leaving the comparison has to give each command its
    // own former state back; enabling them all would be wrong here.
    EXPECT_FALSE(isEnabled(PreviousImage));

    click(FullScreen);
    EXPECT_TRUE(shell().fullScreen->isVisible());
    QTest::keyClick(shell().fullScreen, Qt::Key_Escape);
    EXPECT_FALSE(shell().fullScreen->isVisible());

    // Emptying the spy first makes the count below cover the tab switch alone. The brightness
    // change is still unapplied after both excursions, so the switch asks about it, and the answer
    // has to be lined up beforehand.
    spy.take();
    dialogs.expectApplyQuestion(EAnswer::No);
    switchTo(kTabEffects);
    EXPECT_EQ(spy.take(ZOR::ERequest::CreatePipeline).size(), 1);
}

TEST_F(Journey, DescribesThePicture)
{
    open({folder.write("walk.jpg", test::cameraJpeg(test::gradient(300, 200)))});
    click(Information);
    EXPECT_TRUE(shell().imageInfo->isVisible());
    for (const auto& [label, text] : {std::pair("sFileNameInfo", "walk.jpg"),
                                      {"sDimensions", "300*200"},
                                      {"sIsospeed", "ISO400"},
                                      {"sAperture", "f/2.8"},
                                      {"sCamera", "Model One"}})
        EXPECT_EQ(test::child<QLabel>(*shell().imageInfo, label).text(), text);
    // The same command closes the window again.
    click(Information);
    EXPECT_FALSE(shell().imageInfo->isVisible());
}

TEST_F(Journey, TellsTheSizeThatAnExportWouldHaveNow)
{
    const auto& told = test::child<QLabel>(*shell().imageInfo, "sDimensions");
    // The click toggles the window, so it must be hidden when this is called. The label is copied
    // before the export, so that the export cannot influence the size that was told. A failed
    // ASSERT_TRUE leaves only the lambda, and the test goes on with its next step.
    const auto expectTrueSize = [&](const char* what) {
        click(Information);
        ASSERT_TRUE(shell().imageInfo->isVisible()) << what;
        const QString size = told.text();
        const cv::Mat file = exported();
        EXPECT_EQ(size, QString("%1*%2").arg(file.cols).arg(file.rows)) << what;
    };
    open({picture("a.png", test::photoLike(480, 360))});
    test::click(panel(), "cutPushButton");
    // The cut can only be carried out once its button has become enabled.
    ASSERT_TRUE(test::waitUntil([&] { return test::child(panel(), "doCutButton").isEnabled(); }));
    test::click(panel(), "constrainBtn1");
    click(Information);
    test::click(panel(), "doCutButton");
    // The square cut takes 360x360 out of 480x360. The label must follow while the window stays
    // open, without being opened anew.
    EXPECT_TRUE(test::waitUntil([&] { return told.text() == "360*360"; })) << "while it is open";
    EXPECT_TRUE(shell().imageInfo->isVisible());
    // Closes the window, as expectTrueSize() needs it hidden.
    click(Information);

    test::click(panel(), "resizeButton");
    test::enter(panel(), "resizeWidthEdit", "300");
    test::enter(panel(), "resizeHeightEdit", "200");
    test::click(panel(), "resizeOKButton");
    settle();
    expectTrueSize("resized");
    click(RotateClockwise);
    expectTrueSize("turned");
    click(Undo);
    expectTrueSize("undone");
    // The undone turn leaves the resize unapplied, so the switch asks, and Yes carries the edited
    // picture to the next tab.
    dialogs.expectApplyQuestion(EAnswer::Yes);
    switchTo(kTabColorSplash);
    expectTrueSize("on the canvas");

    const cv::Mat3f scene = test::wideScene(240, 160);
    const QStringList exposures{picture("dark.png", test::photograph(scene, -2)),
                                picture("bright.png", test::photograph(scene, 2))};
    switchTo(kTabHdr);
    drop(exposures);
    test::click(*window, "startMergeHDRPushButton");
    settle();
    expectTrueSize("merged");
    switchTo(kTabDevelop);
    open({folder.write("shot.dng", test::dngOf(test::photoLike(240, 160)))});
    click(RotateClockwise);
    expectTrueSize("developed");
}

TEST_F(Journey, ShowsEveryToolButtonInTheSmallestWindow)
{
    window->resize(1136, 700);
    const QStringList paths{picture("a.png", test::gradient(120, 80)), picture("b.png", test::gradient(120, 80))};
    open(paths);
    const auto expectNoOverflow = [this] {
        // Lets the layout settle first, since the visibility of the extension button is decided
        // there. QToolBar shows that button when its actions do not fit.
        QCoreApplication::processEvents();
        for (const QWidget* more : window->findChildren<QWidget*>("qt_toolbar_ext_button"))
            EXPECT_FALSE(more->isVisible()) << qPrintable(more->parent()->objectName()) << " on tab " << shell().tab();
    };
    // The HDR tab comes last because the pictures dropped below are meant for it; the check is
    // repeated there once a merge has been made.
    for (const EToolTab tab : {kTabEffects, kTabDevelop, kTabColorSplash, kTabCollage, kTabHdr}) {
        switchTo(tab);
        expectNoOverflow();
    }
    drop(paths);
    test::click(*window, "startMergeHDRPushButton");
    settle();
    expectNoOverflow();
}
