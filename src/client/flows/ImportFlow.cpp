/*
 * Reads a file into the source entity on a job, then makes it the working picture, directly if it
 * is a plain one and through the tone flow otherwise. A request that arrives during other work
 * cancels the read and waits; `advance` starts it when both the job and the tone flow are free.
 * The window gets its previews last, after all pairs are filled.
 */
#include "client/flows/ImportFlow.h"

#include "client/flows/ToneFlow.h"

namespace ZOR {

CImportFlow::CImportFlow(const SFlowContext& context, CToneFlow& tone, SHooks hooks)
    : m_context(context), m_tone(tone), m_hooks(std::move(hooks))
{}

void CImportFlow::import(const SImportRequest& request)
{
    m_context.usage.reportImageFormat(request.path);
    if (request.antiGhost)
        m_context.usage.reportHDRAntighost();

    cancel();
    // A running job holds a pointer to the source entity, so the old pictures are not cleared
    // under it; `advance` does that later.
    if (!isWorking())
        m_hooks.clear();
    // If B and then C arrive while A is read, C overwrites B. The report of A is dropped in
    // `onRead`, and C starts next.
    if (isWorking() || m_tone.isBusy())
        m_waiting = request;
    else
        start(request);
}

void CImportFlow::advance()
{
    if (!m_waiting || m_pJob || m_tone.isBusy())
        return;
    m_hooks.clear();
    start(*std::exchange(m_waiting, std::nullopt));
    emit m_context.client.startLoadTimer(true);
}

bool CImportFlow::isUnderWay() const
{
    return isWorking() || m_tone.isLoading();
}

void CImportFlow::cancel()
{
    if (m_pJob)
        m_pJob->cancelRead();
}

void CImportFlow::abandon()
{
    m_waiting.reset();
    m_pJob.reset();
}

void CImportFlow::start(const SImportRequest& request)
{
    m_request = request;
    m_pJob = makeWorker<CImportThread>(false);
    m_pJob->init(request, &m_context.pictures.source.full);
    m_context.inbox.start(*m_pJob, std::bind_front(&CImportFlow::onRead, this));
}

void CImportFlow::onRead(const SWorkerResult& result)
{
    m_pJob.reset();
    // A newer request has replaced this one, so its result is neither shown nor answered.
    if (m_waiting)
        return;
    if (!result.outcome.ok())
        return m_context.emitPreviews(result.page, result.cmdId);

    const SSharedPicture& source = m_context.pictures.source;
    m_originalSize = sizeOf(source.full);
    m_context.usage.reportImageSize(m_originalSize.width(), m_originalSize.height());
    if (source.full.isLDR())
        present(source.picture(), result.shown);
    else
        m_tone._doLoadTompping(m_request, std::bind_front(&CImportFlow::onMapped, this));
}

void CImportFlow::onMapped(const SWorkerResult& result)
{
    if (result.outcome.ok())
        present(result.picture, {});
    else
        m_context.emitPreviews(result.page, result.cmdId);
}

void CImportFlow::present(const pixel::SharedImage& picture, const QImage& shown)
{
    const SSharedPictures& pictures = m_context.pictures;
    // The job was given only the full entity, so the twin is brought up to date here.
    pictures.source.refreshTwin();
    pictures.adopt(picture);
    pictures.compare.storeImage(picture);

    // The hook or a receiver may start another import, which overwrites `m_request`; the copy
    // keeps this answer's page and command.
    const SImportRequest request = m_request;
    const QImage full = shown.isNull() ? pictures.result.full.getQImage(0) : shown;
    const QImage small = pictures.result.twin.getQImage(0);
    m_hooks.enterPage(request.page);
    m_context.emitPreviews(request.page, request.cmdId, full, small);
}

} // namespace ZOR
