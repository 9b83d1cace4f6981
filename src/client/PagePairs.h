#pragma once

#include "client/pages/PipelineThread.h"

#include <map>

namespace ZOR {

class CWorkerInbox;
struct SSharedPicture;
struct SSharedPictures;

struct SThreadPair
{
    WorkerPtr<CPipelineThread> full;
    WorkerPtr<CPipelineThread> small;

    /// The full-size thread gets its command first.
    void push(const SOperation& operation) const
    {
        full->pushPipelineCmd(operation);
        small->pushPipelineCmd(operation);
    }
};

/// The page whose threads serve `page`: the develop and HDR pages share one pair.
constexpr E_TOOL_PAGE pairOfPage(E_TOOL_PAGE page)
{
    return page == kPageDevelop ? kPageHdr : page;
}

/// The threads of the pages that have been entered and not left.
class CPagePairs
{
public:
    using Handler = std::function<void(const SWorkerResult& result, bool fromSmall)>;

    CPagePairs(const SSharedPictures& pictures, CWorkerInbox& inbox, Handler onThreadFinished);

    /// Whether the page is of a kind that has threads.
    static bool hasThreads(E_TOOL_PAGE page);

    /// The picture that the page's threads start from.
    const SSharedPicture& sourceOf(E_TOOL_PAGE page) const;

    /// Replaces the page's pair, and leaves the other pages' alone.
    void create(E_TOOL_PAGE page);
    /// Waits for the running commands; the waiting ones, and the answers not yet delivered, are dropped.
    void destroy(E_TOOL_PAGE page);
    void clear() { m_pairs.clear(); }

    /// Null when the page has no pair.
    const SThreadPair* find(E_TOOL_PAGE page) const;

private:
    const SSharedPictures& m_pictures;
    CWorkerInbox& m_inbox;
    const Handler m_onThreadFinished;
    std::map<E_TOOL_PAGE, SThreadPair> m_pairs;
};

} // namespace ZOR
