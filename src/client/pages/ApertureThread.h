/*
 * Turns focus commands and viewports into settings of one shift node, which the thread refers to
 * within its own engine.
 */
#pragma once

#include "client/pages/PipelineThread.h"

namespace ZOR {

class CAlgorithmGlobalShift;

/// The tilt-shift page.
class CApertureThread final : public CPipelineThread
{
public:
    explicit CApertureThread(bool bSmall);

private:
    void setApplyTransParam(const SViewport& view) override;
    void resetApplyTransParam(QSize whole) override;
    StepOutcome focusStep(const SOperateParam& param);

    CAlgorithmGlobalShift& m_shift;
};

} // namespace ZOR
