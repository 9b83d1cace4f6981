/*
 * Sets up the adjustment thread for one page by passing its layout to the base class.
 */
#pragma once

#include "client/pages/AdjustThread.h"

namespace ZOR {

/// The fine-adjustment page.
class CPostProcessThread final : public CAdjustThread
{
public:
    // The ids fill SFamilyIds by position, so their order counts; `input` keeps its default.
    explicit CPostProcessThread(bool bSmall)
        : CAdjustThread({.config = "postprocess.cfg",
                         .ids = {kPostPreview, kPostEnable, kPostApply, kPostFullScreen, kPostSave},
                         .regionMaker = "MainROIMaker",
                         .working = "WorkingImageEntity",
                         .stages = {"RotateResultImageEntity"}},
                        EFamily::Fine, bSmall)
    {}
};

} // namespace ZOR
