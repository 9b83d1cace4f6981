#include "platform/SafeFile.h"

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

    const auto result = [&] {
        const test::CFullDisk disk(100);
        return platform::writeFileSafely(path, QByteArray(1000, 'x'));
    }();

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
        std::signal(SIGXFSZ, [](int) { std::raise(SIGKILL); });
        (void)platform::writeFileSafely(path, QByteArray(1000, 'x'));
    };
    EXPECT_EXIT(dieAfter100Bytes(), testing::KilledBySignal(SIGKILL), "");

    EXPECT_EQ(test::contentsOf(path), "old");
}

} // namespace
