#pragma once

#include <QMap>
#include <QString>

#include <memory>

struct cJSON;

namespace online {

/// Room for tens of thousands of albums. Nothing reads more of a reply, whatever the server sends.
inline constexpr qsizetype kLargestReply = 4 << 20;

/// What the web API answered. Text that is no JSON object, or too large, has no members. GUI thread only.
class CApiReply
{
public:
    explicit CApiReply(const QByteArray& text);

    [[nodiscard]] bool has(const char* name) const;
    /// A string or a number as text; empty for anything else.
    [[nodiscard]] QString text(const char* name) const;
    [[nodiscard]] bool isString(const char* name) const;

    [[nodiscard]] bool isSuccess() const { return text("result") == "1"; }
    [[nodiscard]] bool isTokenExpired() const { return text("result") == "-1"; }
    /// The names of "album_list" by their ids.
    [[nodiscard]] QMap<QString, QString> albums() const;

private:
    std::unique_ptr<cJSON, void (*)(cJSON*)> m_root;
};

} // namespace online
