/*
 * Enhances the working picture on a job and resizes it for the quick-adjust page. Each enhancement
 * is stored in its own pair, and the page threads are then told to render from it. A resize
 * replaces both the working and the enhanced picture, but keeps the received one for undo and an
 * unscaled base for further resizes.
 */
#include "client/flows/QuickAdjustFlow.h"

namespace ZOR {

void CQuickAdjustFlow::_doIE(int level, int iCmdId)
{
    // Noted even while a job runs: if 50 and then 70 arrive during a job at 30, one more job
    // follows, at 70.
    m_iLevel = level;
    if (isBusy()) {
        m_waitingCmdId = iCmdId;
        return;
    }
    m_pJob = makeWorker<CIEThread>();
    m_pJob->init(kPageQuickAdjust, m_context.pictures.working.picture(), level, iCmdId);
    m_context.inbox.start(*m_pJob, std::bind_front(&CQuickAdjustFlow::onEnhanced, this));
}

void CQuickAdjustFlow::onEnhanced(const SWorkerResult& result)
{
    m_pJob.reset();
    const bool ok = result.outcome.ok();
    // After a failure the page goes on with the unenhanced picture.
    m_context.pictures.enhanced.store(ok ? result.picture : m_context.pictures.working.picture());
    if (const SThreadPair* pair = m_context.pairs.find(kPageQuickAdjust))
        pair->push({.page = result.page, .algorithm = kFastCut, .iCmdId = result.cmdId});
    if (m_waitingCmdId) {
        _doIE(m_iLevel, *std::exchange(m_waitingCmdId, std::nullopt));
    } else if (!ok) {
        m_iLevel = 0;
        emit m_context.client.updatePreview(result.page, result.cmdId, {});
    }
}

bool CQuickAdjustFlow::resize(QSize size, const QVector<double>& roi, int iCmdId)
{
    const SSharedPictures& pictures = m_context.pictures;
    const SThreadPair* pair = m_context.pairs.find(kPageQuickAdjust);
    // Scaled before anything is stored, so a failed resize leaves the job and the pictures as they
    // were.
    const pixel::SharedImage resized = pair && pictures.working.picture() ? resizedBase(size) : nullptr;
    if (!resized)
        return false;

    discardJob();
    m_newCrop.reset();
    // Only the first resize notes the picture; later ones would note a resized one.
    if (!m_pReceived)
        m_pReceived = pictures.working.picture();
    pictures.working.store(resized);
    pictures.enhanced.store(resized);

    // The threads drop their crop at once, so that a later crop command cannot be overtaken.
    const bool enhances = m_iLevel > 0;
    // When an enhancement follows, its own push carries the command, so this one must not answer
    // it as well.
    pair->push({kPageQuickAdjust, kFastAfterResize, {.vecDouble = roi}, enhances ? kUnansweredCmd : iCmdId});
    if (enhances)
        _doIE(m_iLevel, iCmdId);
    return true;
}

pixel::SharedImage CQuickAdjustFlow::resizedBase(QSize size)
{
    // Going from 4000 x 3000 to 800 x 600 and then to 2000 x 1500 scales the first picture both
    // times, so no detail is lost in between. A new crop makes the current working picture the
    // base.
    if (!m_pBase || m_newCrop) {
        m_pBase = m_context.pictures.working.picture();
        const QRect whole(0, 0, m_pBase->width, m_pBase->height);
        // In an 800 x 600 picture, a 200 x 200 crop at (700, 500) is cut to 100 x 100. One that
        // lies wholly outside gives the whole picture.
        m_basePart = m_newCrop && m_newCrop->intersects(whole) ? *m_newCrop & whole : whole;
    }
    if (size.isEmpty())
        return {};

    try {
        const cv::Size target(size.width(), size.height());
        const cv::Rect part(m_basePart.x(), m_basePart.y(), m_basePart.width(), m_basePart.height());
        pixel::SharedImage resized = pixel::createImage(target, m_pBase->depth, m_pBase->nChannels);
        pixel::resizePixels(pixel::viewOf(m_pBase.get())(part), pixel::viewOf(resized.get()));
        return resized;
    } catch (const std::exception&) {
        return {};
    }
}

void CQuickAdjustFlow::undoResize()
{
    if (!m_pReceived)
        return;
    m_context.pictures.working.store(m_pReceived);
    m_context.pictures.enhanced.store(m_pReceived);
    // Last, because it releases the picture that the stores above need.
    reset();
}

void CQuickAdjustFlow::discardJob()
{
    // This waits for the thread, and a report still queued then finds no handler.
    m_pJob.reset();
    m_waitingCmdId.reset();
}

void CQuickAdjustFlow::reset()
{
    discardJob();
    m_iLevel = 0;
    m_pReceived.reset();
    m_pBase.reset();
    m_newCrop.reset();
}

} // namespace ZOR
