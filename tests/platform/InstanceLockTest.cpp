#include "platform/InstanceLock.h"

#include "platform/Folders.h"
#include "support/Files.h"

#include <QDir>
#include <gtest/gtest.h>

#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

using namespace platform;

namespace {

bool lockAsAnotherInstance(QFile& file)
{
    file.setFileName(lockFilePath());
    return file.open(QIODevice::WriteOnly) && ::flock(file.handle(), LOCK_EX | LOCK_NB) == 0;
}

} // namespace

TEST(InstanceLock, AdmitsOneHolderAtATime)
{
    QFile other;
    ASSERT_TRUE(lockAsAnotherInstance(other));
    EXPECT_EQ(begin_File_Map(), ELockResult::HeldByAnother);
    EndUpdateDetected();
    EXPECT_TRUE(QFile::exists(lockFilePath()));

    // As after a crash: the file is left behind, unlocked.
    other.close();
    EXPECT_EQ(begin_File_Map(), ELockResult::Held);
    EXPECT_FALSE(lockAsAnotherInstance(other));
    EndUpdateDetected();
    EXPECT_FALSE(QFile::exists(lockFilePath()));
}

TEST(InstanceLock, SaysWhyItsFileCannotBeOpened)
{
    ASSERT_TRUE(QDir().mkdir(lockFilePath()));
    QString reason;
    EXPECT_EQ(begin_File_Map(&reason), ELockResult::Failed);
    EXPECT_TRUE(reason.contains("directory"));
}

TEST(InstanceLock, LiesWhereNoOtherUserCanReachIt)
{
    constexpr uid_t kAnother = 65534;
    const test::CTemporaryFolder session;
    const QByteArray folder = QFile::encodeName(session.path());
    qputenv("XDG_RUNTIME_DIR", folder);
    const auto liesThere = [&] { return lockFilePath().startsWith(session.path()); };
    EXPECT_TRUE(liesThere());

    ::chmod(folder.constData(), 0777);
    EXPECT_FALSE(liesThere());
    EXPECT_TRUE(lockFilePath().startsWith(cachePath()));

    // As in a container without a home.
    qputenv("XDG_CACHE_HOME", "/proc");
    EXPECT_TRUE(liesThere());
    EXPECT_EQ(begin_File_Map(), ELockResult::Held);
    // The home may come back, and another editor then locks there.
    qunsetenv("XDG_CACHE_HOME");
    QFile other;
    EXPECT_TRUE(lockAsAnotherInstance(other));
    EndUpdateDetected();
    EXPECT_TRUE(other.exists());
    qputenv("XDG_CACHE_HOME", "/proc");
    // Somebody else may have made the folder first.
    ::chmod(QFile::encodeName(QFileInfo(lockFilePath()).path()).constData(), 0777);
    EXPECT_FALSE(liesThere());
    qunsetenv("XDG_CACHE_HOME");

    ::chmod(folder.constData(), 0700);
    // Only root can give a folder away, and can write it then.
    if (::chown(folder.constData(), kAnother, gid_t(-1)) == 0) {
        EXPECT_FALSE(liesThere());
    }
}
