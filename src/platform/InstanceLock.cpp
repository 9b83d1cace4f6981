#include "platform/InstanceLock.h"

#include "platform/Folders.h"

#include <QFile>

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {
namespace {

constexpr int kNoFile = -1;
int g_hMapFile = kNoFile;

bool isStillNamed(int descriptor, const QByteArray& path)
{
    struct stat opened = {};
    struct stat named = {};
    return ::fstat(descriptor, &opened) == 0 && ::stat(path.constData(), &named) == 0 &&
           opened.st_dev == named.st_dev && opened.st_ino == named.st_ino;
}

ELockResult failure(int error, QString* reason)
{
    if (reason)
        *reason = lockFilePath() + ": " + qt_error_string(error);
    return ELockResult::Failed;
}

} // namespace

QString lockFilePath()
{
    return runtimePath("MORVALE_64AC97E28V2FS67");
}

ELockResult begin_File_Map(QString* reason)
{
    const QByteArray path = QFile::encodeName(lockFilePath());
    while (g_hMapFile == kNoFile) {
        // A child process, such as the updater, must not inherit the lock.
        const int descriptor = ::open(path.constData(), O_WRONLY | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
        if (descriptor < 0)
            return failure(errno, reason);
        if (::flock(descriptor, LOCK_EX | LOCK_NB) != 0) {
            const int error = errno;
            ::close(descriptor);
            return error == EWOULDBLOCK ? ELockResult::HeldByAnother : failure(error, reason);
        }
        // The last holder may have removed the file since it was opened here; a lock on that one excludes nobody.
        if (isStillNamed(descriptor, path))
            g_hMapFile = descriptor;
        else
            ::close(descriptor);
    }
    return ELockResult::Held;
}

void EndUpdateDetected()
{
    if (g_hMapFile == kNoFile)
        return;
    // Removed while still locked, so that nobody can lock a file that is about to disappear. When a home has come or
    // gone since, another editor's lock may lie there.
    if (const QString path = lockFilePath(); isStillNamed(g_hMapFile, QFile::encodeName(path)))
        QFile::remove(path);
    ::close(g_hMapFile);
    g_hMapFile = kNoFile;
}

} // namespace platform
