#pragma once

#include <cstddef>

namespace platform {

/// Says that a fresh buffer is about to be filled whole. For one of many megabytes the system can then provide large
/// pages, which makes both the first touch and the release several times cheaper. Only a hint.
void expectToFill(void* buffer, size_t size);

/// Gives the system back what has been freed and the C library still keeps. Another thread that needs memory meanwhile
/// may have to wait for some milliseconds.
void returnFreedMemory();

} // namespace platform
