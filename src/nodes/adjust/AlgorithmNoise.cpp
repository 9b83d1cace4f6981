/*
 * Smooths an 8-bit picture with a bilateral filter whose colour sigma is the strength setting.
 * With no strength it delivers nothing and links the target to the source entity instead, so that
 * no pixels are copied.
 */
#include "nodes/adjust/AlgorithmNoise.h"

#include "engine/image/ImageEntity.h"

#include <opencv2/imgproc.hpp>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CAlgorithmNoise::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmNoise"_s,
        .displayName = u"Noise"_s,
        .objectType = 28,
        .instanceName = u"Algorithm_Noise"_s,
        .properties =
            {
                sourceRow(),
                targetRow(),
                row(&CAlgorithmNoise::m_levelValue, u"strenth_value"_s, u"Strenth Value"_s, u"noise strenth value"_s,
                    -1),
            },
    };
    return kDescription;
}

EChain CAlgorithmNoise::onMissingPicture()
{
    return failWithoutSource("Can not execute noise algorithm with none image source:%1");
}

EChain CAlgorithmNoise::process(const SJob& job)
{
    constexpr int kDiameter = 11;
    constexpr double kSpaceSigma = 5;

    // The filter is not tried on deeper pictures or on sources with several images; these end with
    // Stop.
    if (job.picture->depth != IPL_DEPTH_8U || job.source.getImageCount() > 1)
        return EChain::Stop;

    // The strength is used directly in 8-bit levels. At 30, a neighbour whose channels differ by
    // 30 in total keeps about 0.61 of the weight that its distance alone would give it.
    const int colorSigma = std::min(m_levelValue->get(), 100);
    // The link is set on each run that gets here, because a run with a strength must undo the
    // sharing that an earlier run without one may have left.
    job.target.setShareImageEntity(colorSigma <= 0 ? &job.source : nullptr);
    if (colorSigma <= 0)
        return EChain::Continue;

    warnIfTargetDiffers(job,
                        "Unmatching width or height when doing noise! this will result in Degradation Of Performance");
    log().logMessage({}, ELogMessageLevel::Information, kNoiseChannel);
    pixel::UniqueImage result = job.blank();
    // The bilateral filter cannot work in place, hence the separate result.
    cv::bilateralFilter(job.pixels(), pixel::viewOf(result.get()), kDiameter, colorSigma, kSpaceSigma,
                        cv::BORDER_REPLICATE);
    return deliver(job, std::move(result));
}

} // namespace ZOR
