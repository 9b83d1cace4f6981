#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace net {

/// The body that was sent in HTTP's chunked coding. Nothing unless every chunk is there, up to the empty last one.
std::optional<std::string> joinChunks(std::string_view coded);

} // namespace net
