#pragma once

#include <QString>

namespace platform {

/// Opens a file, which is made when missing, that only those can open who may write its folder. So nobody else can lock
/// it, which needs no more than reading, or plant one. The result is a descriptor for reading and writing, or -1.
int openForWriters(const QString& path);

/// Locks such a file unless another process has. Some file systems cannot lock. There nobody has.
bool isLockedByAnother(int file);

} // namespace platform
