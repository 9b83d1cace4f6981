#pragma once

#include "client/pages/PipelineThread.h"

namespace ZOR {

class CAlgorithmSmoothAndSharp;

/// What the quick-adjust, fine-adjustment and HDR pages share: the adjustments inside the colour-map bracket,
/// sharpening and the automatic white balance.
class CAdjustThread : public CPipelineThread
{
public:
    /// Also estimates the white balance, once.
    void init(CImageEntity& source) override;
    void setSmoothScale(const CImageEntity& full, QSize opened) override;

protected:
    /// The three pages number the same adjustments differently.
    enum class EFamily { Quick, Fine, Hdr };

    CAdjustThread(SPipelineLayout layout, EFamily family, bool bSmall);

    void setApplyTransParam(const SViewport& view) override;
    void resetApplyTransParam(QSize whole) override;

private:
    /// Pixels of a whole picture to one of its export. Only the HDR pages show a copy of another size.
    double reductionOf(QSize whole) const;
    StepOutcome curveStep(const SOperateParam& param);
    StepOutcome pairStep(const SOperateParam& param);
    StepOutcome whiteBalanceStep(const SOperateParam& param);

    const EFamily m_family;
    CBaseObject& m_begin;
    CAlgorithmSmoothAndSharp& m_sharpen;
    /// Null in the full-size thread and on the HDR pages. A resize changes its size while the thread lives.
    const CImageEntity* m_pFull = nullptr;
};

} // namespace ZOR
