/*
 * Renders the source through the colour map that the earlier nodes have filled, and delivers an
 * 8-bit picture. The optional transform is state of the thread, not of a node: it must be set on
 * the thread that later runs the node, and it stays in force until the next call.
 */
#include "nodes/adjust/AlgorithmGlobalEnd.h"

#include "engine/scene/ObjectManager.h"
#include "pixel/ColorMap.h"
#include "pixel/Transform.h"

#include <optional>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

/// One for each thread: a view and a small twin, or the views of two pages, can be rendering at the same time.
thread_local std::optional<pixel::PTransform> g_trans;

} // namespace

const SNodeDescription& CAlgorithmGlobalEnd::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmGlobalEnd"_s,
        .displayName = u"AGEnd"_s,
        .objectType = 40,
        .icon = u"images/uparrow.svg"_s,
        .instanceName = u"AlgorithmGlobalEnd"_s,
        .properties = {sourceRow(), targetRow()},
    };
    return kDescription;
}

// The old transform is dropped first, so an empty range leaves none. For a region at (100, 50) of
// a picture of 800 by 600, the transform starts as 100, 50, 800, 600 and is then shifted by -100
// and -50.
void CAlgorithmGlobalEnd::createTransformParam(int x0, int y0, int x1, int y1)
{
    g_trans.reset();
    if (x0 < x1 && y0 < y1) {
        g_trans = pixel::PTransform{.x0 = x0, .y0 = y0, .x1 = x1, .y1 = y1};
        pixel::ptTransformShift(&*g_trans, -static_cast<float>(x0), -static_cast<float>(y0));
    }
}

EChain CAlgorithmGlobalEnd::process(const SJob& job)
{
    warnIfTargetDiffers(
        job, "Unmatching width or height when apply global algorithms! this will result in Degradation Of Performance");

    const pixel::ColorMap& map = m_pObjectMgr->colorMap();
    // An untouched map would change nothing, so the source is shared without a render. Other
    // formats still need the render to become 8-bit colour.
    if (job.isBgr8() && map == pixel::ColorMap())
        return deliver(job, job.picture);

    // The format is fixed here and not taken from the source, which may be deeper.
    pixel::UniqueImage result = pixel::createImage(job.size(), IPL_DEPTH_8U, 3);
    // When the map cannot be applied, nothing is delivered and the chain goes on.
    if (!pixel::ptApplyMap(job.picture.get(), nullptr, result.get(), &map, g_trans ? &*g_trans : nullptr))
        return EChain::Continue;
    return deliver(job, std::move(result));
}

} // namespace ZOR
