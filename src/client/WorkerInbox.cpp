/*
 * Carries worker reports across threads through a locked queue, with one posted event for each
 * entry. A worker's signal is copied into a closure on the emitting thread; the event handler or a
 * flush later takes the closures out in order and runs them. Handlers are looked up only then, by
 * serial.
 */
#include "client/WorkerInbox.h"

#include "client/WorkerThread.h"

#include <QCoreApplication>

namespace ZOR {

void CWorkerInbox::start(CWorkerThread& worker, Handler onThreadFinished)
{
    const quint64 serial = ++m_lastSerial;
    m_handlers[serial] = std::move(onThreadFinished);
    connect(&worker, &QObject::destroyed, this, [this, serial] { m_handlers.erase(serial); });

    const auto postResult = [this, serial](const SWorkerResult& result) {
        post([this, serial, result] {
            // A report queued by worker 1 still carries serial 1 after worker 2 has taken over, so
            // it finds no handler.
            if (const auto found = m_handlers.find(serial); found != m_handlers.end()) {
                // Deleting the worker erases the stored handler.
                const Handler handler = found->second;
                handler(result);
            }
        });
    };
    const auto postMessage = [this, serial](int, const QString& sMsg, int lml, int channel, int iCmdId) {
        post([this, serial, sMsg, lml, channel, iCmdId] {
            if (m_handlers.contains(serial))
                emit logged(sMsg, lml, channel, iCmdId);
        });
    };
    // Direct, so the report is queued without an event loop and a flush can already find it.
    connect(&worker, &CWorkerThread::finished, this, postResult, Qt::DirectConnection);
    connect(&worker, &CWorkerThread::log, this, postMessage, Qt::DirectConnection);
    worker.start();
    // A quick worker may have ended by now, so not running is no proof that it never ran.
    if (!worker.isRunning() && !worker.isFinished())
        worker.serveWithoutThread();
}

void CWorkerInbox::post(std::function<void()> delivery)
{
    {
        const std::scoped_lock lock(m_mutex);
        m_waiting.push_back(std::move(delivery));
    }
    // One event for each delivery, so that the next one arrives even while a receiver shows a modal dialog.
    QCoreApplication::postEvent(this, new QEvent(QEvent::User));
}

void CWorkerInbox::flush()
{
    while (deliverNext()) {
    }
}

void CWorkerInbox::customEvent(QEvent*)
{
    deliverNext();
}

bool CWorkerInbox::deliverNext()
{
    std::unique_lock lock(m_mutex);
    // A flush may have run ahead of the posted events, which then find nothing.
    if (m_waiting.empty())
        return false;
    const std::function<void()> delivery = std::move(m_waiting.front());
    m_waiting.pop_front();
    // The delivery may post or flush itself, which would lock this mutex again.
    lock.unlock();

    delivery();
    emit delivered();
    return true;
}

} // namespace ZOR
