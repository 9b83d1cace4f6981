#pragma once

#include <QString>

/// Facts about this computer, most of them for the usage record. A fact that cannot be found is empty.
namespace platform {

/// The hardware address of the interface "en0", or else of the second one; the first is the loopback.
QString GetMacAddress();

/// The processor's brand text.
QString GetCpuId();

/// Physical memory in MiB.
long getMemSize();

bool isSuperuser();

/// Whether a thread of this process that has this name, of at most 15 letters, waits for a disk, and goes on doing so.
bool isKeptByDisk(const char* threadName);

} // namespace platform
