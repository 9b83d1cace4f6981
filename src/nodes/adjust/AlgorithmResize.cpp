#include "nodes/adjust/AlgorithmResize.h"

#include "engine/image/ImageEntity.h"
#include "pixel/Fit.h"

#include <opencv2/imgproc.hpp>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

pixel::SharedImage resized(const pixel::SharedImage& picture, cv::Size size)
{
    if (pixel::sizeOf(picture.get()) == size)
        return picture;

    if (picture->dataOrder != IPL_DATA_ORDER_PLANE) {
        const pixel::SharedImage result = pixel::createImage(size, picture->depth, picture->nChannels);
        cv::resize(pixel::viewOf(picture.get()), pixel::viewOf(result.get()), size, 0, 0, cv::INTER_LINEAR);
        return result;
    }
    const pixel::SharedImage result = pixel::createPlanarImage(size, picture->depth, picture->nChannels);
    for (int plane = 0; plane < picture->nChannels; ++plane)
        cv::resize(pixel::planeOf(picture.get(), plane), pixel::planeOf(result.get(), plane), size, 0, 0,
                   cv::INTER_LINEAR);
    return result;
}

} // namespace

const SNodeDescription& CAlgorithmResize::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmResize"_s,
        .displayName = u"AGResize"_s,
        .objectType = 18,
        .icon = u"images/sendtoback.png"_s,
        .instanceName = u"AlgorithmResize"_s,
        .properties =
            {
                sourceRow(),
                targetRow(),
                row(&CAlgorithmResize::m_pbKeepAspectRatio, u"keep_ratio"_s, u"Keep Aspect Ratio"_s,
                    u"keep source aspect ratio"_s)
                    .onChange(EOnChange::Run),
            },
    };
    return kDescription;
}

EChain CAlgorithmResize::onMissingPicture()
{
    return failWithoutSource("Can not execute resize algorithm with none image source:%1");
}

EChain CAlgorithmResize::process(const SJob& job)
{
    const cv::Size box(job.target.getWidth(), job.target.getHeight());
    const cv::Size size = m_pbKeepAspectRatio->get() ? pixel::fitInside(job.size(), box) : box;

    const pixel::SharedImage held = job.target.picture();
    if (held && (box != size || held->depth != job.picture->depth || held->nChannels != job.picture->nChannels))
        warn("Unmatching w/h or depth or channels when resize! this will result in Degradation Of Performance");

    if (job.picture->dataOrder == IPL_DATA_ORDER_PLANE)
        return resizeRadiance(job, size);
    return deliver(job, resized(job.picture, size));
}

EChain CAlgorithmResize::resizeRadiance(const SJob& job, cv::Size size)
{
    SRadiance radiance = job.source.radiance();
    if (!radiance.ratios)
        return onMissingPicture();
    radiance.ratios = resized(radiance.ratios, size);
    if (radiance.record.lumPlane)
        radiance.record.lumPlane = resized(radiance.record.lumPlane, size);
    return job.target.storeRadiance(std::move(radiance)) ? EChain::Continue : failToStore(job);
}

} // namespace ZOR
