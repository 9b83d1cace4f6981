// The functions below take the place of the C library's throughout the process, also for Qt.

#include "support/disk/StoppedDisk.h"

#include <cstdarg>
#include <cstdio>
#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <poll.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <thread>
#include <unistd.h>

namespace test {
namespace {

// How long a held thread sleeps before it looks again whether the folder has been released.
constexpr int kPauseMs = 10;

// What CStoppedDisk shares with the replaced functions, all of it guarded by `mutex`. An empty
// `folder` means that nothing is held.
struct SDisk
{
    std::mutex mutex;
    std::string folder;
    std::filesystem::path workingFolder;
    std::thread::id owner;
    QStringList lookedAt;
    int waiting = 0;
};

// Lets lookAt return without the lock while no folder is stopped. It is initialised at compile
// time, so even calls made before main can read it.
std::atomic<bool> g_stopped = false;

SDisk& disk()
{
    static SDisk only;
    return only;
}

// Runs before each replaced call. A path outside the folder passes, the owner's path is noted and
// passes, and any other thread stays here until the destructor empties `folder`.
void lookAt(const char* path)
{
    if (!g_stopped || !path)
        return;
    // While this lock is held, nothing may call one of the replaced functions, or the thread would
    // block on itself. Joining and normalising work on the text alone: from "/a/b", "../c" becomes
    // "/a/c", and an absolute path stays as it is.
    std::unique_lock lock(disk().mutex);
    // The engine keeps relative paths.
    const std::string whole = (disk().workingFolder / path).lexically_normal();
    if (disk().folder.empty() || !whole.starts_with(disk().folder))
        return;
    if (std::this_thread::get_id() == disk().owner) {
        disk().lookedAt << QString::fromStdString(whole);
        return;
    }
    ++disk().waiting;
    // The lock is released for each sleep; otherwise the destructor could never empty the folder
    // and waiting() would block.
    while (!disk().folder.empty()) {
        lock.unlock();
        // The program tells by the system call what a thread waits for.
        ::poll(nullptr, 0, kPauseMs);
        lock.lock();
    }
    --disk().waiting;
}

// RTLD_NEXT searches the libraries loaded after this program, and so finds the C library's
// function. A plain look-up could find the replacement, which would then call itself without end.
template <class Function>
Function* real(const char* name)
{
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

} // namespace

// The flag is set last, so lookAt does not act before the folder, the owner and the working folder
// are known.
CStoppedDisk::CStoppedDisk(const QString& folder)
{
    const std::scoped_lock lock(disk().mutex);
    disk().folder = folder.toStdString();
    disk().workingFolder = std::filesystem::current_path();
    disk().owner = std::this_thread::get_id();
    disk().lookedAt.clear();
    g_stopped = true;
}

// Emptying the folder is what releases the held threads. They notice at their next look, so they
// may still be on their way out when this returns.
CStoppedDisk::~CStoppedDisk()
{
    const std::scoped_lock lock(disk().mutex);
    disk().folder.clear();
    g_stopped = false;
}

// The owner's paths in the order of the calls, absolute and with repeats.
QStringList CStoppedDisk::lookedAt() const
{
    const std::scoped_lock lock(disk().mutex);
    return disk().lookedAt;
}

int CStoppedDisk::waiting() const
{
    const std::scoped_lock lock(disk().mutex);
    return disk().waiting;
}

} // namespace test

extern "C" {

// This and the functions below work alike: they find the real function once, let lookAt hold or
// note the call, and then pass the arguments on unchanged.
int statx(int directory, const char* path, int flags, unsigned mask, struct statx* facts) noexcept
{
    static auto* const next = test::real<decltype(statx)>("statx");
    test::lookAt(path);
    return next(directory, path, flags, mask, facts);
}

int stat64(const char* path, struct stat64* facts) noexcept
{
    static auto* const next = test::real<decltype(stat64)>("stat64");
    test::lookAt(path);
    return next(path, facts);
}

int lstat64(const char* path, struct stat64* facts) noexcept
{
    static auto* const next = test::real<decltype(lstat64)>("lstat64");
    test::lookAt(path);
    return next(path, facts);
}

int statvfs(const char* path, struct statvfs* facts) noexcept
{
    static auto* const next = test::real<decltype(statvfs)>("statvfs");
    test::lookAt(path);
    return next(path, facts);
}

int access(const char* path, int mode) noexcept
{
    static auto* const next = test::real<decltype(access)>("access");
    test::lookAt(path);
    return next(path, mode);
}

char* realpath(const char* path, char* resolved) noexcept
{
    static auto* const next = test::real<decltype(realpath)>("realpath");
    test::lookAt(path);
    return next(path, resolved);
}

DIR* opendir(const char* path)
{
    static auto* const next = test::real<decltype(opendir)>("opendir");
    test::lookAt(path);
    return next(path);
}

FILE* fopen(const char* path, const char* mode)
{
    static auto* const next = test::real<decltype(fopen)>("fopen");
    test::lookAt(path);
    return next(path, mode);
}

int open64(const char* path, int flags, ...)
{
    static auto* const next = test::real<decltype(open64)>("open64");
    test::lookAt(path);
    // A variadic call cannot be forwarded as such, so the mode is taken out and passed on by
    // itself.
    va_list rest;
    va_start(rest, flags);
    const auto mode = va_arg(rest, mode_t);
    va_end(rest);
    return next(path, flags, mode);
}

} // extern "C"
