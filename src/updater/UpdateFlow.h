#pragma once

#include "updater/Status.h"

#include <atomic>

namespace updater {

/// The whole update, on the calling thread: finishes an interrupted one, fetches and verifies the list and every newer
/// packet, and only then applies them. Its last report is `kStepDone` or a result. `cancel` is heeded until the first
/// packet is applied. Unless `mayInstall`, because the caller holds the installation, nothing is written.
void download_patch(const StatusCallback& report, const std::atomic<bool>& cancel, bool mayInstall);

} // namespace updater
