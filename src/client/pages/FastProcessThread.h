#pragma once

#include "client/pages/AdjustThread.h"

namespace ZOR {

/// The quick-adjust page: a crop, the adjustments, and one effect with its frame. The cropped picture is kept at
/// full resolution, and previews name their region in its pixels.
class CFastProcessThread final : public CAdjustThread
{
public:
    /// A crop or resize command holds at least {x, y, width, height, view width, view height}.
    static constexpr int kRegionValues = 6;

    explicit CFastProcessThread(bool bSmall);

    void init(CImageEntity& source) override;

    /// The pixels that a crop command asks for; null when it removes the crop.
    static QRect cropOf(const QVector<double>& values);

private:
    void setApplyTransParam(const SViewport& view) override;
    void resetApplyTransParam(QSize whole) override;
    StepOutcome cropStep(const SOperateParam& param);
    StepOutcome resizeStep(const SOperateParam& param);
    /// Crops the source as it is now, and renders the view.
    SOutcome cut();

    QRect m_crop;
};

} // namespace ZOR
