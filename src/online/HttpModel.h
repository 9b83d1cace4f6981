#pragma once

#include "net/HttpConnection.h"

class QString;

namespace online {

/// Posts one file to the statistics address, as the form field "hc". It blocks, and belongs to the thread that made it.
/// Call `initServerFromURL`, `start`, and then one of the two sends.
class CHttpModel
{
public:
    using Duration = std::chrono::milliseconds;

    /// Another thread may set `cancel` to end any wait.
    explicit CHttpModel(const std::atomic<bool>* cancel = nullptr) : m_connection(cancel) {}

    void initServerFromURL(const std::string& url);
    /// Connects, and leaves in `timeout` what remains of it for the send and the reply.
    bool start(Duration& timeout);

    /// True when the server confirms that it has the file.
    bool upload(const QString& fileName);
    /// True when everything was sent; waits for no reply.
    bool uploadTry(const QString& fileName);

private:
    net::CHttpConnection m_connection;
    std::optional<net::SUrl> m_url;
    QDeadlineTimer m_end;
};

} // namespace online
