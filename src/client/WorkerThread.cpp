/*
 * Runs a worker's `serve` on its own thread and forwards the log messages of its engine as signals
 * that carry the current page and command. The object listens to that log from construction to
 * destruction. The deleter ends the thread first, while the derived object is still whole.
 */
#include "client/WorkerThread.h"

#include <exception>

namespace ZOR {

CWorkerThread::CWorkerThread(const QString& configName) : m_engine(configName)
{
    m_engine.log().addListener(this);
}

CWorkerThread::~CWorkerThread()
{
    m_engine.log().removeListener(this);
}

void CWorkerThread::run()
{
    const std::scoped_lock lock(m_WorkMutex);
    serve();
}

void CWorkerThread::join()
{
    wait();
    // Free by now. It shows the thread sanitizer an order that it cannot see inside Qt.
    const std::scoped_lock lock(m_WorkMutex);
}

bool CWorkerThread::endsBy(const QDeadlineTimer& deadline)
{
    requestStop();
    return wait(deadline);
}

void CWorkerThread::setCurrentRequest(E_TOOL_PAGE page, int iCmdId)
{
    m_eToolPage = page;
    m_iCurCmdId = iCmdId;
}

void CWorkerThread::report(const QString& text, int level, int channel)
{
    if (forwards(channel))
        emit log(m_eToolPage, text, level, channel, m_iCurCmdId);
}

void CWorkerThread::guard(SWorkerResult& result, const std::function<void()>& work)
{
    try {
        work();
    } catch (const std::exception& error) {
        // Only the outcome is replaced; what `work` has already put into the result stays there.
        result.outcome = SOutcome::failure(QString::fromLocal8Bit(error.what()));
    }
}

void CWorkerThread::messageLogged(const QString& text, ELogMessageLevel level, int channel, const QString&)
{
    report(text, static_cast<int>(level), channel);
}

void SWorkerDeleter::operator()(CWorkerThread* worker) const
{
    // The stop request comes before the wait, so that waiting requests are dropped instead of
    // being served first.
    worker->requestStop();
    worker->join();
    delete worker;
}

} // namespace ZOR
