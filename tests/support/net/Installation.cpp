/*
 * Lays out a temporary installation and makes its "bin" the process's program folder until the
 * destructor restores the former one.
 */
#include "support/net/Installation.h"

#include "platform/Folders.h"

namespace test {

// The former folder is read before setProgramFolder replaces it.
CInstallation::CInstallation() : m_stagedPrograms(platform::programPath())
{
    QDir(path()).mkdir("bin");
    QFile::link(platform::resourcePath(), path("Resources"));
    platform::setProgramFolder(path("bin"));
}

CInstallation::~CInstallation()
{
    platform::setProgramFolder(m_stagedPrograms);
}

void CInstallation::configure(const QByteArray& lines) const
{
    write("config/version.cfg", "[Main]\n" + lines);
}

} // namespace test
