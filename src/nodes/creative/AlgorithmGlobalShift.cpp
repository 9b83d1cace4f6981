/*
 * Blurs a picture around a focus given in whole-picture pixels, while the source may be a scaled,
 * turned region of it. The setters store the focus and the mapping; a run maps the focus to source
 * pixels, builds or reuses a pyramid of the source and renders from that. Each render sets
 * m_bRebuild again, so reuse takes a setter call with `rebuild` false before the next run. Those
 * setters overwrite the flag, so markSourceChanged() and resetROIScale() must come after them to
 * force a rebuild.
 */
#include "nodes/creative/AlgorithmGlobalShift.h"

#include "effects/EntryPoints.h"
#include "pixel/FixedPoint.h"

namespace ZOR {

namespace {

constexpr double kLeastStrength = 0.0001;
constexpr double kMostStrength = 0.01;
constexpr int kLeastLongerSide = 50;

} // namespace

const SNodeDescription& CAlgorithmGlobalShift::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmGlobalShift",
        .displayName = "AGShift",
        .objectType = 30,
        .instanceName = "AlgorithmGlobal_Shift",
        .properties = {sourceRow(), targetRow()},
    };
    return kind;
}

void CAlgorithmGlobalShift::setROIScale(int x, int y, int width, int height, int outputWidth, int outputHeight,
                                        int fullWidth, int fullHeight, double scale, int rotation)
{
    if (x >= fullWidth || y >= fullHeight)
        return;
    // After a quarter turn the source's width shows the region's height. A region 1000 wide,
    // unturned, in a picture 4000 wide gives a gain of 4.
    const int seenWidth = rotation == 90 || rotation == 270 ? height : width;
    const float strengthGain = float(fullWidth) / float(std::max(seenWidth, 1));
    m_Mapping = {{x, y, width, height}, {outputWidth, outputHeight}, scale, rotation, strengthGain, fullHeight};
}

void CAlgorithmGlobalShift::resetROIScale(int width, int height)
{
    setROIScale(0, 0, width, height, width, height, width, height, 1.0, m_Mapping.rotation);
    m_bRebuild = true;
}

void CAlgorithmGlobalShift::setRoundShiftParam(int cx, int cy, int sharpRadius, int blurredRadius, float strength,
                                               bool rebuild)
{
    m_Focus = {false, {cx, cy}, {}, sharpRadius, blurredRadius, strength};
    m_bRebuild = rebuild;
}

void CAlgorithmGlobalShift::setLineShiftParam(int x1, int y1, int x2, int y2, int sharpDistance, int blurredDistance,
                                              float strength, bool rebuild)
{
    m_Focus = {true, {x1, y1}, {x2, y2}, sharpDistance, blurredDistance, strength};
    m_bRebuild = rebuild;
}

EChain CAlgorithmGlobalShift::compose(const SJob& job)
{
    const SFocus focus = mappedFocus();
    // The limits apply to the strength as it was set, not to the one raised by strengthGain, which
    // may exceed them in a small region.
    const bool isOn = m_Focus.strength >= kLeastStrength && m_Focus.strength <= kMostStrength;
    const bool isTiny = std::max(job.picture->width, job.picture->height) < kLeastLongerSide;
    // Two distinct points can map to the same source pixel, and then the line has no direction.
    const bool isNoBand = focus.isLine && (m_Focus.sharp == 0 || m_Focus.blurred == 0 || focus.first == focus.second);
    if (!isOn)
        effects::doShiftEnd(m_pPyramid);
    if (!isOn || isTiny || isNoBand) {
        m_bRebuild = true;
        return deliver(job, job.picture);
    }
    announceRender();
    return deliver(job, blurred(job.picture, focus));
}

CAlgorithmGlobalShift::SFocus CAlgorithmGlobalShift::mappedFocus() const
{
    SFocus focus = m_Focus;
    focus.first = mapped(focus.first);
    focus.second = mapped(focus.second);
    focus.sharp = pixel::truncated(focus.sharp * m_Mapping.scale);
    focus.blurred = pixel::truncated(focus.blurred * m_Mapping.scale);
    focus.strength *= m_Mapping.strengthGain;
    return focus;
}

// Scales each distance along its own axis before the turn swaps the axes, so the output size is
// that of the unturned region. At 90 the region's top right corner becomes the source's origin, at
// 270 its bottom left.
cv::Point CAlgorithmGlobalShift::mapped(cv::Point point) const
{
    const cv::Rect& region = m_Mapping.region;
    const auto scaled = [this](int distance, int output, int length) {
        // The added 0.5 keeps the divisor above zero for an empty region. With a length of 1000
        // and an output of 500, a distance of 400 gives about 199.9 before truncation.
        return pixel::truncated(float(distance) * (m_bSmall ? 1.0f : float(output / (length + 0.5))));
    };
    const auto across = [&](int distance) { return scaled(distance, m_Mapping.output.width, region.width); };
    const auto down = [&](int distance) { return scaled(distance, m_Mapping.output.height, region.height); };
    const auto [dx, dy] = point - region.tl();
    switch (m_Mapping.rotation) {
    case 90:
        return {down(dy), across(region.width - dx)};
    case 180:
        return {across(region.width - dx), down(region.height - dy)};
    case 270:
        return {down(region.height - dy), across(dx)};
    default:
        return {across(dx), down(dy)};
    }
}

float CAlgorithmGlobalShift::heightForView() const
{
    // The renderer multiplies it by the strength, which has been raised.
    const float height = float(m_Mapping.fullHeight) / m_Mapping.strengthGain;
    // A picture this low is blurred by less than two pixels, and a reduced view of it by less again.
    const bool isLow = float(m_Mapping.fullHeight) * m_Focus.strength <= 1;
    return isLow ? height * float(std::min(m_Mapping.scale, 1.0)) : height;
}

pixel::SharedImage CAlgorithmGlobalShift::blurred(const pixel::SharedImage& picture, const SFocus& focus)
{
    // The pointer is weak, so a kept pyramid does not keep its picture alive; once that picture is
    // gone, lock() gives null and the pyramid is replaced. The test below relies on doShiftEnd
    // leaving m_pPyramid empty.
    if (m_bRebuild || m_pPyramidOf.lock() != picture)
        effects::doShiftEnd(m_pPyramid);
    if (!m_pPyramid) {
        m_pPyramid = effects::doShiftStart(pixel::viewOf(picture.get()));
        m_pPyramidOf = picture;
    }
    // Set on every run, because the mapping and the strength can change while the pyramid is
    // reused.
    m_pPyramid->height = m_Mapping.fullHeight > 0 ? heightForView() : float(picture->height);
    // The source view goes unused, as the pyramid was already built from that picture.
    pixel::SharedImage result = rendered(picture, [&](const cv::Mat&, cv::Mat& target) {
        if (focus.isLine)
            effects::AppplyShiftLine(*m_pPyramid, target, focus.first.x, focus.first.y, focus.second.x, focus.second.y,
                                     focus.strength, focus.sharp, focus.blurred, nullptr);
        else
            effects::AppplyShiftRound(*m_pPyramid, target, focus.first.x, focus.first.y, focus.sharp, focus.blurred,
                                      focus.strength, nullptr);
    });
    if (focus.isLine)
        effects::doShiftEnd(m_pPyramid);
    m_bRebuild = true;
    return result;
}

} // namespace ZOR
