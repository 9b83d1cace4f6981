#pragma once

#include "client/jobs/JobThread.h"

namespace ZOR {

struct SSaveOptions
{
    /// Its suffix chooses the format.
    QString path;
    int colorSpace = 0;
    int quality = 0;
    bool sixteenBits = false;
    std::shared_ptr<const codec::SMetadata> metadata = {};
};

/// Writes a picture to a file. It holds the pictures themselves, so that the client may go on to the next one.
class CSaveThread final : public CJobThread
{
public:
    CSaveThread() : CJobThread("save.cfg") {}

    /// A Radiance file is written from `merged`, or, when that is empty, from a merge of `picture` alone.
    void init(E_TOOL_PAGE page, const SSaveOptions& options, const pixel::SharedImage& picture, const SRadiance& merged,
              int iCmdId);

private:
    bool forwards(int /*channel*/) const override { return true; }
    void work(SWorkerResult& result) override;
};

} // namespace ZOR
