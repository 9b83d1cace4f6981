/*
 * Serves HTTP on loopback from a thread of its own, and offers an address where connections hang.
 * The constructor of CFakeServer blocks until the thread has reported its port. serve() then
 * gathers a whole request, records it and sends what m_answer returns. m_mutex guards the recorded
 * requests but is not held during m_answer, which may therefore call requests().
 */
#include "support/net/FakeServer.h"

#include <QEventLoop>
#include <QRegularExpression>
#include <QTcpServer>
#include <QTcpSocket>

#include <future>

namespace test {

// Each of the headerLines must end with "\r\n", since the blank line that ends the header follows
// directly.
SHttpReply httpReply(const QByteArray& body, const QByteArray& status, const QByteArray& headerLines)
{
    return {"HTTP/1.1 " + status + "\r\nContent-Length: " + QByteArray::number(body.size()) +
            "\r\nConnection: close\r\n" + headerLines + "\r\n" + body};
}

// Sizes are hexadecimal: 26 bytes are announced as "1a". An empty chunk writes the same bytes as
// the end mark, so a client stops there.
SHttpReply chunkedReply(const QByteArrayList& chunks)
{
    QByteArray bytes = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n";
    for (const QByteArray& chunk : chunks)
        bytes += QByteArray::number(chunk.size(), 16) + "\r\n" + chunk + "\r\n";
    return {bytes + "0\r\n\r\n"};
}

CFakeServer::CFakeServer(std::function<SHttpReply(const SHttpRequest&)> answer) : m_answer(std::move(answer))
{
    // Shared with the thread, because set_value may still be finishing there when the constructor
    // has returned.
    const auto port = std::make_shared<std::promise<quint16>>();
    auto listening = port->get_future();
    m_thread.reset(QThread::create([this, port] {
        QTcpServer server;
        QObject::connect(&server, &QTcpServer::newConnection, [&] {
            while (QTcpSocket* socket = server.nextPendingConnection())
                QObject::connect(socket, &QTcpSocket::readyRead, socket, [this, socket] { serve(socket); });
        });
        server.listen(QHostAddress::LocalHost);
        QEventLoop loop;
        // Queued, so the port is reported from within the running loop, and the destructor's
        // quit() has a loop to end.
        QMetaObject::invokeMethod(
            &loop, [&] { port->set_value(server.serverPort()); }, Qt::QueuedConnection);
        loop.exec();
        const std::lock_guard lock(m_mutex);
    }));
    m_thread->start();
    m_port = listening.get();
}

CFakeServer::~CFakeServer()
{
    // The thread uses the members, so it must be over before they are destroyed.
    m_thread->quit();
    m_thread->wait();
    // The thread ends with this lock too, because the thread sanitizer does not see the wait.
    const std::lock_guard lock(m_mutex);
}

QByteArray CFakeServer::url(const QByteArray& path) const
{
    return "http://127.0.0.1:" + QByteArray::number(m_port) + path;
}

std::vector<SHttpRequest> CFakeServer::requests() const
{
    const std::lock_guard lock(m_mutex);
    return m_requests;
}

CUnreachableServer::CUnreachableServer() : m_server(std::make_unique<QTcpServer>())
{
    // A connection that takes longer than this shows that the queue is full.
    constexpr int kRoomMs = 300;
    m_server->setListenBacklogSize(1);
    m_server->listen(QHostAddress::LocalHost);
    // Nobody is let in, and once those who wait have filled the queue, the system answers no more.
    do {
        // Each socket is kept, as closing one could make room in the queue.
        m_waiting.push_back(std::make_unique<QTcpSocket>());
        m_waiting.back()->connectToHost(QHostAddress::LocalHost, m_server->serverPort());
    } while (m_waiting.back()->waitForConnected(kRoomMs));
}

// Defined here because the header only declares the socket classes, and unique_ptr needs them
// complete to delete them.
CUnreachableServer::~CUnreachableServer() = default;

QByteArray CUnreachableServer::url(const QByteArray& path) const
{
    return "http://127.0.0.1:" + QByteArray::number(m_server->serverPort()) + path;
}

void CFakeServer::serve(QTcpSocket* socket)
{
    // A request may arrive in pieces, with a call for each. peek leaves the bytes in the socket
    // until the whole request is there.
    const QByteArray received = socket->peek(socket->bytesAvailable());
    // Without a blank line indexOf gives -1 and this becomes 3, which the check for less than 4
    // below catches.
    const qsizetype headerSize = received.indexOf("\r\n\r\n") + 4;
    const QByteArray header = received.left(headerSize);
    // Without this header the captured text is empty and counts as 0, so the request is complete
    // where its header ends.
    const QRegularExpression length(R"(\ncontent-length: *(\d+))", QRegularExpression::CaseInsensitiveOption);
    if (headerSize < 4 || received.size() < headerSize + length.match(header).captured(1).toLongLong())
        return;

    // From "GET /a?b HTTP/1.1" the second word, "/a?b", is the target.
    const SHttpRequest request{header.split(' ').value(1), header, socket->readAll().mid(headerSize)};
    {
        const std::lock_guard lock(m_mutex);
        m_requests.push_back(request);
    }
    const SHttpReply reply = m_answer(request);
    socket->write(reply.bytes);
    if (!reply.staysOpen)
        socket->disconnectFromHost();
}

} // namespace test
