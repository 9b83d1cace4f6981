/*
 * Estimates the light of the source picture and leaves the result in two public fields as slider
 * positions. The step goes from the source entity to its picture, then through temporary
 * statistics to kelvin and tint, and it delivers no picture. It returns Continue on every path, so
 * after a missing source the fields still hold the previous estimate.
 */
#include "nodes/adjust/AlgorithmAutoWhiteBalance.h"

#include "engine/image/ImageEntity.h"
#include "nodes/AlgorithmNode.h"
#include "pixel/FixedPoint.h"
#include "pixel/Histography.h"
#include "pixel/WhiteBalance.h"

#include <memory>

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CAlgorithmAutoWhiteBalance::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmAutoWhiteBalance"_s,
        .displayName = u"AAWhiteBalance"_s,
        .objectType = 18,
        .instanceName = u"AlgorithmAuto_WhiteBalance"_s,
        .properties = {sourceRow()},
    };
    return kDescription;
}

EChain CAlgorithmAutoWhiteBalance::step()
{
    const CImageEntity* source = sourceEntity();
    if (!source)
        return EChain::Continue;
    const pixel::SharedImage picture = source->picture();
    if (!picture) {
        failWithoutSource(CAlgorithmNode::kNoSourceText);
        return EChain::Continue;
    }

    // The deleter is part of the pointer's type, so the statistics are released by the library's
    // own function when the step ends.
    const std::unique_ptr<pixel::Histography, decltype(&pixel::ptDeleteHistography)> statistics(
        pixel::ptCreateHistography(picture.get()), pixel::ptDeleteHistography);
    double kelvin = 0;
    double tint = 0;
    pixel::ptGetTemp(statistics.get(), &kelvin, &tint);
    // Half is added before the cut, so a position of 41.6 is stored as 42, not 41.
    m_iTempValue = pixel::truncated(pixel::kelvinToSlider(kelvin) + 0.5);
    m_iTintValue = pixel::truncated(pixel::tintToSlider(tint) + 0.5);
    return EChain::Continue;
}

} // namespace ZOR
