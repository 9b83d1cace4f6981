#include "platform/WritersFile.h"

#include "platform/SafeFile.h"

#include <QFile>
#include <QFileInfo>

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {
namespace {

bool isForAll(const struct stat& folder)
{
    return (folder.st_mode & S_IWOTH) != 0;
}

mode_t modeFor(const struct stat& folder)
{
    const mode_t writers = folder.st_mode & (S_IWGRP | S_IWOTH);
    return S_IRUSR | S_IWUSR | writers | writers << 1;
}

bool isOpenToOthers(int file, const struct stat& folder)
{
    struct stat opened = {};
    const bool isKnown = ::fstat(file, &opened) == 0;
    const mode_t excess = opened.st_mode & ACCESSPERMS & ~modeFor(folder);
    const bool isForOtherGroup = (opened.st_mode & S_IRWXG) != 0 && opened.st_gid != folder.st_gid;
    return isKnown && (excess != 0 || (isForOtherGroup && !isForAll(folder)));
}

/// Besides the lock that everyone can take, a writer has one that takes a file opened for writing.
bool isLockedByWriter(int file)
{
    struct flock lock = {};
    lock.l_type = F_RDLCK;
    return ::fcntl(file, F_OFD_GETLK, &lock) == 0 && lock.l_type != F_UNLCK;
}

/// An administrator's file goes to the folder's owner, and a member's to the folder's group.
void shareWithWriters(int file, const struct stat& folder)
{
    if (::fchown(file, folder.st_uid, folder.st_gid) == 0 || ::fchown(file, -1, folder.st_gid) == 0 || isForAll(folder))
        ::fchmod(file, modeFor(folder));
}

int openPrivately(const QString& path)
{
    return ::open(QFile::encodeName(path).constData(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, S_IRUSR | S_IWUSR);
}

} // namespace

int openForWriters(const QString& path)
{
    struct stat folder = {};
    int file = openPrivately(path);
    if (file < 0 || ::stat(QFile::encodeName(QFileInfo(path).path()).constData(), &folder) != 0)
        return file;

    // Such as after a "chmod -R". Others may hold that file already, so a copy takes its place, unless a writer is at
    // work with it. Some file systems know no modes, and there it stays.
    if (isOpenToOthers(file, folder) && !isLockedByWriter(file) && ::fchmod(file, S_IRUSR | S_IWUSR) == 0 &&
        !isOpenToOthers(file, folder)) {
        QFile old;
        const bool isCopied = old.open(file, QIODevice::ReadOnly) && writeFileSafely(path, old.readAll());
        ::close(file);
        file = isCopied ? openPrivately(path) : -1;
    }
    if (file >= 0)
        shareWithWriters(file, folder);
    return file;
}

bool isLockedByAnother(int file)
{
    if (::flock(file, LOCK_EX | LOCK_NB) != 0)
        return errno == EWOULDBLOCK;
    struct flock lock = {};
    lock.l_type = F_WRLCK;
    ::fcntl(file, F_OFD_SETLK, &lock);
    return false;
}

} // namespace platform
