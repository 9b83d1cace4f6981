#include "platform/FolderLock.h"

#include "platform/WritersFile.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QThread>

#include <cerrno>
#include <unistd.h>

namespace platform {
namespace {

/// Whoever holds the lock has let all writers open the file. So one that this writer cannot open is from before the
/// folder was shared, and holds nobody off.
int openLock(const QString& path)
{
    const int file = openForWriters(path);
    return file < 0 && errno == EACCES && QFile::remove(path) ? openForWriters(path) : file;
}

} // namespace

CFolderLock::CFolderLock(const QString& folder) : m_iFile(openLock(folder + "/update.lock"))
{
    constexpr std::chrono::seconds kPatience(1);
    constexpr int kPauseMs = 20;
    const QDeadlineTimer end(kPatience);
    while ((m_bHeldByAnother = isLockedByAnother(m_iFile)) && !end.hasExpired())
        QThread::msleep(kPauseMs);
}

CFolderLock::~CFolderLock()
{
    if (m_iFile >= 0)
        ::close(m_iFile);
}

} // namespace platform
