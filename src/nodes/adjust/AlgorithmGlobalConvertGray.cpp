/*
 * Replaces the colours of a three-channel picture by their grey value and delivers a new picture,
 * so the source stays as it was. Planar pictures and those with another number of channels skip
 * the conversion and are delivered as they are.
 */
#include "nodes/adjust/AlgorithmGlobalConvertGray.h"

#include <opencv2/imgproc.hpp>

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CAlgorithmGlobalConvertGray::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmGlobalConvertGray"_s,
        .displayName = u"AGConvertGray"_s,
        .objectType = 17,
        .instanceName = u"AlgorithmGlobal_ConvertGray"_s,
        .properties = {sourceRow(), targetRow()},
    };
    return kDescription;
}

EChain CAlgorithmGlobalConvertGray::process(const SJob& job)
{
    warnIfTargetDiffers(
        job, "Unmatching width or height when converting to gray! this will result in Degradation Of Performance");
    if (job.picture->nChannels != 3 || pixel::isPlanar(job.picture.get()))
        return deliver(job, job.picture);

    // This node's grey gives the weight 0.299 to the first channel, which is blue, and 0.114 to red.
    cv::Mat grey;
    // With these weights a pure blue of 255 in an 8-bit picture becomes 76.
    cv::cvtColor(job.pixels(), grey, cv::COLOR_RGB2GRAY);
    pixel::UniqueImage result = job.blank();
    // The grey is repeated in three channels and written through a view straight into the result,
    // whose size and depth must therefore match.
    cv::cvtColor(grey, pixel::viewOf(result.get()), cv::COLOR_GRAY2BGR);
    return deliver(job, std::move(result));
}

} // namespace ZOR
