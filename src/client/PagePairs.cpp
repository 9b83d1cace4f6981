/*
 * Keeps a full-size and a small thread for each page that has been entered. A constant table says
 * which thread class serves a page and which shared picture it starts from; creating, finding and
 * destroying all map the page to its pair first, so develop and HDR reach the same threads. The
 * shared picture must be set before create(), which hands it to the threads as they start.
 */
#include "client/PagePairs.h"

#include "client/SharedPictures.h"
#include "client/WorkerInbox.h"
#include "client/pages/ApertureThread.h"
#include "client/pages/BrowseThread.h"
#include "client/pages/EffectThread.h"
#include "client/pages/FastProcessThread.h"
#include "client/pages/HDRThread.h"
#include "client/pages/PostProcessThread.h"

namespace ZOR {
namespace {

// Gives the different thread classes one signature, so that the table can hold plain function
// pointers.
template <typename Thread>
WorkerPtr<CPipelineThread> make(bool bSmall)
{
    return makeWorker<Thread>(bSmall);
}

struct SPageRow
{
    E_TOOL_PAGE page;
    WorkerPtr<CPipelineThread> (*makeThread)(bool bSmall);
    // A pointer to a member, so the constant table needs no SSharedPictures object.
    const SSharedPicture SSharedPictures::*source;
};

constexpr SPageRow kPages[] = {
    {kPageBrowse, make<CBrowseThread>, &SSharedPictures::working},
    {kPageQuickAdjust, make<CFastProcessThread>, &SSharedPictures::enhanced},
    {kPageFineAdjust, make<CPostProcessThread>, &SSharedPictures::working},
    {kPageHdr, make<CHDRThread>, &SSharedPictures::working},
    {kPageEffects, make<CEffectThread>, &SSharedPictures::working},
    {kPageTiltShift, make<CApertureThread>, &SSharedPictures::working},
};

const SPageRow* rowOf(E_TOOL_PAGE page)
{
    const SPageRow* row = std::ranges::find(kPages, pairOfPage(page), &SPageRow::page);
    return row == std::end(kPages) ? nullptr : row;
}

} // namespace

CPagePairs::CPagePairs(const SSharedPictures& pictures, CWorkerInbox& inbox, Handler onThreadFinished)
    : m_pictures(pictures), m_inbox(inbox), m_onThreadFinished(std::move(onThreadFinished))
{}

bool CPagePairs::hasThreads(E_TOOL_PAGE page)
{
    return rowOf(page);
}

const SSharedPicture& CPagePairs::sourceOf(E_TOOL_PAGE page) const
{
    const SPageRow* row = rowOf(page);
    return row ? m_pictures.*row->source : m_pictures.working;
}

void CPagePairs::create(E_TOOL_PAGE page)
{
    const SPageRow* row = rowOf(page);
    if (!row)
        return;
    // The old pair ends before its successor starts, so the two never run side by side.
    destroy(page);

    const SSharedPicture& source = sourceOf(page);
    // The size of the merged picture if there is one, else of the source.
    const QSize opened = sizeOf((m_pictures.merged.picture() ? m_pictures.merged : m_pictures.source).full);

    const auto startThread = [&](bool bSmall) {
        WorkerPtr<CPipelineThread> thread = row->makeThread(bSmall);
        thread->init(bSmall ? source.twin : source.full);
        // The small thread is given the full picture's size too, so both derive their scale from
        // the same two sizes.
        thread->setSmoothScale(source.full, opened);
        // Remembers which of the two threads answers, since the result alone does not say.
        m_inbox.start(*thread, [this, bSmall](const SWorkerResult& result) { m_onThreadFinished(result, bSmall); });
        return thread;
    };
    // Braces are evaluated from left to right, so the full-size thread starts first.
    m_pairs[row->page] = {startThread(false), startThread(true)};
}

void CPagePairs::destroy(E_TOOL_PAGE page)
{
    m_pairs.erase(pairOfPage(page));
}

const SThreadPair* CPagePairs::find(E_TOOL_PAGE page) const
{
    const auto found = m_pairs.find(pairOfPage(page));
    // The pointer holds only until the pair is destroyed or replaced.
    return found == m_pairs.end() ? nullptr : &found->second;
}

} // namespace ZOR
