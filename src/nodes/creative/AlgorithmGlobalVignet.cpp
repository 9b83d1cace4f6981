/*
 * Darkens the thumbnail and the picture by the same amount, read once per run. The thumbnail shows
 * the whole, so it is rendered without a position, while the picture gets the stored region if
 * there is one.
 */
#include "nodes/creative/AlgorithmGlobalVignet.h"

#include "effects/looks/Vignettes.h"
#include "engine/image/ImageEntity.h"

namespace ZOR {

const SNodeDescription& CAlgorithmGlobalVignet::description()
{
    static const SNodeDescription kind{
        .typeName = "AlgorithmGlobalVignet",
        .displayName = "AGVignet",
        .objectType = 30,
        .instanceName = "AlgorithmGlobal_Vignet",
        .properties = {sourceRow(), targetRow(), indexRow()},
    };
    return kind;
}

EChain CAlgorithmGlobalVignet::compose(const SJob& job)
{
    const pixel::SharedImage thumbnail = sourceThumbnail(job);
    warnIfTargetDiffers(job, "Unmatching width or height when apply global algorithms! this will result in "
                             "Degradation Of Performance");
    const auto darkened = [amount = m_piIndex->get()](const pixel::SharedImage& picture,
                                                      const effects::_Position* pos) {
        const auto darken = [&](const cv::Mat& source, cv::Mat& target) {
            effects::darkenCorners(source, target, amount, pos);
        };
        // Amount 0 hands on the shared picture itself, without a copy. Otherwise the result is a
        // new picture, so the source thumbnail that `view` refers to stays undarkened for the
        // second render.
        return amount == 0 ? picture : rendered(picture, darken);
    };
    const std::optional view = viewport(thumbnail);
    job.target.setSmallImage(darkened(thumbnail, nullptr));
    return deliver(job, darkened(job.picture, view ? &*view : nullptr));
}

} // namespace ZOR
