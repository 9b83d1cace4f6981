#pragma once

#include "updater/Status.h"

#include <atomic>

namespace updater {

/// The whole update, on the calling thread: fetches and verifies the list and every newer packet, and only then applies
/// them. Its last report is `kStepDone` or a result. `cancel` is heeded while downloading.
void download_patch(const StatusCallback& report, const std::atomic<bool>& cancel);

} // namespace updater
