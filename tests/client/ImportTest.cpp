/*
 * Drives picture and thumbnail imports through a client and checks the answers that its signals
 * and getters give. An import runs in the background: a test starts it, waits until the fixture
 * has recorded a preview, then looks at the preview, the saved picture or the Exif facts. Several
 * tests begin a new import while earlier work is still pending and check that just the newest
 * request leaves a trace.
 */
#include "ClientFixture.h"

#include "engine/Log.h"
#include "engine/image/ExifInfo.h"
#include "support/Wait.h"
#include "support/codec/PictureFiles.h"

#include <QSignalSpy>

namespace ZOR {
namespace {

using namespace test;
using Import = CClientFixture;

TEST_F(Import, FitsThePictureAndKeepsItsFactsUntilTheNextOne)
{
    const QString path = folder.write("camera.jpg", cameraJpeg(gradient(800, 400)));
    // The 800 x 400 picture is fitted into a box of 200 x 200 and comes back 200 wide and 99 high,
    // one row less than the exact half.
    client->import(kPageBrowse, path, false, false, 200, 200, kCmdImport, false, false, true);
    EXPECT_TRUE(client->isImportWorking());
    EXPECT_EQ(awaitPreview(kCmdImport).size(), QSize(200, 99));
    EXPECT_FALSE(client->isImportWorking());
    int width = 0;
    int height = 0;
    client->getLDRCacheImageInfo(width, height);
    EXPECT_EQ(QSize(width, height), QSize(200, 99));
    EXPECT_EQ(client->getImageExif()->iso, "400");

    // A file that cannot be read is still answered, with null images, and it takes the facts and
    // the picture of the camera file with it.
    EXPECT_TRUE(import(kPageBrowse, folder.write("broken.jpg", "not a picture")).isNull());
    EXPECT_TRUE(smallPreviews.last().image.isNull());
    EXPECT_EQ(client->getImageExif()->iso, "");
    EXPECT_TRUE(saved(kPageBrowse).empty());
}

TEST_F(Import, AnswersOnlyTheLastOfSeveralRequestsWithThatRequestsOptions)
{
    QSignalSpy restarts(&*client, &CIPClient::startLoadTimer);
    const QString raw = folder.write("last.dng", dngOf(gradient(320, 240), 1, gradient(160, 120)));
    // The three requests differ in page, id and picture size, so an answer that mixes the options
    // of two of them would show.
    startImport(kPageBrowse, writePng(gradient(64, 64)), 30);
    startImport(kPageEffects, writePng(gradient(32, 32)), 31);
    startImport(kPageDevelop, raw, 32);

    ASSERT_TRUE(waitUntil([&] { return !previews.isEmpty(); }));
    EXPECT_EQ(previews[0].page, kPageDevelop);
    EXPECT_EQ(previews[0].cmdId, 32);
    // This is the size of the first picture given to dngOf, not of the 160 x 120 one.
    EXPECT_EQ(previews[0].image.size(), QSize(320, 240));
    EXPECT_EQ(restarts.size(), 1);
}

TEST_F(Import, FollowsARunningMergeWithoutWaitingForItAndKeepsNothingOfIt)
{
    QSignalSpy restarts(&*client, &CIPClient::startLoadTimer);
    const cv::Mat next = gradient(64, 48);
    const QString path = writePng(next);
    startImport(kPageHdr, writeBrackets(640, 480), kCmdMerge);
    // The first report of the merge comes before its result, however fast it is.
    QObject firstReport;
    // The context object stands for this one connection. Disconnecting the client from it removes
    // the slot, so later merge reports do not start the import again.
    QObject::connect(&*client, &CIPClient::pipelineInfo, &firstReport, [&](int, int channel) {
        if (channel != kMergeChannel)
            return;
        client->disconnect(&firstReport);
        startImport(kPageHdr, path);
        EXPECT_TRUE(client->isImportWorking());
    });

    ASSERT_TRUE(waitUntil([&] { return !previews.isEmpty(); }));
    EXPECT_EQ(restarts.size(), 1);
    EXPECT_TRUE(same(saved(kPageHdr), next));
    ASSERT_EQ(previews.size(), 1);
    EXPECT_EQ(previews[0].cmdId, kCmdImport);

    // A Radiance file would be written from the merged picture, had that been left behind.
    ASSERT_TRUE(save(kPageHdr, folder.path("next.hdr")));
    EXPECT_EQ(import(kPageDevelop, folder.path("next.hdr")).size(), QSize(64, 48));
}

TEST_F(Import, DropsTheAnswersOfThePictureBefore)
{
    import(kPageQuickAdjust, photoLike(600, 400));
    // Both edits are queued and cannot be dropped as busy, so it is the new import that has to
    // silence their answers.
    client->setPipeline(kPageQuickAdjust, kFastBrightness, 40, kCmdAdjust, kQueued);
    client->setPipeline(kPageQuickAdjust, kFastEnhance, 70, kCmdRender, kQueued);

    const cv::Mat next = gradient(64, 48);
    startImport(kPageQuickAdjust, writePng(next));
    ASSERT_TRUE(waitUntil([&] { return !previews.isEmpty(); }));
    EXPECT_TRUE(same(saved(kPageQuickAdjust), next));
    ASSERT_EQ(previews.size(), 1);
    EXPECT_EQ(previews[0].cmdId, kCmdImport);
}

TEST_F(Import, ReadsTwoThumbnailsAtATimeAndOneForTheMergePage)
{
    QSignalSpy icons(&*client, &CIPClient::updateIcon);
    QSignalSpy hdrIcons(&*client, &CIPClient::updateHDRIcon);
    const QString path = writePng(gradient(640, 480));
    client->importIcon(path, 80, 80, 1, false, kPageBrowse);
    EXPECT_TRUE(client->isLoadingIcon() && !client->isAllLoadingIcon());
    client->importIcon(folder.path("missing.png"), 80, 80, 2, false, kPageBrowse);
    EXPECT_TRUE(client->isAllLoadingIcon());
    // Both places are taken by 1 and 2, so 3 is turned away and never shows up among the answers.
    // The merge page has one place, which refuses its second request likewise.
    client->importIcon(path, 80, 80, 3, false, kPageBrowse);
    client->importHDRIcon(path, 160, 160, kCmdFirstHdrIcon, false);
    client->importHDRIcon(path, 160, 160, kCmdFirstHdrIcon + 1, false);
    ASSERT_TRUE(waitUntil([&] { return !client->isLoadingIcon() && !client->isLoadingHDRIcon(); }));

    QStringList answers;
    for (const QVariantList& icon : icons + hdrIcons) {
        answers << QString("%1: %2 wide, code %3, from %4 x %5")
                       .arg(icon[0].toInt())
                       .arg(icon[1].value<QImage>().width())
                       .arg(icon[2].toInt())
                       .arg(icon[3].toInt())
                       .arg(icon[4].toInt());
    }
    // The order of arrival is open, so the answers are sorted as text. "1000:" comes before "1:"
    // because the digit 0 sorts before the colon.
    answers.sort();
    EXPECT_EQ(answers, QStringList({"1000: 160 wide, code 0, from 640 x 480", "1: 80 wide, code 0, from 640 x 480",
                                    "2: 0 wide, code -1, from 0 x 0"}));
    EXPECT_TRUE(infos.isEmpty());
}

} // namespace
} // namespace ZOR
