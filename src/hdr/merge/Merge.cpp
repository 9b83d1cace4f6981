#include "hdr/merge/Merge.h"

#include "hdr/merge/MergeData.h"
#include "pixel/Bands.h"
#include "pixel/Shaping.h"

#include <limits>

namespace hdr {
namespace {

/// The stops that one exposure holds by itself.
constexpr float kStopsOfOnePicture = 12;
constexpr int kFirstProgress = 30;
constexpr int kLastProgress = 50;

/// 1 for a sample that is safely below clipping, 0 for a clipped one.
float headroom(float value)
{
    return pixel::smoothStep(0.98F, 0.70F, value);
}

/// Combines the exposures of one pixel. All three channels share a weight, chosen by the largest of them, so that a
/// channel which clips before the others cannot tint the result.
template <typename Sample>
class CRowMerger
{
public:
    CRowMerger(const MergeData& merger, const std::vector<double>& stops)
        : m_brackets(merger.brackets), m_reference(merger.reference()), m_linear(kLevels), m_headroom(kLevels)
    {
        for (int level = 0; level < kLevels; ++level) {
            m_linear[level] = float(pixel::srgbToLinear(valueOf(level)));
            m_headroom[level] = headroom(valueOf(level));
        }
        for (size_t index = 0; index < stops.size(); ++index) {
            const auto exposure = float(std::exp2(stops[index] - stops[m_reference]));
            m_gains.push_back(1 / exposure);
            m_weights.push_back(weightsOf(index, exposure));
        }
    }

    void merge(int y, Planes& planes) const
    {
        const int width = planes[0].cols;
        std::vector<cv::Vec4f> sums(width);
        for (size_t index = 0; index < m_brackets.size(); ++index) {
            if (m_brackets[index].trust.empty())
                add(index, y, sums, [](int, Sample) { return 1.0F; });
            else
                add(index, y, sums, trustOfRow(index, y));
        }
        for (int channel = 0; channel < 3; ++channel) {
            float* out = planes[channel][y];
            for (int x = 0; x < width; ++x)
                out[x] = sums[x][channel] / sums[x][3];
        }
    }

private:
    using Pixel = cv::Vec<Sample, 3>;
    static constexpr int kLevels = std::numeric_limits<Sample>::max() + 1;

    static float valueOf(int level) { return float(level) / (kLevels - 1); }
    static Sample largest(const Pixel& pixel) { return std::max({pixel[0], pixel[1], pixel[2]}); }

    /// More light means less noise, so the weight grows with the exposure. Where nothing is usable the darkest
    /// picture decides, and where that one shows something that moved, the reference.
    std::vector<float> weightsOf(size_t index, float exposure) const
    {
        const bool isBrightest = index + 1 == m_brackets.size();
        const float lastResort = index == 0 ? 1e-4F : index == m_reference ? 1e-7F : 0;
        std::vector<float> weights(kLevels);
        for (int level = 0; level < kLevels; ++level) {
            const float aboveNoise = isBrightest ? 1 : std::max(pixel::smoothStep(0.02F, 0.2F, valueOf(level)), 0.01F);
            weights[level] = std::max(exposure * aboveNoise * m_headroom[level], lastResort);
        }
        return weights;
    }

    /// Where the reference is clipped it cannot tell what moved, and any sample about as bright is believed.
    auto trustOfRow(size_t index, int y) const
    {
        return [this, trust = m_brackets[index].trust[y], gain = m_gains[index],
                reference = m_brackets[m_reference].pixels.template ptr<Pixel>(y)](int x, Sample own) {
            const Sample shown = largest(reference[x]);
            const bool isAsBright = m_linear[own] * gain >= 0.5F * m_linear[shown];
            return std::max(float(trust[x]) / 255, isAsBright ? 1 - m_headroom[shown] : 0);
        };
    }

    template <typename Trust>
    void add(size_t index, int y, std::vector<cv::Vec4f>& sums, Trust trustAt) const
    {
        const auto* in = m_brackets[index].pixels.template ptr<Pixel>(y);
        const float* weights = m_weights[index].data();
        const float gain = m_gains[index];
        for (size_t x = 0; x < sums.size(); ++x) {
            const Sample level = largest(in[x]);
            const float weight = weights[level] * trustAt(int(x), level);
            const float scale = weight * gain;
            sums[x] +=
                cv::Vec4f(scale * m_linear[in[x][0]], scale * m_linear[in[x][1]], scale * m_linear[in[x][2]], weight);
        }
    }

    const std::vector<SBracket>& m_brackets;
    size_t m_reference;
    std::vector<float> m_linear;
    std::vector<float> m_headroom;
    std::vector<float> m_gains;
    std::vector<std::vector<float>> m_weights;
};

template <typename Sample>
void mergeRows(const MergeData& merger, const std::vector<double>& stops, Planes& planes, const Progress& progress)
{
    constexpr int kSteps = 4;
    const CRowMerger<Sample> rows(merger, stops);
    for (int step = 0; step < kSteps; ++step) {
        const int first = planes[0].rows * step / kSteps;
        const int end = planes[0].rows * (step + 1) / kSteps;
        pixel::forEachRow(end - first, [&](int y) { rows.merge(first + y, planes); });
        report(progress, kFirstProgress + (kLastProgress - kFirstProgress) * (step + 1) / (kSteps + 1));
    }
}

} // namespace

Merger hmCreateMerger(const std::vector<cv::Mat>& images)
{
    if (images.empty() || images[0].empty() || (images[0].type() != CV_8UC3 && images[0].type() != CV_16UC3))
        return {};
    for (const cv::Mat& image : images) {
        if (image.type() != images[0].type() || image.size() != images[0].size())
            return {};
    }
    Merger merger(new MergeData);
    merger->setPictures(images);
    return merger;
}

void hmDestroyMerger(MergeData* merger)
{
    delete merger;
}

int hmSetCurve(MergeData* merger, unsigned id)
{
    if (merger->hasResponse)
        return kResponseAlreadySet;
    if (id != kSrgbResponse)
        return kUnknownResponse;
    merger->hasResponse = true;
    return kMergeOk;
}

int hmMergeN(MergeData* merger, Planes& planes, float* range, const Progress& progress)
{
    if (!merger->hasResponse)
        return kNoResponseSet;

    const std::vector<SBracket>& brackets = merger->brackets;
    std::vector<double> stops{0};
    for (size_t index = 1; index < brackets.size(); ++index)
        stops.push_back(stops.back() + brackets[index - 1].levels.stopsTo(brackets[index].levels));
    *range = float(stops.back()) + kStopsOfOnePicture;

    if (brackets[0].pixels.depth() == CV_8U)
        mergeRows<uchar>(*merger, stops, planes, progress);
    else
        mergeRows<ushort>(*merger, stops, planes, progress);
    return kMergeOk;
}

SMergeFactors hmCalculateFactor(float range, Planes& planes, cv::Mat1f& lum)
{
    const SLuminanceRange extremes = splitLuminance(planes, lum);
    const SOffsetEstimate estimate = bestGuessOffset(range, extremes, lum);
    pixel::forEachRow(lum.rows, [&](int y) {
        std::transform(lum[y], lum[y] + lum.cols, lum[y], [&](float l) { return std::max(l, estimate.floor); });
    });
    return {extremes, estimate};
}

} // namespace hdr
