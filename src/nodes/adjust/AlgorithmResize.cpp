/*
 * Scales the source to the box given by the target's width and height. Ordinary pictures take one
 * resize and are delivered; planar ones branch off to the radiance path, which scales the ratios
 * and the luminance plane together and stores them as one record. A picture that already has the
 * wanted size is shared, not copied.
 */
#include "nodes/adjust/AlgorithmResize.h"

#include "engine/image/ImageEntity.h"
#include "pixel/Fit.h"

#include <opencv2/imgproc.hpp>

using namespace Qt::StringLiterals;

namespace ZOR {
namespace {

pixel::SharedImage resized(const pixel::SharedImage& picture, cv::Size size, int interpolation = pixel::kInterPhoto)
{
    // The caller may get the very picture it passed in, so the result must not be written to.
    if (pixel::sizeOf(picture.get()) == size)
        return picture;

    return pixel::resizedImage(picture.get(), size, interpolation);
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
    // When the ratio is kept, one side may fall short of the box: 4000 by 3000 in a box of 800 by
    // 800 becomes 800 by 600.
    const cv::Size size = m_pbKeepAspectRatio->get() ? pixel::fitInside(job.size(), box) : box;

    const pixel::SharedImage held = job.target.picture();
    if (held && (box != size || held->depth != job.picture->depth || held->nChannels != job.picture->nChannels))
        warn("Unmatching w/h or depth or channels when resize! this will result in Degradation Of Performance");

    if (pixel::isPlanar(job.picture.get()))
        return resizeRadiance(job, size);
    // Histograms and automatic levels are taken from the result, and means would lack the extremes.
    return deliver(job, resized(job.picture, size, cv::INTER_LINEAR));
}

// Works on a local record whose planes are replaced by new pictures, so the source keeps its own.
// Both planes use the default interpolation of the helper, not the linear one that ordinary
// pictures get.
EChain CAlgorithmResize::resizeRadiance(const SJob& job, cv::Size size)
{
    SRadiance radiance = job.source.radiance();
    // A record without ratios has nothing to scale and is treated like a missing picture.
    if (!radiance.ratios)
        return onMissingPicture();
    radiance.ratios = resized(radiance.ratios, size);
    // The luminance plane is optional, but if present it must keep the size of the ratios.
    if (radiance.record.lumPlane)
        radiance.record.lumPlane = resized(radiance.record.lumPlane, size);
    return job.target.storeRadiance(std::move(radiance)) ? EChain::Continue : failToStore(job);
}

} // namespace ZOR
