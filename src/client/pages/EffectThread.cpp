#include "client/pages/EffectThread.h"

#include "nodes/creative/ViewportNode.h"

namespace ZOR {
namespace {

constexpr const char* kVignetteNode = "AlgorithmGlobal_Vignet";

} // namespace

CEffectThread::CEffectThread(bool bSmall)
    : CPipelineThread({.config = "effect.cfg",
                       .ids = {kEffectPreview, kEffectEnable, kEffectApply, kEffectFullScreen, kEffectSave},
                       .stages = {"RotateImageEntity", "EffectImageEntity", "BlendImageEntity", "VignetImageEntity"}},
                      bSmall)
{
    CBaseObject& blend = engine().object(kBlendNode);
    CBaseObject& vignette = engine().object(kVignetteNode);
    CBaseObject& frame = engine().object(kFrameNode);
    define(kEffectChoice, &engine().object(kEffectNode), effectStep());
    define(kEffectBlend, &blend, valueStepOn(blend, kBlendKey, blend));
    define(kEffectVignette, &vignette, indexStepOn(vignette));
    define(kEffectFrame, &frame, indexStepOn(frame));
    define(kEffectRotate, &rotation(), {});
}

void CEffectThread::setApplyTransParam(const SViewport& view)
{
    const QRect place = placementOf(view, inputSize());
    for (const char* name : {kEffectNode, kVignetteNode, kFrameNode})
        engine().object<CViewportNode>(name).setROIScale(place.x(), place.y(), place.width(), place.height());
}

void CEffectThread::resetApplyTransParam()
{
    for (const char* name : {kEffectNode, kVignetteNode, kFrameNode})
        engine().object<CViewportNode>(name).resetROIScale();
}

} // namespace ZOR
