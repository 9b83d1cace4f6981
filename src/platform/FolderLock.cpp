#include "platform/FolderLock.h"

#include "platform/WritersFile.h"

#include <QDeadlineTimer>
#include <QFileInfo>
#include <QThread>

#include <cerrno>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {
namespace {

/// Asks the system, so that it knows of a file, too, that this user cannot open.
bool isLocked(const QString& path)
{
    struct stat file = {};
    QFile locks("/proc/locks");
    return ::stat(QFile::encodeName(path).constData(), &file) == 0 && locks.open(QIODevice::ReadOnly) &&
           locks.readAll().contains(':' + QByteArray::number(quint64{file.st_ino}) + ' ');
}

/// A writer may be unable to open a file that was made before the folder was shared. A new one takes its place, unless
/// its maker is still at work.
int openLock(const QString& path)
{
    const int file = openForWriters(path);
    return file < 0 && errno == EACCES && !isLocked(path) && QFile::remove(path) ? openForWriters(path) : file;
}

} // namespace

CFolderLock::CFolderLock(const QString& folder) : m_iFile(-1)
{
    const QString path = folder + "/update.lock";
    const auto isTaken = [&] {
        if (m_iFile < 0)
            m_iFile = openLock(path);
        return m_iFile < 0 ? QFileInfo(folder).isWritable() && isLocked(path) : isLockedByAnother(m_iFile);
    };

    constexpr std::chrono::seconds kPatience(1);
    constexpr int kPauseMs = 20;
    const QDeadlineTimer end(kPatience);
    while ((m_bHeldByAnother = isTaken()) && !end.hasExpired())
        QThread::msleep(kPauseMs);
}

CFolderLock::~CFolderLock()
{
    if (m_iFile >= 0)
        ::close(m_iFile);
}

} // namespace platform
