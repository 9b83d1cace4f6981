#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/SpliceThread.h"

namespace ZOR {

/// Composes collages into the result. Of the layouts that arrive during a job, only the latest is composed.
class CCollageFlow
{
public:
    explicit CCollageFlow(const SFlowContext& context) : m_context(context) {}

    void compose(const QList<spliceParam>& layout, int iCmdId);
    bool isBusy() const { return m_pJob != nullptr; }
    /// Waits until the latest layout is composed and answered.
    void finish();
    /// Waits for the job, and answers nothing.
    void reset();

private:
    void onComposed(const SWorkerResult& result);

    const SFlowContext& m_context;
    WorkerPtr<CSpliceThread> m_pJob;
    std::optional<QList<spliceParam>> m_waiting;
    int m_iWaitingCmdId = kCmdNone;
};

} // namespace ZOR
