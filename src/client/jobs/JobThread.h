#pragma once

#include "client/WorkerThread.h"

namespace ZOR {

/// A thread that does one piece of work, emits finished() once and ends. Set it up with its init() before start().
class CJobThread : public CWorkerThread
{
protected:
    using CWorkerThread::CWorkerThread;

    /// Reports a failure. The work itself may have to wait for a disk.
    void serveWithoutThread() final;

    virtual void work(SWorkerResult& result) = 0;

    /// Runs the chain from the named node and takes the picture that it leaves in the output entity.
    void renderOutput(const QString& entry, SWorkerResult& result);

private:
    void serve() final;
};

} // namespace ZOR
