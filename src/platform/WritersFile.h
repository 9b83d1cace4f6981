#pragma once

#include <QString>

namespace platform {

/// Opens a file, which is made when missing, that only those can open who may write its folder. So nobody else can lock
/// it, which needs no more than reading, or plant one. The result is a descriptor for reading and writing, or -1.
int openForWriters(const QString& path);

} // namespace platform
