#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/ImportThread.h"

namespace ZOR {

class CToneFlow;

/// From a file name to a working picture: the import job and, for anything but a plain picture, the merge and the
/// first tone mapping.
class CImportFlow
{
public:
    struct SHooks
    {
        /// Stops everything that uses the old picture, and frees what no tone job still holds.
        std::function<void()> clear;
        std::function<void(E_TOOL_PAGE)> enterPage;
    };

    CImportFlow(const SFlowContext& context, CToneFlow& tone, SHooks hooks);

    /// Follows a running import, merge or tone mapping, whose answer is then dropped. It never waits for one.
    void import(const SImportRequest& request);
    /// Begins the waiting request, if the job before it has ended.
    void advance();
    /// The import is still answered.
    void cancel();
    /// Asks the job to stop. False when it is still reading at the deadline.
    bool endsBy(const QDeadlineTimer& deadline) const { return !m_pJob || m_pJob->endsBy(deadline); }
    /// Waits for the job, and answers nothing.
    void abandon();

    bool isWorking() const { return m_pJob || m_waiting; }
    /// True from the request until its answer, and so during the merge too.
    bool isUnderWay() const;
    QSize originalSize() const { return m_originalSize; }

private:
    void start(const SImportRequest& request);
    void onRead(const SWorkerResult& result);
    void onMapped(const SWorkerResult& result);
    void present(const pixel::SharedImage& picture, const QImage& shown);

    const SFlowContext& m_context;
    CToneFlow& m_tone;
    const SHooks m_hooks;
    SImportRequest m_request;
    std::optional<SImportRequest> m_waiting;
    WorkerPtr<CImportThread> m_pJob;
    QSize m_originalSize{0, 0};
};

} // namespace ZOR
