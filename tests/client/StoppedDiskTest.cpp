/*
 * Holds two icon reads on a disk that does not answer and checks that the client still delivers a
 * third icon from another folder. The stopped disk lives in an inner scope: once it is destroyed,
 * the two held reads finish and their answers arrive as well.
 */
#include "support/disk/StoppedDisk.h"
#include "ClientFixture.h"
#include "client/FileFacts.h"
#include "support/Wait.h"

using namespace ZOR;

/// The stopped disk keeps both threads that read thumbnails.
TEST(StoppedDisk, KeepsNeitherOtherFoldersThumbnailsNorTheEndOfTheProgram)
{
    const test::CTemporaryFolder folder;
    const auto photo = [&](const QString& name) {
        QImage(30, 20, QImage::Format_RGB888).save(folder.path(name));
        return folder.path(name);
    };
    const QString here = photo("here.png");
    QDir().mkpath(folder.path("share"));
    const QStringList there{photo("share/a.png"), photo("share/b.png")};

    CIPClient client;
    QList<int> answered;
    QObject::connect(&client, &CIPClient::updateIcon, [&](int cmdId, const QImage& icon) {
        EXPECT_FALSE(icon.isNull());
        answered << cmdId;
    });
    {
        const test::CStoppedDisk disk(folder.path("share"));
        client.importIcon(there[0], 80, 80, 1, false, kPageBrowse);
        client.importIcon(there[1], 80, 80, 2, false, kPageBrowse);
        ASSERT_TRUE(test::waitUntil([&] { return disk.waiting() == 2; }));
        ASSERT_TRUE(test::waitUntil([&] { return !client.isAllLoadingIcon(); }));
        client.importIcon(here, 80, 80, 3, false, kPageBrowse);
        // Comparing the whole list also shows that neither of the held icons has answered yet.
        EXPECT_TRUE(test::waitUntil([&] { return answered == QList{3}; }));
        EXPECT_EQ(client.iconFile().canonicalPath, here);
        // Two reads are still held, so this short wait must run out; the same call succeeds after
        // the scope.
        EXPECT_FALSE(client.stopsReading(50));
    }
    EXPECT_TRUE(test::waitUntil([&] { return answered.size() == 3; }));
    EXPECT_TRUE(client.stopsReading(5000));
}
