#pragma once

#include "client/pages/PipelineThread.h"

namespace ZOR {

/// The effects page: an effect, how strongly it shows, a vignette and a frame.
class CEffectThread final : public CPipelineThread
{
public:
    explicit CEffectThread(bool bSmall);

private:
    void setApplyTransParam(const SViewport& view) override;
    void resetApplyTransParam(QSize whole) override;
};

} // namespace ZOR
