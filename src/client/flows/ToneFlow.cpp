/*
 * Turns changes of the tone-mapping values into mapping jobs and puts the mapped pictures into the
 * working entity. Changes pass through request(), which starts a job, shows the compare picture,
 * or parks the change in m_waiting while a job runs. onFinished() hands the result to the job's
 * handler first and takes up the parked change afterwards. m_job carries the values from one job
 * to the next, and m_bApplied marks a working picture that needs no further mapping.
 */
#include "client/flows/ToneFlow.h"

#include "client/FileKinds.h"

namespace ZOR {
namespace {

/// Pictures with more pixels go to the render server.
constexpr qint64 kLargestLocalMerge = 15'000'000;

// Relies on the order of the indices: everything up to the balancer's last parameter belongs to
// the balancer, and the next run, up to the fill light, to the enhancer. Of the rest, only the
// compressor's strength is not GTM's.
EToneMethod methodOf(int parameter)
{
    if (parameter <= kHdrBalancerLocalLighting)
        return kToneBalancer;
    if (parameter <= kHdrEnhancerFillLight)
        return kToneEnhancer;
    return parameter == kHdrCompressorStrength ? kToneCompressor : kToneGtm;
}

} // namespace

void CToneFlow::_doLoadTompping(const SImportRequest& import, Handler onMapped)
{
    const CImageEntity& source = m_context.pictures.source.full;
    const QSize size = sizeOf(source);
    m_context.usage.reportMergeImageSize(size.width(), size.height());

    const bool isSet = source.getImageCount() > 1;
    m_job = {.path = import.path, .align = import.align, .antiGhost = import.antiGhost};
    if (isSet)
        m_job.values[kHdrToneMethod] = kToneBalancer;

    // Widened before the product, so that it cannot overflow an int. 5000 x 3000 is exactly the
    // limit and stays local; 6000 x 4000 gives 24,000,000 and goes to the server, provided it is a
    // set or a Radiance file.
    const bool isLarge = qint64{size.width()} * size.height() > kLargestLocalMerge;
    // Must be set before startJob(), which would otherwise report the merge size a second time.
    m_bLoading = true;
    startJob(import.page, import.cmdId, false, isLarge && (isSet || hasRadianceSuffix(import.path)),
             std::move(onMapped));
}

bool CToneFlow::acceptsChanges() const
{
    // The page can be entered, and its threads exist, while a picture is still on its way.
    return m_context.pairs.find(kPageHdr) && m_context.pictures.working.picture();
}

void CToneFlow::setValue(E_TOOL_PAGE page, int index, int value, int iCmdId)
{
    if (!acceptsChanges())
        return;

    ToneValues values = m_job.values;
    values[index] = value;
    if (index != kHdrToneMethod) {
        values[kHdrToneMethod] = methodOf(index);
    } else if (value == kToneNone) {
        // Without an operator the parameters are kept for later, and the request shows the compare
        // picture instead of starting a job.
        m_job.values = values;
        m_bApplied = false;
        return request({page, iCmdId, true});
    } else if (page == kPageDevelop) {
        m_context.usage.reportRAWTomType(value);
    } else {
        m_context.usage.reportHDRTomType(value);
    }
    _doTOM(page, values, iCmdId);
}

void CToneFlow::_doTOM(E_TOOL_PAGE page, const ToneValues& values, int iCmdId)
{
    if (!acceptsChanges())
        return;
    m_job.values = values;
    m_bApplied = false;
    // There is nothing to map then, and an earlier merge may have left only the source's placeholder.
    request({page, iCmdId, isUnmapped()});
}

bool CToneFlow::isUnmapped() const
{
    return !m_bApplied && !needsFullSizeMapping() && m_context.pictures.source.full.getDepth() != IPL_DEPTH_32F;
}

bool CToneFlow::needsFullSizeMapping() const
{
    // After noteApplied() both this and isUnmapped() are false, until the next change clears
    // m_bApplied.
    return !m_bApplied && (method() != kToneNone || m_context.pictures.source.full.getImageCount() > 1);
}

QSize CToneFlow::mappedSize() const
{
    const SSharedPictures& pictures = m_context.pictures;
    return sizeOf(pictures.merged.picture() ? pictures.merged.full : pictures.source.full);
}

void CToneFlow::noteApplied()
{
    // Only the values go back; the path and the merge options stay in m_job for the next job.
    m_job.values = kDefaultToneValues;
    m_bApplied = true;
}

void CToneFlow::mapFullSize(E_TOOL_PAGE page, int iCmdId, Handler onMapped)
{
    startJob(page, iCmdId, true, false, std::move(onMapped));
}

void CToneFlow::request(const SChange& change)
{
    if (isBusy()) {
        m_waiting = change;
    } else if (change.restores) {
        showMapped({.page = change.page, .cmdId = change.cmdId, .picture = m_context.pictures.compare.picture()});
    } else {
        // Without a method, the working picture itself is applied and saved, so it must not be a reduced one.
        startJob(change.page, change.cmdId, !needsFullSizeMapping(), false,
                 std::bind_front(&CToneFlow::showMapped, this));
    }
}

void CToneFlow::startJob(E_TOOL_PAGE page, int iCmdId, bool fullSize, bool remote, Handler onMapped)
{
    SOLVANE_ASSERT(!isBusy());
    const SSharedPictures& pictures = m_context.pictures;
    const bool usesTwin = !fullSize && pictures.merged.twin.picture();
    if (!usesTwin && !m_bLoading) {
        const QSize size = mappedSize();
        m_context.usage.reportMergeImageSize(size.width(), size.height());
    }

    m_job.page = page;
    m_job.cmdId = iCmdId;
    // Kept in m_job, which the thread's init() receives below.
    m_job.fullSize = fullSize;
    m_onMapped = std::move(onMapped);
    m_pThread = makeWorker<CTMOThread>(remote);
    m_pThread->init(m_job, pictures.source.full, usesTwin ? pictures.merged.twin : pictures.merged.full);
    m_context.inbox.start(*m_pThread, std::bind_front(&CToneFlow::onFinished, this));
}

void CToneFlow::onFinished(const SWorkerResult& result)
{
    // The thread goes first, so that isBusy() is false when the handler runs. A handler may start
    // the next job, and startJob() asserts that there is none.
    m_pThread.reset();
    m_bLoading = false;
    // Taken out of the member before the call, because a handler that starts another job sets
    // m_onMapped anew.
    if (const Handler onMapped = std::exchange(m_onMapped, {})) {
        const SSharedPicture& merged = m_context.pictures.merged;
        // A fresh merge has no reduced twin yet. With one, the later jobs that need no full size
        // can work on it.
        if (merged.picture() && !merged.twin.picture())
            merged.refreshTwin();
        // Called only now, so that a job started by the handler already finds the twin.
        onMapped(result);
    }
    // A receiver may have begun another job, which then comes back here.
    if (m_waiting && !isBusy())
        request(*std::exchange(m_waiting, std::nullopt));
}

void CToneFlow::showMapped(const SWorkerResult& result)
{
    // The window would take this answer for that of the newer change, and stop waiting.
    if (m_waiting)
        return;
    // A failed job leaves the working picture as it was, but the command still gets its answer.
    if (!result.outcome.ok())
        return m_context.emitPreviews(result.page, result.cmdId);

    m_context.pictures.working.store(result.picture);
    if (const SThreadPair* pair = m_context.pairs.find(kPageHdr))
        pair->push({.page = result.page, .algorithm = kHdrRegion, .iCmdId = result.cmdId});
}

void CToneFlow::dropChanges()
{
    m_waiting.reset();
    // The handler of a load is kept: the changes are dropped, yet the picture itself is still on
    // its way.
    if (!m_bLoading)
        m_onMapped = {};
}

void CToneFlow::reset()
{
    // The thread stays in m_pThread, so isBusy() holds until it finishes or discardJob() is
    // called.
    if (m_pThread)
        m_pThread->requestStop();
    // Cleared before dropChanges(), which would otherwise keep the load's handler and let the old
    // result through.
    m_bLoading = false;
    m_bApplied = false;
    dropChanges();
    m_job = {};
}

} // namespace ZOR
