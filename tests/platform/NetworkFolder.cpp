// The functions below take the place of the C library's throughout the process, also for Qt.

#include "platform/NetworkFolder.h"

#include <QFile>

#include <atomic>
#include <cerrno>
#include <cstdarg>
#include <cstring>
#include <utility>

#include <dlfcn.h>
#include <fcntl.h>
#include <linux/magic.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/sysmacros.h>
#include <sys/vfs.h>
#include <unistd.h>

namespace test {
namespace {

// While this is false, the replacements below pass their calls on with unchanged results.
std::atomic<bool> g_exists = false;
QByteArray g_mounts;
SServer g_server;
// Set by a pread that uploads, and cleared when any file is opened for writing only. In between,
// statx may give a false length.
bool g_isReading;
bool g_interruptsSync;
bool g_interruptsClose;

bool isUploading(SServer::EUpload now)
{
    return g_exists && g_server.upload == now;
}

/// Whether the server has room for the file.
bool upload(int file)
{
    struct stat facts = {};
    const bool fits = ::fstat(file, &facts) != 0 || !S_ISREG(facts.st_mode) || facts.st_size <= g_server.room;
    // With room for 999 bytes, a file of 1000 is cut to 999 and the result is false. If it cannot
    // be cut, as through a read-only descriptor, it counts as fitting.
    return fits || ::ftruncate(file, g_server.room) != 0;
}

int openMounts()
{
    const int file = ::memfd_create("mountinfo", MFD_CLOEXEC);
    const bool isWritten = ::write(file, g_mounts.data(), g_mounts.size()) == g_mounts.size();
    // Writing has moved the position to the end, where a reader would find nothing.
    return isWritten && ::lseek(file, 0, SEEK_SET) == 0 ? file : -1;
}

template <class Function>
Function* real(const char* name)
{
    // RTLD_NEXT skips the definitions here and finds the C library's. A plain call by name would
    // come back to the replacement and never end.
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

} // namespace

CNetworkFolder::CNetworkFolder(const QString& folder, const SServer& server)
{
    struct stat facts = {};
    ::stat(QFile::encodeName(folder).constData(), &facts);
    // The entry carries the folder's real device numbers, so that a search by device finds a FUSE
    // mount. The last arg() fills all three places marked %3.
    g_mounts = QString("23 1 %1:%2 / /run/user/1000/%3 rw,nosuid - fuse.%3 %3 rw\n")
                   .arg(major(facts.st_dev))
                   .arg(minor(facts.st_dev))
                   .arg(server.upload == SServer::OnRead ? "gvfsd-fuse" : "rclone")
                   .toLatin1();
    g_server = server;
    g_isReading = false;
    g_interruptsSync = g_interruptsClose = server.isInterrupted;
    // Last, so that no replacement acts on settings that are only half in place.
    g_exists = true;
}

CNetworkFolder::~CNetworkFolder()
{
    g_exists = false;
}

} // namespace test

extern "C" {

int fstatfs(int file, struct statfs* facts) noexcept
{
    static auto* const next = test::real<decltype(fstatfs)>("fstatfs");
    const int result = next(file, facts);
    if (test::g_exists)
        facts->f_type = FUSE_SUPER_MAGIC;
    return result;
}

int open64(const char* path, int flags, ...)
{
    static auto* const next = test::real<decltype(open64)>("open64");
    va_list rest;
    va_start(rest, flags);
    const auto mode = va_arg(rest, mode_t);
    va_end(rest);
    return test::g_exists && std::strcmp(path, "/proc/self/mountinfo") == 0 ? test::openMounts()
                                                                            : next(path, flags, mode);
}

int open(const char* path, int flags, ...)
{
    static auto* const next = test::real<decltype(open)>("open");
    if ((flags & O_ACCMODE) == O_WRONLY)
        test::g_isReading = false;
    va_list rest;
    va_start(rest, flags);
    const auto mode = va_arg(rest, mode_t);
    va_end(rest);
    return next(path, flags, mode);
}

ssize_t pread(int file, void* bytes, size_t count, off_t start)
{
    static auto* const next = test::real<decltype(pread)>("pread");
    // The cut comes before the real read, so the reader gets the shortened file. The result of
    // upload() is dropped, since this kind of server reports no failure.
    if (test::isUploading(test::SServer::OnRead)) {
        test::upload(file);
        test::g_isReading = true;
    }
    return next(file, bytes, count, start);
}

int statx(int directory, const char* path, int flags, unsigned mask, struct statx* facts) noexcept
{
    static auto* const next = test::real<decltype(statx)>("statx");
    const int result = next(directory, path, flags, mask, facts);
    if (test::g_exists && test::g_isReading)
        facts->stx_size = test::g_server.answerLength.value_or(facts->stx_size);
    return result;
}

int fdatasync(int file)
{
    static auto* const next = test::real<decltype(fdatasync)>("fdatasync");
    // The exchange clears the flag, so only the first call fails, without syncing, and a repeated
    // call goes through.
    if (!test::g_exists || !std::exchange(test::g_interruptsSync, false))
        return next(file);
    errno = EINTR;
    return -1;
}

int close(int file)
{
    static auto* const next = test::real<decltype(close)>("close");
    const bool isUploading = test::isUploading(test::SServer::OnClose);
    const bool isInterrupted = isUploading && std::exchange(test::g_interruptsClose, false);
    // This must come before the real close, as the upload needs an open descriptor. An interrupted
    // close skips the upload, so a full server shows only at a later close, with ENOSPC.
    const bool isStored = !isUploading || (!isInterrupted && test::upload(file));
    const int result = next(file);
    if (isStored)
        return result;
    // Set after the real close, which could change errno. The descriptor is gone even though -1 is
    // returned, so the caller must not close it again.
    errno = isInterrupted ? EINTR : ENOSPC;
    return -1;
}

} // extern "C"
