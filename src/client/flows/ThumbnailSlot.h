#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/ImportThread.h"

#include <QDeadlineTimer>

#include <vector>

namespace ZOR {

/// Reads one thumbnail at a time into one entity.
///
/// A disk that has stopped answering keeps its job for ever. So after `patienceMs` the slot reads the next thumbnail
/// beside it, and still takes the old job's answer if there ever is one. With -1 it waits.
class CThumbnailSlot
{
public:
    using Signal = void (CIPClient::*)(int, const QImage&, int, int, int);

    /// `file` gets the facts of the file that is being answered.
    CThumbnailSlot(const SFlowContext& context, const QString& entityName, Signal answer, SFileFacts& file,
                   int patienceMs = -1);

    bool isBusy() const { return m_pCurrent && !m_deadline.hasExpired(); }
    /// False, and no answer, while the slot is busy.
    bool read(const SImportRequest& request);
    /// Asks the jobs to stop. False when one is still reading at the deadline.
    bool endsBy(const QDeadlineTimer& deadline) const;

private:
    void onFinished(const CImportThread* job, const SWorkerResult& result);

    const SFlowContext& m_context;
    CImageEntity& m_entity;
    const Signal m_answer;
    SFileFacts& m_file;
    const int m_iPatienceMs;
    QDeadlineTimer m_deadline;
    const CImportThread* m_pCurrent = nullptr;
    std::vector<WorkerPtr<CImportThread>> m_jobs;
};

} // namespace ZOR
