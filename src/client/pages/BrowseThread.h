#pragma once

#include "client/pages/PipelineThread.h"

namespace ZOR {

/// The browse page, where the picture is only viewed.
class CBrowseThread final : public CPipelineThread
{
public:
    explicit CBrowseThread(bool bSmall)
        : CPipelineThread({"browse.cfg", {kBrowsePreview, -1, kBrowseApply, kBrowseFullScreen, kBrowseSave}}, bSmall)
    {}
};

} // namespace ZOR
