#include "platform/CommandFile.h"

#include "platform/WritersFile.h"

#include <QFile>
#include <QProcess>
#include <QThread>

#include <cerrno>
#include <sys/file.h>
#include <unistd.h>

namespace platform {
namespace {

constexpr char kMark = '+';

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
    while (::flock(m_iFile, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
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

bool CCommandFile::run(qint64 start, qint64 place, const QString& folder)
{
    // The outer shell has the file as its input, and with that the lock. Having read the line, it stands at the place
    // for the mark, which it leaves to us when the line was killed. The line's words are not in its own command, or a
    // "pkill -f" among them would find it.
    constexpr const char* kRunner =
        R"(unset line; IFS= read -r line; /bin/sh -c -- "$line" </dev/null; [ $? -gt 128 ] || printf + >&0)";
    if (::lseek(m_iFile, start, SEEK_SET) != start)
        return false;
    QProcess shell;
    shell.setWorkingDirectory(folder);
    shell.setProcessChannelMode(QProcess::ForwardedChannels);
    shell.setChildProcessModifier([file = m_iFile] {
        ::dup2(file, STDIN_FILENO);
        // What ends this program's session or process group is not to end the command too.
        ::setsid();
    });
    shell.start("/bin/sh", {"-c", kRunner});
    if (!shell.waitForStarted(-1))
        return false;
    shell.waitForFinished(-1);

    char found = 0;
    if (::pread(m_iFile, &found, 1, place) != 1 || found != kMark) {
        // Whoever has killed the line may be about to end this program too, and then it has to run again.
        constexpr int kGraceSeconds = 1;
        QThread::sleep(kGraceSeconds);
    }
    return mark(place);
}

} // namespace platform
