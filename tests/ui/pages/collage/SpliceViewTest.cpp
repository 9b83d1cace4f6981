/*
 * Drives the collage canvas inside its page with synthetic clicks, drags and drops, then reads
 * back the cells, the tool box and the save state. A press on a cell marks it as the source of a
 * drag, and the following drop decides between placing, moving and swapping. Photos are told apart
 * by their widths, so a row of cells can be compared as a list of numbers. Real drags need a
 * window system, which is why the tests deliver the drop themselves.
 */
#include "ui/pages/collage/SpliceView.h"

#include "support/Repeat.h"
#include "support/Wait.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/FakeShellHost.h"
#include "support/ui/Input.h"
#include "ui/pages/collage/SpliceToolDialog.h"
#include "ui/pages/collage/SpliceViewWidget.h"

#include <QMimeData>
#include <QSlider>

#include <QScreen>
#include <gtest/gtest.h>

namespace {

/// Squares of 300 in a row, each at 300 times its position; 'p' takes a photo, anything else is a decoration.
QList<ZOR::spliceParam> rowOf(const std::string& cells)
{
    // The background takes index 0, so cells count from 1 and the size of the list is already the
    // next cell's position: the first one starts at x 300.
    QList<ZOR::spliceParam> elements{
        {.m_image = {}, .m_texture = {}, .m_rect = {0, 0, 1600, 400}, .m_bBackground = true}};
    for (const char kind : cells) {
        ZOR::spliceParam cell;
        cell.m_rect = QRectF(300.0 * double(elements.size()), 0, 300, 300);
        cell.m_bDrop = kind == 'p';
        elements << cell;
    }
    return elements;
}

/// Known by its width.
QImage photoOf(int width, int height = 30)
{
    QImage photo(width, height, QImage::Format_RGB888);
    photo.fill(Qt::red);
    return photo;
}

// The members depend on their order: the page is given the address of the host, and the two
// references are looked up in the finished page. The page's 1700 by 500 leaves room for the 1600
// by 400 collage at full size.
class CollageCanvas : public testing::Test
{
protected:
    void SetUp() override
    {
        page.show();
        ASSERT_TRUE(QTest::qWaitForWindowExposed(&page));
        view.setTemplateMap(rowOf("pppp"));
    }

    // In collage coordinates, which are those of the view only while it is shown at full size.
    // Cell 0 gives (150, 150), which lies left of the first cell and so hits the background.
    static QPoint middleOf(int cell) { return {300 * cell + 150, 150}; }
    const ZOR::spliceParam& cell(int position) const { return view.collage().elements()[position]; }

    void drop(const QImage& photo, int cell, const QString& text = {})
    {
        QMimeData data;
        data.setImageData(photo);
        data.setText(text);
        test::dropOn(view, middleOf(cell), data);
    }

    void dragCell(int from, int to)
    {
        // The press alone makes the view remember the source cell; the drop then carries that
        // cell's own image, as a real drag would.
        QTest::mousePress(&view, Qt::LeftButton, {}, middleOf(from));
        drop(cell(from).m_image, to);
    }

    QList<int> photos() const
    {
        QList<int> widths;
        // Skips the background, so the list starts with cell 1; a cell without a photo counts as
        // 0.
        for (const ZOR::spliceParam& element : view.collage().elements().mid(1))
            widths << (element.m_bHasPhoto ? element.m_image.width() : 0);
        return widths;
    }

