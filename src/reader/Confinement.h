#pragma once

#include "reader/Protocol.h"

#include <cstdint>

namespace reader {

/// Of processor time, and of all threads together: a slow disk does not count. A weak machine may take twenty times as
/// long as a good one.
inline constexpr int64_t kSecondsForHeader = 1;
int64_t secondsForCameraFile(int64_t fileLength, EQuestion question);
/// A blank OpenEXR picture has next to no bytes.
int64_t secondsForExr(int64_t fileLength, int64_t pixels);

/// What reading a file may take in all.
struct SLimits
{
    int64_t seconds = 0;
    uint64_t memory = 0;
};

SLimits limitsForCameraFile(int64_t fileLength);
SLimits limitsForExr(int64_t fileLength);

/// From here on this process can use what it has open, start threads and take as much memory and time as it may need.
/// It reaches no other file, no other process and no network, whatever code runs in it. A kernel without such locks
/// leaves it as it is. A signal calls `onSecond` for each second that it takes longer than for a header.
void confineSelf(const SLimits& limits, void (*onSecond)(int));

} // namespace reader
