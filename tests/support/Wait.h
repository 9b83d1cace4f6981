#pragma once

#include <functional>

namespace test {

/// Runs the event loop until `done` holds. False when it still does not after `timeoutMs`.
[[nodiscard]] bool waitUntil(const std::function<bool()>& done, int timeoutMs = 60000);

} // namespace test