    test::CClientSpy spy;
    CFakeShellHost host{kTabCollage};
    CSpliceViewWidget page{nullptr, &host, 1700, 500};
    CSpliceView& view = *page.getSpliceView();
    CSpliceToolDialog& toolBox = test::child<CSpliceToolDialog>(view, "SpliceToolDialog");
};

TEST_F(CollageCanvas, ShrinksWithItsRoomAndFindsCellsInsideTheirOutlines)
{
    EXPECT_EQ(view.size(), QSize(1600, 400));
    view.setTemplateMap(rowOf("pdp"));
    page.resize(800, 500);
    QCoreApplication::processEvents();
    // Half the width halves the height to 200, and (500 - 200) / 2 = 150 centres the view.
    EXPECT_EQ(view.geometry(), QRect(0, 150, 800, 200));
    // At half scale cell 1 spans 150 to 300, and both outlines miss. The decoration at 400 gives 0
    // as well, although it is a cell.
    for (const auto& [x, expected] : {std::pair{150, 0}, {151, 1}, {299, 1}, {300, 0}, {400, 0}, {500, 3}})
        EXPECT_EQ(view.getImageID({x, 75}), expected) << x;
}

TEST_F(CollageCanvas, PlacesMovesSwapsAndCarriesPhotosOver)
{
    drop(photoOf(4000, 3000), 1);
    // A square cell takes the middle of the photo: (4000 - 3000) / 2 = 500 is cut off on either
    // side.
    EXPECT_EQ(cell(1).m_cropRect, QRect(500, 0, 3000, 3000));
    EXPECT_TRUE(page.getIsSaveSplice() && host.modified && host.toApply);
    drop(photoOf(20), 2);
    // Dropped beside the cells, so the width 30 turns up in none of the lists below.
    drop(photoOf(30), 0);

    dragCell(1, 2);
    EXPECT_EQ(photos(), (QList{20, 4000, 0, 0}));
    // Onto an empty cell a photo moves and leaves its old cell empty; onto itself it changes
    // nothing.
    dragCell(1, 4);
    dragCell(4, 4);
    EXPECT_EQ(photos(), (QList{0, 4000, 0, 20}));

    // The press makes cell 2 a possible source, yet the text marks the drop as coming from the
    // strip, so 4000 must stay where it is.
    QTest::mousePress(&view, Qt::LeftButton, {}, middleOf(2));
    drop(photoOf(40), 1, "fromthumbnail");
    EXPECT_EQ(photos(), (QList{40, 4000, 0, 20}));

    // The photos 40, 4000 and 20 refill the new photo cells in order, passing over the decoration.
    // With only two places the last one, 20, is left out.
    view.setTemplateMap(rowOf("dpp"));
    EXPECT_EQ(photos(), (QList{0, 40, 4000}));
}

TEST_F(CollageCanvas, IsUnsavedAfterAnyChangeOnceItHoldsAPhoto)
{
    view.setBackgroundTexture(1);
    EXPECT_FALSE(host.modified);
    drop(photoOf(10), 1);
    QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(1));
    const std::function<void()> changes[]{[&] { test::click(toolBox, "hFlipBtn"); },
                                          [&] { view.setBackgroundTexture(2); },
                                          [&] { view.setTemplateMap(rowOf("pp")); }};
    for (const auto& change : changes) {
        // Resets both the page's flag and the host's, so that each change has to raise them again
        // by itself.
        page.setIsSave(false);
        change();
        EXPECT_TRUE(page.getIsSaveSplice() && host.modified);
    }
}

TEST_F(CollageCanvas, StaysAsItWasSavedThroughClicksThatChangeNothing)
{
    drop(photoOf(4000, 3000), 1);
    drop(photoOf(1000, 667), 2);
    auto& zoom = test::child<QSlider>(toolBox, "zoomSlider");
    QWidget& navigation = test::child(toolBox, "navigation");
    QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(2));
    zoom.setValue(150);
    page.setIsSave(false);

    for (const int position : {1, 2}) {
        SCOPED_TRACE(position);
        // Rounding to window pixels can shift a crop, as 500 becomes 514 in CCellCrop, so a click
        // that merely opens a photo must not write the crop back. Position 2 repeats this at zoom
        // 150.
        const QRect crop = cell(position).m_cropRect;
        QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(position));
        QTest::mouseClick(&navigation, Qt::LeftButton);
        // The frame has the photo's full height, so it cannot follow.
        test::drag(navigation, {74, 50}, {74, 60});
        zoom.setSliderDown(true);
        zoom.setSliderDown(false);
        EXPECT_EQ(cell(position).m_cropRect, crop);
        EXPECT_FALSE(page.getIsSaveSplice() || host.modified);
    }
}

