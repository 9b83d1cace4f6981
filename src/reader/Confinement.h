#pragma once

#include <cstdint>

namespace reader {

/// Of processor time, and of all threads together: a slow disk does not count. A weak machine may take twenty times as
/// long as a good one.
inline constexpr int64_t kSecondsForHeader = 1;
int64_t secondsForPreview(int64_t fileLength);
int64_t secondsForPicture(int64_t fileLength);

/// From here on this process can use what it has open, start threads and take memory and time as a file of this length
/// may need them. It reaches no other file, no other process and no network, whatever code runs in it. A kernel without
/// such locks leaves it as it is. A signal calls `onSecond` for each second that it takes longer than for a header.
void confineSelf(int64_t fileLength, void (*onSecond)(int));

} // namespace reader
