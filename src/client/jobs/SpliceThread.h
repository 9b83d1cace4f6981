#pragma once

#include "client/jobs/JobThread.h"
#include "nodes/creative/SpliceParam.h"

namespace ZOR {

/// Composes a collage. A layout without a cell gives no picture, and is no failure.
class CSpliceThread final : public CJobThread
{
public:
    CSpliceThread() : CJobThread("splice.cfg") {}

    void init(const QList<spliceParam>& layout, int iCmdId);

private:
    void work(SWorkerResult& result) override;

    bool m_bHasCells = false;
};

} // namespace ZOR
