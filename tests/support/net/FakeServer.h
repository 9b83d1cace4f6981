#pragma once

#include <QByteArrayList>
#include <QThread>

#include <functional>
#include <mutex>
#include <vector>

class QTcpServer;
class QTcpSocket;

namespace test {

struct SHttpRequest
{
    /// The path with its query.
    QByteArray target;
    /// Everything before the body, as it was sent.
    QByteArray header;
    QByteArray body;
};

struct SHttpReply
{
    /// Sent as they are.
    QByteArray bytes;
    /// Leaves the client waiting for more.
    bool staysOpen = false;
};

SHttpReply httpReply(const QByteArray& body, const QByteArray& status = "200 OK", const QByteArray& headerLines = {});
SHttpReply chunkedReply(const QByteArrayList& chunks);

/// A web server on loopback. It has a thread of its own, on which `answer` runs, so a client may block.
class CFakeServer
{
public:
    explicit CFakeServer(std::function<SHttpReply(const SHttpRequest&)> answer);
    ~CFakeServer();

    QByteArray url(const QByteArray& path) const;
    std::vector<SHttpRequest> requests() const;

private:
    void serve(QTcpSocket* socket);

    std::function<SHttpReply(const SHttpRequest&)> m_answer;
    std::unique_ptr<QThread> m_thread;
    quint16 m_port = 0;
    mutable std::mutex m_mutex;
    std::vector<SHttpRequest> m_requests;
};

/// An address on loopback at which no connection ever succeeds or fails. It belongs to the thread that made it.
class CUnreachableServer
{
public:
    CUnreachableServer();
    ~CUnreachableServer();

    QByteArray url(const QByteArray& path) const;

private:
    std::unique_ptr<QTcpServer> m_server;
    std::vector<std::unique_ptr<QTcpSocket>> m_waiting;
};

} // namespace test
