#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/ImportThread.h"

namespace ZOR {

/// Reads one thumbnail at a time into one entity.
class CThumbnailSlot
{
public:
    using Signal = void (CIPClient::*)(int, const QImage&, int, int, int);

    CThumbnailSlot(const SFlowContext& context, const QString& entityName, Signal answer);

    bool isBusy() const { return m_pJob != nullptr; }
    /// False, and no answer, while the slot is busy.
    bool read(const SImportRequest& request);

private:
    void onFinished(const SWorkerResult& result);

    const SFlowContext& m_context;
    CImageEntity& m_entity;
    const Signal m_answer;
    WorkerPtr<CImportThread> m_pJob;
};

} // namespace ZOR
