#include "pixel/SmoothFilter.h"

#include "pixel/Bands.h"
#include "pixel/FixedPoint.h"
#include "pixel/Image.h"
#include "pixel/Progress.h"
#include "pixel/Vectorised.h"
#include "platform/Assert.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

namespace pixel {
namespace {

constexpr int kChannels = 3;

/// The weights, of 65536, of the pairs of pixels at each distance. The centre is paired with itself.
std::vector<std::uint16_t> gaussianWeights(double radius)
{
    const int reach = radius < 1.1 ? 1 : radius < 1.9 ? 2 : radius < 2.5 ? 3 : radius < 4 ? 5 : radius < 6 ? 8 : 13;
    const double sigma = 0.6 * radius;

    // Each weight is the area over its pixel, which stays true for the tiny radii of a reduced preview.
    const auto areaTo = [sigma](double distance) { return std::erf(distance / (sigma * std::sqrt(2.0))); };
    std::vector<std::uint16_t> weights(reach + 1);
    int sides = 0;
    for (int tap = 1; tap <= reach; ++tap) {
        const double share = (areaTo(tap + 0.5) - areaTo(tap - 0.5)) / (2 * areaTo(reach + 0.5));
        weights[tap] = static_cast<std::uint16_t>(std::lround(share * 65536));
        sides += 2 * weights[tap];
    }
    weights[0] = static_cast<std::uint16_t>((65536 - sides) / 2);
    return weights;
}

template <int Shift, class Sample>
SOLVANE_VECTORISED void addPair(std::uint16_t* __restrict sums, const Sample* before, const Sample* after,
                                std::uint16_t weight, int length)
{
    for (int i = 0; i < length; ++i) {
        const auto pair = static_cast<std::uint16_t>((before[i] + after[i]) << Shift);
        sums[i] += static_cast<std::uint16_t>(std::uint32_t{pair} * weight >> 16);
    }
}

/// Blurs a picture one row at a time, with its edges repeated. It works in 16 bits, so that a vector holds many.
class CRowBlur
{
public:
    /// The blurred samples have this many bits below the 8 of the picture.
    static constexpr int kFractionBits = 7;

    CRowBlur(const cv::Mat& source, const std::vector<std::uint16_t>& weights)
        : m_source(source), m_weights(weights), m_reach(static_cast<int>(weights.size()) - 1),
          m_length(source.cols * kChannels), m_padded(m_length + 2 * m_reach * kChannels), m_row(m_length)
    {}

    /// Valid until the next call.
    const std::uint16_t* row(int y)
    {
        std::uint16_t* column = m_padded.data() + m_reach * kChannels;
        const auto sourceRow = [&](int offset) { return m_source.ptr(std::clamp(y + offset, 0, m_source.rows - 1)); };
        convolve<kFractionBits>(column, sourceRow);

        for (int i = 0; i < m_reach * kChannels; ++i) {
            m_padded[i] = column[i % kChannels];
            column[m_length + i] = column[m_length - kChannels + i % kChannels];
        }
        convolve<0>(m_row.data(), [&](int offset) { return column + offset * kChannels; });
        return m_row.data();
    }

private:
    template <int Shift, class Neighbours>
    void convolve(std::uint16_t* out, Neighbours neighbours) const
    {
        // Every product is rounded down, which loses half a unit on average.
        std::fill_n(out, m_length, static_cast<std::uint16_t>((m_reach + 1) / 2));
        for (int tap = 0; tap <= m_reach; ++tap)
            addPair<Shift>(out, neighbours(-tap), neighbours(tap), m_weights[tap], m_length);
    }

    const cv::Mat& m_source;
    const std::vector<std::uint16_t>& m_weights;
    int m_reach;
    int m_length;
    std::vector<std::uint16_t> m_padded;
    std::vector<std::uint16_t> m_row;
};

struct SMask
{
    SMask(double radius, int amount, int deadZone)
        : weights(gaussianWeights(radius)), threshold(std::clamp(deadZone, 0, 255)),
          gain(truncated(-std::clamp(amount, -100, 100) * 0.01 * kFixedOne * 256 / (256 - threshold)))
    {}

    SOLVANE_VECTORISED void apply(const std::uint16_t* blurred, const uchar* in, uchar* out, int length) const
    {
        constexpr int kBits = CRowBlur::kFractionBits;
        const int limit = threshold;
        const int factor = gain;
        for (int i = 0; i < length; ++i) {
            const int difference = ((blurred[i] + (1 << (kBits - 1))) >> kBits) - in[i];
            const int beyond = difference - std::clamp(difference, -limit, limit);
            out[i] = static_cast<uchar>(std::clamp(in[i] + (beyond * factor >> 15), 0, 255));
        }
    }

    std::vector<std::uint16_t> weights;
    int threshold;
    int gain; ///< 15-bit; the threshold takes from the differences, and this makes up for it
};

/// Writes `base`, moved by its difference from the blur of `source`, into an area of `target`.
void filter(const cv::Mat& source, const cv::Mat& base, cv::Mat& target, cv::Rect area, const SMask& mask)
{
    SOLVANE_ASSERT(source.type() == CV_8UC3 && target.type() == CV_8UC3 && source.size() == target.size());
    if (area.empty())
        return;
    forEachBand(area.height, [&](int first, int end) {
        CRowBlur blur(source, mask.weights);
        for (int y = area.y + first; y < area.y + end; ++y)
            mask.apply(blur.row(y) + area.x * kChannels, base.ptr(y, area.x), target.ptr(y, area.x),
                       area.width * kChannels);
    });
}

} // namespace

int ptSmoothFilterSP(const IplImage* source, IplImage* target, double radius, int amount, int threshold,
                     Progress_info* progress)
{
    if (!smoothFilterActs(radius, amount))
        return 1;

    const cv::Mat original = source->imageData == target->imageData ? viewOf(source).clone() : viewOf(source);
    cv::Mat pixels = viewOf(target);
    cv::Rect area(0, 0, pixels.cols, pixels.rows);
    if (const IplROI* roi = target->roi)
        area &= cv::Rect(roi->xOffset, roi->yOffset, roi->width, roi->height);

    const SMask mask(radius, amount, threshold);
    const auto filterRows = [&](int first, int end) {
        filter(original, pixels, pixels, {area.x, area.y + first, area.width, end - first}, mask);
    };
    return forEachSlab(area.height, progress, filterRows) ? 1 : 0;
}

void smoothInto(const IplImage* source, IplImage* target, double radius, int amount, int threshold)
{
    const cv::Mat original = viewOf(source);
    cv::Mat pixels = viewOf(target);
    if (smoothFilterActs(radius, amount))
        filter(original, original, pixels, {0, 0, pixels.cols, pixels.rows}, SMask(radius, amount, threshold));
    else
        original.copyTo(pixels);
}

} // namespace pixel
