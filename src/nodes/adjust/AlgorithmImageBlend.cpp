/*
 * Mixes the picture of a second, named entity with the source and delivers the result to the
 * target. The percentage is looked at first, then the overlay, then the format of the source, so a
 * missing overlay is an error only when there is something to mix. The paths without a mix reduce
 * a 16-bit source to 8 bits through an identity map.
 */
#include "nodes/adjust/AlgorithmImageBlend.h"

#include "engine/image/ImageEntity.h"
#include "pixel/ColorMap.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

/// Any but a 16-bit colour picture is returned as it is.
pixel::SharedImage inEightBits(const pixel::SharedImage& picture)
{
    if (picture->depth != IPL_DEPTH_16U)
        return picture;
    // A map without settings leaves the look alone, and the render serves just to change the
    // depth. If it fails, the caller gets the 16-bit picture back.
    const pixel::ColorMap identity;
    const pixel::SharedImage reduced = pixel::createImage(pixel::sizeOf(picture.get()), IPL_DEPTH_8U, 3);
    return pixel::ptApplyMap(picture.get(), nullptr, reduced.get(), &identity) ? reduced : picture;
}

} // namespace

const SNodeDescription& CAlgorithmImageBlend::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmImageBlend"_s,
        .displayName = u"AGBlend"_s,
        .objectType = 32,
        .instanceName = u"AlgorithmImage_Blend"_s,
        .properties =
            {
                sourceRow(),
                row(&CAlgorithmImageBlend::m_psEnhanceResultEntityName, u"blend_name"_s, u"Blend Name"_s,
                    u"Blend image entity name"_s)
                    .entity(EEntityRole::Offered),
                targetRow(),
                row(&CAlgorithmImageBlend::m_piValue, u"blend_value"_s, u"Blend"_s, u"blend value"_s, -1),
            },
    };
    return kDescription;
}

EChain CAlgorithmImageBlend::onMissingPicture()
{
    return failWithoutSource("Can not execute blend  algorithm with none image source:%1");
}

EChain CAlgorithmImageBlend::process(const SJob& job)
{
    // The thumbnail is passed on before any decision, so the target receives it even if the
    // overlay turns out to be missing.
    if (pixel::SharedImage thumbnail = job.source.getSmallImage())
        job.target.setSmallImage(std::move(thumbnail));

    // Values above 100 count as 100. Zero and negative values mean no blend, and the overlay is
    // then not even looked up.
    const int percent = std::min(m_piValue->get(), 100);
    if (percent <= 0)
        return deliver(job, inEightBits(job.picture));

    const QString overlayName = m_psEnhanceResultEntityName->get();
    const CImageEntity* overlayEntity = findEntity(overlayName);
    const pixel::SharedImage overlay = overlayEntity ? overlayEntity->picture() : nullptr;
    if (!overlay)
        return fail(u"Can not execute blend  algorithm with none enhanceimage source:%1"_s.arg(overlayName));
    if (!job.isBgr8())
        return deliver(job, inEightBits(job.picture));

    const pixel::SharedImage held = job.target.picture();
    if (held && pixel::sizeOf(held.get()) == job.size() && held->depth != IPL_DEPTH_8U)
        warn("Unmatching width or height when blend image! this will result in Degradation Of Performance");

    // The map is local, so the blend leaves the settings in the scene's map alone.
    pixel::ColorMap map;
    pixel::ptBlend(&map, percent);
    const pixel::SharedImage mix = job.blank();
    // The overlay goes in as the first picture and the source as the second; swapping them would
    // exchange their roles in the mix.
    const bool mixed = pixel::ptApplyMap(overlay.get(), job.picture.get(), mix.get(), &map);
    // If the two cannot be combined, the unfinished mix is dropped and the source, which is 8-bit
    // at this point, takes its place.
    return deliver(job, mixed ? mix : job.picture);
}

} // namespace ZOR
