/*
 * Prepares the scene's colour map for the adjustments that follow and makes sure that the target
 * holds a picture of the source's size. It has to run before those nodes, since they write into
 * the map that is prepared here.
 */
#include "nodes/adjust/AlgorithmGlobalBegin.h"

#include "engine/image/ImageEntity.h"
#include "engine/scene/ObjectManager.h"

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CAlgorithmGlobalBegin::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmGlobalBegin"_s,
        .displayName = u"AGBegin"_s,
        .objectType = 39,
        .icon = u"images/downarrow.svg"_s,
        .instanceName = u"AlgorithmGlobalBegin"_s,
        .properties = {sourceRow(), targetRow()},
    };
    return kDescription;
}

EChain CAlgorithmGlobalBegin::process(const SJob& job)
{
    // A picture one pixel wide or high counts as missing, and the map is then not prepared.
    if (job.picture->width == 1 || job.picture->height == 1)
        return onMissingPicture();

    warnIfTargetDiffers(
        job,
        "Unmatching width or height when beginning global algorithms! this will result in Degradation Of Performance");
    m_pObjectMgr->prepareAlgColorMap();

    // Until the render, the source itself is the cheapest picture of the right size.
    const pixel::SharedImage held = job.target.picture();
    // Only the size is compared, so a held picture of another depth is kept too.
    return held && pixel::sizeOf(held.get()) == job.size() ? EChain::Continue : deliver(job, job.picture);
}

} // namespace ZOR
