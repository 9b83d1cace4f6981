/*
 * Filters an 8-bit colour picture by radius, amount and threshold, after fitting the radius to the
 * scale of the picture. The scale and the opened size are public fields that the node only reads,
 * so they have to be set before it runs. Settings without effect and other formats deliver the
 * source itself.
 */
#include "nodes/adjust/AlgorithmSmoothAndSharp.h"

#include "pixel/SmoothFilter.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ZOR {

const SNodeDescription& CAlgorithmSmoothAndSharp::description()
{
    static const SNodeDescription kDescription{
        .typeName = u"AlgorithmSmoothAndSharp"_s,
        .displayName = u"Smooth and Sharp"_s,
        .objectType = 20,
        .instanceName = u"Algorithm_SmoonthSharp"_s,
        .properties =
            {
                sourceRow(),
                targetRow(),
                row(&CAlgorithmSmoothAndSharp::m_pdRadiusValue, u"smoomthsp_radius_value"_s, u"radiusvalue"_s,
                    u"radius value"_s, 150),
                row(&CAlgorithmSmoothAndSharp::m_piAmountValue, u"smoomthsp_amont_value"_s, u"amontvalue"_s,
                    u"amont value"_s),
                row(&CAlgorithmSmoothAndSharp::m_piThresholdValue, u"smoomthsp_threshold_value"_s, u"thresholdvalue"_s,
                    u"threshold value"_s),
            },
    };
    return kDescription;
}

EChain CAlgorithmSmoothAndSharp::process(const SJob& job)
{
    warnIfTargetDiffers(
        job, "Unmatching width or height when changing brightness! this will result in Degradation Of Performance");

    constexpr int kIconWidth = 128;
    // The width alone is not enough: a preview that happens to be 128 wide is no icon unless the
    // picture was opened at that size.
    const bool isIcon = job.size() == m_openedSize && m_openedSize.width == kIconWidth;
    // A setting of 150 gives 1.5 pixels at scale 1, 0.75 at scale 0.5 and 0.15 for an icon at
    // scale 1. The limit of 10 applies before the icon factor, so an icon gets at most 1.
    const double radius = std::clamp(m_pdRadiusValue->get() / 100.0 * m_dScale, 0.0, 10.0) * (isIcon ? 0.1F : 1.0F);
    const int amount = std::clamp(m_piAmountValue->get(), -100, 100);
    // Asking the filter beforehand saves a buffer and a pass when it would do nothing.
    if (!job.isBgr8() || !pixel::smoothFilterActs(radius, amount))
        return deliver(job, job.picture);

    pixel::UniqueImage result = job.blank();
    pixel::smoothInto(job.picture.get(), result.get(), radius, amount, std::clamp(m_piThresholdValue->get(), 0, 100));
    return deliver(job, std::move(result));
}

} // namespace ZOR
