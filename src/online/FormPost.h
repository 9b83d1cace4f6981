#pragma once

#include <QUrl>

#include <chrono>
#include <functional>
#include <optional>
#include <stop_token>
#include <vector>

namespace online {

struct SFormPart
{
    const char* name;
    /// Nothing leaves the part out; an empty text is sent.
    std::optional<QString> value;
    /// `value` is the path of a JPEG file to send.
    bool isPicture = false;
};

struct SPostResult
{
    /// A reply arrived, whatever its status.
    bool completed = false;
    /// The reply's body, or a few words on why there is none.
    QByteArray text;
};

/// A multipart POST that is ready to go. It is a plain value, so any thread may send it.
struct SFormPost
{
    /// Empty when there is nowhere to send it.
    QUrl address;
    std::vector<SFormPart> parts;
    /// For the connection, and for any silence after it.
    std::chrono::seconds timeout;
    /// Hears the number of bytes sent so far, on the sending thread.
    std::function<void(double)> progress = {};

    /// Blocks until the reply is there. Redirects are not followed.
    [[nodiscard]] SPostResult send(const std::stop_token& stop = {}) const;
};

} // namespace online
