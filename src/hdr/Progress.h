#pragma once

#include <functional>

namespace hdr {

/// Takes a percentage, on the thread that called the operation. May be empty.
using Progress = std::function<void(int percent)>;

inline void report(const Progress& progress, int percent)
{
    if (progress)
        progress(percent);
}

} // namespace hdr
