#pragma once

#include <QDateTime>
#include <QString>

namespace ZOR {

/// What tells whether a file has changed, and whether two paths name the same one. Looking at a file takes as long as
/// its disk likes, so this is made on a worker's thread and passed on.
struct SFileFacts
{
    static SFileFacts of(const QString& path);
    bool operator==(const SFileFacts&) const = default;

    /// Empty while there is no such file.
    QString canonicalPath = {};
    QDateTime changed = {};
    qint64 size = 0;
};

} // namespace ZOR
