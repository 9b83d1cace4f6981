#pragma once

#include "client/pages/AdjustThread.h"

namespace ZOR {

/// The develop and HDR pages. It adjusts the tone-mapped picture; the tone mapping itself is a job.
class CHDRThread final : public CAdjustThread
{
public:
    explicit CHDRThread(bool bSmall)
        : CAdjustThread({.config = "hdr.cfg",
                         .ids = {kHdrPreview, kHdrEnable, kHdrApply, kHdrFullScreen, kHdrSave},
                         .stages = {"RotateImageEntity"}},
                        EFamily::Hdr, bSmall)
    {
        define(kHdrRegion, nullptr, [this](const SOperateParam&) { return renderView(); });
    }
};

} // namespace ZOR
