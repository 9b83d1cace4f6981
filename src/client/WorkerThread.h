#pragma once

#include "client/EngineHost.h"
#include "client/WorkerResult.h"
#include "engine/Log.h"

#include <QThread>

#include <functional>
#include <memory>
#include <mutex>

namespace ZOR {

/// A thread with an engine of its own: the base of the page threads and of the jobs. It is built and set up on the
/// GUI thread; once started, its scene belongs to the thread. Own it through a WorkerPtr.
class CWorkerThread : public QThread, private ILogListener
{
    Q_OBJECT

public:
    ~CWorkerThread() override;

    /// Asks the thread to end soon. What is running may complete; what is waiting is dropped.
    virtual void requestStop() {}
    /// Waits for the thread's end, if it has been started.
    void join();
    /// Asks the thread to end. False when it is still running at the deadline.
    bool endsBy(const QDeadlineTimer& deadline);

    /// The system has no thread to give. Every request must be answered even so, or the window waits for ever.
    virtual void serveWithoutThread() = 0;

signals:
    void finished(const ZOR::SWorkerResult& result);
    void log(int eToolPage, const QString& sMsg, int lml, int channel, int iCmdId);

protected:
    explicit CWorkerThread(const QString& configName);

    /// The body of the thread.
    virtual void serve() = 0;

    /// Whether a message of the engine goes out through log().
    virtual bool forwards(int channel) const { return channel != kMessageChannel; }

    /// Names the request that is being served, for log() and for newResult().
    void setCurrentRequest(E_TOOL_PAGE page, int iCmdId);
    SWorkerResult newResult() const { return {.page = m_eToolPage, .cmdId = m_iCurCmdId}; }
    void report(const QString& text, int level, int channel);

    /// Runs `work`, and turns an exception into a failure of `result`.
    static void guard(SWorkerResult& result, const std::function<void()>& work);

    CEngineHost& engine() { return m_engine; }

private:
    void run() final;
    void messageLogged(const QString& text, ELogMessageLevel level, int channel, const QString& logName) override;

    E_TOOL_PAGE m_eToolPage = kPageBrowse;
    int m_iCurCmdId = kCmdNone;
    CEngineHost m_engine;
    std::mutex m_WorkMutex;
};

/// Joins the thread before any part of the object is destroyed, which a base class's destructor cannot do.
struct SWorkerDeleter
{
    void operator()(CWorkerThread* worker) const;
};

template <typename Worker>
using WorkerPtr = std::unique_ptr<Worker, SWorkerDeleter>;

template <typename Worker, typename... Arguments>
WorkerPtr<Worker> makeWorker(Arguments... arguments)
{
    return WorkerPtr<Worker>(new Worker(arguments...));
}

} // namespace ZOR
