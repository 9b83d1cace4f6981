#pragma once

namespace platform {

[[noreturn]] void assertionFailed(const char* expression, const char* function, const char* file, int line);

} // namespace platform

/// Checks an invariant, in release builds too. Never for something that a user or a file can cause.
#define SOLVANE_ASSERT(condition)                                                                                      \
    ((condition) ? void() : ::platform::assertionFailed(#condition, __func__, __FILE__, __LINE__))
