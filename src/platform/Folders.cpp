#include "platform/Folders.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

#include <unistd.h>

namespace platform {
namespace {

QString& programFolder()
{
    // An update may have replaced the executable since it was started. The link still names its folder.
    static QString folder = QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path();
    return folder;
}

QString joined(const QString& folder, const QString& name)
{
    return QDir::cleanPath(folder + '/' + name);
}

QString privateFolderIn(const QString& parent, const QString& name = "solvane")
{
    QString folder = parent + '/' + name;
    if (!QFileInfo::exists(folder)) {
        QDir().mkpath(parent);
        QDir().mkdir(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    return folder;
}

/// After "su" or "sudo -E", root has the variables of a user. It can write that user's folders, but what it made there
/// would shut the user out.
QString homeFolder(QStandardPaths::StandardLocation location, const QString& rootsOwn)
{
    const QString folder = QStandardPaths::writableLocation(location);
    if (::geteuid() != 0)
        return folder;
    QFileInfo existing(folder);
    while (!existing.exists())
        existing.setFile(existing.path());
    return existing.ownerId() == 0 ? folder : rootsOwn;
}

/// Whether it belongs to this user, and nobody but root can write it.
bool isPrivate(const QFileInfo& folder)
{
    return folder.isWritable() && folder.ownerId() == ::geteuid() &&
           !(folder.permissions() & (QFile::WriteGroup | QFile::WriteOther));
}

} // namespace

QString programPath(const QString& name)
{
    return joined(programFolder(), name);
}

QString resourcePath(const QString& name)
{
    return programPath("../Resources/" + name);
}

QString configPath(const QString& name)
{
    return programPath("../config/" + name);
}

void setProgramFolder(const QString& folder)
{
    programFolder() = QDir(folder).absolutePath();
}

QString settingsPath(const QString& name)
{
    return joined(privateFolderIn(homeFolder(QStandardPaths::GenericConfigLocation, "/root/.config")), name);
}

QString cachePath(const QString& name)
{
    return joined(privateFolderIn(homeFolder(QStandardPaths::GenericCacheLocation, "/root/.cache")), name);
}

QString runtimePath(const QString& name)
{
    // Without a login session there is no runtime folder, and a guessable one in /tmp could be another user's.
    const QFileInfo folder(qEnvironmentVariable("XDG_RUNTIME_DIR"));
    if (isPrivate(folder))
        return joined(folder.filePath(), name);
    // A container may have no home to write to, and only a folder that is open to all.
    if (folder.isWritable() && !QFileInfo(cachePath()).isWritable()) {
        const QString own = privateFolderIn(folder.filePath(), QStringLiteral("solvane-%1").arg(::geteuid()));
        if (isPrivate(QFileInfo(own)))
            return joined(own, name);
    }
    return cachePath(name);
}

} // namespace platform
