#include "client/flows/ThumbnailSlot.h"

namespace ZOR {

CThumbnailSlot::CThumbnailSlot(const SFlowContext& context, const QString& entityName, Signal answer)
    : m_context(context), m_entity(context.pictures.engine.entity(entityName)), m_answer(answer)
{}

bool CThumbnailSlot::read(const SImportRequest& request)
{
    if (isBusy())
        return false;
    m_pJob = makeWorker<CImportThread>(true);
    m_pJob->init(request, m_entity);
    m_context.inbox.start(*m_pJob, std::bind_front(&CThumbnailSlot::onFinished, this));
    return true;
}

void CThumbnailSlot::onFinished(const SWorkerResult& result)
{
    m_pJob.reset();
    const QStringList sides = result.outcome.ok() ? result.outcome.message.split(u',') : QStringList{"0", "0"};
    SOLVANE_ASSERT(sides.size() == 2);
    emit(m_context.client.*m_answer)(result.cmdId, result.shown, result.outcome.code, sides[0].toInt(),
                                     sides[1].toInt());
}

} // namespace ZOR
