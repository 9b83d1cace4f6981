#pragma once

#include <QObject>

#include <deque>
#include <functional>
#include <map>
#include <mutex>

namespace ZOR {

class CWorkerThread;
struct SWorkerResult;

/// Brings what the workers report to the GUI thread, in order. Each worker gets a serial number that dies with it,
/// so the report of a deleted worker reaches nobody, even when a new one has taken its place.
class CWorkerInbox : public QObject
{
    Q_OBJECT

public:
    using Handler = std::function<void(const SWorkerResult&)>;

    /// Starts the worker, which must not outlive the inbox. The handler may delete it.
    void start(CWorkerThread& worker, Handler onThreadFinished);

    /// Runs `delivery` on the GUI thread, never within this call. Any thread may post.
    void post(std::function<void()> delivery);

    /// Delivers what is waiting without an event loop.
    void flush();

signals:
    void logged(const QString& sMsg, int lml, int channel, int iCmdId);
    /// After each delivery, a stale one too: whatever waits for a worker may look again.
    void delivered();

protected:
    void customEvent(QEvent* event) override;

private:
    bool deliverNext();

    quint64 m_lastSerial = 0;
    std::map<quint64, Handler> m_handlers;

    std::mutex m_mutex;
    std::deque<std::function<void()>> m_waiting;
};

} // namespace ZOR
