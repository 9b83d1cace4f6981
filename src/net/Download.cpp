#include "net/Download.h"

#include "net/Chunks.h"

namespace net {
namespace {

std::string requestFor(const SUrl& url, bool isPacket)
{
    return "GET " + url.path + " HTTP/1.1\r\nAccept: */*\r\nHost: " + url.host +
           (isPacket ? "\r\nAccept-Encoding: gzip" : "") + "\r\nConnection: Close\r\n\r\n";
}

/// One step may take `limit`, as long as the whole request has its time left.
QDeadlineTimer stepEnd(QDeadlineTimer requestEnd, std::chrono::milliseconds limit)
{
    return std::min(requestEnd, QDeadlineTimer(limit));
}

EHttpResult readBody(CHttpConnection& connection, std::optional<size_t> length, std::string& body,
                     const SDownloadOptions& options, QDeadlineTimer end)
{
    unsigned reported = 0;
    for (std::string block;;) {
        if (const EHttpResult result = connection.readSome(block, stepEnd(end, options.longestSilence));
            result != kHttpOk)
            return result;
        if (block.empty())
            return length.value_or(body.size()) == body.size() ? kHttpOk : kHttpIncomplete;

        body += block;
        if (body.size() > length.value_or(options.largestBody))
            return kHttpIncomplete;
        if (const auto percent = unsigned(length ? 100 * body.size() / *length : 0); percent > reported + 1) {
            reported = percent;
            if (options.progress)
                options.progress(percent);
        }
        if (end.hasExpired())
            return kHttpBudgetSpent;
    }
}

EHttpResult readChunkedBody(CHttpConnection& connection, std::string& body, const SDownloadOptions& options,
                            QDeadlineTimer end)
{
    if (const EHttpResult result = readBody(connection, std::nullopt, body, options, end); result != kHttpOk)
        return result;
    auto joined = joinChunks(body);
    if (!joined)
        return kHttpIncomplete;
    body = std::move(*joined);
    return kHttpOk;
}

} // namespace

EHttpResult http_download(const std::string& url, std::string& body, const SDownloadOptions& options)
{
    body.clear();
    const auto parts = get_url_info(url);
    if (!parts)
        return kHttpUnknownHost;

    CHttpConnection connection(options.cancel);
    const QDeadlineTimer end(options.budget);
    std::string header;
    EHttpResult result = connection.ConnectHttp(*parts, stepEnd(end, options.connectTimeout));
    if (result == kHttpOk)
        result = connection.send(requestFor(*parts, options.isPacket), stepEnd(end, options.longestSilence));
    if (result == kHttpOk)
        result = connection.readHeader(header, stepEnd(end, options.longestSilence));
    if (result != kHttpOk)
        return result;

    if (!CheckHttpStatus(header))
        return kHttpBadStatus;
    if (!isWholeHeader(header))
        return kHttpIncomplete;
    if (const std::string coding = getTransferEncoding(header); !coding.empty())
        return coding == "chunked" ? readChunkedBody(connection, body, options, end) : kHttpIncomplete;
    const auto length = getContentLength(header);
    return length > options.largestBody ? kHttpIncomplete : readBody(connection, length, body, options, end);
}

} // namespace net
