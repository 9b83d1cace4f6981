#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/ImportThread.h"
#include "client/jobs/TMOThread.h"

namespace ZOR {

/// The tone-mapping block and the jobs that map with it, one at a time. Of the changes that arrive during a job,
/// only the latest is mapped afterwards.
class CToneFlow
{
public:
    using Handler = CWorkerInbox::Handler;

    explicit CToneFlow(const SFlowContext& context) : m_context(context) {}

    /// Merges and maps what the import has read.
    void _doLoadTompping(const SImportRequest& import, Handler onMapped);

    /// Changes one value of the block; a parameter also selects its method.
    void setValue(E_TOOL_PAGE page, int index, int value, int iCmdId);
    void _doTOM(E_TOOL_PAGE page, const ToneValues& values, int iCmdId);

    int method() const { return m_job.values[kHdrToneMethod]; }
    /// The picture is a RAW file under no operator. Sets and float pictures always have one.
    bool isUnmapped() const;
    /// False when the working picture already is the one to apply or save.
    bool needsFullSizeMapping() const;
    /// Maps the merged picture at full size and leaves the working picture alone. No job may be running.
    void mapFullSize(E_TOOL_PAGE page, int iCmdId, Handler onMapped);
    QSize mappedSize() const;

    /// The working picture is now the finished one, and the values are the defaults. The next change maps afresh.
    void noteApplied();
    bool isApplied() const { return m_bApplied; }

    bool isBusy() const { return m_pThread != nullptr; }
    bool isLoading() const { return m_bLoading; }

    /// For when the page is left: nothing that was asked of it changes the working picture any more.
    void dropChanges();
    /// Returns to the default values. A merge cannot be stopped, so the job runs on, and its result is discarded.
    void reset();
    /// Waits for that job.
    void discardJob() { m_pThread.reset(); }

private:
    struct SChange
    {
        E_TOOL_PAGE page;
        int cmdId;
        /// Shows the unedited picture and maps nothing.
        bool restores;
    };

    bool acceptsChanges() const;
    void request(const SChange& change);
    void startJob(E_TOOL_PAGE page, int iCmdId, bool fullSize, bool remote, Handler onMapped);
    void onFinished(const SWorkerResult& result);
    void showMapped(const SWorkerResult& result);

    const SFlowContext& m_context;
    /// The block and the import's options, as the next job will get them.
    SToneJob m_job;
    WorkerPtr<CTMOThread> m_pThread;
    Handler m_onMapped;
    bool m_bLoading = false;
    bool m_bApplied = false;
    std::optional<SChange> m_waiting;
};

} // namespace ZOR
