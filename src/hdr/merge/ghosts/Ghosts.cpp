#include "hdr/merge/Merge.h"

#include "hdr/merge/Cells.h"
#include "hdr/merge/MergeData.h"
#include "hdr/merge/ghosts/Leads.h"
#include "hdr/merge/ghosts/Parts.h"

#include <opencv2/imgproc.hpp>

namespace hdr {
namespace {

/// In thousandths of the picture: how far around a motion its bracket counts alone, and over which the others return.
constexpr double kMargin = 4;
constexpr double kFade = 28;
/// Where the leading bracket is darker than this, its noise would show more than a short fade does.
constexpr float kNoisyValue = 0.12F;
constexpr double kNoisyFade = 5;

/// For every cell, the motion that is nearest to it.
struct SNearestMotion
{
    cv::Mat1i lead;
    /// 0 in and beside the motion, 1 far from it.
    cv::Mat1f stillness;
};

SNearestMotion nearestMotions(const std::vector<CCellLights>& brackets, const SMotions& motions)
{
    const std::vector<int> leads = chooseLeads(brackets, motions);
    SNearestMotion nearest;
    cv::distanceTransform(motions.labels == 0, nearest.stillness, nearest.lead, cv::DIST_L2, cv::DIST_MASK_5,
                          cv::DIST_LABEL_PIXEL);
    const int count = int(motions.labels.total());
    std::vector<int> leadOfSeed(count + 1);
    for (int cell = 0; cell < count; ++cell) {
        if (const int label = motions.labels[0][cell])
            leadOfSeed[nearest.lead[0][cell]] = leads[label];
    }
    const auto margin = float(1 + cellsIn(kMargin, motions.labels.size()));
    const auto fade = float(cellsIn(kFade, motions.labels.size()));
    const auto noisyFade = float(cellsIn(kNoisyFade, motions.labels.size()));
    forEachCell(motions.labels.size(), [&](int cell) {
        const int lead = nearest.lead[0][cell] = leadOfSeed[nearest.lead[0][cell]];
        const float clean = pixel::smoothStep(kNoisyValue / 2, 2 * kNoisyValue, brackets[lead][cell].value);
        float& stillness = nearest.stillness[0][cell];
        stillness = pixel::smoothStep(margin, margin + std::lerp(noisyFade, fade, clean), stillness);
    });
    return nearest;
}

/// A dark body that stands still amid motion, like a boat moored in ripples, needs the brighter brackets. So does
/// whatever the leading bracket cannot see, unless it moved.
void releaseStillShadows(const std::vector<CCellLights>& brackets, const cv::Mat1b& changed, SNearestMotion& nearest)
{
    constexpr int kCellsPerChange = 16;
    const int leastArea = int(changed.total() / 1000);
    cv::Mat1b noisy(changed.size());
    forEachCell(noisy.size(), [&](int cell) {
        noisy[0][cell] = nearest.stillness[0][cell] < 1 && brackets[nearest.lead[0][cell]][cell].value < kNoisyValue;
    });
    cv::Mat1b blind(changed.size());
    forEachCell(blind.size(),
                [&](int cell) { blind[0][cell] = brackets[nearest.lead[0][cell]][cell].isBlind ? 255 : 0; });
    const SParts bodies(noisy);
    const std::vector<int> changes = bodies.countsOf(changed);
    const cv::Mat1b still = bodies.where(
        [&](int body) { return bodies.area(body) > std::max(leastArea, kCellsPerChange * changes[body]); });
    cv::Mat1b nearChange;
    cv::dilate(changed, nearChange, square(1));
    nearest.stillness.setTo(1, (still | blind) & ~nearChange);
}

/// Builds the maps from the brightest bracket to the darkest, keeping track of what the picture shows so far.
class CGhostMapper
{
public:
    CGhostMapper(const std::vector<CCellLights>& brackets, SNearestMotion nearest)
        : m_brackets(brackets), m_nearest(std::move(nearest)), m_size(brackets[0].size()),
          m_shown(m_nearest.lead.clone())
    {}

    cv::Mat2f trustOf(int index)
    {
        const cv::Mat1b standsIn = standsInFor(index);
        cv::Mat2f trust(m_size);
        forEachCell(m_size, [&](int cell) {
            const int lead = m_nearest.lead[0][cell];
            const float stillness = m_nearest.stillness[0][cell];
            // A brighter bracket weighs several times as much, and would be back in full at the start of the fade.
            trust[0][cell][0] = index == lead ? 1 : index > lead ? stillness * stillness : stillness;
            trust[0][cell][1] = standsIn[0][cell] ? 1 : 0;
            if (standsIn[0][cell] && shown(cell).clipped > 0.5F)
                m_shown[0][cell] = index;
        });
        cv::GaussianBlur(trust, trust, {3, 3}, 0);
        return trust;
    }

private:
    SCellLight shown(int cell) const { return m_brackets[m_shown[0][cell]][cell]; }

    /// Where a darker bracket may fill in what is clipped: where it shows the same, clear of anything that hides it.
    cv::Mat1b standsInFor(int index) const
    {
        cv::Mat1b fits(m_size);
        cv::Mat1b hides(m_size);
        forEachCell(m_size, [&](int cell) {
            const SCellLight& own = m_brackets[index][cell];
            const bool isDarker = index < m_nearest.lead[0][cell];
            const bool isStill = m_nearest.stillness[0][cell] > 0;
            fits[0][cell] = isDarker && (isStill || agree(own, shown(cell))) ? 255 : 0;
            hides[0][cell] = isDarker && !isStill && excess(shown(cell).least, own.most) > kSlightExcess ? 255 : 0;
        });
        cv::dilate(hides, hides, square(1));
        return fits & ~hides;
    }

    const std::vector<CCellLights>& m_brackets;
    SNearestMotion m_nearest;
    cv::Size m_size;
    /// The bracket whose light each cell shows.
    cv::Mat1i m_shown;
};

} // namespace

int hmAntiGhost(MergeData* merger)
{
    merger->ghosts.reset();
    if (merger->brackets.size() < 2)
        return kMergeOk;
    const int cellSide = cellSideFor(merger->brackets[0].pixels.size());
    const std::vector<SExposure>& exposures = exposuresOf(*merger);
    std::vector<CCellLights> brackets;
    brackets.reserve(exposures.size());
    for (size_t index = 0; index < exposures.size(); ++index)
        brackets.emplace_back(merger->brackets[index].pixels, exposures[index], cellSide);

    const SMotions motions = findMotions(brackets);
    if (motions.count == 0)
        return kMergeOk;
    SNearestMotion nearest = nearestMotions(brackets, motions);
    releaseStillShadows(brackets, motions.changed, nearest);
    CGhostMapper mapper(brackets, std::move(nearest));
    SGhostMaps& maps = merger->ghosts.emplace(SGhostMaps{cellSide, std::vector<cv::Mat2f>(brackets.size())});
    for (int index = int(brackets.size()); index-- > 0;)
        maps.trust[index] = mapper.trustOf(index);
    return kMergeOk;
}

} // namespace hdr
