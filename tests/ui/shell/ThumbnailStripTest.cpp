/*
 * Exercises the thumbnail strip together with its loader, its selection and the cache folder on
 * disk. The loader reacts to pictures being appended and to scrolling, and sends icon requests
 * through the client, where the spy records them; the answers arrive later through the event loop,
 * hence the waits. The fixture's strip is three labels wide, which fixes the numbers in the
 * loading tests. The cache tests need no strip and work directly on files in the cache folder.
 */
#include "ui/shell/strip/ThumbnailStrip.h"

#include "support/Files.h"
#include "support/Wait.h"
#include "support/ui/ClientSpy.h"
#include "support/ui/Input.h"
#include "ui/shell/flows/MergeSet.h"
#include "ui/shell/strip/ActionLabel.h"
#include "ui/shell/strip/ThumbnailCache.h"
#include "ui/shell/strip/ThumbnailLoader.h"

#include <QApplication>
#include <QBuffer>
#include <QDir>
#include <QDrag>
#include <QMimeData>
#include <QPushButton>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// The files don't exist, so only the requests matter. The number is the base name, by which a
// request can be recognised.
QStringList numbered(int count)
{
    QStringList paths;
    for (int number = 0; number < count; ++number)
        paths << QString("/missing/%1.jpg").arg(number);
    return paths;
}

class ThumbnailStrip : public testing::Test
{
protected:
    ThumbnailStrip()
    {
        strip.resize(3 * ActionLabel::kWidth, strip.height());
        strip.show();
    }

    ActionLabel* item(int index) const { return strip.items().at(index); }

    /// It outlives the strip, as in the program, for it still reports what has been read when it goes.
    test::CClientSpy spy;
    // Declared after the spy because members are destroyed in reverse order.
    CThumbnailStrip strip;
};

} // namespace

TEST_F(ThumbnailStrip, AsksForTwoStripfulsFromTheFirstInViewAndForNoneTwice)
{
    new CThumbnailLoader(&strip);
    // Waits for the last icon expected, then takes the requests gathered since the previous call,
    // in the order they were sent.
    const auto requestedUntil = [&](int last) {
        EXPECT_TRUE(test::waitUntil([&] { return item(last)->isIconLoaded(); }));
        QStringList names;
        for (const ZOR::SClientRequest& request : spy.take(ZOR::ERequest::Icon))
            names << QFileInfo(request.path).baseName();
        return names.join(' ');
    };

    strip.append(numbered(1200));
    EXPECT_EQ(requestedUntil(5), "0 1 2 3 4 5");
    // Only three pictures are left from 1197 on. The other half of the six is filled with 6, 7 and
    // 8, the first that have not been requested yet.
    strip.scrollTo(*item(1197));
    EXPECT_EQ(requestedUntil(8), "1197 1198 1199 6 7 8");
}

TEST_F(ThumbnailStrip, GivesALateThumbnailToNoOtherPicture)
{
    auto* loader = new CThumbnailLoader(&strip);
    QObject::connect(
        &spy.client, &ZOR::CIPClient::requested, loader,
        [&] {
            // Runs while the request for the first picture is under way. The pause keeps the
            // loader from asking for the new picture itself, so an icon on it could only be the
            // late one.
            loader->setPaused(true);
            strip.clearMinimapList();
            strip.append({"/other.jpg"});
        },
        Qt::SingleShotConnection);
    strip.append(numbered(1));

    // Waits until the request has been made and the client has finished with it; checking earlier
    // would prove nothing.
    ASSERT_TRUE(test::waitUntil([&] { return !spy.requests.isEmpty() && !spy.client.isLoadingIcon(); }));
    EXPECT_FALSE(item(0)->isIconLoaded());
}