TEST_F(CollageCanvas, ForgetsADragThatEndedNowhere)
{
    drop(photoOf(10), 1);
    QTest::mousePress(&view, Qt::LeftButton, {}, middleOf(1));
    // Without a window system the drag ends at once, on nothing.
    test::dragTo(view, middleOf(1) + QPoint(6, 0));
    // If cell 1 were still remembered as the source, this drop would count as a move and empty it.
    // Instead both photos remain.
    drop(photoOf(20), 2);
    EXPECT_EQ(photos(), (QList{10, 20, 0, 0}));
}

TEST_F(CollageCanvas, LeavesDroppedFilesToTheStrip)
{
    QMimeData data;
    data.setUrls({QUrl("file:///a.jpg"), QUrl("file:///b.txt"), QUrl("file:///c.NEF")});
    test::dropOn(view, middleOf(1), data);
    // The text file is filtered out, and the suffix is matched without regard to case.
    EXPECT_EQ(host.dropped, (QStringList{"/a.jpg", "/c.NEF"}));
    EXPECT_FALSE(host.modified || cell(1).m_bHasPhoto);
}

TEST_F(CollageCanvas, EditsAClickedPhotoInTheToolBox)
{
    drop(photoOf(148, 100), 1);
    drop(photoOf(60), 2);
    QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(3));
    EXPECT_FALSE(toolBox.isVisible());
    QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(1));
    ASSERT_TRUE(toolBox.isVisible());

    spy.take();
    // The crop starts centred at x 24. Pulling the frame 74 pixels to the left stops at the
    // photo's edge, at 0.
    test::drag(test::child(toolBox, "navigation"), {74, 50}, {0, 50});
    EXPECT_EQ(cell(1).m_cropRect, QRect(0, 0, 100, 100));
    EXPECT_EQ(spy.take().front().cmdId, 101);
    test::click(toolBox, "rotateClockwiseBtn");
    // The turn is applied to the stored image itself, hence the width 100 in the list of photos
    // further down.
    EXPECT_EQ(cell(1).m_image.size(), QSize(100, 148));
    auto& zoom = test::child<QSlider>(toolBox, "zoomSlider");
    zoom.setValue(113);

    QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(2));
    // Zoom belongs to the photo: cell 2 still shows 100, and cell 1 brings back its 113 when it is
    // clicked again.
    EXPECT_EQ(zoom.value(), 100);
    test::click(toolBox, "deleteImageBtn");
    EXPECT_FALSE(toolBox.isVisible());
    EXPECT_EQ(photos(), (QList{100, 0, 0, 0}));

    QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(1));
    EXPECT_EQ(zoom.value(), 113);
    QTest::mouseClick(&page, Qt::LeftButton, {}, {2, 2});
    EXPECT_FALSE(toolBox.isVisible());
}

} // namespace

TEST_F(CollageCanvas, OpensTheToolBoxOnTheMonitorOfItsWindow)
{
    if (!test::runsOnScreens({{0, 0, 1800, 800}, {1800, 0, 1800, 800}}))
        return;
    drop(photoOf(60), 1);
    // The right monitor comes first, so the position must follow the window there and back: 1800 +
    // 100, then 0 + 100.
    for (const int monitor : {1800, 0}) {
        page.move(monitor + 10, 10);
        page.show();
        ASSERT_TRUE(test::waitUntil([&] { return page.screen()->geometry().x() == monitor; }));
        QTest::mouseClick(&view, Qt::LeftButton, {}, middleOf(1));
        EXPECT_EQ(toolBox.pos(), QPoint(monitor + 100, 150));
    }
}
