/*
 * Splits text at semicolons unless it names an existing file, and makes paths relative to the
 * current folder.
 */
#include "nodes/io/PathList.h"

#include <QDir>
#include <QFileInfo>

namespace ZOR {

QStringList splitPaths(const QString& text)
{
    return QFileInfo(text).isFile() ? QStringList{text} : text.split(';');
}

QString relativeToCurrentFolder(const QString& text)
{
    return QDir::current().relativeFilePath(text);
}

} // namespace ZOR
