#pragma once

#include "client/IPClient.h"
#include "client/PagePairs.h"
#include "client/SharedPictures.h"
#include "client/WorkerInbox.h"
#include "online/ReportInfo.h"

namespace ZOR {

/// What every flow works with. A flow carries one kind of request through its jobs to its answer, on the GUI thread.
/// It settles its own state before it emits, because a receiver may call the client again.
struct SFlowContext
{
    CIPClient& client;
    const SSharedPictures& pictures;
    CWorkerInbox& inbox;
    const CPagePairs& pairs;
    online::CReportInfo& usage;

    /// Gives the window a whole picture and its twin; null ones tell it of a failure.
    void emitPreviews(E_TOOL_PAGE page, int iCmdId, const QImage& full = {}, const QImage& small = {}) const
    {
        emit client.updatePreview(page, iCmdId, full);
        emit client.updateSmallPreview(iCmdId, small);
    }
};

} // namespace ZOR
