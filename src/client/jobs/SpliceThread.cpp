/*
 * Runs the collage node over the layout that init stores and returns the output as an image for
 * display; a layout of fewer than two entries makes work return early, leaving the result as it
 * came.
 */
#include "client/jobs/SpliceThread.h"

#include "nodes/creative/AlgorithmGlobalSplice.h"

namespace ZOR {
namespace {

constexpr const char* kSpliceNode = "AlgorithmGlobal_Splice";

} // namespace

void CSpliceThread::init(const QList<spliceParam>& layout, int iCmdId)
{
    setCurrentRequest(kPageCollage, iCmdId);
    m_bHasCells = layout.size() > 1;
    engine().object<CAlgorithmGlobalSplice>(kSpliceNode).setParamList(layout);
}

void CSpliceThread::work(SWorkerResult& result)
{
    if (!m_bHasCells)
        return;
    renderOutput(kSpliceNode, result);
    result.shown = engine().entity(kOutputName).getQImage(0);
}

} // namespace ZOR
