#include "net/Url.h"

#include <QRegularExpression>

namespace net {

std::optional<SUrl> get_url_info(const std::string& url)
{
    const QRegularExpression form(R"(^http://([^/:\s]{1,1023})(?::(\d*))?(/\S{0,2046}))");
    const QRegularExpressionMatch match = form.match(QString::fromStdString(url));
    if (!match.hasMatch())
        return {};

    SUrl parts{.host = match.captured(1).toStdString(), .path = match.captured(3).toStdString()};
    bool isPort = true;
    if (match.capturedLength(2) > 0)
        parts.port = match.captured(2).toUShort(&isPort);
    return isPort ? std::optional(parts) : std::nullopt;
}

std::string get_filename_from_url(const std::string& url)
{
    const size_t slash = url.rfind('/');
    return slash == std::string::npos ? std::string() : url.substr(slash + 1);
}

} // namespace net
