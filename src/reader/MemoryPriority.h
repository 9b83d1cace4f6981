#pragma once

namespace reader {

/// When the system runs out of memory, it ends this process before the editor, which has work to lose. Another program
/// that has taken most of it still goes first. Only a process that may be dumped can say so. `editor` is its number.
void yieldMemory(const char* editor);

} // namespace reader
