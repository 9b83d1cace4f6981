#pragma once

#include "net/Url.h"

#include <atomic>
#include <chrono>
#include <memory>

class QTcpSocket;

namespace net {

enum EHttpResult : unsigned {
    kHttpOk = 0,
    kHttpBudgetSpent = 7,
    kHttpNoSocket = 8,
    kHttpRefused = 9,
    kHttpNotSent = 11,
    kHttpReadFailed = 12,
    kHttpSilent = 13,
    kHttpConnectTimedOut = 14,
    kHttpBadStatus = 15,
    kHttpCancelled = 16,
    kHttpUnknownHost = 19,
    /// The reply is cut short or cannot be decoded, or its body is larger than the caller takes.
    kHttpIncomplete = 19,
};

/// One blocking exchange of plain HTTP over IPv4. It belongs to the thread that made it and needs no event loop.
class CHttpConnection
{
public:
    using Duration = std::chrono::milliseconds;

    /// Another thread may set `cancel` to end a wait for data.
    explicit CHttpConnection(const std::atomic<bool>* cancel = nullptr);
    ~CHttpConnection();

    /// Lowers `timeout` by the time that it took.
    EHttpResult ConnectHttp(const SUrl& url, Duration& timeout);

    /// Sends all of it, or fails.
    EHttpResult send(const std::string& request, Duration timeout);

    /// Reads up to the empty line that ends the reply's header, or until the server closes.
    EHttpResult readHeader(std::string& header, Duration timeout);

    /// Gives the next bytes of the body, and none once the server has closed.
    EHttpResult readSome(std::string& bytes, Duration timeout);

private:
    /// Succeeds when there is something to read or the server has closed.
    EHttpResult waitForData(Duration timeout);

    std::unique_ptr<QTcpSocket> m_socket;
    const std::atomic<bool>* m_cancel;
};

/// Whether the empty line that ends a header has come.
bool isWholeHeader(const std::string& header);

/// Whether the status line holds "200 OK".
bool CheckHttpStatus(const std::string& header);

std::optional<size_t> getContentLength(const std::string& header);

/// In lower case; empty when the body comes as it is.
std::string getTransferEncoding(const std::string& header);

} // namespace net
