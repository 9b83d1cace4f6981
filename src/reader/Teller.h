#pragma once

#include "reader/Protocol.h"

#include <functional>

namespace reader {

/// Takes an answer with the bytes that follow it.
using Teller = std::function<void(const SAnswer& answer, const void* bytes)>;

} // namespace reader
