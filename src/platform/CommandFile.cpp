#include "platform/CommandFile.h"

#include "platform/SafeFile.h"
#include "platform/WritersFile.h"

#include <QFile>
#include <QThread>

#include <algorithm>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace platform {
namespace {

constexpr char kMark = '+';

/// Starts a shell whose input is `input`. What ends this program's session or process group does not end it too.
pid_t startShell(const char* command, int input, const QByteArray& folder)
{
    posix_spawn_file_actions_t actions;
    posix_spawnattr_t attributes;
    ::posix_spawn_file_actions_init(&actions);
    ::posix_spawn_file_actions_adddup2(&actions, input, STDIN_FILENO);
    ::posix_spawn_file_actions_addchdir_np(&actions, folder.constData());
    ::posix_spawnattr_init(&attributes);
    ::posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

    std::string words[] = {"sh", "-c", command};
    char* const arguments[] = {words[0].data(), words[1].data(), words[2].data(), nullptr};
    pid_t shell = -1;
    if (::posix_spawn(&shell, "/bin/sh", &actions, &attributes, arguments, environ) != 0)
        shell = -1;
    ::posix_spawnattr_destroy(&attributes);
    ::posix_spawn_file_actions_destroy(&actions);
    return shell;
}

/// Whether the shell has ended, and not this program's patience.
bool awaitEnd(pid_t shell, const std::atomic<bool>* cancel)
{
    constexpr unsigned long kLongestPauseMs = 100;
    // A script may have thousands of short lines.
    for (unsigned long pause = 1; ::waitpid(shell, nullptr, WNOHANG) == 0;
         pause = std::min(pause + 1, kLongestPauseMs)) {
        if (cancel && *cancel)
            return false;
        QThread::msleep(pause);
    }
    return true;
}

} // namespace

CCommandFile::CCommandFile(const QString& path) : m_iFile(openForWriters(path)) {}

CCommandFile::~CCommandFile()
{
    if (m_iFile >= 0)
        ::close(m_iFile);
}

bool CCommandFile::write(const QByteArray& text)
{
    return ::ftruncate(m_iFile, 0) == 0 && ::pwrite(m_iFile, text.data(), text.size(), 0) == text.size() &&
           ::fdatasync(m_iFile) == 0;
}

bool CCommandFile::takeOver(const std::atomic<bool>* cancel)
{
    constexpr int kPauseMs = 100;
    while (isLockedByAnother(m_iFile)) {
        if (cancel && *cancel)
            return false;
        QThread::msleep(kPauseMs);
    }
    return m_iFile >= 0;
}

QByteArray CCommandFile::text() const
{
    QFile file;
    return file.open(m_iFile, QIODevice::ReadOnly) && file.seek(0) ? file.readAll() : QByteArray();
}

bool CCommandFile::mark(qint64 place)
{
    return ::pwrite(m_iFile, &kMark, 1, place) == 1 && ::fdatasync(m_iFile) == 0;
}

bool CCommandFile::run(qint64 start, qint64 place, const QString& folder, const std::atomic<bool>* cancel)
{
    // The outer shell has the file as its input, and with that the lock. Having read the line, it stands at the place
    // for the mark, which it leaves to us when the line was killed. The line's words are not in its own command, or a
    // "pkill -f" among them would find it. What the line makes can be read by others, however strict the umask is, and
    // is on the disk before the mark, which would otherwise outlast it in a power failure.
    constexpr const char* kRunner = R"(umask go+rx; unset line; IFS= read -r line; /bin/sh -c -- "$line" </dev/null
        [ $? -gt 128 ] || { sync -f .; printf + >&0; })";
    if (::lseek(m_iFile, start, SEEK_SET) != start)
        return false;
    const pid_t shell = startShell(kRunner, m_iFile, QFile::encodeName(folder));
    if (shell < 0 || !awaitEnd(shell, cancel))
        return false;

    char found = 0;
    if (::pread(m_iFile, &found, 1, place) != 1 || found != kMark) {
        // Whoever has killed the line may be about to end this program too, and then it has to run again.
        constexpr int kGraceSeconds = 1;
        QThread::sleep(kGraceSeconds);
        if (!flushDisk(folder))
            return false;
    }
    return mark(place);
}

} // namespace platform
