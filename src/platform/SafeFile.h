#pragma once

#include <QByteArrayView>
#include <QFileDevice>
#include <QString>

#include <optional>

namespace platform {

/// The outcome of a write: true when the whole file is in place, otherwise `error` says why not.
struct [[nodiscard]] SWriteResult
{
    QString error;

    explicit operator bool() const { return error.isEmpty(); }
};

/// Writes beside `path` and renames into place, so that a failure or a crash leaves an existing file as it was.
/// The file keeps its mode unless `permissions` is given.
SWriteResult writeFileSafely(const QString& path, QByteArrayView bytes,
                             std::optional<QFileDevice::Permissions> permissions = {});

/// Waits until the disk of that folder has everything that was written to it, so that nothing which comes later can
/// outlast it in a power failure.
[[nodiscard]] bool flushDisk(const QString& folder);

/// From now on others can read the files that this process creates, unless their folder is private, however strict the
/// user's umask is.
void letOthersReadNewFiles();

} // namespace platform
