/*
 * Writes an HTTP/1.1 POST by hand over one connection, with a single deadline, set in `start`,
 * that covers connecting, sending and, in `upload`, waiting for the reply's header.
 */
#include "online/HttpModel.h"

#include <QFile>

namespace online {

void CHttpModel::initServerFromURL(const std::string& url)
{
    m_url = net::get_url_info(url);
}

bool CHttpModel::start(Duration& timeout)
{
    m_end = QDeadlineTimer(timeout);
    if (!m_url || m_connection.ConnectHttp(*m_url, m_end) != net::kHttpOk)
        return false;
    // If connecting took 4 of 15 seconds, the caller gets 11 back.
    timeout = Duration(m_end.remainingTime());
    return true;
}

bool CHttpModel::upload(const QString& fileName)
{
    std::string header;
    return uploadTry(fileName) && m_connection.readHeader(header, m_end) == net::kHttpOk &&
           net::CheckHttpStatus(header);
}

bool CHttpModel::uploadTry(const QString& fileName)
{
    QFile file(fileName);
    if (!m_url || !file.open(QIODevice::ReadOnly))
        return false;

    // The server takes the records as they are, without the escapes that this content type promises.
    const std::string body = "hc=" + file.readAll().toStdString();
    std::string request = "POST " + m_url->path + " HTTP/1.1\r\nAccept: */*\r\n";
    request += "Host: " + m_url->host + ':' + std::to_string(m_url->port) + "\r\n";
    // The length counts the "hc=" too, so 100 bytes of records are announced as 103; a smaller
    // number would cut the body short.
    request += "Content-Length: " + std::to_string(body.size()) + "\r\n";
    request += "Content-Type: application/x-www-form-urlencoded\r\nConnection: Close\r\n\r\n";
    return m_connection.send(request + body, m_end) == net::kHttpOk;
}

} // namespace online
