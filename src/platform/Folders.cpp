#include "platform/Folders.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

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

QString privateFolderIn(const QString& parent)
{
    QString folder = parent + "/solvane";
    if (!QFileInfo::exists(folder)) {
        QDir().mkpath(parent);
        QDir().mkdir(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    return folder;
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
    return joined(privateFolderIn(QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation)), name);
}

QString cachePath(const QString& name)
{
    return joined(privateFolderIn(QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation)), name);
}

QString runtimePath(const QString& name)
{
    // Without a login session there is no runtime folder, and a guessable one in /tmp could be another user's.
    const QString parent = qEnvironmentVariable("XDG_RUNTIME_DIR");
    return QFileInfo(parent).isWritable() ? joined(privateFolderIn(parent), name) : cachePath(name);
}

} // namespace platform
