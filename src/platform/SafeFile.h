#pragma once

#include <QByteArrayView>
#include <QString>

#include <span>

namespace platform {

/// The outcome of a write: true when the whole file is in place, otherwise `error` says why not.
struct [[nodiscard]] SWriteResult
{
    QString error;

    explicit operator bool() const { return error.isEmpty(); }
};

/// Writes beside `path` and renames into place, so that a failure or a crash leaves an existing file as it was.
/// The file keeps its mode.
SWriteResult writeFileSafely(const QString& path, QByteArrayView bytes);
/// The same for contents that lie in several places.
SWriteResult writeFileSafely(const QString& path, std::span<const QByteArrayView> parts);

/// Waits until the disk of that folder has everything that was written to it, so that nothing which comes later can
/// outlast it in a power failure.
[[nodiscard]] bool flushDisk(const QString& folder);

/// From now on others can read the files that this process creates, unless their folder is private, however strict the
/// user's umask is.
void letOthersReadNewFiles();

} // namespace platform
