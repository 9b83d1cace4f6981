#pragma once

#include "net/HttpConnection.h"

#include <functional>

namespace net {

struct SDownloadOptions
{
    /// For the whole request, from the look-up of the host to the end of the body.
    std::chrono::milliseconds budget{};
    std::chrono::milliseconds connectTimeout = std::chrono::seconds(2);
    /// For any one wait.
    std::chrono::milliseconds longestSilence = std::chrono::seconds(4);
    size_t largestBody = 1 << 20;
    bool isPacket = false;
    /// Gets the percentage whenever it has grown by two.
    std::function<void(unsigned percent)> progress = {};
    const std::atomic<bool>* cancel = nullptr;
};

/// Fetches an address with one GET, blocking. `body` holds what arrived, also after a failure.
EHttpResult http_download(const std::string& url, std::string& body, const SDownloadOptions& options);

} // namespace net
