/*
 * Fills the snapshot through one QFileInfo, with links in the path resolved.
 */
#include "client/FileFacts.h"

#include <QFileInfo>

namespace ZOR {

SFileFacts SFileFacts::of(const QString& path)
{
    const QFileInfo file(path);
    return {file.canonicalFilePath(), file.metadataChangeTime(), file.size()};
}

} // namespace ZOR
