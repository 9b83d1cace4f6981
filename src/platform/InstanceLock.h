#pragma once

#include <QString>

/// The lock that lets only one editor run for each user. The system drops it when the process ends, however it
/// ends. Main thread only.
namespace platform {

enum class ELockResult {
    Held,
    HeldByAnother,
    Failed,
};

QString lockFilePath();

/// Takes the lock without waiting. After `Failed`, `reason` says why the lock file cannot be used.
ELockResult begin_File_Map(QString* reason = nullptr);

/// Releases the lock and removes its file; nothing when this process does not hold it.
void EndUpdateDetected();

} // namespace platform
