/*
 * Gives the one-shot jobs a common frame: serve() builds a result, runs work() under guard() and
 * emits finished(), and serveWithoutThread() emits a failure in its place.
 */
#include "client/jobs/JobThread.h"

namespace ZOR {

void CJobThread::serve()
{
    SWorkerResult result = newResult();
    guard(result, [&] { work(result); });
    emit finished(result);
}

void CJobThread::serveWithoutThread()
{
    SWorkerResult result = newResult();
    result.outcome = SOutcome::failure(QStringLiteral("The system has no thread to give"));
    emit finished(result);
}

void CJobThread::renderOutput(const QString& entry, SWorkerResult& result)
{
    result.outcome = engine().run(engine().object(entry));
    if (!result.outcome.ok())
        return;
    result.picture = engine().entity(kOutputName).picture();
    // A run can succeed and still leave the output entity empty, which counts as a failure.
    if (!result.picture)
        result.outcome = SOutcome::failure(QStringLiteral("%1 has made no picture").arg(entry));
}

} // namespace ZOR
