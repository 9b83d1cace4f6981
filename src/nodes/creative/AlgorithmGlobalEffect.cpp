/*
 * Renders a numbered effect on the picture and, for some ids, on the thumbnail as well. The source
 * thumbnail is obtained first, since it also stands for the whole picture when only a region of it
 * is being rendered.
 */
#include "nodes/creative/AlgorithmGlobalEffect.h"

#include "engine/image/ImageEntity.h"

namespace ZOR {

const SNodeDescription& CAlgorithmGlobalEffect::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmGlobalEffect",
        .displayName = "AGEffect",
        .objectType = 30,
        .instanceName = "AlgorithmGlobal_Effect",
        .properties = {sourceRow(), targetRow(),
                       row(&CAlgorithmGlobalEffect::m_piEffecttype, "effect_type", "Effect", "effect type", 0),
                       indexRow()},
    };
    return kind;
}

EChain CAlgorithmGlobalEffect::compose(const SJob& job)
{
    const pixel::SharedImage thumbnail = sourceThumbnail(job);
    const int id = m_piIndex->get();
    job.target.setShareImageEntity(id == 0 ? &job.source : nullptr);
    if (id == 0)
        return EChain::Continue;

    const std::optional view = viewport(thumbnail);
    // The position is passed on only if the picture fits inside the whole from its offset. With x
    // = 300, a width of 800 and w = 1000, 1100 exceeds 1000 and the effect treats the picture as a
    // whole.
    const bool holdsPicture =
        view && view->x + job.picture->width <= view->w && view->y + job.picture->height <= view->h;
    const auto effectAt = [&](const effects::_Position* pos) {
        return [=, this](const cv::Mat& source, cv::Mat& target) { m_Renderer.render(source, target, id, pos); };
    };
    announceRender();
    if (id > 0 && id <= effects::CEffectRenderer::kLastNumberedEffect)
        job.target.setSmallImage(rendered(thumbnail, effectAt(nullptr)));
    else
        keepTargetThumbnail(job, thumbnail);
    return deliver(job, rendered(job.picture, effectAt(holdsPicture ? &*view : nullptr)));
}

} // namespace ZOR
