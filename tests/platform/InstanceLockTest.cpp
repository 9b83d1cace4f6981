#include "platform/InstanceLock.h"

#include <QDir>
#include <gtest/gtest.h>

#include <sys/file.h>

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
