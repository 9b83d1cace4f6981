#include "net/HttpConnection.h"

#include "platform/Peer.h"

#include <QNetworkProxy>
#include <QRegularExpression>
#include <QTcpSocket>

#include <future>
#include <thread>

namespace net {
namespace {

constexpr size_t kLongestHeader = 64 * 1024;
constexpr qint64 kBlockSize = 4096;
/// How soon a wait notices a cancel.
constexpr std::chrono::milliseconds kWaitSlice(100);

/// The system cannot break a look-up off, so it has a thread of its own that a cancelled request leaves behind.
std::future<std::vector<quint32>> startLookUp(const std::string& host)
{
    std::packaged_task<std::vector<quint32>()> lookUp([host] { return platform::findHost(host); });
    auto addresses = lookUp.get_future();
    std::thread(std::move(lookUp)).detach();
    return addresses;
}

QString capturedFrom(const std::string& header, const char* pattern)
{
    const QRegularExpression line(pattern, QRegularExpression::CaseInsensitiveOption);
    return line.match(QString::fromLatin1(header.data(), std::ssize(header))).captured(1);
}

} // namespace

CHttpConnection::CHttpConnection(const std::atomic<bool>* cancel)
    : m_socket(std::make_unique<QTcpSocket>()), m_cancel(cancel)
{
    m_socket->setProxy(QNetworkProxy::NoProxy);
}

CHttpConnection::~CHttpConnection() = default;

EHttpResult CHttpConnection::ConnectHttp(const SUrl& url, QDeadlineTimer deadline)
try {
    auto lookUp = startLookUp(url.host);
    const auto hasAnswer = [&](Duration patience) { return lookUp.wait_for(patience) == std::future_status::ready; };
    if (const EHttpResult result = waitUntil(hasAnswer, deadline, kHttpConnectTimedOut); result != kHttpOk)
        return result;
    const auto addresses = lookUp.get();
    if (addresses.empty())
        return kHttpUnknownHost;

    const auto isCancelled = [this] { return m_cancel && *m_cancel; };
    const qintptr socket = platform::connectTo(addresses, url.port, deadline, isCancelled);
    if (socket >= 0)
        return m_socket->setSocketDescriptor(socket) ? kHttpOk : kHttpNoSocket;
    return isCancelled() ? kHttpCancelled : deadline.hasExpired() ? kHttpConnectTimedOut : kHttpRefused;
} catch (const std::system_error&) {
    return kHttpNoSocket;
}

EHttpResult CHttpConnection::send(const std::string& request, QDeadlineTimer deadline)
{
    if (m_socket->state() != QAbstractSocket::ConnectedState ||
        m_socket->write(request.data(), std::ssize(request)) < 0)
        return kHttpNotSent;
    const auto isOver = [&](Duration patience) {
        m_socket->waitForBytesWritten(int(patience.count()));
        return m_socket->bytesToWrite() == 0 || m_socket->state() != QAbstractSocket::ConnectedState;
    };
    const EHttpResult result = waitUntil(isOver, deadline, kHttpNotSent);
    return result == kHttpOk && m_socket->bytesToWrite() > 0 ? kHttpNotSent : result;
}

EHttpResult CHttpConnection::waitUntil(const std::function<bool(Duration)>& isOver, QDeadlineTimer deadline,
                                       EHttpResult ifLate) const
{
    for (;;) {
        if (m_cancel && *m_cancel)
            return kHttpCancelled;
        const Duration left(deadline.remainingTime());
        if (isOver(deadline.isForever() ? kWaitSlice : std::min(left, kWaitSlice)))
            return kHttpOk;
        if (deadline.hasExpired())
            return ifLate;
    }
}

EHttpResult CHttpConnection::waitForData(QDeadlineTimer deadline)
{
    const auto hasNone = [this] {
        return m_socket->bytesAvailable() == 0 && m_socket->state() == QAbstractSocket::ConnectedState;
    };
    const auto isOver = [&](Duration patience) {
        if (hasNone())
            m_socket->waitForReadyRead(int(patience.count()));
        return !hasNone();
    };
    if (const EHttpResult result = waitUntil(isOver, deadline, kHttpSilent); result != kHttpOk)
        return result;
    return m_socket->bytesAvailable() > 0 || m_socket->error() == QAbstractSocket::RemoteHostClosedError
               ? kHttpOk
               : kHttpReadFailed;
}

EHttpResult CHttpConnection::readHeader(std::string& header, QDeadlineTimer deadline)
{
    header.clear();
    while (!isWholeHeader(header)) {
        if (const EHttpResult result = waitForData(deadline); result != kHttpOk)
            return result;
        char byte = 0;
        if (m_socket->bytesAvailable() == 0 || !m_socket->getChar(&byte))
            break;
        header += byte;
        if (header.size() > kLongestHeader)
            return kHttpBadStatus;
    }
    return kHttpOk;
}

EHttpResult CHttpConnection::readSome(std::string& bytes, QDeadlineTimer deadline)
{
    const EHttpResult result = waitForData(deadline);
    bytes = result == kHttpOk && m_socket->bytesAvailable() > 0 ? m_socket->read(kBlockSize).toStdString() : "";
    return result;
}

bool isWholeHeader(const std::string& header)
{
    constexpr size_t kEndLength = 4;
    return header.size() >= kEndLength &&
           header.find_first_not_of("\r\n", header.size() - kEndLength) == std::string::npos;
}

bool CheckHttpStatus(const std::string& header)
{
    return header.rfind("200 OK", header.find('\n')) != std::string::npos;
}

std::optional<size_t> getContentLength(const std::string& header)
{
    const QString digits = capturedFrom(header, R"(\nContent-Length:[ \t]*(\d+))");
    if (digits.isEmpty())
        return {};
    bool fits = false;
    const size_t length = digits.toULongLong(&fits);
    return fits ? length : SIZE_MAX;
}

std::string getTransferEncoding(const std::string& header)
{
    return capturedFrom(header, R"(\nTransfer-Encoding:([^\n]*))").trimmed().toLower().toStdString();
}

} // namespace net
