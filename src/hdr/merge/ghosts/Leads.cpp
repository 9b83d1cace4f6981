#include "hdr/merge/ghosts/Leads.h"

#include "hdr/merge/Cells.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

// What a cell costs when its motion is taken from a bracket. A cell that is all noise costs 1.

/// A brighter bracket would do, and is what the surroundings are mostly made of.
constexpr float kDarkerCost = 0.07F;
/// Clipped, but a darker bracket can stand in, at a small risk of showing something else.
constexpr float kBorrowedCost = 0.2F;
/// Clipped, and hidden in the darker brackets. A sliver is patched unnoticed, but a broad patch is a ghost itself.
constexpr float kHiddenCostPerThousandth = 0.6F;
constexpr float kMostHiddenCost = 8;
/// For a bracket other than the one that suits the picture as a whole: one moment is always consistent.
constexpr double kOtherMomentCost = 0.12;

float noiseCost(float value)
{
    constexpr float kCleanValue = 0.3F;
    constexpr float kNoiseValue = 0.02F;
    return value >= kCleanValue ? 0 : std::min(kNoiseValue / std::max(value, 1e-3F), 1.0F) - kNoiseValue / kCleanValue;
}

/// Whether a clipped cell cannot be filled in: the darker brackets show something else, or several things that it
/// could be.
bool isHidden(const std::vector<CCellLights>& brackets, int lead, int cell)
{
    const SCellLight own = brackets[lead][cell];
    if (lead == 0 || own.clipped < 0.5F)
        return false;
    bool isSeen = false;
    SLightRange common;
    for (int darker = 0; darker < lead; ++darker) {
        if (const SCellLight light = brackets[darker][cell]; agree(light, own)) {
            isSeen |= darker == 0 || light.clipped < 0.5F;
            common.narrowTo(light);
        }
    }
    return !isSeen || common.contradiction() > kClearExcess;
}

/// By label.
std::vector<double> costsOf(const std::vector<CCellLights>& brackets, const SMotions& motions, int lead)
{
    const int* labels = motions.labels[0];
    cv::Mat1b hidden(motions.labels.size());
    forEachCell(hidden.size(), [&](int cell) { hidden[0][cell] = labels[cell] > 0 && isHidden(brackets, lead, cell); });
    cv::Mat1f depth;
    cv::distanceTransform(hidden, depth, cv::DIST_L2, cv::DIST_MASK_3);
    const float costPerDepth = kHiddenCostPerThousandth * 1000 / float(std::max(depth.cols, depth.rows));

    std::vector<double> costs(motions.count + 1);
    for (int cell = 0; cell < depth.rows * depth.cols; ++cell) {
        if (labels[cell] == 0)
            continue;
        const SCellLight light = brackets[lead][cell];
        costs[labels[cell]] += noiseCost(light.value) + kBorrowedCost * light.clipped +
                               std::min(costPerDepth * depth[0][cell], kMostHiddenCost);
        if (lead + 1 < std::ssize(brackets))
            costs[labels[cell]] += kDarkerCost * (1 - brackets[lead + 1][cell].clipped);
    }
    return costs;
}

} // namespace

std::vector<int> chooseLeads(const std::vector<CCellLights>& brackets, const SMotions& motions)
{
    cv::Mat1d costs(int(brackets.size()), motions.count + 1);
    for (int lead = 0; lead < costs.rows; ++lead)
        std::ranges::copy(costsOf(brackets, motions, lead), costs[lead]);
    std::vector<int> areas(costs.cols);
    for (const int label : allOf(motions.labels))
        ++areas[label];

    // Of equally good brackets the brightest has the least noise.
    const auto cheapest = [&](const auto& costOf) {
        int best = costs.rows - 1;
        for (int lead = best; lead-- > 0;)
            best = costOf(lead) < costOf(best) ? lead : best;
        return best;
    };
    const int usual = cheapest([&](int lead) { return cv::sum(costs.row(lead))[0]; });
    std::vector<int> leads(costs.cols);
    for (int label = 0; label < costs.cols; ++label) {
        const bool isSpeck = areas[label] <= speckArea(motions.labels.size());
        const double otherMoment = areas[label] * (isSpeck ? kOtherMomentCost / 4 : kOtherMomentCost);
        leads[label] = cheapest([&](int lead) { return costs(lead, label) + (lead == usual ? 0 : otherMoment); });
    }
    return leads;
}

} // namespace hdr
