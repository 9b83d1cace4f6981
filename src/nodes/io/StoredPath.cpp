/*
 * Rewrites a path relative to the process's current folder.
 */
#include "nodes/io/StoredPath.h"

#include <QDir>

namespace ZOR {

QString relativeToCurrentFolder(const QString& text)
{
    return QDir::current().relativeFilePath(text);
}

} // namespace ZOR
