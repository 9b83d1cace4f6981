#pragma once

#include <array>

namespace platform {

/// The suffixes of camera RAW files, in lower case.
inline constexpr std::array kCameraSuffixes{"crw", "cr2", "nef", "nrw", "arw", "srf", "sr2", "pef", "orf",
                                            "rw2", "raw", "raf", "dng", "mef", "rwl", "kdc", "fff"};

} // namespace platform
