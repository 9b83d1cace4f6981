#pragma once

#include "reader/Channel.h"

namespace codec {

/// Starts the program `picturereader` if need be, and hands an opened file to it. What comes back leads to the process
/// that reads the file. Any thread may call this. Throws `std::runtime_error` with the reason why there is none.
reader::CDescriptor startReading(const reader::CDescriptor& file);

} // namespace codec
