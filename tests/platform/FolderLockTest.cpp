#include "platform/FolderLock.h"

#include "support/Files.h"

#include <QFile>
#include <gtest/gtest.h>

#include <sys/file.h>
#include <sys/fsuid.h>
#include <sys/stat.h>

using platform::CFolderLock;

TEST(FolderLock, IsOnlyForThoseWhoMayWriteTheFolder)
{
    const test::CTemporaryFolder folder;
    const QByteArray path = folder.path("update.lock").toUtf8();
    const std::pair<mode_t, mode_t> modes[] = {{0755, 0600}, {0775, 0660}};
    for (const auto& [folderMode, fileMode] : modes) {
        ::chmod(folder.path().toUtf8().constData(), folderMode);
        const CFolderLock lock(folder.path());
        EXPECT_TRUE(lock.isHeld());
        struct stat file = {};
        EXPECT_EQ(::stat(path.constData(), &file), 0);
        EXPECT_EQ(file.st_mode & ACCESSPERMS, fileMode);
    }

    ::chmod(path.constData(), 0644);
    QFile stranger(path);
    ASSERT_TRUE(stranger.open(QIODevice::ReadOnly) && ::flock(stranger.handle(), LOCK_EX | LOCK_NB) == 0);
    const CFolderLock lock(folder.path());
    EXPECT_TRUE(lock.isHeld());
    EXPECT_TRUE(CFolderLock(folder.path()).isHeldByAnother());
    // As a delivered script may do.
    ::chmod(path.constData(), 0644);
    EXPECT_TRUE(CFolderLock(folder.path()).isHeldByAnother());
}

TEST(FolderLock, SurvivesThatItsFolderIsShared)
{
    const test::CTemporaryFolder folder;
    ::chmod(folder.write("update.lock", "").toUtf8().constData(), 0);
    ::chmod(folder.path().toUtf8().constData(), 0777);
    // An administrator could open any file. This holds for the thread.
    constexpr uid_t kNobody = 65534;
    const int self = ::setfsuid(kNobody);
    EXPECT_TRUE(CFolderLock(folder.path()).isHeld());
    ::setfsuid(self);
}
