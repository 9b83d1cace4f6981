/*
 * Runs the chain of ie.cfg on one picture: init() puts the source and the strength into the job's
 * own engine, and work() renders from the enhancement node into the result.
 */
#pragma once

#include "client/jobs/JobThread.h"

namespace ZOR {

/// Enhances a picture automatically, at a strength from 0 to 100.
class CIEThread final : public CJobThread
{
public:
    CIEThread() : CJobThread("ie.cfg") {}

    void init(E_TOOL_PAGE page, const pixel::SharedImage& source, int iLevel, int iCmdId)
    {
        setCurrentRequest(page, iCmdId);
        engine().entity(kSourceName).storeImage(source);
        setQuietly(engine().object(kEnhanceNode), "strenth_value", iLevel);
    }

private:
    static constexpr const char* kEnhanceNode = "Algorithm_ImageEnhance";

    void work(SWorkerResult& result) override { renderOutput(kEnhanceNode, result); }
};

} // namespace ZOR
