/*
 * Runs one collage job at a time and keeps one waiting layout, which a newer one overwrites. When
 * a job reports, its picture goes into the result pair, the waiting layout starts, and the window
 * is answered last.
 */
#include "client/flows/CollageFlow.h"

namespace ZOR {

void CCollageFlow::compose(const QList<spliceParam>& layout, int iCmdId)
{
    if (isBusy()) {
        m_waiting = layout;
        m_iWaitingCmdId = iCmdId;
        return;
    }
    m_pJob = makeWorker<CSpliceThread>();
    m_pJob->init(layout, iCmdId);
    m_context.inbox.start(*m_pJob, std::bind_front(&CCollageFlow::onComposed, this));
}

void CCollageFlow::onComposed(const SWorkerResult& result)
{
    // Until the job is gone `isBusy` holds, and the call below would queue the layout again.
    m_pJob.reset();
    const SSharedPicture& shared = m_context.pictures.result;
    if (result.outcome.ok())
        shared.store(result.picture);
    if (m_waiting)
        compose(*std::exchange(m_waiting, std::nullopt), m_iWaitingCmdId);
    emit m_context.client.updateSpliceImg(result.cmdId, result.outcome.ok() ? result.shown : shared.full.getQImage(0));
}

void CCollageFlow::finish()
{
    // The flush may start a job for the waiting layout, so one round is not enough.
    while (isBusy()) {
        m_pJob->join();
        m_context.inbox.flush();
    }
}

void CCollageFlow::reset()
{
    m_pJob.reset();
    m_waiting.reset();
}

} // namespace ZOR