TEST_F(ThumbnailStrip, KeepsTheLargeIconsNearTheViewAndFetchesAnotherForADrag)
{
    const test::CTemporaryFolder photos;
    QStringList paths;
    for (int number = 0; number < 16; ++number) {
        paths << photos.path(QString("%1.png").arg(number));
        QImage(300, 200, QImage::Format_RGB888).save(paths.last());
    }
    auto* loader = new CThumbnailLoader(&strip);
    // A press makes the loader fetch the large icon, which a drag needs for its image.
    QObject::connect(&strip, &CThumbnailStrip::pressed, loader, &CThumbnailLoader::fetchIcon);
    QList<int> draggedWidths;
    QObject::connect(&strip, &CThumbnailStrip::dragStarted, [&](const QDrag* drag) {
        draggedWidths << drag->mimeData()->imageData().value<QImage>().width();
    });

    strip.append(paths);
    ASSERT_TRUE(test::waitUntil([this] { return item(5)->isIconLoaded(); }));
    // Near the view the large icon is kept. Once the strip shows item 8, item 0 gives it up but
    // still has its small image to paint.
    EXPECT_FALSE(item(0)->lacksIcon());
    strip.scrollTo(*item(8));
    ASSERT_TRUE(test::waitUntil([this] { return item(13)->isIconLoaded(); }));
    EXPECT_TRUE(item(0)->lacksIcon());
    EXPECT_FALSE(item(0)->getIconimg().isNull() || item(8)->lacksIcon());

    strip.scrollTo(*item(0));
    QTest::mousePress(item(0), Qt::LeftButton);
    test::dragTo(*item(0), {30, 30});
    // Item 0 has no large icon at this moment, so the drag must wait. It starts by itself, once,
    // when the fetched icon of width 1000 arrives.
    EXPECT_TRUE(draggedWidths.isEmpty());
    EXPECT_TRUE(test::waitUntil([&] { return draggedWidths == QList{1000}; }));
}

TEST_F(ThumbnailStrip, ReadsAPictureAgainThatWasStillBeingCopied)
{
    QByteArray png;
    QBuffer buffer(&png);
    QImage(300, 200, QImage::Format_RGB888).save(&buffer, "PNG");
    const test::CTemporaryFolder photos;
    new CThumbnailLoader(&strip);
    // Sixty bytes are the beginning of a PNG without its picture. The item counts as loaded, since
    // an answer came, but its image is null and a click on it is not passed on.
    strip.append({photos.write("copy.png", png.first(60))});
    ASSERT_TRUE(test::waitUntil([this] { return item(0)->isIconLoaded(); }));
    const QSignalSpy pressed(&strip, &CThumbnailStrip::pressed);
    QTest::mouseClick(item(0), Qt::LeftButton);
    EXPECT_TRUE(pressed.isEmpty());

    photos.write("copy.png", png);
    // This can succeed only if the file is read a second time, now that it is complete.
    EXPECT_TRUE(test::waitUntil([this] { return !item(0)->getIconimg().isNull(); }));
    QTest::mouseClick(item(0), Qt::LeftButton);
    EXPECT_EQ(pressed.size(), 1);
}

TEST_F(ThumbnailStrip, StepsOverOrdinaryPicturesOnTheDevelopPage)
{
    strip.append({"a.jpg", "b.NEF", "c.jpg", "d.exr", "e.png"});
    strip.hideLDRImage(true);
    EXPECT_TRUE(item(2)->isHidden());
    // With no current item, forward means the first one shown. From there hidden items are stepped
    // over: b is followed by d, and beyond d there is only the hidden e.
    EXPECT_EQ(strip.neighbour(CThumbnailStrip::kForward), item(1));
    strip.setCurrent(item(1));
    EXPECT_EQ(strip.neighbour(CThumbnailStrip::kBackward), nullptr);
    EXPECT_EQ(strip.neighbour(CThumbnailStrip::kForward), item(3));
    strip.setCurrent(item(3));
    EXPECT_EQ(strip.neighbour(CThumbnailStrip::kForward), nullptr);

    strip.clearMinimapList();
    // The filter stays in force when the list is cleared, so a JPEG added afterwards is hidden
    // too.
    strip.append({"only.jpg"});
    EXPECT_TRUE(strip.shownItemsFromView().isEmpty());
    strip.hideLDRImage(false);
    EXPECT_TRUE(item(0)->isVisible());
}

