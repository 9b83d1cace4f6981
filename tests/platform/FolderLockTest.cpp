/*
 * Checks who can take the lock on a folder and who can open a file shared by its writers. The
 * tests vary the modes of folder and file, hold several locks at once, and switch the user under
 * whom this thread opens files.
 */
#include "platform/FolderLock.h"

#include "platform/WritersFile.h"
#include "support/Files.h"

#include <QFile>
#include <gtest/gtest.h>

#include <optional>

#include <sys/file.h>
#include <sys/fsuid.h>
#include <sys/stat.h>
#include <unistd.h>

using platform::CFolderLock;

TEST(FolderLock, IsOnlyForThoseWhoMayWriteTheFolder)
{
    const test::CTemporaryFolder folder;
    const QByteArray path = folder.path("update.lock").toUtf8();
    // The file's mode follows the folder's write permissions: 0755 gives 0600, and 0775 gives 0660
    // because the group may write there too.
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
    // flock needs only a descriptor open for reading, so a mere reader can take it. That must not
    // keep out someone who may write the folder.
    QFile stranger(path);
    ASSERT_TRUE(stranger.open(QIODevice::ReadOnly) && ::flock(stranger.handle(), LOCK_EX | LOCK_NB) == 0);
    const CFolderLock lock(folder.path());
    EXPECT_TRUE(lock.isHeld());
    EXPECT_TRUE(CFolderLock(folder.path()).isHeldByAnother());
    // As a delivered script may do.
    ::chmod(path.constData(), 0644);
    EXPECT_TRUE(CFolderLock(folder.path()).isHeldByAnother());
}

/// While it lives, this thread opens files as that user. An administrator could open any file.
class CAsUser
{
public:
    // setfsuid returns the previous id and reports no failure: without the privilege, the user
    // simply stays the same.
    explicit CAsUser(uid_t user) : m_iBefore(::setfsuid(user)) {}
    ~CAsUser() { ::setfsuid(uid_t(m_iBefore)); }

private:
    const int m_iBefore;
};

constexpr uid_t kFirstUser = 65533;
constexpr uid_t kSecondUser = 65534;

TEST(FolderLock, SurvivesThatItsFolderIsShared)
{
    const test::CTemporaryFolder folder;
    // Taken before the folder is opened to all, so the lock file dates from when only the owner
    // could write there.
    std::optional<CFolderLock> administrator(folder.path());
    ::chmod(folder.path().toUtf8().constData(), 0777);
    const CAsUser user(kSecondUser);
    EXPECT_TRUE(CFolderLock(folder.path()).isHeldByAnother());
    administrator.reset();
    EXPECT_TRUE(CFolderLock(folder.path()).isHeld());
}

TEST(WritersFile, CanBeOpenedByAllWhoMayWriteItsFolder)
{
    constexpr gid_t kGroupOfNeither = 65533;
    const test::CTemporaryFolder folder;
    // Changing the group may need privileges, so a failure is accepted. The -1 leaves the owner
    // alone.
    std::ignore = ::chown(folder.path().toUtf8().constData(), -1, kGroupOfNeither);
    ::chmod(folder.path().toUtf8().constData(), 0777);
    // The second user opens the file that the first has made, so its mode must admit both.
    for (const uid_t id : {kFirstUser, kSecondUser}) {
        const CAsUser user(id);
        const int file = platform::openForWriters(folder.path("file"));
        EXPECT_GE(file, 0);
        ::close(file);
    }
}
