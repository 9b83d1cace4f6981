#include "platform/SafeFile.h"

#include <QFile>
#include <QSaveFile>

#include <algorithm>
#include <cerrno>

#include <fcntl.h>
#include <linux/magic.h>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <sys/vfs.h>
#include <unistd.h>

namespace platform {
namespace {

/// Whether GNOME has mounted the network folder that the file lies in.
bool isMountedByGnome(int file)
{
    // Local disks need not be looked up. Some network folders know nothing of a file that they have yet to upload.
    struct statfs disk = {};
    if (::fstatfs(file, &disk) == 0 && disk.f_type != FUSE_SUPER_MAGIC)
        return false;

    struct stat facts = {};
    ::fstat(file, &facts);
    const QByteArray device = QString(" %1:%2 ").arg(major(facts.st_dev)).arg(minor(facts.st_dev)).toLatin1();
    QFile mounts("/proc/self/mountinfo");
    const QByteArrayList lines = mounts.open(QIODevice::ReadOnly) ? mounts.readAll().split('\n') : QByteArrayList();
    return std::ranges::any_of(
        lines, [&](const QByteArray& line) { return line.contains(device) && line.contains(" - fuse.gvfsd-fuse "); });
}

/// What the server says, not what the kernel remembers. Negative when it says nothing.
qint64 storedSize(int file)
{
    struct statx facts = {};
    const bool isKnown = ::statx(file, "", AT_EMPTY_PATH | AT_STATX_FORCE_SYNC, STATX_SIZE, &facts) == 0;
    return isKnown ? static_cast<qint64>(facts.stx_size) : -1;
}

/// GNOME tells nobody that it could not upload a file. But it uploads before it reads, and then knows how much arrived.
bool hasReachedServer(int file, qint64 length)
{
    // The kernel must not answer from memory.
    ::posix_fadvise(file, 0, 0, POSIX_FADV_DONTNEED);
    char first = 0;
    const bool hasContents = ::pread(file, &first, sizeof first, 0) == 1;
    const auto isWhole = [&] {
        const qint64 size = storedSize(file);
        // Not every web server gives a length.
        return size >= length || (size == 0 && hasContents);
    };
    if (isWhole())
        return true;
    // While GNOME reads from a web server, it gives the length of the answer, which may be compressed. It stops reading
    // when the file is opened for writing, although it refuses that.
    const QByteArray path = "/proc/self/fd/" + QByteArray::number(file);
    if (const int again = ::open(path.constData(), O_WRONLY | O_CLOEXEC); again >= 0)
        ::close(again);
    return isWhole();
}

/// Network folders may take every byte, upload the file when it is closed and only then find that the server is full,
/// which QSaveFile::commit overlooks. So this closes a duplicate: the file itself must stay open until it is renamed.
SWriteResult finishUpload(int file, qint64 length)
{
    const auto closeDuplicate = [&] {
        const int duplicate = ::fcntl(file, F_DUPFD_CLOEXEC, 0);
        return duplicate < 0 ? -1 : ::close(duplicate);
    };
    // Some network folders give up when a signal comes, for instance as the computer is put to sleep.
    if (TEMP_FAILURE_RETRY(closeDuplicate()) != 0)
        return {qt_error_string(errno)};
    if (isMountedByGnome(file) && !hasReachedServer(file, length))
        return {"The server has not kept the whole file"};
    return {};
}

} // namespace

SWriteResult writeFileSafely(const QString& path, QByteArrayView bytes,
                             std::optional<QFileDevice::Permissions> permissions)
{
    const qint64 length = bytes.size();
    // Unbuffered, because QSaveFile::commit overlooks an error in its own last flush.
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
        return {file.errorString()};
    if (permissions && !file.setPermissions(*permissions))
        return {file.errorString()};
    // On a disk that fills up, only a write that finds no room at all learns the reason.
    while (!bytes.isEmpty()) {
        const qint64 written = file.write(bytes.data(), bytes.size());
        if (written <= 0)
            return {file.errorString()};
        bytes = bytes.sliced(written);
    }
    if (TEMP_FAILURE_RETRY(::fdatasync(file.handle())) != 0 && errno != EINVAL)
        return {qt_error_string(errno)};
    if (const SWriteResult result = finishUpload(file.handle(), length); !result)
        return result;
    if (!file.commit())
        return {file.errorString()};
    return {};
}

bool flushDisk(const QString& folder)
{
    const int opened = ::open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool isFlushed = ::syncfs(opened) == 0;
    if (opened >= 0)
        ::close(opened);
    return isFlushed;
}

void letOthersReadNewFiles()
{
    const mode_t strict = ::umask(0);
    ::umask(strict & (S_IWGRP | S_IWOTH));
}

} // namespace platform
