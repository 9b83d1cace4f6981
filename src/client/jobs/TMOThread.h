#pragma once

#include "client/jobs/JobThread.h"

#include <atomic>

namespace ZOR {

struct SToneJob
{
    E_TOOL_PAGE page = kPageHdr;
    ToneValues values = kDefaultToneValues;
    /// The imported file or set.
    QString path = {};
    bool align = false;
    bool antiGhost = false;
    /// Maps at full size even what this job has just merged, which it would otherwise reduce for the screen.
    bool fullSize = false;
    int cmdId = kCmdNone;
};

/// Merges the source into the merged entity, unless that holds a picture already, and tone-maps it.
class CTMOThread final : public CJobThread
{
public:
    /// With bRemote the render server does the work, provided that it can be reached and trusted.
    explicit CTMOThread(bool bRemote);

    void init(const SToneJob& job, CImageEntity& source, CImageEntity& merged);

    /// Ends the wait for the render server.
    void requestStop() override { m_bStop = true; }

private:
    void work(SWorkerResult& result) override;
    /// False when nothing was sent, so that the work is still to be done.
    bool workRemotely(SWorkerResult& result);
    /// Frees the source, as a merge does. False for a source that is not merged, and so stays.
    bool dropExposures();

    const bool m_bRemote;
    std::atomic<bool> m_bStop = false;
    SToneJob m_job;
};

} // namespace ZOR
