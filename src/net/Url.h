#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace net {

struct SUrl
{
    std::string host;
    uint16_t port = 80;
    /// From the first slash on, with the query.
    std::string path;
};

/// Splits "http://host[:port]/path". Nothing for any other form.
std::optional<SUrl> get_url_info(const std::string& url);

/// What follows the last slash; empty without one.
std::string get_filename_from_url(const std::string& url);

} // namespace net
