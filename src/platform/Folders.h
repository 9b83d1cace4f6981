#pragma once

#include <QString>

/// Where the programs find their own files and keep the user's. Any thread may ask.
/// Folders come back absolute and without a closing slash; with a name, the path of that file in them.
namespace platform {

/// The folder of the running executable. It and its neighbours may be read-only.
QString programPath(const QString& name = {});
QString resourcePath(const QString& name = {});
QString configPath(const QString& name = {});

/// For programs that run outside the installed tree, such as the tests. Call it before starting threads.
void setProgramFolder(const QString& folder);

/// The user's own folders, created with mode 0700 when missing.
QString settingsPath(const QString& name = {});
QString cachePath(const QString& name = {});

/// The folder of the login session, which other programs use too; without one, the cache folder, or without a home, one
/// of the user's own in a folder that is open to all. Every editor of the user finds the same, unless the home comes or
/// goes meanwhile.
QString runtimePath(const QString& name = {});

} // namespace platform
