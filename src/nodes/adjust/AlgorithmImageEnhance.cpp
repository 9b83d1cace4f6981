/*
 * Runs the enhancement engine on an 8-bit picture and delivers the result in a new buffer. A
 * strength of zero or less bypasses the engine and shares the source. The engine works on raw
 * bytes, so most of the care here goes into describing the row layout and translating its outcome
 * codes.
 */
#include "nodes/adjust/AlgorithmImageEnhance.h"

#include "engine/image/ImageEntity.h"
#include "pixel/Enhance.h"

#include <algorithm>
#include <new>

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CAlgorithmImageEnhance::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmImageEnhance"_s,
        .displayName = u"ImageEnhance"_s,
        .objectType = 27,
        .instanceName = u"Algorithm_ImageEnhance"_s,
        .properties =
            {
                sourceRow(),
                targetRow(),
                row(&CAlgorithmImageEnhance::m_levelValue, u"strenth_value"_s, u"Strenth Value"_s,
                    u"Image Enhance strenth value"_s),
            },
    };
    return kDescription;
}

EChain CAlgorithmImageEnhance::onMissingPicture()
{
    return failWithoutSource("Can not execute IE algorithm with none image source:%1");
}

EChain CAlgorithmImageEnhance::process(const SJob& job)
{
    const IplImage& picture = *job.picture;
    // Deeper pictures and sources with more than one image end with Stop, and nothing is
    // delivered.
    if (picture.depth != IPL_DEPTH_8U || job.source.getImageCount() > 1)
        return EChain::Stop;

    const pixel::SharedImage held = job.target.picture();
    if (held && (pixel::sizeOf(held.get()) != job.size() || held->depth != IPL_DEPTH_8U))
        warn("Unmatching width or height when do ImageEnhance! this will result in Degradation Of Performance");

    const int strength = std::clamp(m_levelValue->get(), 0, 100);
    if (strength == 0)
        return deliver(job, job.picture);

    reportProgress(kEnhanceChannel, 100);
    const pixel::SharedImage result = job.blank();
    // This is the padding in bytes at the end of a row; one channel is one byte here. With 101
    // pixels of 3 channels and a row step of 304 it is 304 - 303 = 1. The single value is handed
    // over for both buffers, so the blank result must have the same row step as the source.
    const int rowGap = picture.widthStep - picture.nChannels * picture.width;
    const int outcome = pixel::enhance_ldr_engine(pixel::viewOf(result.get()).data, job.pixels().data, rowGap,
                                                  picture.width, picture.height, strength, picture.nChannels, 0);
    // Running out of memory is raised as an exception, while any other failure falls back to the
    // unchanged source.
    if (outcome == pixel::kEnhanceOutOfMemory)
        throw std::bad_alloc();
    return deliver(job, outcome == pixel::kEnhanceDone ? result : job.picture);
}

} // namespace ZOR
