#pragma once

#include <QStringList>

namespace ZOR {

/// The files of a text that joins them with ";". When the whole text names an existing file, it is that one file.
QStringList splitPaths(const QString& text);

/// How the nodes store their paths.
QString relativeToCurrentFolder(const QString& text);

} // namespace ZOR
