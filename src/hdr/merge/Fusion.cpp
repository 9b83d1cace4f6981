#include "hdr/merge/Fusion.h"

#include "hdr/merge/Cells.h"
#include "hdr/merge/Light.h"
#include "pixel/Bands.h"

#include <limits>

namespace hdr {
namespace {

/// What the brackets say about one pixel, gathered from the brightest to the darkest.
struct SEvidence
{
    /// Weighted sums of the light and of the sample value.
    cv::Vec3f light;
    float value = 0;
    float weight = 0;
    /// The light that clipped samples vouch for.
    cv::Vec3f bound;
    /// Falls from 1 as samples with headroom come in.
    float need = 1;
    /// Falls from 1 as unclipped samples come in.
    float unseen = 1;
    float clippings = 0;

    /// Samples next to white may be clipped after all, and give way to a darker one that shows far more light.
    void yieldTo(const cv::Vec3f& darker, float trust)
    {
        constexpr float kNextToWhite = 0.7F;
        if (need <= kNextToWhite || need >= 1 || largest(darker) * weight <= largest(light))
            return;
        const float kept = 1 - 0.999F * trust * pixel::smoothStep(kNextToWhite, 0.9F, need) *
                                   pixel::smoothStep(0.7F, 0.4F, largest(light) / (largest(darker) * weight));
        light *= kept;
        value *= kept;
        weight *= kept;
    }
};

template <typename Sample, typename Trust>
void gather(const cv::Vec<Sample, 3>* pixels, const SExposure& exposure, bool isDarkest, const Trust& trustAt,
            std::vector<SEvidence>& row)
{
    for (int x = 0; x < std::ssize(row); ++x) {
        SEvidence& evidence = row[x];
        const Sample level = largest(pixels[x]);
        const float value = float(level) * (1.0F / std::numeric_limits<Sample>::max());
        const float trust = trustAt(x, evidence.need);
        const float weight = trust * exposure.weights[level];
        const cv::Vec3f light = lookUp(exposure.linear, pixels[x]).mul(exposure.gains[level]);
        evidence.yieldTo(light, trust);
        evidence.light += weight * light;
        evidence.value += weight * value;
        evidence.weight += weight;
        if (value <= kSafeValue && trust == 1) {
            // The usual case, in which the steps below come to this.
            evidence.need = evidence.unseen = 0;
        } else if (evidence.need > 0) {
            const float room = headroom(value);
            const float vouches = trust * pixel::smoothStep(0.8F, 1, evidence.need) * (1 - room);
            evidence.bound = atLeast(evidence.bound, light * vouches);
            evidence.need = std::min(evidence.need, 1 - trust * room);
            const float clipped = isDarkest ? 0 : clipping(value);
            evidence.unseen = std::min(evidence.unseen, 1 - trust * (1 - clipped));
            evidence.clippings += evidence.need * clipped;
        }
    }
}

/// 1 where the darker brackets show far less light than the clipped ones vouch for, as when a leaf moved.
float shortfall(const cv::Vec3f& light, const cv::Vec3f& bound)
{
    constexpr float kHarmless = 0.9F;
    if (largest(light) >= kHarmless * largest(bound))
        return 0;
    return pixel::smoothStep(kHarmless, 0.5F, largest(light) / largest(bound));
}

/// Up to this level a sample is mostly noise.
constexpr float kFaintSignal = 8;

/// 1 where brackets lie so far apart that what clips in one is mere noise in the darkest, and the clipped sample still
/// says more. `faint` is the light of `kFaintSignal` in the darkest.
float gapBetweenBrackets(const cv::Vec3f& light, const cv::Vec3f& bound, float signal, float faint)
{
    if (signal >= kFaintSignal || largest(bound) <= 0)
        return 0;
    return pixel::smoothStep(kFaintSignal, 2, signal) * pixel::smoothStep(faint, faint / 2, largest(bound)) *
           std::min(2 * largest(bound) / largest(light), 1.0F);
}

template <typename Sample>
void fuseRow(const MergeData& merger, const std::vector<SExposure>& exposures, int y, Planes& planes, SPixelNote* notes)
{
    const std::optional<SGhostMaps>& ghosts = merger.ghosts;
    std::vector<SEvidence> row(planes[0].cols);
    for (size_t index = exposures.size(); index-- > 0;) {
        const auto add = [&](const auto& trustAt) {
            gather(merger.brackets[index].pixels.ptr<cv::Vec<Sample, 3>>(y), exposures[index], index == 0, trustAt,
                   row);
        };
        if (ghosts) {
            add([cells = CCellRow(ghosts->trust[index], ghosts->cellSide, y)](int x, float need) {
                const cv::Vec2f trust = cells[x];
                return std::max(trust[0], trust[1] * need);
            });
        } else {
            add([](int, float) { return 1.0F; });
        }
    }

    // Deep samples come from RAW files, which hold colour about two stops further down.
    constexpr float kSignalOfWhite = sizeof(Sample) == 1 ? 255 : 4 * 255;
    const auto faintLevel = size_t(kFaintSignal / kSignalOfWhite * std::numeric_limits<Sample>::max());
    const float faint = exposures[0].linear[faintLevel] * largest(exposures[0].gains[faintLevel]);
    // It may also be a twig that the glare hid in the brighter brackets, so a trace of it is left.
    constexpr float kDoubtOfShortfall = 0.7F;
    for (int x = 0; x < std::ssize(row); ++x) {
        const SEvidence& evidence = row[x];
        cv::Vec3f light = evidence.light / evidence.weight;
        const float signal = kSignalOfWhite * evidence.value / evidence.weight;
        const float gap = gapBetweenBrackets(light, evidence.bound, signal, faint);
        if (gap > 0)
            light += (evidence.bound - light) * gap;
        const float missing = shortfall(light, evidence.bound);
        if (missing > 0)
            light += (atLeast(light, evidence.bound) - light) * missing;
        setLight(planes, y, x, light);
        notes[x] = {
            .signal = cv::saturate_cast<uchar>(std::max({signal, kSignalOfWhite * missing, kClearSignal * gap * gap})),
            .unknown = cv::saturate_cast<uchar>(255 * std::max(evidence.unseen, kDoubtOfShortfall * missing)),
            .clippings = cv::saturate_cast<uchar>(evidence.clippings)};
    }
}

} // namespace

void fuseRows(const MergeData& merger, const std::vector<SExposure>& exposures, cv::Range rows, Planes& planes,
              CPixelNotes& notes)
{
    const auto fuse = merger.brackets[0].pixels.depth() == CV_8U ? fuseRow<uchar> : fuseRow<ushort>;
    pixel::forEachRow(rows.size(),
                      [&](int row) { fuse(merger, exposures, rows.start + row, planes, notes[rows.start + row]); });
}

} // namespace hdr
