/*
 * Blurs a picture around a circular or straight focus area. A focus command stores its shape and
 * strength in the shift node and renders from there; each change of view gives the node the
 * visible region, or the full size when the whole picture is rendered.
 */
#include "client/pages/ApertureThread.h"

#include "nodes/creative/AlgorithmGlobalShift.h"

namespace ZOR {
namespace {

// Counts the shape code and the strength, followed by four numbers for a circle or six for a line.
constexpr int kCircleValues = 6;
constexpr int kLineValues = 8;
constexpr float kStrengthUnit = 10000;

} // namespace

CApertureThread::CApertureThread(bool bSmall)
    : CPipelineThread({.config = "shift.cfg",
                       .ids = {kAperturePreview, kApertureEnable, kApertureApply, kApertureFullScreen, kApertureSave},
                       .stages = {"RotateImageEntity"}},
                      bSmall),
      m_shift(engine().object<CAlgorithmGlobalShift>("AlgorithmGlobal_Shift"))
{
    m_shift.setSmall(bSmall);
    define(kApertureFocus, &m_shift, std::bind_front(&CApertureThread::focusStep, this));
    define(kApertureRotate, &rotation(), {});
}

void CApertureThread::setApplyTransParam(const SViewport& view)
{
    const QSize whole = inputSize();
    const QRectF region = view.regionIn(whole);
    m_shift.setROIScale(static_cast<int>(region.x()), static_cast<int>(region.y()), static_cast<int>(region.width()),
                        static_cast<int>(region.height()), view.size.width(), view.size.height(), whole.width(),
                        whole.height(), static_cast<float>(view.scaleIn(whole)), view.angle);
    // A new region means other pixels, so the blur pyramid of the last render no longer fits.
    m_shift.markSourceChanged();
    m_shift.enableWork(true);
}

void CApertureThread::resetApplyTransParam(QSize)
{
    const QSize whole = inputSize();
    m_shift.resetROIScale(whole.width(), whole.height());
    m_shift.enableWork(true);
}

CApertureThread::StepOutcome CApertureThread::focusStep(const SOperateParam& param)
{
    const QVector<int>& focus = param.vecInt;
    // On an empty list value(0) yields 0 instead of failing, and the size check below then rejects
    // the command.
    const bool isCircle = focus.value(0) == kFocusCircle;
    if (focus.size() < (isCircle ? kCircleValues : kLineValues))
        return malformed();

    // The source is unchanged, so the node may reuse the blur pyramid of its last render.
    const float blur = static_cast<float>(focus[1]) / kStrengthUnit;
    if (isCircle)
        m_shift.setRoundShiftParam(focus[2], focus[3], focus[4], focus[5], blur, false);
    else
        m_shift.setLineShiftParam(focus[2], focus[3], focus[4], focus[5], focus[6], focus[7], blur, false);

    // Read before the node is switched on. The first focus command on a disabled node therefore
    // stores its values and answers with success but no new render; later ones render.
    const bool wasEnabled = m_shift.canWork();
    m_shift.enableWork(true);
    return wasEnabled ? renderFrom(m_shift) : SOutcome{};
}

} // namespace ZOR
