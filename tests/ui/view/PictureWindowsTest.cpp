/*
 * Checks how the comparison window and the full screen window scale their pictures, close and
 * choose a monitor. Solid colours go in, and areaOf() finds them again in a grab of the window, so
 * a layout can be compared as a plain rectangle. Windows are reused within a test, which also
 * shows that they can be opened again after closing.
 */
#include "support/Repeat.h"
#include "support/Wait.h"
#include "support/ui/Input.h"
#include "ui/view/CompareSrcWidget.h"
#include "ui/view/FullScreenWidget.h"

#include <QScreen>
#include <QSignalSpy>
#include <gtest/gtest.h>

namespace {

QImage filled(int width, int height, Qt::GlobalColor colour)
{
    QImage image(width, height, QImage::Format_RGB888);
    image.fill(colour);
    return image;
}

// Returns the bounding box of the pixels that match the colour exactly, or an empty rectangle if
// there are none. Gaps inside the box go unnoticed.
QRect areaOf(Qt::GlobalColor colour, QWidget& window)
{
    const QImage screen = window.grab().toImage();
    const QRgb wanted = QColor(colour).rgb();
    QRect area;
    for (int y = 0; y < screen.height(); ++y) {
        for (int x = 0; x < screen.width(); ++x) {
            if (screen.pixel(x, y) == wanted)
                area |= QRect(x, y, 1, 1);
        }
    }
    return area;
}

} // namespace

TEST(Comparison, FitsBothPicturesAgainstTheDividerWithoutEnlarging)
{
    CCompareSrcWidget window(nullptr);
    window.setCompareImage(filled(2000, 1000, Qt::red), filled(400, 300, Qt::green));
    window.resize(1440, 900);
    // Red shrinks from 2000 x 1000 to 698 x 349 and ends at x = 719, three pixels short of green
    // at 722. Green keeps its 400 x 300, and (900 - 300) / 2 puts it at y = 300.
    EXPECT_EQ(areaOf(Qt::red, window), QRect(21, 275, 698, 349));
    EXPECT_EQ(areaOf(Qt::green, window), QRect(722, 300, 400, 300));
}

TEST(Comparison, ReportsEachWayOfClosingOnce)
{
    CCompareSrcWidget window(nullptr);
    const std::function<void()> ways[]{[&] { QTest::keyClick(&window, Qt::Key_Escape); },
                                       [&] { test::click(window, "quitFullScreenBtn"); }, [&] { window.close(); }};
    for (const auto& close : ways) {
        // A new spy in each pass makes the count belong to one way of closing.
        QSignalSpy cancelled(&window, &CCompareSrcWidget::cancelFullSrc);
        window.showFullScreen();
        close();
        EXPECT_FALSE(window.isVisible());
        EXPECT_EQ(cancelled.size(), 1);
    }
}

TEST(FullScreen, FillsTheScreenButForAMarginUntilEscape)
{
    CFullScreenWidget window(nullptr);
    // A margin of 30 above and below leaves 840 of 900 rows. A 3:2 picture is then 1260 wide and
    // starts at (1440 - 1260) / 2 = 90; the small 4:3 one is enlarged to 1120.
    const std::pair<QSize, QRect> cases[]{{{3000, 2000}, {90, 30, 1260, 840}}, {{400, 300}, {160, 30, 1120, 840}}};
    for (const auto& [size, expected] : cases) {
        window.setFullScreenImage(filled(size.width(), size.height(), Qt::red));
        EXPECT_TRUE(window.isVisible() && window.isFullScreen());
        QTest::keyClick(&window, Qt::Key_Escape);
        EXPECT_FALSE(window.isVisible());
        // Gives the hidden window a known size, so that the numbers don't depend on the screen.
        window.resize(1440, 900);
        EXPECT_EQ(areaOf(Qt::red, window), expected);
    }
}

TEST(PictureWindows, OpenOnTheMonitorOfTheirOwnerWhereverThatHasGone)
{
    const QRect left(0, 0, 1280, 800);
    const QRect right(1280, 0, 1440, 900);
    if (!test::runsOnScreens({left, right}))
        return;
    QWidget owner;
    owner.show();
    CFullScreenWidget fullScreen(&owner);
    CCompareSrcWidget comparison(&owner);
    for (const QRect& monitor : {right, left}) {
        owner.setGeometry(monitor.adjusted(50, 50, -50, -50));
        // The owner's screen changes some time after its geometry, and the windows opened below
        // are expected to follow that screen.
        ASSERT_TRUE(test::waitUntil([&] { return owner.screen()->geometry() == monitor; }));
        fullScreen.setFullScreenImage(filled(30, 20, Qt::red));
        EXPECT_TRUE(test::waitUntil([&] { return fullScreen.geometry() == monitor; }));
        fullScreen.close();
        comparison.compare(filled(30, 20, Qt::red), filled(30, 20, Qt::red));
        EXPECT_TRUE(test::waitUntil([&] { return comparison.geometry() == monitor; }));
        comparison.close();
    }
}
