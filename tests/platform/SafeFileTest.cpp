/*
 * Checks that a file is replaced either completely or not at all. Each test starts from a file
 * with old contents, lets the write succeed or fail in some way, and then looks at the contents,
 * the mode, the reported error or the names left in the folder. The failures come from a limit on
 * file size, a killed process and a simulated network folder.
 */
#include "platform/SafeFile.h"

#include "platform/NetworkFolder.h"
#include "support/Files.h"
#include "support/FullDisk.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <csignal>
#include <sys/resource.h>

namespace {

TEST(SafeFile, ReplacesTheContentsAndKeepsTheMode)
{
    const test::CTemporaryFolder folder;
    const QString path = folder.write("script", "old");
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);

    EXPECT_TRUE(platform::writeFileSafely(path, "new"));
    EXPECT_EQ(test::contentsOf(path), "new");
    EXPECT_TRUE(QFileInfo(path).isExecutable());
}

TEST(SafeFile, LeavesTheOldFileAndNoLitterWhenTheDiskFills)
{
    const test::CTemporaryFolder folder;
    const QString path = folder.write("picture", "old");

    // The limit ends with the lambda, so the checks below run without it.
    const auto result = [&] {
        const test::CFullDisk disk(100);
        return platform::writeFileSafely(path, QByteArray(1000, 'x'));
    }();

    // The full disk is imitated by a limit on file size, hence EFBIG and not ENOSPC.
    EXPECT_EQ(result.error, qt_error_string(EFBIG));
    EXPECT_EQ(test::contentsOf(path), "old");
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files | QDir::Hidden), QStringList{"picture"});
}

TEST(SafeFile, LeavesTheOldFileWhenTheProgramIsKilledHalfWay)
{
    const test::CTemporaryFolder folder;
    const QString path = folder.write("picture", "old");

    const auto dieAfter100Bytes = [&] {
        const rlimit limit{100, 100};
        setrlimit(RLIMIT_FSIZE, &limit);
        // Writing past the limit raises SIGXFSZ. Turning it into SIGKILL ends the process in
        // mid-write, with no chance to clean up.
        std::signal(SIGXFSZ, [](int) { std::raise(SIGKILL); });
        (void)platform::writeFileSafely(path, QByteArray(1000, 'x'));
    };
    // This runs in a child process, so the limit and the handler do not touch the other tests.
    EXPECT_EXIT(dieAfter100Bytes(), testing::KilledBySignal(SIGKILL), "");

    EXPECT_EQ(test::contentsOf(path), "old");
}

TEST(SafeFile, ReplacesNothingByWhatANetworkFolderCouldNotUpload)
{
    using enum test::SServer::EUpload;
    struct SCase
    {
        const char* name;
        test::SServer server;
        QString error;
    };
    const QString cutOff = "The server has not kept the whole file";
    // The picture has 1000 bytes, so room for 999 is one too few. An answer of 36 or 0 for the
    // length must not count as a loss when all 1000 are there: the reported length alone proves
    // nothing.
    for (const SCase& folder :
         {SCase{"tells of a full server", {OnClose, 999}, qt_error_string(ENOSPC)},
          SCase{"tells nobody", {OnRead, 999}, cutOff}, SCase{"tells nobody that nothing fits", {OnRead, 0}, cutOff},
          SCase{"has room", {OnClose, 1000}, {}}, SCase{"is interrupted", {OnClose, 1000, {}, true}, {}},
          SCase{"is interrupted, and full", {OnClose, 999, {}, true}, qt_error_string(ENOSPC)},
          SCase{"has room, but would not tell", {OnRead, 1000}, {}},
          SCase{"gives the length of a compressed answer", {OnRead, 1000, 36}, {}},
          SCase{"gives no length", {OnRead, 1000, 0}, {}}}) {
        SCOPED_TRACE(folder.name);
        const test::CTemporaryFolder local;
        const QString path = local.write("picture", "old");
        const QByteArray picture(1000, 'x');

        // The network folder ends here too, so the checks see what is really on the disk.
        const auto result = [&] {
            const test::CNetworkFolder network(local.path(), folder.server);
            return platform::writeFileSafely(path, picture);
        }();

        EXPECT_EQ(result.error, folder.error);
        EXPECT_EQ(test::contentsOf(path), result ? picture : "old");
        EXPECT_EQ(QDir(local.path()).entryList(QDir::Files | QDir::Hidden), QStringList{"picture"});
    }
}

} // namespace
