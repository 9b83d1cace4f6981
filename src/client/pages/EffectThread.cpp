/*
 * Registers the effect, blend, vignette and frame commands, each rendering from the node it
 * changes, so that earlier stages can be reused.
 */
#include "client/pages/EffectThread.h"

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
    // Blending starts at its own node, so a new strength does not compute the effect again.
    define(kEffectBlend, &blend, valueStepOn(blend, kBlendKey, blend));
    define(kEffectVignette, &vignette, indexStepOn(vignette));
    define(kEffectFrame, &frame, indexStepOn(frame));
    define(kEffectRotate, &rotation(), {});
}

void CEffectThread::setApplyTransParam(const SViewport& view)
{
    // All three get the same rectangle, which keeps vignette and frame aligned with the effect.
    placeNodes({kEffectNode, kVignetteNode, kFrameNode}, placementOf(view, inputSize()));
}

void CEffectThread::resetApplyTransParam(QSize)
{
    // The null rectangle makes placeNodes reset them.
    placeNodes({kEffectNode, kVignetteNode, kFrameNode}, {});
}

} // namespace ZOR
