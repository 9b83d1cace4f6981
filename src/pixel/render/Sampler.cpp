#include "pixel/render/Sampler.h"

#include "pixel/FixedPoint.h"
#include "pixel/Vectorised.h"

#include <algorithm>

namespace pixel::render {
namespace {

template <class SampleType, int Stride, int Red, int Green, int Blue>
struct TLayout
{
    using Sample = SampleType;
    static constexpr int kStride = Stride;
    static constexpr int kRed = Red;
    static constexpr int kGreen = Green;
    static constexpr int kBlue = Blue;
};

using Bgr8 = TLayout<uchar, 3, 2, 1, 0>;
using Bgr16 = TLayout<ushort, 3, 2, 1, 0>;
using Argb8 = TLayout<uchar, 4, 1, 2, 3>;

int toFixed(uchar sample)
{
    return sample << 7;
}

int toFixed(ushort sample)
{
    return sample >> 1;
}

/// One row of the sources, indexed by sample.
template <class Layout, bool Mixed>
class TRow
{
public:
    using Sample = typename Layout::Sample;

    TRow(const SSources& sources, int y)
        : m_first(sources.first.ptr<Sample>(y)), m_second(Mixed ? sources.second.ptr<Sample>(y) : nullptr),
          m_weight(sources.firstWeight)
    {}

    int operator[](int index) const
    {
        if constexpr (Mixed)
            return (toFixed(m_first[index]) * m_weight + toFixed(m_second[index]) * (256 - m_weight)) >> 8;
        return toFixed(m_first[index]);
    }

private:
    const Sample* m_first;
    const Sample* m_second;
    int m_weight;
};

template <class Layout, bool Mixed>
SOLVANE_VECTORISED void readDirect(const SSources& sources, SRun& __restrict run)
{
    const TRow<Layout, Mixed> row(sources, run.y);
    const int start = run.x * Layout::kStride;
    const int count = run.count;
    for (int i = 0; i < count; ++i) {
        const int pixel = start + i * Layout::kStride;
        run.red[i] = row[pixel + Layout::kRed];
        run.green[i] = row[pixel + Layout::kGreen];
        run.blue[i] = row[pixel + Layout::kBlue];
    }
}

/// The two pixels either side of a position on one axis, and how far it lies from the first.
struct SStraddle
{
    SStraddle(std::int64_t position, int length)
    {
        const std::int64_t inside = std::clamp<std::int64_t>(position, 0, std::int64_t{length - 1} * kFixedOne);
        low = static_cast<int>(inside >> 15);
        high = std::min(low + 1, length - 1);
        fraction = static_cast<int>(inside & kFixedMax);
    }

    int between(int atLow, int atHigh) const { return atLow + ((atHigh - atLow) * fraction >> 15); }

    int low;
    int high;
    int fraction;
};

template <class Layout, bool Mixed>
void readBilinear(const SSources& sources, const SAffine mapping, int channel, const SRun& run, SRun::Plane& plane)
{
    using Row = TRow<Layout, Mixed>;
    const int width = sources.first.cols;
    const int height = sources.first.rows;
    const int count = run.count;
    const std::int64_t startX = mapping.sourceX(run.x, run.y);
    const std::int64_t startY = mapping.sourceY(run.x, run.y);

    const auto sample = [&](int i, const SStraddle& down, const Row& upper, const Row& lower) {
        const SStraddle across(startX + mapping.a * i, width);
        const int left = across.low * Layout::kStride + channel;
        const int right = across.high * Layout::kStride + channel;
        return down.between(across.between(upper[left], upper[right]), across.between(lower[left], lower[right]));
    };

    // Unless the picture is turned, the whole run lies between the same two rows.
    if (mapping.c == 0) {
        const SStraddle down(startY, height);
        const Row upper(sources, down.low);
        const Row lower(sources, down.high);
        for (int i = 0; i < count; ++i)
            plane[i] = sample(i, down, upper, lower);
        return;
    }
    for (int i = 0; i < count; ++i) {
        const SStraddle down(startY + mapping.c * i, height);
        plane[i] = sample(i, down, Row(sources, down.low), Row(sources, down.high));
    }
}

template <class Layout, bool Mixed>
Sampler samplerFor(const SSources& sources, cv::Size target)
{
    if (sources.isPixelForPixel(target))
        return [&sources](SRun& run) { readDirect<Layout, Mixed>(sources, run); };

    // With aberration alone, the planes that it leaves in place need no interpolation.
    const bool readFirst = sources.green == SAffine() && sources.covers(target);
    return [&sources, readFirst](SRun& run) {
        if (readFirst)
            readDirect<Layout, Mixed>(sources, run);
        const auto resample = [&](const SAffine& mapping, int channel, SRun::Plane& plane) {
            if (!readFirst || mapping != SAffine())
                readBilinear<Layout, Mixed>(sources, mapping, channel, run, plane);
        };
        resample(sources.red, Layout::kRed, run.red);
        resample(sources.green, Layout::kGreen, run.green);
        resample(sources.blue, Layout::kBlue, run.blue);
    };
}

template <class Layout>
Sampler samplerFor(const SSources& sources, cv::Size target)
{
    return sources.second.empty() ? samplerFor<Layout, false>(sources, target)
                                  : samplerFor<Layout, true>(sources, target);
}

template <class Layout>
SOLVANE_VECTORISED void write(const SRun& run, uchar* __restrict out)
{
    const int count = run.count;
    for (int i = 0; i < count; ++i, out += Layout::kStride) {
        if constexpr (Layout::kStride == 4)
            out[0] = 255;
        out[Layout::kRed] = static_cast<uchar>(run.red[i] >> 7);
        out[Layout::kGreen] = static_cast<uchar>(run.green[i] >> 7);
        out[Layout::kBlue] = static_cast<uchar>(run.blue[i] >> 7);
    }
}

} // namespace

bool SSources::isPixelForPixel(cv::Size target) const
{
    const SAffine identity;
    return red == identity && green == identity && blue == identity && covers(target);
}

Sampler makeSampler(const SSources& sources, cv::Size target)
{
    switch (sources.first.type()) {
    case CV_8UC4:
        return samplerFor<Argb8>(sources, target);
    case CV_16UC3:
        return samplerFor<Bgr16>(sources, target);
    default:
        return samplerFor<Bgr8>(sources, target);
    }
}

void store(const SRun& run, cv::Mat& target)
{
    uchar* out = target.ptr(run.y, run.x);
    if (target.channels() == 4)
        write<Argb8>(run, out);
    else
        write<Bgr8>(run, out);
}

} // namespace pixel::render