TEST_F(ThumbnailStrip, ScrollsByWheelAndByAHeldButton)
{
    strip.append(numbered(6));
    const QScrollBar& bar = *strip.horizontalScrollBar();
    // A vertical wheel turn has to move the horizontal bar.
    QWheelEvent wheel({9, 9}, {9, 9}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(strip.viewport(), &wheel);
    EXPECT_GT(bar.value(), 0);

    QEnterEvent enter({9, 9}, {9, 9}, {9, 9});
    QApplication::sendEvent(&strip, &enter);
    auto* right = strip.findChild<QPushButton*>("m_pRightBtn");
    const int before = bar.value();
    // The button is pressed and not released. The first step happens at once, and the strip then
    // scrolls on until the end, where the button is disabled.
    QTest::mousePress(right, Qt::LeftButton);
    EXPECT_EQ(bar.value(), before + ActionLabel::kWidth) << "a short click is a step too";
    ASSERT_TRUE(test::waitUntil([&] { return !right->isEnabled(); }));
    EXPECT_EQ(bar.value(), bar.maximum());
    strip.scrollTo(*item(0));
    EXPECT_TRUE(right->isEnabled());
}

TEST_F(ThumbnailStrip, ChecksASelectionForMerging)
{
    strip.append({"a.jpg", "b.JPG", "c.jpg", "d.exr", "e.exr"});
    // The items get their full sizes without an image. The third is two pixels lower than the
    // others, which is enough to prevent a merge.
    for (int index = 0; index < 5; ++index)
        item(index)->updateImg({}, {3000, index == 2 ? 1998 : 2000});
    const auto mergeable = [this] { return CMergeSet::getAlignmentProperty(strip.selection()); };

    // The Ctrl click sets the anchor and the Shift click extends backwards from it; the selection
    // is still listed in strip order.
    strip.onCtrlSelectImages(item(1));
    strip.onShiftSelectImages(item(0));
    EXPECT_EQ(strip.selection(), (QList{item(0), item(1)}));
    EXPECT_TRUE(mergeable());
    strip.onShiftSelectImages(item(2));
    EXPECT_FALSE(mergeable());
    strip.onCtrlSelectImages(item(4));
    strip.onShiftSelectImages(item(3));
    EXPECT_FALSE(mergeable());
}

TEST(ThumbnailCache, ReadsOnlyAFileThatHoldsItsWholePicture)
{
    // Writes the bytes as the cache file of one picture and reads it back. The name joins the
    // suffix to the base name without its dot, so a.b.JPG becomes a.bJPG.tn.
    const auto read = [](const char* hex) {
        QDir().mkpath(thumbnail_cache::folder());
        QFile file(thumbnail_cache::folder() + "/a.bJPG.tn");
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(QByteArray::fromHex(hex));
        file.close();
        return thumbnail_cache::read("/photos/a.b.JPG");
    };
    // The last row's bytes 4, 5, 6 come back as red 6, green 5, blue 4, so blue is stored first.
    EXPECT_EQ(read("00000001 00000002 00000008 01020300 04050600").pixel(0, 1), qRgb(6, 5, 4));
    for (const char* damaged : {"", "00000001 00000002 00000000", "00000001 00000002 00000008 01020300",
                                "00000001 00000002 00000004 01020300", "7fffffff 7fffffff 00000004 01020300"})
        EXPECT_TRUE(read(damaged).isNull()) << damaged;
}

TEST(ThumbnailCache, IsEmptiedWithoutFollowingLinks)
{
    const test::CTemporaryFolder photos;
    const QString photo = photos.write("keep.jpg", "mine");
    const QString cache = thumbnail_cache::folder();
    // First the cache folder itself is a link to the photos: clearing it must not empty the folder
    // it points to.
    QFile::link(photos.path(), cache);
    thumbnail_cache::clear();

    QFile::remove(cache);
    // Then a real folder holds, one level down, a hidden file and links to a folder and to a file.
    // The links must go and their targets stay.
    QDir().mkpath(cache + "/below");
    QFile::copy(photo, cache + "/below/.old.tn");
    QFile::link(photos.path(), cache + "/below/folder");
    QFile::link(photo, cache + "/below/file");
    thumbnail_cache::clear();

    EXPECT_EQ(test::contentsOf(photo), "mine");
    // rmdir() succeeds only on an existing, empty folder, so it checks both at once.
    EXPECT_TRUE(QDir().rmdir(cache + "/below")) << "the folder must still be there, and empty";
}
