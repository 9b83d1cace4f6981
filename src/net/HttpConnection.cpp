#include "net/HttpConnection.h"

#include <QDeadlineTimer>
#include <QNetworkProxy>
#include <QRegularExpression>
#include <QTcpSocket>

namespace net {
namespace {

constexpr size_t kLongestHeader = 64 * 1024;
constexpr qint64 kBlockSize = 4096;
/// How soon a wait notices a cancel.
constexpr qint64 kWaitSliceMs = 100;

CHttpConnection::Duration timeLeft(const QDeadlineTimer& deadline)
{
    return CHttpConnection::Duration(deadline.remainingTime());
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

EHttpResult CHttpConnection::ConnectHttp(const SUrl& url, Duration& timeout)
{
    const QDeadlineTimer deadline(timeout);
    m_socket->connectToHost(QString::fromStdString(url.host), url.port, QIODevice::ReadWrite,
                            QAbstractSocket::IPv4Protocol);
    if (m_socket->waitForConnected(int(timeout.count()))) {
        timeout = timeLeft(deadline);
        return kHttpOk;
    }
    switch (m_socket->error()) {
    case QAbstractSocket::HostNotFoundError:
        return kHttpUnknownHost;
    case QAbstractSocket::SocketTimeoutError:
        return kHttpConnectTimedOut;
    case QAbstractSocket::SocketResourceError:
        return kHttpNoSocket;
    default:
        return kHttpRefused;
    }
}

EHttpResult CHttpConnection::send(const std::string& request, Duration timeout)
{
    const QDeadlineTimer deadline(timeout);
    if (m_socket->state() != QAbstractSocket::ConnectedState ||
        m_socket->write(request.data(), std::ssize(request)) < 0)
        return kHttpNotSent;
    while (m_socket->bytesToWrite() > 0) {
        if (!m_socket->waitForBytesWritten(int(deadline.remainingTime())))
            return kHttpNotSent;
    }
    return kHttpOk;
}

EHttpResult CHttpConnection::waitForData(Duration timeout)
{
    const QDeadlineTimer deadline(timeout);
    for (;;) {
        if (m_cancel && *m_cancel)
            return kHttpCancelled;
        if (m_socket->bytesAvailable() > 0)
            return kHttpOk;
        if (m_socket->state() != QAbstractSocket::ConnectedState)
            return m_socket->error() == QAbstractSocket::RemoteHostClosedError ? kHttpOk : kHttpReadFailed;
        if (deadline.hasExpired())
            return kHttpSilent;
        m_socket->waitForReadyRead(int(std::min(deadline.remainingTime(), kWaitSliceMs)));
    }
}

EHttpResult CHttpConnection::readHeader(std::string& header, Duration timeout)
{
    const QDeadlineTimer deadline(timeout);
    header.clear();
    while (!isWholeHeader(header)) {
        if (const EHttpResult result = waitForData(timeLeft(deadline)); result != kHttpOk)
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

EHttpResult CHttpConnection::readSome(std::string& bytes, Duration timeout)
{
    const EHttpResult result = waitForData(timeout);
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
