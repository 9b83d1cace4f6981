#include "platform/FolderLock.h"

#include <QFile>

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace platform {

// Some file systems cannot lock a folder. There nobody holds it.
CFolderLock::CFolderLock(const QString& folder)
    : m_iFolder(::open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
      m_bHeldByAnother(::flock(m_iFolder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
{}

CFolderLock::~CFolderLock()
{
    if (m_iFolder >= 0)
        ::close(m_iFolder);
}

} // namespace platform
