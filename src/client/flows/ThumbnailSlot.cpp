/*
 * Runs thumbnail imports and answers each through the signal chosen at construction. read() makes
 * its new job the current one and starts the deadline; the inbox later brings the result to
 * onFinished(), which drops the job and publishes picture, facts and answer. A job past its
 * deadline stays in the list beside the newer one.
 */
#include "client/flows/ThumbnailSlot.h"

namespace ZOR {

CThumbnailSlot::CThumbnailSlot(const SFlowContext& context, const QString& entityName, Signal answer, SFileFacts& file,
                               int patienceMs)
    : m_context(context), m_entity(context.pictures.engine.entity(entityName)), m_answer(answer), m_file(file),
      m_iPatienceMs(patienceMs)
{}

bool CThumbnailSlot::read(const SImportRequest& request)
{
    if (isBusy())
        return false;
    CImportThread* job = m_jobs.emplace_back(makeWorker<CImportThread>(true)).get();
    m_pCurrent = job;
    m_deadline = QDeadlineTimer(m_iPatienceMs);
    job->init(request);
    m_context.inbox.start(*job, [this, job](const SWorkerResult& result) { onFinished(job, result); });
    return true;
}

bool CThumbnailSlot::endsBy(const QDeadlineTimer& deadline) const
{
    return std::ranges::all_of(m_jobs, [&](const auto& job) { return job->endsBy(deadline); });
}

void CThumbnailSlot::onFinished(const CImportThread* job, const SWorkerResult& result)
{
    // An overdue job may finish after a newer one has begun; the newer one then stays current.
    if (job == m_pCurrent)
        m_pCurrent = nullptr;
    // This destroys the job, so `job` must not be dereferenced from here on.
    std::erase_if(m_jobs, [job](const auto& each) { return each.get() == job; });
    if (result.picture)
        m_entity.storeImage(result.picture);
    m_file = result.file;
    const QStringList sides = result.outcome.ok() ? result.outcome.message.split(u',') : QStringList{"0", "0"};
    SOLVANE_ASSERT(sides.size() == 2);
    emit(m_context.client.*m_answer)(result.cmdId, result.shown, result.outcome.code, sides[0].toInt(),
                                     sides[1].toInt());
}

} // namespace ZOR
