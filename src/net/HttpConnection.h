#pragma once

#include "net/Url.h"

#include <QDeadlineTimer>

#include <atomic>
#include <functional>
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
/// Every step fails once its deadline has passed.
class CHttpConnection
{
public:
    /// Another thread may set `cancel` to end any wait.
    explicit CHttpConnection(const std::atomic<bool>* cancel = nullptr);
    ~CHttpConnection();

    EHttpResult ConnectHttp(const SUrl& url, QDeadlineTimer deadline);

    /// Sends all of it, or fails.
    EHttpResult send(const std::string& request, QDeadlineTimer deadline);

    /// Reads up to the empty line that ends the reply's header, or until the server closes.
    EHttpResult readHeader(std::string& header, QDeadlineTimer deadline);

    /// Gives the next bytes of the body, and none once the server has closed.
    EHttpResult readSome(std::string& bytes, QDeadlineTimer deadline);

private:
    using Duration = std::chrono::milliseconds;

    /// Calls `isOver`, which waits for as long as it is told, until it says yes. It is told a short time, so that a
    /// cancel is noticed.
    EHttpResult waitUntil(const std::function<bool(Duration)>& isOver, QDeadlineTimer deadline,
                          EHttpResult ifLate) const;

    /// Succeeds when there is something to read or the server has closed.
    EHttpResult waitForData(QDeadlineTimer deadline);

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
