#include "net/Chunks.h"

#include <charconv>

namespace net {
namespace {

constexpr std::string_view kLineEnd = "\r\n";

/// A hexadecimal number, and perhaps extensions that mean nothing to us.
std::optional<size_t> sizeIn(std::string_view line)
{
    const std::string_view digits = line.substr(0, line.find_first_of("; \t"));
    size_t size = 0;
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), size, 16);
    return error == std::errc() && end == digits.end() ? std::optional(size) : std::nullopt;
}

} // namespace

std::optional<std::string> joinChunks(std::string_view coded)
{
    std::string body;
    for (;;) {
        const size_t lineLength = coded.find(kLineEnd);
        const auto size = sizeIn(coded.substr(0, lineLength));
        if (lineLength == std::string_view::npos || !size)
            return {};
        if (*size == 0)
            return body;

        coded.remove_prefix(lineLength + kLineEnd.size());
        if (*size > coded.size() || !coded.substr(*size).starts_with(kLineEnd))
            return {};
        body += coded.substr(0, *size);
        coded.remove_prefix(*size + kLineEnd.size());
    }
}

} // namespace net
